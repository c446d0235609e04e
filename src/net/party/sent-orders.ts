/**
 * What a player does in a network party goes to the server as an order, which says no more than what was pressed.
 * Where the screen tells sums or reasons, the rule is asked here first, and what it refuses is not sent.
 */
import { type PlayerActions, действия } from '../../client/actions';
import { colonyActions } from '../../client/colony-actions';
import { powerActions } from '../../client/power-actions';
import { t } from '../../lang';
import { leaveNow } from '../../map/flown-share';
import type { BuildJob, ProjectName, TradeResult } from '../../rules/economy';
import { acceptanceReason, salvageOf, sendFleet } from '../../rules/fleet';
import type { Order, OrderName, OrdersSent } from '../../rules/party';
import { G, playerShips, type ResearchRef } from '../../rules/state';
import { сетьИдёт } from '../link';
import { сетьСообщение } from '../notices';
import { СЕТЬ } from '../session-record';
import { aheadOfServer, sendOrder } from './unanswered-orders';

/** One press can order about many colonies, and is answered once. */
const TELL_AGAIN_AFTER = 2000;

let toldOfLostLink = 0;

/** Answers whether the order was taken: not in a party alone, and not over a broken link. */
export function сетьПриказ<Name extends OrderName>(
  что: Name,
  данные: Readonly<OrdersSent[Name]>,
  isShown = false,
): boolean {
  if (!G?.сетеваяИгра || !сетьИдёт()) return false;
  СЕТЬ.отправлено++;
  sendOrder({ ...данные, что } as Order, isShown);
  return true;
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
  sendFleet(shipIds, target) {
    if (!isLinked()) return { sent: [], rejected: [] };
    const dispatch = aheadOfServer(() => sendFleet(shipIds, target));
    const корабли = dispatch.sent.map(({ id }) => id);
    if (корабли.length) сетьПриказ('флот', { корабли, куда: target }, true);
    leaveNow(корабли);
    return dispatch;
  },
  tryColonize: (ship, star) => send('колония', { корабль: ship?.id ?? null, звезда: star?.id ?? null }),
  startQueue: (colony, kind, refId, blueprintId) =>
    send('очередь', { звезда: colony.starId, вид: kind, id: refId, чертёж: blueprintId }),
  ускоритьПостройку: (colony) => send('ускорить', { звезда: colony.starId, job: nameOf(colony.queue) }),
  sellShips(player, shipIds) {
    const leaving = playerShips(player.id).filter(({ id, travel }) => shipIds.includes(id) && !travel);
    const sale = { total: salvageOf(leaving), sold: leaving.length };
    return send('продать', { корабли: shipIds }) ? sale : { total: 0, sold: 0 };
  },
  setDiploState(_, other, state, reason) {
    send('дипломатия', { кому: other, состояние: state, причина: reason });
  },
  setActiveResearch(_, type, id) {
    send('наука', { разработка: { type, id: Number(id) } });
  },
  chooseDoctrine: (_, id) => send('доктрина', { id }),

  keepHouse: (colony, change) => send('хозяйство', { звезда: colony.starId, ...change }),
  taxEverywhere: (rate) => send('хозяйство', { taxEverywhere: rate }),
  cancelJob(colony) {
    send('снятьОчередь', { звезда: colony.starId, job: nameOf(colony.queue) });
  },
  cancelWaiting(colony, project) {
    send('cancelWaiting', { звезда: colony.starId, project });
  },
  abandonColony(star) {
    const left = isLinked() ? aheadOfServer(() => colonyActions.abandonColony(star)) : null;
    if (left) сетьПриказ('abandonColony', { звезда: star.id }, true);
    return left;
  },
  setAutoStaff: (isOn, colony) => send('хозяйство', { звезда: colony.starId, автонайм: isOn }),
  setConvoys: (isOn) => send('convoys', { isOn }),
  setConvoyLimit: (limit) => send('хозяйство', { пределКонвоев: limit }),

  modernizeShips(player, shipIds) {
    if (!isLinked()) return { done: 0, spent: 0 };
    const outcome = powerActions.modernizeShips(player, shipIds);
    if (outcome.done) сетьПриказ('refit', { корабли: shipIds }, true);
    return outcome;
  },
  queueResearch: (player, type, id) =>
    isLinked() &&
    powerActions.queueResearch(player, type, id) &&
    сетьПриказ('queueResearch', { разработка: { type, id } }, true),
  dropResearch(player, place) {
    const item: ResearchRef | undefined = player.sciQueued?.[place];
    return item !== undefined && send('dropResearch', { разработка: item });
  },
  directResearch: (_, { theorySplit, catAlloc }) => send('наука', { раскол: theorySplit, области: catAlloc }),
  keepDesign: (_, design) => send('чертёж', { чертёж: design }),
  changeDesign() {},
  dropDesign(_, designId) {
    send('чертёжУбрать', { id: designId });
  },
  askForPeace(_, asked) {
    send('дипломатия', { кому: asked, состояние: 'peace', причина: t('diplo.talksOk') });
    return null;
  },
  acceptOffer: (offer) =>
    isLinked() &&
    aheadOfServer(() => powerActions.acceptOffer(offer)) &&
    сетьПриказ(
      'дипломатия',
      { кому: offer.fromId, состояние: 'peace', причина: acceptanceReason(offer), isAnswer: true },
      true,
    ),
  refuseOffer(offer) {
    send('refuseOffer', { кому: offer.fromId });
  },
  tradeBuy: (...deal) => trade('buy', deal),
  tradeSell: (...deal) => trade('sell', deal),
};

function trade(way: 'buy' | 'sell', deal: Parameters<PlayerActions['tradeBuy']>): TradeResult {
  if (!isLinked()) return { ok: false, why: t('net.lost') };
  const isPurchase = way === 'buy';
  const rule = isPurchase ? powerActions.tradeBuy : powerActions.tradeSell;
  const result = aheadOfServer(() => rule(...deal));
  // Ordered is what the player was told, which may be less than he asked for.
  if (result.ok)
    сетьПриказ('торговля', { ресурс: deal[2], сколько: result.count, покупка: isPurchase }, true);
  return result;
}

function nameOf(job: BuildJob | null): ProjectName | null {
  return job && { kind: job.kind, refId: job.refId, blueprintId: job.blueprintId, order: job.order };
}
