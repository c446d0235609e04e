/** Tells the style sheet how high the game screen's bars are, so that nothing covers them. */
import { byId, isShown } from './page-elements';

const HEIGHTS = { topbar: '--topbar-h', bottomnav: '--nav-h', 'mode-bar': '--mode-bar-h' } as const;

export function syncShellMetrics(): void {
  if (!byId('screen-game')) return;
  const shown = isShown('screen-game');
  for (const [id, height] of Object.entries(HEIGHTS)) {
    const pixels = shown ? (byId(id)?.offsetHeight ?? 0) : 0;
    document.documentElement.style.setProperty(height, `${pixels}px`);
  }
}

/** The bars change height with the interface scale, the device class, the safe area and what they say. */
export function watchShellMetrics(): void {
  syncShellMetrics();
  if (typeof ResizeObserver === 'undefined') return;
  const observer = new ResizeObserver(syncShellMetrics);
  for (const id of Object.keys(HEIGHTS)) {
    const bar = byId(id);
    if (bar) observer.observe(bar);
  }
}
