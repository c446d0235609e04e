/**
 * A room's server turns clients of another version away. Then the page is loaded anew, which brings the update, and each
 * window finds back by itself to where it was.
 */

import { СЕТЬ } from '../session-record';
import { rememberSeat } from './last-room';

const KEY = 'zvd_net_update';
const RESTART_AFTER = 2500;
/**
 * Over a bad line the new version may take more than one start, and servers that share a database get it one after
 * another. When it doesn't come, the player has the menu.
 */
const MOST_RESTARTS = 6;

/** So many have led here, and into no room yet. */
let restarts = 0;

/** To be called before the room is left. */
export function restartForUpdate(): void {
  const { я, код } = СЕТЬ;
  if (я) rememberSeat(я);
  try {
    if (restarts < MOST_RESTARTS) sessionStorage.setItem(KEY, `${restarts + 1} ${код ?? ''}`);
    // A proxy in front of several servers chooses by it, so that the next start may get the room's version.
    // biome-ignore lint/suspicious/noDocumentCookie: the other way to set one needs HTTPS and a browser of 2025
    document.cookie = `way=${restarts}`;
  } catch {
    // A browser that forbids storage leads to the menu.
  }
  setTimeout(() => location.reload(), RESTART_AFTER);
}

export function noteLetIn(): void {
  restarts = 0;
}

/** The code of the room that was left for an update, or an empty one when it was the lobby. It is told once. */
export function roomLeftForUpdate(): string | null {
  try {
    const note = sessionStorage.getItem(KEY);
    sessionStorage.removeItem(KEY);
    if (note === null) return null;
    const [count, code] = note.split(' ');
    restarts = Number(count);
    return code;
  } catch {
    return null;
  }
}
