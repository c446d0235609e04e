/**
 * What a finger does to the panel: on a phone it pulls the sheet down until it closes, and sideways it turns the pages.
 * The first movement decides for the whole gesture whether it pulls, and a second finger ends it.
 */
import { neighbours } from '../client/rooms';

interface Gesture {
  readonly x: number;
  readonly y: number;
  readonly onBody: boolean;
  readonly canPull: boolean;
  isPull?: boolean;
}

interface PageTurn {
  /** Shorter swipes turn nothing. */
  readonly least: number;
  /** 1 is towards the next page (to the left), −1 towards the one before. */
  readonly turn: (step: 1 | -1) => void;
}

/** From this width on the panel is no sheet at the bottom, and is not swiped away. */
const WIDE = 760;
const SWIPE_TO_CLOSE = 80;
/** Less of a movement doesn't tell yet where it goes. */
const DECIDES_FROM = 6;
/** A whole swipe counts as sideways when it is this much longer than it is high. */
const SIDEWAYS = 1.5;

let pages: PageTurn | null = null;

/** Until the signal of the panel's drawing ends. A finger may be down while one drawing follows another. */
export function onSwipe(signal: AbortSignal, least: number, turn: PageTurn['turn']): void {
  const own = { least, turn };
  pages = own;
  signal.addEventListener('abort', () => {
    if (pages === own) pages = null;
  });
}

export function setupPanelSwipe(): void {
  const panel = document.getElementById('panel');
  const body = document.getElementById('panel-body');
  if (!panel || !body) return;
  let gesture: Gesture | null = null;
  const pullTo = (distance: number) => {
    panel.classList.toggle('dragging', distance > 0);
    panel.style.transform = distance > 0 ? `translateY(${distance}px)` : '';
  };
  const drop = () => {
    if (gesture?.isPull) pullTo(0);
    gesture = null;
  };

  panel.addEventListener(
    'touchstart',
    ({ target, touches }) => {
      drop();
      const touched = target as Element;
      // Whoever pulls a slider means nothing else.
      if (touches.length !== 1 || touched.closest('input')) return;
      const onBody = body.contains(touched);
      gesture = {
        x: touches[0].clientX,
        y: touches[0].clientY,
        onBody,
        canPull: innerWidth < WIDE && (!onBody || body.scrollTop <= 0),
      };
    },
    { passive: true },
  );
  panel.addEventListener(
    'touchmove',
    (event) => {
      if (event.touches.length !== 1) drop();
      if (!gesture) return;
      const { across, down } = travel(gesture, event.touches[0]);
      gesture.isPull ??= beginsPull(gesture, across, down);
      if (!gesture.isPull) return;
      pullTo(down);
      if (event.cancelable) event.preventDefault();
    },
    { passive: false },
  );
  const end = ({ type, changedTouches }: TouchEvent) => {
    const ended = gesture;
    drop();
    if (!ended) return;
    const { across, down } = travel(ended, changedTouches[0]);
    if (ended.isPull) {
      if (down > SWIPE_TO_CLOSE) neighbours.closePanel?.();
    } else if (ended.onBody && pages && type === 'touchend') {
      // A thumb moves in an arc, which may well begin upwards.
      if (Math.abs(across) >= Math.max(pages.least, SIDEWAYS * Math.abs(down)))
        pages.turn(across < 0 ? 1 : -1);
    }
  };
  panel.addEventListener('touchend', end);
  panel.addEventListener('touchcancel', end);
}

function travel({ x, y }: Gesture, { clientX, clientY }: Touch) {
  return { across: clientX - x, down: clientY - y };
}

function beginsPull({ onBody, canPull }: Gesture, across: number, down: number): boolean | undefined {
  if (Math.hypot(across, down) < DECIDES_FROM) return undefined;
  // The head has nothing to scroll or to turn: a thumb may begin there as it likes.
  return canPull && (!onBody || down >= Math.abs(across));
}
