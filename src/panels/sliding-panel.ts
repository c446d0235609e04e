/** The one panel in which every management window is shown, over the map between the bars. */
import { onceReleased } from '../client/held-press';
import { interfaceScale } from '../client/interface-scale';
import { UI } from '../client/interface-state';
import { syncNavActive } from '../client/nav-highlight';
import { drawingOf, patchDrawing, replaceDrawing } from '../client/patch-drawing';
import { neighbours } from '../client/rooms';
import type { PanelOptions } from '../client/rooms/panel-room';
import { updateTopbar } from '../hud/top-bar';
import { type Markup, markupText, tHtml } from '../lang';
import { G } from '../rules/state';
import { enliven } from './live-pictures';

/** States may arrive many times a second; more drawings than these nobody could read. A panel slides in as long. */
const BETWEEN_DRAWINGS = 400;

/** Ends the listeners and loops of what is drawn now. */
let drawing: AbortController | undefined;
/** What had the focus before the panel opened. */
let cameFrom: HTMLElement | null = null;
/** Draws the open panel anew, from the party as it is then. */
let drawAgain: (() => void) | undefined;
let drawnAt = Number.NEGATIVE_INFINITY;
let due: ReturnType<typeof setTimeout> | undefined;

/** Also draws an open panel anew: what the player reads, types or has under the finger then stays where it is. */
export function openPanel(title: string, body: Markup, { key, wire, redraw }: PanelOptions): void {
  const panel = element('panel');
  const content = element('panel-body');
  const inUse = content.contains(document.activeElement) ? (document.activeElement as HTMLElement) : null;
  if (UI.activePanel === null) cameFrom = document.activeElement as HTMLElement | null;
  drawing?.abort();
  panel.dataset.panel = key;
  element('panel-title').textContent = title;
  const drawn = drawingOf(tHtml(markupText(body)));
  const keepPlace = UI.activePanel === key ? holdPlace(content, inUse) : null;
  if (keepPlace) {
    // A press is judged by where things stood, which is nowhere as long as the panel slides in.
    for (const slide of panel.getAnimations()) slide.finish();
    patchDrawing(content, drawn);
  } else {
    replaceDrawing(content, drawn);
    content.scrollTop = 0;
    drawnAt = performance.now();
  }
  panel.classList.add('open');
  element('panel-scrim').classList.remove('hidden');
  UI.activePanel = key;
  drawAgain = redraw;
  drawing = new AbortController();
  enliven(content, drawing.signal);
  wire?.(content, drawing.signal);
  // Only now does the drawing stand as it will be seen: whoever measures it earlier sets marks in motion.
  keepPlace?.();
  takeFocus(panel, inUse?.isConnected ? inUse : null);
  // Whatever the player does in a panel draws it anew, and the bars tell of it at once.
  updateTopbar();
  syncNavActive();
  neighbours.syncOverlayHistory?.();
}

/** Shows what a new year or state has changed. */
export function redrawPanel(): void {
  onceReleased('#panel', redrawInTurn);
}

function redrawInTurn(): void {
  clearTimeout(due);
  const wait = drawnAt + BETWEEN_DRAWINGS - performance.now();
  if (wait > 0) {
    due = setTimeout(redrawPanel, wait);
    return;
  }
  drawnAt = performance.now();
  drawAgain?.();
}

export function closePanel(): void {
  const panel = element('panel');
  drawing?.abort();
  drawAgain = undefined;
  panel.classList.remove('open');
  element('panel-scrim').classList.add('hidden');
  UI.activePanel = null;
  if (panel.contains(document.activeElement)) {
    (document.activeElement as HTMLElement).blur();
    cameFrom?.focus({ preventScroll: true });
  }
  cameFrom = null;
  syncNavActive();
  if (G) {
    updateTopbar();
    neighbours.refreshStarCard?.();
  }
  neighbours.releaseOverlayHistory?.();
}

/** A year that redraws the panel must not take the focus from what is used outside it. */
function takeFocus(panel: HTMLElement, control: HTMLElement | null): void {
  const { activeElement } = document;
  if (control) control.focus({ preventScroll: true });
  else if (activeElement === document.body || activeElement === cameFrom)
    panel.focus({ preventScroll: true });
}

/**
 * What grows above must push away neither the control in use nor the lines being read. The answer puts the first of
 * them that is still there back in its place.
 */
function holdPlace(content: HTMLElement, inUse: HTMLElement | null): () => void {
  const { top, bottom } = content.getBoundingClientRect();
  const isInSight = (control: HTMLElement) => {
    const place = control.getBoundingClientRect();
    return place.bottom > top && place.top < bottom;
  };
  const held: HTMLElement[] = [];
  // From the first part in sight down to its first line. What sticks to the edge tells nothing of the rest.
  const isStuck = (part: Element) => getComputedStyle(part).position === 'sticky';
  let read = content.scrollTop > 0 ? content : undefined;
  while (read) {
    read = ([...read.children] as HTMLElement[]).find((part) => isInSight(part) && !isStuck(part));
    if (read) held.unshift(read);
  }
  let bar: Element | null = inUse;
  while (bar && bar !== content && !isStuck(bar)) bar = bar.parentElement;
  if (inUse && bar === content && isInSight(inUse)) held.unshift(inUse);
  const places = held.map((each) => [each, each.getBoundingClientRect().top] as const);
  return () => {
    const [still, was] = places.find(([each]) => each.isConnected) ?? [];
    const moved = still ? still.getBoundingClientRect().top - was! : 0;
    if (moved) content.scrollTop += moved / interfaceScale();
  };
}

function element(id: string): HTMLElement {
  return document.getElementById(id)!;
}
