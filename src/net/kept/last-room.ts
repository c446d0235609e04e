/**
 * The rooms of the parties last played on this device, and the one in which its player waits for others: who closes the
 * page or reloads it finds the way back, and so does who switches to a messenger and loses the page by that.
 */
import { keepText, keptText } from '../../client/device-texts';
import type { PlayerId } from '../messages';

export const ROOM_KEY = 'zvd_net_room';
const SEAT_KEY = 'zvd_net_seat';
export const GATHERING_KEY = 'zvd_net_gathering';
/** More would be long forgotten, and leave no place for other ways. */
const MOST_ROOMS = 3;
/** Later its players have begun or gone. */
const GATHERING_LASTS = 3600_000;

/** The room whose party is on this page's screen. */
export let playedRoom: string | null = null;

export function notePlayedRoom(code: string | null): void {
  playedRoom = code;
}

/** As soon as its party begins: a phone may end the page while that is being loaded. */
export function rememberRoom(code: string | null): void {
  if (code) keepRooms([code, ...otherRooms(code)]);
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

/** Of the parties in which the player still has a seat, the last one first. */
export function lastRooms(): string[] {
  return keptText(ROOM_KEY).split(' ').filter(Boolean);
}

/** Its party is over, and the player has seen how it ended. */
export function forgetRoom(code: string | null): void {
  keepRooms(otherRooms(code));
}

/** The server knows no such room any more, or not for this player. The ways to other rooms stay. */
export function forgetWayTo(code: string | null): void {
  forgetRoom(code);
  forgetGathering(code);
}

export function rememberGathering(code: string): void {
  keepText(GATHERING_KEY, `${code} ${Date.now()}`);
}

export function lastGathering(): string {
  const [code, at] = keptText(GATHERING_KEY).split(' ');
  return Date.now() - Number(at) < GATHERING_LASTS ? code : '';
}

/** Another window of this browser may wait in another room. */
export function forgetGathering(code: string | null): void {
  if (code && code === lastGathering()) keepText(GATHERING_KEY, '');
}

function otherRooms(code: string | null): string[] {
  return lastRooms().filter((each) => each !== code);
}

function keepRooms(codes: readonly string[]): void {
  keepText(ROOM_KEY, codes.slice(0, MOST_ROOMS).join(' '));
}
