/**
 * A back press closes the topmost open window, one press for each, and never leaves the game while one is open.
 * For that the game keeps a single entry of its own on the browser's history.
 */
import { UI } from '../map/interface-state';
import { neighbours } from '../shell/neighbours';
import { isShown } from '../shell/page-elements';

const ENTRY = { gameOverlay: true };
const DIALOG = '.scrim.lobby-dialog';
const ROOM = '.scrim.net-room';
const LOBBY = '.scrim.net-lobby';
const NEWS_CARD = '.scrim.stage-scrim';

/** Presses on these close nothing: they are windows themselves, or bars that act at the first press. */
const NOT_OUTSIDE =
  '#ship-viewer, #fleet-viewer, #panel, #minimap-overlay, .star-tooltip, .overlay-card, #battle-screen, ' +
  '#topbar, #bottomnav, #endturn-fab';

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

export function страницаОткрыта(): boolean {
  return isShown('screen-page');
}

export function новаяПартияОткрыта(): boolean {
  return isShown('screen-setup');
}

export function anyOverlayOpen(): boolean {
  return (
    страницаОткрыта() ||
    новаяПартияОткрыта() ||
    viewerOpen() ||
    exists(NEWS_CARD) ||
    exists(DIALOG) ||
    exists(ROOM) ||
    exists(LOBBY) ||
    UI.activePanel !== null ||
    minimapOpen() ||
    UI.tooltipOpen
  );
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
  return CLOSERS.some((close) => close());
}

/** From the top down. Each answers whether it applied. */
const CLOSERS: readonly (() => boolean)[] = [
  () => remove(DIALOG),
  () => {
    if (!exists(ROOM)) return false;
    neighbours.сетьВыйти?.();
    remove(ROOM);
    neighbours.открытьСетевоеЛобби?.();
    return true;
  },
  () => {
    if (!exists(LOBBY)) return false;
    neighbours.сетьВыйти?.();
    if (neighbours.лоббиЗакрыть) neighbours.лоббиЗакрыть();
    else remove(LOBBY);
    return true;
  },
  () => страницаОткрыта() && (press('set-back') || press('btn-page-back')),
  () => новаяПартияОткрыта() && press('btn-setup-back'),
  () => isShown('ship-viewer') && press('sv-close'),
  () => neighbours.снятьФокусБоя?.() === true,
  () => {
    if (!isShown('fleet-viewer')) return false;
    if (!neighbours.снятьФокусФлота?.()) press('fv-close');
    return true;
  },
  () => {
    const closed = remove(NEWS_CARD);
    if (closed) releaseOverlayHistory();
    return closed;
  },
  () => {
    if (UI.activePanel === null) return false;
    neighbours.closePanel?.();
    return true;
  },
  () => {
    if (!minimapOpen()) return false;
    neighbours.closeMinimapOverlay?.();
    return true;
  },
  () => {
    if (!UI.tooltipOpen) return false;
    neighbours.closeStarTooltip?.();
    return true;
  },
];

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
      if (!isShown('screen-game') || target.closest(NOT_OUTSIDE) || viewerOpen()) return;
      const onlyStarCard = UI.tooltipOpen && UI.activePanel === null && !minimapOpen();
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
      const onHandle = (event.target as Element).closest('.panel-handle, .panel-head') !== null;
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
  return isShown('ship-viewer') || isShown('fleet-viewer');
}

function minimapOpen(): boolean {
  return exists('#minimap-overlay.open');
}

function exists(selector: string): boolean {
  return document.querySelector(selector) !== null;
}

function remove(selector: string): boolean {
  const element = document.querySelector(selector);
  element?.remove();
  return element !== null;
}

function press(id: string): boolean {
  const button = document.getElementById(id);
  button?.click();
  return button !== null;
}
