/**
 * Everything a player of a network party can do to it. The server looks an order up by its name and runs it for
 * the seat that sent it; each entry itself checks that the seat acts only on what it owns.
 */
import { chooseDoctrine, setActiveResearch, startQueue, tradeResource, ускоритьПостройку } from '../economy';
import { modernizeShips, sellShips, sendFleet, setDiploState, tryColonize } from '../fleet';
import { G, getPlayer, getStar } from '../state';
import type { GameState, Player, Seat } from '../state/party-records';
import {
  cancelJob,
  cancelWaitingJob,
  giveUpColony,
  keepHouse,
  ownColony,
  type ProjectKinds,
  setTax,
  setWorkers,
} from './orders-colony';
import {
  adoptDesign,
  changeRelation,
  declineOffer,
  directResearch,
  dropDesign,
  dropResearch,
  queueResearch,
} from './orders-power';
import { type OrderData, text, wholeNumber } from './orders-reading';

/** The rules that orders call, on the party they change. An order whose optional rule is absent does nothing. */
export interface OrderEnvironment {
  G: GameState;
  getStar: typeof getStar;
  getPlayer: typeof getPlayer;
  sendFleet: typeof sendFleet;
  sellShips: typeof sellShips;
  tryColonize: typeof tryColonize;
  setDiploState: typeof setDiploState;
  startQueue: typeof startQueue;
  ускоритьПостройку?: typeof ускоритьПостройку;
  chooseDoctrine?: typeof chooseDoctrine;
  setActiveResearch: typeof setActiveResearch;
  tradeResource?: (player: Player, resource: string, amount: number, way: 'buy' | 'sell') => void;
}

/** Only `флот` answers. */
export type OrderAnswer = { ушло: number } | { ошибка: 'не ваши корабли' | 'слишком далеко' };
export type GameOrder = (seat: Seat, data: OrderData, env: OrderEnvironment) => OrderAnswer | undefined;
export type Order = OrderData & { readonly что: string };

const PROJECTS: ProjectKinds = ['building', 'ship', 'colonizer', 'houses', 'trade', 'clone', 'terra'];

/** Without inherited names, so that a message can call nothing but an order. */
export const ПРИКАЗЫ_ИГРЫ: Readonly<Record<string, GameOrder>> = Object.assign(Object.create(null), {
  флот: sendOwnFleet,
  очередь: queueProject,
  ускорить: rush,
  снятьОчередь: (seat, data, env) => void cancelJob(seat, data, env),
  налог: (seat, data, env) => void setTax(ownColony(seat, data, env), data.ставка),
  доли: (seat, data, env) => void setWorkers(ownColony(seat, data, env), data.alloc),
  хозяйство: (seat, data, env) => void keepHouse(seat, data, env),
  продать: sellOwnShips,
  колония: settle,
  дипломатия: (seat, data, env) => void changeRelation(seat, data, env),
  наука: (seat, data, env) => void directResearch(seat, data, env),
  доктрина: adoptDoctrine,
  торговля: trade,
  чертёжУбрать: (seat, data, env) => void dropDesign(seat, data, env),
  чертёж: (seat, data, env) => void adoptDesign(seat, data, env),
  refit: refitShips,
  abandonColony: (seat, data, env) => void giveUpColony(seat, data, env),
  cancelWaiting: (seat, data, env) => void cancelWaitingJob(seat, data, env),
  queueResearch: (seat, data, env) => void queueResearch(seat, data, env),
  dropResearch: (seat, data, env) => void dropResearch(seat, data, env),
  refuseOffer: (seat, data) => void declineOffer(seat, data),
  convoys: switchConvoys,
} satisfies Record<string, GameOrder>);

/** The rules of the open party, as the server gives them to orders. */
export function orderEnvironment(): OrderEnvironment {
  return {
    G,
    getStar,
    getPlayer,
    sendFleet,
    sellShips,
    tryColonize,
    setDiploState,
    startQueue,
    ускоритьПостройку,
    chooseDoctrine,
    setActiveResearch,
    tradeResource,
  };
}

function sendOwnFleet(seat: Seat, data: OrderData, env: OrderEnvironment): OrderAnswer | undefined {
  const ids = ownShips(seat, data.корабли, env).map(({ id }) => id);
  if (!ids.length) return { ошибка: 'не ваши корабли' };
  const target = env.getStar(text(data.куда));
  if (!target) return undefined;
  const { sent } = env.sendFleet(ids, target.id);
  return sent.length ? { ушло: sent.length } : { ошибка: 'слишком далеко' };
}

function queueProject(seat: Seat, data: OrderData, env: OrderEnvironment): undefined {
  const colony = ownColony(seat, data, env);
  const kind = PROJECTS.find((each) => each === data.вид);
  const building = kind === 'building' ? wholeNumber(data.id, -1) : undefined;
  if (colony && kind) env.startQueue(colony, kind, building, text(data.чертёж));
}

function rush(seat: Seat, data: OrderData, env: OrderEnvironment): undefined {
  const colony = ownColony(seat, data, env);
  if (colony) env.ускоритьПостройку?.(colony);
}

function sellOwnShips(seat: Seat, data: OrderData, env: OrderEnvironment): undefined {
  const parked = ownShips(seat, data.корабли, env).filter((ship) => !ship.travel);
  const player = env.getPlayer(seat);
  if (player && parked.length) {
    env.sellShips(
      player,
      parked.map(({ id }) => id),
    );
  }
}

function refitShips(seat: Seat, data: OrderData, env: OrderEnvironment): undefined {
  const player = env.getPlayer(seat);
  const ids = ownShips(seat, data.корабли, env).map(({ id }) => id);
  if (player) modernizeShips(player, ids);
}

function switchConvoys(seat: Seat, { isOn }: OrderData, { G }: OrderEnvironment): undefined {
  if (typeof isOn === 'boolean') G.convoysBySeat = { ...G.convoysBySeat, [seat]: isOn };
}

function settle(seat: Seat, data: OrderData, env: OrderEnvironment): undefined {
  const [ship] = ownShips(seat, [data.корабль], env);
  const star = env.getStar(text(data.звезда));
  const player = env.getPlayer(seat);
  if (!ship?.colonizer || ship.travel || !star || ship.locationStarId !== star.id || !player) return;
  env.tryColonize(ship, star, player);
}

function adoptDoctrine(seat: Seat, data: OrderData, env: OrderEnvironment): undefined {
  const player = env.getPlayer(seat);
  const id = text(data.id);
  if (player && id) env.chooseDoctrine?.(player, id);
}

function trade(seat: Seat, data: OrderData, env: OrderEnvironment): undefined {
  const player = env.getPlayer(seat);
  const resource = text(data.ресурс);
  if (!player || !resource) return;
  env.tradeResource?.(player, resource, wholeNumber(data.сколько), data.покупка === true ? 'buy' : 'sell');
}

function ownShips(seat: Seat, ids: unknown, env: OrderEnvironment) {
  const wanted = new Set(Array.isArray(ids) ? ids : []);
  return env.G.ships.filter((ship) => wanted.has(ship.id) && ship.ownerId === Number(seat));
}
