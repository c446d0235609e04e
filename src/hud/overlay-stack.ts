/**
 * A back press closes the topmost open window, one press for each, and never leaves the game while one is open.
 * For that the game keeps a single entry of its own on the browser's history.
 */
import { UI } from '../client/interface-state';
import { isShown } from '../client/page-elements';
import { neighbours } from '../client/rooms';
import { anyWindowOpen, closeTopWindow, WINDOW_AREAS, WINDOWS } from '../client/windows';

const ENTRY = { gameOverlay: true };
/** Bars and notes act at the first press: they never need one to close something first, nor close anything else. */
const BARS = '#topbar, #lost-link, #bottomnav, #endturn-fab, #mode-bar, .hint-bubble, .ach-toast';

/** From this width on the panel is no sheet at the bottom, and is not swiped away. */
const WIDE = 760;
const SWIPE_TO_CLOSE = 80;

let overlayStatePushed = false;
/** The game has asked for a step back that has not arrived yet. */
let backInFlight = false;

export function wireOverlayStack(): void {
  addEventListener('popstate', steppedBack);
  setupTapOutside();
  setupPanelSwipe();
}

function anyOverlayOpen(): boolean {
  return anyWindowOpen(({ onHistory }) => onHistory);
}

/** Called by whatever has opened a window. */
export function syncOverlayHistory(): void {
  if (backInFlight || overlayStatePushed || !anyOverlayOpen()) return;
  try {
    history.pushState(ENTRY, '');
    overlayStatePushed = true;
  } catch {}
}

/** Called by whatever has closed a window. */
export function releaseOverlayHistory(): void {
  if (backInFlight || !overlayStatePushed || anyOverlayOpen()) return;
  overlayStatePushed = false;
  // Never past an entry that is not the game's: the player would be taken off the page.
  if (!history.state?.gameOverlay) return;
  backInFlight = true;
  try {
    history.back();
  } catch {
    backInFlight = false;
  }
}

/** Answers whether there was anything to close. */
export function closeTopOverlay(): boolean {
  const closed = closeTopWindow();
  if (closed) releaseOverlayHistory();
  return closed;
}

function steppedBack(): void {
  if (backInFlight) {
    // The answer to the game's own step: the window is closed already, but another may have opened.
    backInFlight = false;
    syncOverlayHistory();
    return;
  }
  overlayStatePushed = false;
  if (closeTopOverlay()) syncOverlayHistory();
}

/** Heard before the pressed element hears it, so that none can hide its press from this rule. */
function setupTapOutside(): void {
  document.addEventListener(
    'pointerdown',
    (event) => {
      const target = event.target as Element;
      if (!isShown('screen-game') || target.closest(`${WINDOW_AREAS}, ${BARS}`) || viewerOpen()) return;
      const onlyStarCard = UI.tooltipOpen && UI.activePanel === null && !WINDOWS.minimap.isOpen();
      // The map itself decides between another star and closing the card.
      if (target.id === 'map-canvas' && onlyStarCard) return;
      closeTopOverlay();
    },
    { capture: true },
  );
}

function setupPanelSwipe(): void {
  const panel = document.getElementById('panel');
  const body = document.getElementById('panel-body');
  if (!panel || !body) return;
  let startedAt: number | null = null;
  let distance = 0;
  panel.addEventListener(
    'touchstart',
    (event) => {
      const touched = event.target as Element;
      // Whoever pulls a slider is not pulling the panel.
      if (touched.closest('input')) return;
      const onHandle = touched.closest('.panel-handle, .panel-head') !== null;
      if (event.touches.length !== 1 || innerWidth >= WIDE || (!onHandle && body.scrollTop > 0)) return;
      startedAt = event.touches[0].clientY;
      distance = 0;
    },
    { passive: true },
  );
  panel.addEventListener(
    'touchmove',
    (event) => {
      if (startedAt === null) return;
      distance = Math.max(0, event.touches[0].clientY - startedAt);
      panel.classList.toggle('dragging', distance > 0);
      panel.style.transform = distance > 0 ? `translateY(${distance}px)` : '';
      if (distance > 0 && event.cancelable) event.preventDefault();
    },
    { passive: false },
  );
  const end = () => {
    if (startedAt === null) return;
    startedAt = null;
    panel.classList.remove('dragging');
    panel.style.transform = '';
    if (distance > SWIPE_TO_CLOSE) neighbours.closePanel?.();
    distance = 0;
  };
  panel.addEventListener('touchend', end);
  panel.addEventListener('touchcancel', end);
}

function viewerOpen(): boolean {
  return WINDOWS.shipViewer.isOpen() || WINDOWS.fleetViewer.isOpen();
}
