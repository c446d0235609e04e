/** On a phone the panel is a sheet at the bottom: pulled down, it closes. */
import { neighbours } from '../client/rooms';

/** From this width on the panel is no sheet at the bottom, and is not swiped away. */
const WIDE = 760;
const SWIPE_TO_CLOSE = 80;

export function setupPanelSwipe(): void {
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
