/** What a player does to the own power as a whole, as the rules do it in a party played alone. */

import { askForPeace } from '../rules/ai';
import { tradeBuy, tradeSell, вОчередьНауки, изОчередиНауки } from '../rules/economy';
import {
  acceptOffer,
  type Blueprint,
  type DiploOffer,
  modernizeShips,
  refuseOffer,
  type ShipId,
} from '../rules/fleet';
import type { Player, ResearchRef, Seat } from '../rules/state';

export interface PowerActions {
  modernizeShips(
    player: Player,
    shipIds: readonly ShipId[],
  ): { readonly done: number; readonly spent: number };
  queueResearch(player: Player, type: ResearchRef['type'], id: number): boolean;
  /** Takes an item off the waiting list, by its place there. */
  dropResearch(player: Player, place: number): boolean;
  /** Another share of theory, or other priorities of the fields; false over a lost link. */
  directResearch(player: Player, change: Partial<Pick<Player, 'theorySplit' | 'catAlloc'>>): boolean;
  /** Adds the design, or stores its changes; answers whether that worked. */
  keepDesign(player: Player, design: Blueprint): boolean;
  /** A change in the editor: alone it holds at once, but a room's yards build what was saved last. */
  changeDesign(player: Player, design: Blueprint): void;
  dropDesign(player: Player, designId: string): void;
  /** Nothing when the answer comes later. */
  askForPeace(asking: Seat, asked: Seat): boolean | null;
  /** Makes peace, at the price of the tribute if one is demanded; false when the money is short. */
  acceptOffer(offer: DiploOffer): boolean;
  /** A tribute refused means war. */
  refuseOffer(offer: DiploOffer): void;
  tradeBuy: typeof tradeBuy;
  tradeSell: typeof tradeSell;
}

export const powerActions: PowerActions = {
  modernizeShips,
  queueResearch: вОчередьНауки,
  dropResearch: изОчередиНауки,
  directResearch(player, change) {
    Object.assign(player, change);
    return true;
  },
  keepDesign,
  changeDesign: keepDesign,
  dropDesign(player, designId) {
    player.blueprints = player.blueprints.filter(({ id }) => id !== designId);
  },
  askForPeace: (asking, asked) => askForPeace(asking, asked),
  acceptOffer: (offer) => acceptOffer(offer),
  refuseOffer,
  tradeBuy,
  tradeSell,
};

function keepDesign({ blueprints }: Player, design: Blueprint): true {
  const place = blueprints.findIndex(({ id }) => id === design.id);
  blueprints[place < 0 ? blueprints.length : place] = { ...design };
  return true;
}
