/** Short messages over the map, one at a time, in the order they were asked for. */
import { UI } from '../client/interface-state';

const ONE_LINE = 2200;
const PER_LINE = 900;
const LONGEST = 5600;
const GAP = 260;

export function showToast(text: string): void {
  showToastMulti([text]);
}

export function showToastMulti(lines: readonly string[] | null | undefined): void {
  const element = document.getElementById('toast');
  if (!lines?.length || !element) return;
  if (UI.toastActive) {
    // What is said again and again, as of a broken link, must not go on after its time.
    const waits = UI.toastQueueUI.some((queued) => queued.join() === lines.join());
    if (!waits) UI.toastQueueUI = [...UI.toastQueueUI, lines];
    return;
  }
  UI.toastActive = true;
  element.replaceChildren(...lines.map(toastLine));
  element.classList.add('show');
  clearTimeout(UI.toastTimer);
  UI.toastTimer = setTimeout(() => endToast(element), toastDuration(lines.length));
}

function toastDuration(lines: number): number {
  return lines > 1 ? Math.min(LONGEST, ONE_LINE + PER_LINE * lines) : ONE_LINE;
}

function endToast(element: HTMLElement): void {
  element.classList.remove('show');
  UI.toastActive = false;
  const [next, ...rest] = UI.toastQueueUI;
  if (!next) return;
  UI.toastQueueUI = rest;
  setTimeout(() => showToastMulti(next), GAP);
}

function toastLine(text: string, place: number): HTMLElement {
  const line = document.createElement('div');
  line.textContent = text;
  if (place > 0) line.className = 'toast-line';
  return line;
}
