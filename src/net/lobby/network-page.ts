/** The full pages of network play: they lie over the main menu, and a back press closes the topmost. */
import { neighbours } from '../../client/rooms';
import { notePlaces } from '../../client/seen-places';
import { type Markup, markupText, tHtml } from '../../lang';

/** By the control's `data-do`; each gets its `data-value`. */
export type PageActions = Readonly<Record<string, (value: string) => void>>;

export function openNetworkPage(kind: string, body: Markup, actions: PageActions): HTMLElement {
  const page = document.createElement('div');
  page.className = `scrim screen-setup network-page ${kind}`;
  page.setAttribute('role', 'dialog');
  page.tabIndex = -1;
  page.innerHTML = markupText(body);
  page.addEventListener('click', ({ target }) => {
    const control = (target as Element).closest<HTMLElement>('[data-do]');
    if (control) actions[control.dataset.do ?? '']?.(control.dataset.value ?? '');
  });
  document.getElementById('app')?.append(page);
  page.focus({ preventScroll: true });
  neighbours.syncOverlayHistory?.();
  return page;
}

const drawn = new WeakMap<Element, string>();

/**
 * Draws the parts that have changed, each into the element of its name, and answers which. News of other players come
 * at any moment: they must not take a control from under the finger, or restart what moves elsewhere on the page.
 */
export function redrawParts(page: HTMLElement, parts: Readonly<Record<string, Markup>>): readonly string[] {
  return Object.entries(parts).flatMap(([name, markup]) => {
    const part = page.querySelector(`[data-part="${name}"]`);
    const text = tHtml(markupText(markup));
    if (!part || drawn.get(part) === text) return [];
    drawn.set(part, text);
    const focused = part.contains(document.activeElement) ? selectorOf(document.activeElement) : null;
    notePlaces(part);
    part.innerHTML = text;
    if (focused) part.querySelector<HTMLElement>(focused)?.focus({ preventScroll: true });
    return [name];
  });
}

function selectorOf(control: Element | null): string {
  const { dataset } = control as HTMLElement;
  return ['do', 'value', 'spec']
    .filter((name) => dataset[name] !== undefined)
    .map((name) => `[data-${name}="${CSS.escape(dataset[name] ?? '')}"]`)
    .join('');
}
