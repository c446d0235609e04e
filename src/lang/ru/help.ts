/** The manual in Russian. The other languages find each section by its place in this list. */
export interface HelpSection {
  /** The group under which the section stands, in capitals. */
  readonly g: string;
  readonly t: string;
  /** Markup of bold, underline and line breaks. */
  readonly b: string;
}

export const HELP_TEXT: readonly HelpSection[] = [];
