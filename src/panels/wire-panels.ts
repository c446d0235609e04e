/** Gives the shell the management panels. */
import { neighbours } from '../client/rooms';
import type { PanelRoom } from '../client/rooms/panel-room';
import { closePanel, openPanel } from './sliding-panel';

export function wirePanels(): void {
  Object.assign(neighbours, { closePanel, openPanel } satisfies Partial<PanelRoom>);
}
