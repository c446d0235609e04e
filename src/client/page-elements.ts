/** Elements of the shell markup by their id. They exist before the first code file runs. */

export function byId<Kind extends HTMLElement = HTMLElement>(id: string): Kind | null {
  return document.getElementById(id) as Kind | null;
}

export function show(element: Element | null, visible: boolean): void {
  element?.classList.toggle('hidden', !visible);
}

export function isShown(id: string): boolean {
  return byId(id)?.classList.contains('hidden') === false;
}

export function setText(element: Element | null, text: string): void {
  if (element) element.textContent = text;
}

export function onClick(id: string, handler: (event: MouseEvent) => void): void {
  byId(id)?.addEventListener('click', handler);
}

/** One listener for all children that carry the data attribute; the handler gets its value. */
export function onDataClick(
  root: HTMLElement | null,
  attribute: string,
  handler: (value: string, element: HTMLElement) => void,
): void {
  if (!root) return;
  root.onclick = (event) => {
    const pressed = (event.target as Element).closest<HTMLElement>(`[data-${attribute}]`);
    if (pressed && root.contains(pressed)) handler(pressed.getAttribute(`data-${attribute}`) ?? '', pressed);
  };
}
