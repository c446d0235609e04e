/**
 * Everything a player of a network party can do to it. The server looks an order up by its name and runs it for
 * the seat that sent it; each entry itself checks that the seat acts only on what it owns.
 */
import {
  chooseDoctrine,
  type ProjectKind,
  setActiveResearch,
  startQueue,
  tradeResource,
  ускоритьПостройку,
} from '../economy';
import { canModernize, modernizeShips, sellShips, sendFleet, setDiploState, tryColonize } from '../fleet';
import { G, getPlayer, getStar } from '../state';
import type { GameState, Seat } from '../state/party-records';
import {
  cancelJob,
  cancelWaitingJob,
  colonyWithJob,
  giveUpColony,
  keepHouse,
  ownColony,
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
import type { OrderName } from './orders-sent';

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
  tradeResource?: typeof tradeResource;
  /** Hears what an order has not carried out, or only in part. */
  leaveOut?: (why: OrderRefusal) => void;
  /** The order's own number, if it has one. */
  number?: number;
  /** The player's screen is ahead of the server here: what chance or another power decides is still open. */
  isAhead?: boolean;
}

/** Why an order was not carried out, or not all of it. */
export type OrderRefusal =
  | 'не ваши корабли'
  | 'слишком далеко'
  | 'не все корабли смогли его выполнить'
  | 'на эти работы не хватает жителей'
  | 'проектов уже слишком много'
  | 'хватило не на всё'
  | 'сейчас это невозможно'
  | 'приказ не удалось выполнить';

/** Only `флот` answers. */
export type OrderAnswer = { ушло: number } | { ошибка: OrderRefusal };

export interface GameOrder<Name extends OrderName> {
  (seat: Seat, data: OrderData<Name>, env: OrderEnvironment): OrderAnswer | undefined;
  /** It is done only if it has changed the party. Without this, an order may well repeat what is so already. */
  readonly mustChange?: true;
}

const PROJECTS: readonly ProjectKind[] = [
  'building',
  'ship',
  'colonizer',
  'houses',
  'trade',
  'clone',
  'terra',
];

/** Without inherited names, so that a message can call nothing but an order. */
export const ПРИКАЗЫ_ИГРЫ: { readonly [Name in OrderName]: GameOrder<Name> } = Object.assign(
  Object.create(null),
  {
    флот: sendOwnFleet,
    продать: changing(sellOwnShips),
    refit: changing(refitShips),
    колония: changing(settle),

    очередь: changing(queueProject),
    ускорить: changing(rush),
    снятьОчередь: changing(cancelJob),
    cancelWaiting: changing(cancelWaitingJob),
    abandonColony: changing(giveUpColony),
    налог: (seat, data, env) => setTax(ownColony(seat, data, env), data.ставка),
    доли: (seat, data, env) => setWorkers(ownColony(seat, data, env), data.alloc, env),
    хозяйство: keepHouse,
    convoys: switchConvoys,
    торговля: changing(trade),

    дипломатия: changeRelation,
    refuseOffer: declineOffer,

    наука: directResearch,
    queueResearch: changing(queueResearch),
    dropResearch,
    доктрина: changing(adoptDoctrine),

    чертёж: adoptDesign,
    чертёжУбрать: dropDesign,
  } satisfies { [Name in OrderName]: GameOrder<Name> },
);

/** The order of this name, which may come from anywhere. */
export function orderNamed(name: string): GameOrder<OrderName> | undefined {
  return (ПРИКАЗЫ_ИГРЫ as Readonly<Record<string, GameOrder<OrderName>>>)[name];
}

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

function changing<Name extends OrderName>(order: GameOrder<Name>): GameOrder<Name> {
  return Object.assign(order, { mustChange: true } as const);
}

