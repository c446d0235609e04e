/** The room of the party last played on this device: who closes the page or reloads it finds the way back. */
import { keepText, keptText } from '../client/device-texts';
import type { PlayerId } from './messages';

export const ROOM_KEY = 'zvd_net_room';
const SEAT_KEY = 'zvd_net_seat';

export function rememberRoom(code: string): void {
  keepText(ROOM_KEY, code);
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
