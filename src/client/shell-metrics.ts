/** Tells the style sheet how high the game screen's bars are, so that nothing covers them. */
import { byId, isShown } from './page-elements';

export function syncShellMetrics(): void {
  if (!byId('screen-game')) return;
  const shown = isShown('screen-game');
  const root = document.documentElement.style;
  root.setProperty('--topbar-h', `${shown ? (byId('topbar')?.offsetHeight ?? 0) : 0}px`);
  root.setProperty('--nav-h', `${shown ? (byId('bottomnav')?.offsetHeight ?? 0) : 0}px`);
}

/** The bars change height with the interface scale, the device class and the safe area. */
export function watchShellMetrics(): void {
  syncShellMetrics();
  if (typeof ResizeObserver === 'undefined') return;
  const observer = new ResizeObserver(syncShellMetrics);
  for (const id of ['topbar', 'bottomnav']) {
    const bar = byId(id);
    if (bar) observer.observe(bar);
  }
}
