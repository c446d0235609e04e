/** A tab of the bottom navigation is lit exactly while its own window is open. */
import { UI } from './interface-state';

export const NAV_PANEL_KEYS: readonly string[] = ['colonies', 'fleet', 'yard', 'science', 'diplo'];

export function syncNavActive(): void {
  const minimap = document.querySelector('#minimap-overlay.open') ? 'map' : null;
  const lit = NAV_PANEL_KEYS.find((key) => key === UI.activePanel) ?? minimap;
  for (const tab of document.querySelectorAll<HTMLElement>('.nav-btn')) {
    tab.classList.toggle('active', tab.dataset.panel === lit);
  }
}
