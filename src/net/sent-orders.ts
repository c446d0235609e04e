/**
 * What a player does in a network party goes to the server as an order. Most actions only send it, and their outcome
 * comes with the next state. Those whose screens tell sums or reasons are done here as well, by the same rules.
 */
import { type PlayerActions, действия } from '../client/actions';
import { colonyActions } from '../client/colony-actions';
import { powerActions } from '../client/power-actions';
import { t } from '../lang';
import { setActiveResearch, type TradeResult } from '../rules/economy';
import { acceptanceReason, salvageOf } from '../rules/fleet';
import type { Order, OrderName, OrdersSent } from '../rules/party';
import { G, type Player, playerShips, type ResearchRef } from '../rules/state';
import { сетьИдёт, сетьСообщение } from './session';
import { СЕТЬ } from './session-record';
import { sendOrder } from './unanswered-orders';

/** One press can order about many colonies, and is answered once. */
const TELL_AGAIN_AFTER = 2000;

let toldOfLostLink = 0;

/** Answers whether the order has left: not in a party alone, and not over a broken link. */
export function сетьПриказ<Name extends OrderName>(что: Name, данные: Readonly<OrdersSent[Name]>): boolean {
  if (!G?.сетеваяИгра || !сетьИдёт()) return false;
  СЕТЬ.отправлено++;
  sendOrder({ ...данные, что } as Order);
  return true;
}

function сетьОбновитьНауку(player: Player | null): void {
  if (player) сетьПриказ('наука', { раскол: player.theorySplit, области: [...(player.catAlloc ?? [])] });
}

/** From then on each call asks anew which party is open, so a party played alone later has its rules. */
export function сетьПерехватитьДействия(): void {
  if (СЕТЬ.перехвачено) return;
  СЕТЬ.перехвачено = true;
  const alone = { ...действия };
  const divert = <Name extends keyof PlayerActions>(name: Name) => {
    const choose = (...args: never[]) => {
      const action = (G?.сетеваяИгра ? ordered : alone)[name] as (...args: never[]) => unknown;
      return action(...args);
    };
    действия[name] = choose as PlayerActions[Name];
  };
  for (const name of Object.keys(ordered) as (keyof PlayerActions)[]) divert(name);
}

/** An action over a broken link would be undone by the next state, so it is refused, and the player told why. */
function isLinked(): boolean {
  if (сетьИдёт()) return true;
  if (Date.now() - toldOfLostLink > TELL_AGAIN_AFTER) {
    toldOfLostLink = Date.now();
    сетьСообщение(t('net.lost'));
  }
  return false;
}

const send = <Name extends OrderName>(что: Name, данные: Readonly<OrdersSent[Name]>) =>
  isLinked() && сетьПриказ(что, данные);

const ordered: PlayerActions = {
  sendFleet: (shipIds, target) => ({
    sent: send('флот', { корабли: shipIds, куда: target }) ? [...shipIds] : [],
    rejected: [],
  }),
  tryColonize: (ship, star) => send('колония', { корабль: ship?.id ?? null, звезда: star?.id ?? null }),
  startQueue: (colony, kind, refId, blueprintId) =>
    send('очередь', { звезда: colony.starId, вид: kind, id: refId, чертёж: blueprintId }),
  ускоритьПостройку: (colony) => send('ускорить', { звезда: colony.starId }),
  sellShips(player, shipIds) {
    if (!send('продать', { корабли: shipIds })) return { total: 0, sold: 0 };
    const leaving = playerShips(player.id).filter(({ id, travel }) => shipIds.includes(id) && !travel);
    return { total: salvageOf(leaving), sold: leaving.length };
  },
  setDiploState(_, other, state, reason) {
    send('дипломатия', { кому: other, состояние: state, причина: reason });
  },
  setActiveResearch(player, type, id) {
    // The next choice waits behind this one.
    if (send('наука', { разработка: { type, id: Number(id) } })) setActiveResearch(player, type, Number(id));
  },
  chooseDoctrine: (_, id) => send('доктрина', { id }),

  keepHouse({ starId, alloc, tax, spec }) {
    send('хозяйство', { звезда: starId, alloc, налог: tax, spec });
  },
  cancelJob(colony) {
    if (send('снятьОчередь', { звезда: colony.starId })) colonyActions.cancelJob(colony);
  },
  cancelWaiting(colony, project) {
    if (send('cancelWaiting', { звезда: colony.starId, project })) {
      colonyActions.cancelWaiting(colony, project);
    }
  },
  abandonColony: (star) =>
    send('abandonColony', { звезда: star.id }) ? colonyActions.abandonColony(star) : null,
  setAutoStaff(isOn, colony) {
    if (send('хозяйство', { звезда: colony.starId, автонайм: isOn }))
      colonyActions.setAutoStaff(isOn, colony);
  },
  setConvoys(isOn) {
    if (send('convoys', { isOn })) colonyActions.setConvoys(isOn);
  },
  setConvoyLimit(limit) {
    if (send('хозяйство', { пределКонвоев: limit })) colonyActions.setConvoyLimit(limit);
  },

  modernizeShips(player, shipIds) {
    if (!isLinked()) return { done: 0, spent: 0 };
    const outcome = powerActions.modernizeShips(player, shipIds);
    if (outcome.done) сетьПриказ('refit', { корабли: shipIds });
    return outcome;
  },
  queueResearch: (player, type, id) =>
    isLinked() &&
    powerActions.queueResearch(player, type, id) &&
    сетьПриказ('queueResearch', { разработка: { type, id } }),
  dropResearch(player, place) {
    const item: ResearchRef | undefined = player.sciQueued?.[place];
    return (
      item !== undefined &&
      isLinked() &&
      powerActions.dropResearch(player, place) &&
      сетьПриказ('dropResearch', { разработка: item })
    );
  },
  directResearch(player) {
    if (isLinked()) сетьОбновитьНауку(player);
  },
  keepDesign: (player, design) =>
    send('чертёж', { чертёж: design }) && powerActions.keepDesign(player, design),
  dropDesign(player, designId) {
    if (send('чертёжУбрать', { id: designId })) powerActions.dropDesign(player, designId);
  },
  askForPeace(_, asked) {
    send('дипломатия', { кому: asked, состояние: 'peace', причина: t('diplo.talksOk') });
    return null;
  },
  acceptOffer: (offer) =>
    isLinked() &&
    powerActions.acceptOffer(offer) &&
    сетьПриказ('дипломатия', { кому: offer.fromId, состояние: 'peace', причина: acceptanceReason(offer) }),
  refuseOffer(offer) {
    if (send('refuseOffer', { кому: offer.fromId })) powerActions.refuseOffer(offer);
  },
  tradeBuy: (...deal) => trade('buy', deal),
  tradeSell: (...deal) => trade('sell', deal),
};

function trade(way: 'buy' | 'sell', deal: Parameters<PlayerActions['tradeBuy']>): TradeResult {
  if (!isLinked()) return { ok: false, why: t('net.lost') };
  const result = way === 'buy' ? powerActions.tradeBuy(...deal) : powerActions.tradeSell(...deal);
  const [, , resource, count] = deal;
  if (result.ok) сетьПриказ('торговля', { ресурс: resource, сколько: count, покупка: way === 'buy' });
  return result;
}
