/**
 * The keys speak to the topmost window. However a window comes or goes, the focus follows, and finds what it was on
 * when that window was last on top.
 */
const STANDING = '#screen-loading, #ship-viewer, #fleet-viewer';
const WINDOW = `.scrim:not(#panel-scrim), #battle-screen:not(.в-углу), ${STANDING}`;
/** For whoever looks into the game itself, whatever is open. */
const ABOVE_ALL = '.diagnostics';
const FIRST = '[tabindex="-1"], button';

/** The page under all windows is one of the places. */
const lastFocus = new WeakMap<Element, HTMLElement>();

export function wireWindowFocus(): void {
  const watcher = new MutationObserver(follow);
  watcher.observe(document.getElementById('app')!, { childList: true });
  for (const viewer of document.querySelectorAll(STANDING)) {
    watcher.observe(viewer, { attributeFilter: ['class'] });
  }
  document.addEventListener('focusin', ({ target }) => {
    const control = target as HTMLElement;
    lastFocus.set(windowOf(control), control);
    // A panel may open or be drawn anew under a card.
    if (!control.closest(ABOVE_ALL)) follow();
  });
  // Whoever presses beside all controls lets go of the last one.
  document.addEventListener('focusout', ({ target, relatedTarget }) => {
    if (!relatedTarget) lastFocus.delete(windowOf(target as Element));
  });
}

function follow(): void {
  const top = topWindow();
  const { activeElement } = document;
  if (activeElement && activeElement !== document.body && windowOf(activeElement) === top) return;
  const last = lastFocus.get(top);
  const control = last?.isConnected ? last : top === document.body ? null : firstControl(top);
  if (control) control.focus({ preventScroll: true });
  else (activeElement as HTMLElement | null)?.blur();
}

/** Of two that lie equally high the later one covers the other. */
function topWindow(): Element {
  const open = [...document.querySelectorAll(WINDOW)].filter((each) => each.getClientRects().length > 0);
  const height = (window: Element) => Number(getComputedStyle(window).zIndex) || 0;
  return open.reduce<Element>(
    (top, next) => (top === document.body || height(next) >= height(top) ? next : top),
    document.body,
  );
}

function windowOf(element: Element): Element {
  return element.closest(WINDOW) ?? document.body;
}

function firstControl(window: Element): HTMLElement | null {
  return window.matches(FIRST) ? (window as HTMLElement) : window.querySelector<HTMLElement>(FIRST);
}
