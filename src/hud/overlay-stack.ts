/**
 * A back press closes the topmost open window, one press for each, and never leaves the game while one is open, also
 * where only an answer closes it.
 *
 * For that the game has a few entries of its own on the browser's history, right after the page's. With a window open
 * it stands on them, and every back press takes it one down and closes one window; when they run out, it steps up
 * again. Without a window it stands on the page's own entry, and a back press leaves as from any page.
 *
 * Browsers skip entries that were made without a press. So the game makes its entries only once, with the first window
 * that the player opens, and from then on steps onto them and off: also for a window that opens by itself.
 */
import { UI } from '../client/interface-state';
import { isShown } from '../client/page-elements';
import { anyWindowOpen, closeTopWindow, type GameWindow, WINDOW_AREAS, WINDOWS } from '../client/windows';
import { setupPanelSwipe } from './panel-swipe';

/** As many windows as usually lie over each other. */
const ENTRIES = 3;
/** A back press that meets a step of the game's own is lost. So the game lets quick ones pass before it steps up. */
const BACKS_COME_WITHIN = 1000;
/** So long the game makes way for a player who goes to another page. No browser tells when he has called that off. */
const LEAVES_WITHIN = 30_000;
/** Bars and notes act at the first press: they never need one to close something first, nor close anything else. */
const BARS = '#topbar, #lost-link, #bottomnav, #endturn-fab, #mode-bar, .hint-bubble, .ach-toast';

/** All of the game's entries are there, be it ahead of where it stands. */
let overlayStatePushed = false;
/** The number of the entry that the game stands on; 0 is the page's own. */
let place = 0;
/** Where the game has asked to go and has not arrived yet. */
let onTheWayTo: number | null = null;
let lastBackAt = -Infinity;
/** When the player last set out for another page, which may take its time to answer. */
let setOutAt = -Infinity;

export function wireOverlayStack(): void {
  addEventListener('popstate', stepped);
  addEventListener('beforeunload', () => {
    setOutAt = performance.now();
  });
  addEventListener('pageshow', ({ persisted }) => persisted && returnToPage());
  returnToPage();
  setupTapOutside();
  setupPanelSwipe();
}

/** Called by whatever has opened a window. */
export function syncOverlayHistory(): void {
  const canWait = place > 0 && performance.now() - lastBackAt < BACKS_COME_WITHIN;
  if (!canWait && anyWindowOpen()) goTo(ENTRIES);
}

/** Called by whatever has closed a window. Another one may open in its place at once. */
export function releaseOverlayHistory(): void {
  queueMicrotask(() => {
    if (!anyWindowOpen()) goTo(0);
  });
}

/** Answers whether there was anything to close. */
export function closeTopOverlay(): boolean {
  const closed = closeTopWindow();
  if (closed) releaseOverlayHistory();
  return closed;
}

/** What a browser refuses is tried again with the next window. */
function goTo(entry: number): void {
  // A step of the game's would take the place of the player's own.
  const isLeaving = performance.now() - setOutAt < LEAVES_WITHIN;
  if (onTheWayTo !== null || place === entry || isLeaving) return;
  try {
    if (overlayStatePushed || entry < place) {
      history.go(entry - place);
      onTheWayTo = entry;
      return;
    }
    for (; place < entry; place++) history.pushState({ gameOverlay: place + 1 }, '');
    overlayStatePushed = true;
  } catch {}
}

function stepped(): void {
  const before = place;
  place = placeOnHistory();
  const isBackPress = place < before && place !== onTheWayTo;
  // Whoever goes back within the game has called off his way out of it.
  if (place !== onTheWayTo) setOutAt = -Infinity;
  onTheWayTo = null;
  if (isBackPress) {
    lastBackAt = performance.now();
    closeTopOverlay();
  }
  syncOverlayHistory();
  releaseOverlayHistory();
}

/** After a reload or a visit to another page, what lies ahead may not be the game's any more. */
function returnToPage(): void {
  place = placeOnHistory();
  overlayStatePushed = place === ENTRIES;
  onTheWayTo = null;
  setOutAt = -Infinity;
  releaseOverlayHistory();
}

function placeOnHistory(): number {
  return Number(history.state?.gameOverlay ?? 0);
}

/** Heard before the pressed element hears it, so that none can hide its press from this rule. */
function setupTapOutside(): void {
  const hear = (kind: 'pointerdown' | 'pointerup', act: (event: PointerEvent) => void) =>
    document.addEventListener(kind, act, { capture: true });
  /** The browser may still take a finger for a swipe of its own, such as the way back, until it is lifted. */
  let finger: { readonly pointerId: number; readonly closes: GameWindow | undefined } | null = null;
  hear('pointerdown', ({ target, button, isPrimary, pointerType, pointerId }) => {
    // The thumb button of a mouse is a back press itself, and of two fingers only one presses.
    if (button || !isPrimary) return;
    finger = null;
    if (!isOutside(target as Element)) return;
    if (pointerType === 'mouse') closeTopOverlay();
    else finger = { pointerId, closes: topWindow() };
  });
  hear('pointerup', ({ pointerId }) => {
    if (finger?.pointerId !== pointerId) return;
    const { closes } = finger;
    finger = null;
    // Nothing that has come up under the finger.
    if (closes === topWindow()) closeTopOverlay();
  });
}

function isOutside(pressed: Element): boolean {
  if (!isShown('screen-game') || pressed.closest(`${WINDOW_AREAS}, ${BARS}`) || viewerOpen()) return false;
  const onlyStarCard = UI.tooltipOpen && UI.activePanel === null && !WINDOWS.minimap.isOpen();
  // The map itself decides between another star and closing the card.
  return pressed.id !== 'map-canvas' || !onlyStarCard;
}

function topWindow(): GameWindow | undefined {
  return Object.values<GameWindow>(WINDOWS).find((window) => window.isOpen());
}

function viewerOpen(): boolean {
  return WINDOWS.shipViewer.isOpen() || WINDOWS.fleetViewer.isOpen();
}
