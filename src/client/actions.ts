/**
 * What a player does to the party from a screen. Screens call nothing else: alone these are the rules themselves,
 * and in a network party the same entries send orders, whose outcome arrives with a later state. So an answer
 * promises only what both can: that the action was taken or sent.
 */
import { setActiveResearch, startQueue, ускоритьПостройку } from '../rules/economy';
import { chooseDoctrine } from '../rules/economy/doctrines';
import type { Ship, ShipId } from '../rules/fleet';
import { sellShips, sendFleet, setDiploState, tryColonize } from '../rules/fleet';
import type { Colony, Player, Star, StarId } from '../rules/state';
import { type ColonyActions, colonyActions } from './colony-actions';
import { type PowerActions, powerActions } from './power-actions';

type Args<Rule extends (...args: never[]) => unknown> = Parameters<Rule>;

export interface PlayerActions extends ColonyActions, PowerActions {
  /** Ships that left and ships that can't reach the target, as ids or records: only count them. */
  sendFleet(
    shipIds: readonly ShipId[],
    target: StarId,
  ): { readonly sent: readonly (Ship | ShipId)[]; readonly rejected: readonly (Ship | ShipId)[] };
  tryColonize(ship: Ship, star: Star, player: Player): boolean;
  startQueue(
    colony: Colony,
    kind: Args<typeof startQueue>[1],
    refId?: Args<typeof startQueue>[2],
    blueprintId?: Args<typeof startQueue>[3],
  ): boolean;
  /** A network party answers no sum: the money comes with the next state. */
  sellShips(player: Player, shipIds: readonly ShipId[]): { readonly total: number; readonly sold: number };
  setDiploState: typeof setDiploState;
  setActiveResearch(player: Player, type: Args<typeof setActiveResearch>[1], id: number): void;
  chooseDoctrine(player: Player, id: string): boolean;
  ускоритьПостройку(colony: Colony): boolean;
}

export const действия: PlayerActions = {
  ...colonyActions,
  ...powerActions,
  sendFleet,
  tryColonize,
  startQueue: (colony, kind, refId, blueprintId) => startQueue(colony, kind, refId, blueprintId),
  sellShips,
  setDiploState,
  setActiveResearch,
  chooseDoctrine,
  ускоритьПостройку,
};
