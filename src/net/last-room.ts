/** The room of the party last played on this device: who closes the page or reloads it finds the way back. */
import { keepText, keptText } from '../client/device-texts';

export const ROOM_KEY = 'zvd_net_room';

export function rememberRoom(code: string): void {
  keepText(ROOM_KEY, code);
}

export function lastRoom(): string {
  return keptText(ROOM_KEY);
}

export function forgetRoom(): void {
  keepText(ROOM_KEY, '');
}