function sendOwnFleet(seat: Seat, data: OrderData<'флот'>, env: OrderEnvironment): OrderAnswer | undefined {
  const ships = ownShips(seat, data.корабли, env);
  if (!ships.length) return { ошибка: 'не ваши корабли' };
  const target = env.getStar(text(data.куда));
  if (!target) return undefined;
  const there = ships.filter(({ locationStarId }) => locationStarId === target.id).length;
  const ids = ships.map(({ id }) => id);
  const { sent } = env.sendFleet(ids, target.id);
  if (!sent.length && !there) return { ошибка: 'слишком далеко' };
  tellOfOtherShips(data.корабли, sent.length + there, env);
  return { ушло: sent.length };
}

function queueProject(seat: Seat, data: OrderData<'очередь'>, env: OrderEnvironment): undefined {
  const colony = ownColony(seat, data, env);
  const kind = PROJECTS.find((each) => each === data.вид);
  const building = kind === 'building' ? wholeNumber(data.id, -1) : undefined;
  if (!colony || !kind || !env.startQueue(colony, kind, building, text(data.чертёж))) return;
  const project = colony.queued.at(-1) ?? colony.queue;
  if (project && env.number) project.order = env.number;
}

function rush(seat: Seat, data: OrderData<'ускорить'>, env: OrderEnvironment): undefined {
  const colony = colonyWithJob(seat, data, env);
  if (colony) env.ускоритьПостройку?.(colony);
}

function sellOwnShips(seat: Seat, data: OrderData<'продать'>, env: OrderEnvironment): undefined {
  const parked = ownShips(seat, data.корабли, env).filter((ship) => !ship.travel);
  const player = env.getPlayer(seat);
  if (!player || !parked.length) return;
  env.sellShips(
    player,
    parked.map(({ id }) => id),
  );
  tellOfOtherShips(data.корабли, parked.length, env);
}

function refitShips(seat: Seat, data: OrderData<'refit'>, env: OrderEnvironment): undefined {
  const parked = ownShips(seat, data.корабли, env).filter((ship) => !ship.travel);
  const player = env.getPlayer(seat);
  if (!player || !parked.length) return;
  const old = parked.filter((ship) => canModernize(ship, player));
  const { done } = modernizeShips(
    player,
    old.map(({ id }) => id),
  );
  if (done < old.length) env.leaveOut?.('хватило не на всё');
  tellOfOtherShips(data.корабли, parked.length, env);
}

function switchConvoys(seat: Seat, { isOn }: OrderData<'convoys'>, { G }: OrderEnvironment): undefined {
  if (typeof isOn === 'boolean') G.convoysBySeat = { ...G.convoysBySeat, [seat]: isOn };
}

function settle(seat: Seat, data: OrderData<'колония'>, env: OrderEnvironment): undefined {
  const [ship] = ownShips(seat, [data.корабль], env);
  const star = env.getStar(text(data.звезда));
  const player = env.getPlayer(seat);
  if (!ship?.colonizer || ship.travel || !star || ship.locationStarId !== star.id || !player) return;
  env.tryColonize(ship, star, player);
}

function adoptDoctrine(seat: Seat, data: OrderData<'доктрина'>, env: OrderEnvironment): undefined {
  const player = env.getPlayer(seat);
  const id = text(data.id);
  if (player && id) env.chooseDoctrine?.(player, id);
}

function trade(seat: Seat, data: OrderData<'торговля'>, env: OrderEnvironment): undefined {
  const player = env.getPlayer(seat);
  const resource = text(data.ресурс);
  if (!player || !resource) return;
  const amount = wholeNumber(data.сколько);
  const result = env.tradeResource?.(player, resource, amount, data.покупка === true ? 'buy' : 'sell');
  if (result?.ok && result.count < amount) env.leaveOut?.('хватило не на всё');
}

/** Some may have been lost or have left meanwhile, and some may be out of reach. */
function tellOfOtherShips(named: unknown, followed: number, env: OrderEnvironment): void {
  if (Array.isArray(named) && new Set(named).size > followed) {
    env.leaveOut?.('не все корабли смогли его выполнить');
  }
}

function ownShips(seat: Seat, ids: unknown, env: OrderEnvironment) {
  const wanted = new Set(Array.isArray(ids) ? ids : []);
  return env.G.ships.filter((ship) => wanted.has(ship.id) && ship.ownerId === Number(seat));
}
