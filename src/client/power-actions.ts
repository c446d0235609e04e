/** What a player does to the own power as a whole, as the rules do it in a party played alone. */

import { t } from '../lang';
import { askForPeace, type PeaceAnswer } from '../rules/ai';
import { tradeBuy, tradeSell, вОчередьНауки } from '../rules/economy';
import { type Blueprint, type DiploOffer, modernizeShips, type ShipId, setDiploState } from '../rules/fleet';
import { G, getPlayer, type Player, type ResearchRef, type Seat, изОчередиНауки } from '../rules/state';

export interface PowerActions {
  modernizeShips(
    player: Player,
    shipIds: readonly ShipId[],
  ): { readonly done: number; readonly spent: number };
  queueResearch(player: Player, type: ResearchRef['type'], id: number): boolean;
  /** Takes an item off the waiting list, by its place there. */
  dropResearch(player: Player, place: number): boolean;
  /** The share of theory or the priorities of the fields were changed on screen. Only a network party has something left to do. */
  directResearch(player: Player): void;
  /** Adds the design, or stores its changes; answers whether that worked. */
  keepDesign(player: Player, design: Blueprint): boolean;
  dropDesign(player: Player, designId: string): void;
  /** Nothing when the answer comes later. */
  askForPeace(asking: Seat, asked: Seat): PeaceAnswer | null;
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
  directResearch() {},
  keepDesign(player, design) {
    if (!player.blueprints.includes(design)) player.blueprints.push(design);
    return true;
  },
  dropDesign(player, designId) {
    player.blueprints = player.blueprints.filter(({ id }) => id !== designId);
  },
  askForPeace: (asking, asked) => askForPeace(asking, asked),
  acceptOffer(offer) {
    const payer = getPlayer(offer.toId ?? 0);
    const from = getPlayer(offer.fromId);
    if (!payer || !from) return false;
    const isTribute = offer.kind === 'tribute';
    if (isTribute) {
      if (payer.money < offer.sum) return false;
      payer.money -= offer.sum;
      from.money += offer.sum;
    }
    dropOffer(offer);
    setDiploState(payer.id, from.id, 'peace', t(isTribute ? 'diplo.tributePaid' : 'diplo.bothAgreed'));
    return true;
  },
  refuseOffer(offer) {
    dropOffer(offer);
    if (offer.kind === 'tribute') {
      setDiploState(offer.toId ?? 0, offer.fromId, 'war', t('diplo.tributeUnpaid'));
    }
  },
  tradeBuy,
  tradeSell,
};

function dropOffer({ fromId, toId }: DiploOffer): void {
  const isSame = (offer: DiploOffer) => offer.fromId === fromId && (offer.toId ?? 0) === (toId ?? 0);
  G.diploOffers = (G.diploOffers ?? []).filter((offer) => !isSame(offer));
}
