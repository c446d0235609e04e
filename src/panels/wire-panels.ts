/** Gives the shell the management panels. */
import { neighbours } from '../shell/neighbours';
import { closePanel, openPanel } from './sliding-panel';

export function wirePanels(): void {
  Object.assign(neighbours, { closePanel, openPanel });
}
