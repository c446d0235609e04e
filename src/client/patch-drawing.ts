/**
 * Turns a drawing into the next one by changing only what differs. What stays is the very same element, so it keeps
 * its focus and typed text, its scroll position, and the picture painted on it.
 */
import { forgetPlaces, notePlaces } from './seen-places';

export function drawingOf(markup: string): DocumentFragment {
  const drawing = document.createElement('template');
  drawing.innerHTML = markup;
  return drawing.content;
}

/** Changes what is inside `shown` into what is inside `next`, which is used up. */
export function patchDrawing(shown: Element, next: DocumentFragment): void {
  notePlaces(shown);
  patchInside(shown, next);
}

/** Nothing of what is shown goes on. */
export function replaceDrawing(shown: Element, next: DocumentFragment): void {
  forgetPlaces();
  shown.replaceChildren(next);
}

function patchInside(shown: ParentNode & Node, next: ParentNode & Node): void {
  const wanted = [...next.childNodes].map((drawn) => ({ drawn, key: keyOf(drawn) }));
  const keys = new Set(wanted.map(({ key }) => key));
  const byKey = new Map<string, ChildNode>();
  const free: ChildNode[] = [];
  for (const node of shown.childNodes) {
    const key = keyOf(node);
    if (key && keys.has(key) && !byKey.has(key)) byKey.set(key, node);
    else free.push(node);
  }
  const settled = wanted.map(({ drawn, key }) => {
    const old = (key && byKey.get(key)) || free.find((node) => isAlike(node, drawn));
    if (!old || old.nodeName !== drawn.nodeName) return drawn;
    if (key && byKey.get(key) === old) byKey.delete(key);
    else free.splice(free.indexOf(old), 1);
    patchNode(old, drawn);
    return old;
  });
  for (const gone of [...byKey.values(), ...free]) gone.remove();
  putInOrder(shown, settled);
}

function patchNode(shown: ChildNode, next: ChildNode): void {
  if (!(shown instanceof Element && next instanceof Element)) {
    if (shown.nodeValue !== next.nodeValue) shown.nodeValue = next.nodeValue;
    return;
  }
  if (isFilled(shown)) return;
  const before = shown.getAttribute('value');
  for (const { name } of [...shown.attributes]) if (!next.hasAttribute(name)) shown.removeAttribute(name);
  for (const { name, value } of next.attributes) {
    if (shown.getAttribute(name) !== value) shown.setAttribute(name, value);
  }
  if (shown instanceof HTMLInputElement) {
    const value = next.getAttribute('value') ?? '';
    // What is being typed is the player's own, unless the drawing itself has another text now.
    if (shown.type === 'range' || value !== before) shown.value = value;
  }
  patchInside(shown, next);
}

/** Spaces move around the elements: one that is moved would lose its focus. */
function putInOrder(shown: Node, nodes: readonly ChildNode[]): void {
  let place = shown.firstChild;
  for (const node of nodes) {
    if (node !== place && node instanceof Element) {
      while (place instanceof Text) place = place.nextSibling;
    }
    if (node === place) place = place.nextSibling;
    else shown.insertBefore(node, place);
  }
}

/** What an element is for, by its id or its marks; a card is for what a press on it does. */
function keyOf(node: ChildNode): string | null {
  if (!(node instanceof HTMLElement) || isPicture(node)) return null;
  if (node.id) return node.id;
  const marked = node.matches('.item-card') ? node.querySelector<HTMLElement>('.card-press') : node;
  // A control that asks whether the player is sure is still the same one.
  const marks = Object.entries(marked?.dataset ?? {}).filter(([name]) => name !== 'sure');
  return marks.length ? JSON.stringify(marks) : null;
}

function isAlike(shown: ChildNode, next: ChildNode): boolean {
  if (shown.nodeName !== next.nodeName) return false;
  if (!(shown instanceof HTMLElement && next instanceof HTMLElement)) return true;
  if (isPicture(shown) || isPicture(next)) return pictureKey(shown) === pictureKey(next);
  // A picture that was awaited loses its class when it comes.
  return shown instanceof HTMLImageElement || shown.classList[0] === next.classList[0];
}

/** Painted, or filled in, after the drawing. */
function isPicture(element: Element): boolean {
  return element.matches('canvas, .station-slot');
}

function isFilled(element: Element): boolean {
  return element instanceof HTMLCanvasElement || (isPicture(element) && element.hasAttribute('data-ready'));
}

/** Two pictures with the same key show the same. */
function pictureKey(element: HTMLElement): string {
  const { className, style, dataset } = element;
  return JSON.stringify([className, element.getAttribute('width'), style.width, { ...dataset, ready: null }]);
}
