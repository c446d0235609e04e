/** Starts the ship and fleet viewer, and gives the other rooms what it offers them. */
import { isShown } from '../client/page-elements';
import { neighbours } from '../client/rooms';
import type { ViewerRoom } from '../client/rooms/viewer-room';
import { снятьФокусФлота } from './fleet-focus';
import { wireFleetView, закрытьОсмотрФлота, открытьОсмотрФлота } from './fleet-view';
import {
  wireShipWindow,
  закрытьОсмотр,
  открытьОсмотр,
  открытьОсмотрКорпуса,
  открытьОсмотрСтанции,
} from './ship-window';

export function wireViewer(): void {
  Object.assign(neighbours, {
    closeViewers,
    открытьОсмотр,
    открытьОсмотрКорпуса,
    открытьОсмотрСтанции,
    открытьОсмотрФлота,
    снятьФокусФлота,
  } satisfies ViewerRoom);
  wireShipWindow();
  wireFleetView();
  addEventListener('keydown', closeByEscape, { capture: true });
}

function closeViewers(): void {
  закрытьОсмотр();
  закрытьОсмотрФлота();
}

/** Before the shell's keys: one press closes one thing, whatever key the player has chosen for closing. */
function closeByEscape(event: KeyboardEvent): void {
  if (event.code !== 'Escape') return;
  if (isShown('ship-viewer')) закрытьОсмотр();
  else if (!isShown('fleet-viewer')) return;
  else if (!снятьФокусФлота()) закрытьОсмотрФлота();
  event.stopImmediatePropagation();
}
