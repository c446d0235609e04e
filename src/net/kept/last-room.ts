/**
 * The room of the party last played on this device, and the one in which its player waits for others: who closes the
 * page or reloads it finds the way back, and so does who switches to a messenger and loses the page by that.
 */
import { keepText, keptText } from '../../client/device-texts';
import type { PlayerId } from '../messages';

export const ROOM_KEY = 'zvd_net_room';
const SEAT_KEY = 'zvd_net_seat';
export const GATHERING_KEY = 'zvd_net_gathering';
/** Later its players have begun or gone. */
const GATHERING_LASTS = 3600_000;

/** The room whose party is on this page's screen. */
export let playedRoom: string | null = null;

export function rememberRoom(code: string | null): void {
  playedRoom = code;
  if (code) keepText(ROOM_KEY, code);
}

/** Windows of one browser share what the device keeps, so each remembers for itself which player it is. */
export function rememberSeat(id: PlayerId): void {
  try {
    sessionStorage.setItem(SEAT_KEY, id);
  } catch {
    // The server then looks for a free seat of this device.
  }
}

export function heldSeat(): PlayerId {
  try {
    return sessionStorage.getItem(SEAT_KEY) ?? '';
  } catch {
    return '';
  }
}

export function lastRoom(): string {
  return keptText(ROOM_KEY);
}

export function forgetRoom(): void {
  keepText(ROOM_KEY, '');
}

/** The server knows no such room any more, or not for this player. The ways to other rooms stay. */
export function forgetWayTo(code: string | null): void {
  if (code === lastRoom()) forgetRoom();
  if (code === lastGathering()) forgetGathering();
}

export function rememberGathering(code: string): void {
  keepText(GATHERING_KEY, `${code} ${Date.now()}`);
}

export function lastGathering(): string {
  const [code, at] = keptText(GATHERING_KEY).split(' ');
  return Date.now() - Number(at) < GATHERING_LASTS ? code : '';
}

export function forgetGathering(): void {
  if (keptText(GATHERING_KEY)) keepText(GATHERING_KEY, '');
}
