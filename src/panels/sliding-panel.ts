/** The one panel in which every management window is shown, over the map between the bars. */
import { releaseOverlayHistory, syncOverlayHistory } from '../hud/overlay-stack';
import { type Markup, markupText, tHtml } from '../lang';
import { UI } from '../map/interface-state';
import { syncNavActive } from '../map/nav-highlight';
import type { PanelOptions } from '../shell/neighbours';

/** Also draws an open panel anew: its body then keeps its place. Callers wire their controls afterwards. */
export function openPanel(title: string, body: Markup, { key }: PanelOptions = {}): void {
  const panel = element('panel');
  const content = element('panel-body');
  panel.dataset.panel = key ?? '';
  element('panel-title').textContent = title;
  content.innerHTML = tHtml(markupText(body));
  panel.classList.add('open');
  // A gesture of the panel shown before must not outlive it.
  content.ontouchstart = null;
  content.ontouchend = null;
  element('panel-scrim').classList.remove('hidden');
  UI.activePanel = key ?? title;
  syncNavActive();
  syncOverlayHistory();
}

export function closePanel(): void {
  element('panel').classList.remove('open');
  element('panel-scrim').classList.add('hidden');
  UI.activePanel = null;
  syncNavActive();
  releaseOverlayHistory();
}

function element(id: string): HTMLElement {
  return document.getElementById(id)!;
}
