/** The one panel in which every management window is shown, over the map between the bars. */
import { UI } from '../client/interface-state';
import { syncNavActive } from '../client/nav-highlight';
import { neighbours } from '../client/rooms';
import type { PanelOptions } from '../client/rooms/panel-room';
import { type Markup, markupText, tHtml } from '../lang';
import { G } from '../rules/state';
import { carryPictures, enliven } from './live-pictures';

/** Ends the listeners and loops of what is drawn now. */
let drawing: AbortController | undefined;
/** What had the focus before the panel opened. */
let cameFrom: HTMLElement | null = null;

/** Also draws an open panel anew: its body then keeps its place, and the control in use its focus. */
export function openPanel(title: string, body: Markup, { key, wire }: PanelOptions): void {
  const panel = element('panel');
  const content = element('panel-body');
  const inUse = content.contains(document.activeElement) ? document.activeElement! : null;
  const used = inUse && addressOf(inUse);
  const usedAt = inUse?.getBoundingClientRect().top;
  const isRedraw = UI.activePanel === key;
  if (UI.activePanel === null) cameFrom = document.activeElement as HTMLElement | null;
  drawing?.abort();
  panel.dataset.panel = key;
  element('panel-title').textContent = title;
  const keepPictures = carryPictures(content);
  content.innerHTML = tHtml(markupText(body));
  keepPictures();
  const control = used ? content.querySelector<HTMLElement>(used) : null;
  if (!isRedraw) content.scrollTop = 0;
  // What grew above the control must not push it away from the finger.
  else if (control) content.scrollTop += control.getBoundingClientRect().top - usedAt!;
  panel.classList.add('open');
  element('panel-scrim').classList.remove('hidden');
  UI.activePanel = key;
  takeFocus(panel, control);
  syncNavActive();
  neighbours.syncOverlayHistory?.();
  drawing = new AbortController();
  enliven(content, drawing.signal);
  wire?.(content, drawing.signal);
}

export function closePanel(): void {
  const panel = element('panel');
  drawing?.abort();
  panel.classList.remove('open');
  element('panel-scrim').classList.add('hidden');
  UI.activePanel = null;
  if (panel.contains(document.activeElement)) {
    (document.activeElement as HTMLElement).blur();
    cameFrom?.focus({ preventScroll: true });
  }
  cameFrom = null;
  syncNavActive();
  // What the player did in the panel shows on the star beside it at once.
  if (G) neighbours.refreshStarCard?.();
  neighbours.releaseOverlayHistory?.();
}

/** A year that redraws the panel must not take the focus from what is used outside it. */
function takeFocus(panel: HTMLElement, control: HTMLElement | null): void {
  const { activeElement } = document;
  if (control) control.focus({ preventScroll: true });
  else if (activeElement === document.body || activeElement === cameFrom)
    panel.focus({ preventScroll: true });
}

/** How to find the same control in the next drawing. */
function addressOf(control: Element): string | null {
  if (control.id) return `#${CSS.escape(control.id)}`;
  const marks = [...control.attributes].filter(({ name }) => name.startsWith('data-'));
  return marks.map(({ name, value }) => `[${name}="${CSS.escape(value)}"]`).join('') || null;
}

function element(id: string): HTMLElement {
  return document.getElementById(id)!;
}
