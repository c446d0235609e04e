/** The one panel in which every management window is shown, over the map between the bars. */

import { UI } from '../client/interface-state';
import { syncNavActive } from '../client/nav-highlight';
import type { PanelOptions } from '../client/rooms/panel-room';
import { releaseOverlayHistory, syncOverlayHistory } from '../hud/overlay-stack';
import { type Markup, markupText, tHtml } from '../lang';

/** What the panel on screen has started ends by it, at the next drawing and at closing. */
let shown: AbortController | null = null;

/** Also draws an open panel anew: its body then keeps its place. */
export function openPanel(title: string, body: Markup, { key, wire }: PanelOptions): void {
  const panel = element('panel');
  const content = element('panel-body');
  shown?.abort();
  shown = new AbortController();
  panel.dataset.panel = key;
  element('panel-title').textContent = title;
  content.innerHTML = tHtml(markupText(body));
  panel.classList.add('open');
  // A gesture of the panel shown before must not outlive it.
  content.ontouchstart = null;
  content.ontouchend = null;
  element('panel-scrim').classList.remove('hidden');
  UI.activePanel = key;
  syncNavActive();
  syncOverlayHistory();
  wire?.(content, shown.signal);
}

export function closePanel(): void {
  shown?.abort();
  element('panel').classList.remove('open');
  element('panel-scrim').classList.add('hidden');
  UI.activePanel = null;
  syncNavActive();
  releaseOverlayHistory();
}

function element(id: string): HTMLElement {
  return document.getElementById(id)!;
}
