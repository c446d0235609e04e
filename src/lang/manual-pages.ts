/**
 * The manual is written in plain paragraphs, one to a line, by groups. Each page keeps its number for ever: by it the
 * other languages find their translation.
 */
export interface ManualPage {
  readonly title: string;
  /** Paragraphs with bold and underlined words. */
  readonly body: string;
}

export interface ManualGroup {
  readonly name: string;
  readonly pages: Readonly<Record<number, ManualPage>>;
}

export interface NumberedPage extends ManualPage {
  readonly n: number;
  readonly group: string;
}

/** All pages in the order of their numbers, with line breaks for the screen. */
export function manualPages(groups: readonly ManualGroup[]): NumberedPage[] {
  return groups
    .flatMap(({ name, pages }) =>
      Object.entries(pages).map(([n, { title, body }]) => ({
        n: Number(n),
        group: name,
        title,
        body: body.trim().replaceAll('\n', '<br>'),
      })),
    )
    .sort((a, b) => a.n - b.n);
}

/** The same as texts of a dictionary. */
export function manualTexts(groups: readonly ManualGroup[]): Readonly<Record<string, string>> {
  return Object.fromEntries(
    manualPages(groups).flatMap(({ n, group, title, body }) => [
      [`help.${n}.group`, group],
      [`help.${n}.title`, title],
      [`help.${n}.body`, body],
    ]),
  );
}
