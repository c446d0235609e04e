/**
 * A back press closes the topmost open window, one press for each, and never leaves the game while one is open.
 * For that the game keeps a single entry of its own on the browser's history.
 */
import { UI } from '../client/interface-state';
import { isShown } from '../client/page-elements';
import { anyWindowOpen, closeTopWindow, WINDOW_AREAS, WINDOWS } from '../client/windows';
import { setupPanelSwipe } from './panel-swipe';

const ENTRY = { gameOverlay: true };
/** Bars and notes act at the first press: they never need one to close something first, nor close anything else. */
const BARS = '#topbar, #lost-link, #bottomnav, #endturn-fab, #mode-bar, .hint-bubble, .ach-toast';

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

function viewerOpen(): boolean {
  return WINDOWS.shipViewer.isOpen() || WINDOWS.fleetViewer.isOpen();
}
