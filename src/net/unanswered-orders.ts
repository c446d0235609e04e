/**
 * Orders on their way. A link that breaks may swallow an order or its answer, so both ends know it by a number: it is
 * sent again over the next link, and the server carries out each number once.
 */
import { msg, t } from '../lang';
import { type Order, type OrderName, type OrderRefusal, orderEnvironment, orderNamed } from '../rules/party';
import { G, type GameState } from '../rules/state';
import { сетьОтправить, сетьСообщение } from './session';
import { СЕТЬ } from './session-record';

/** Why the server did not carry out an order. */
const ORDER_REFUSALS: Readonly<Record<OrderRefusal, string>> = {
  'не ваши корабли': 'order.notYourShips',
  'слишком далеко': 'order.tooFar',
  'не все корабли смогли его выполнить': 'order.notAllShips',
  'на эти работы не хватает жителей': 'order.fewPeople',
  'проектов уже слишком много': 'order.manyDesigns',
  'хватило не на всё': 'order.notEnough',
  'сейчас это невозможно': 'order.notNow',
  'приказ не удалось выполнить': 'order.failed',
};

/**
 * What these do is on screen at once, and the next order is built from it. Their rules tell no news and leave nothing
 * to chance, so they can be followed again.
 */
const SHOWN_AT_ONCE: readonly OrderName[] = [
  'хозяйство',
  'снятьОчередь',
  'cancelWaiting',
  'convoys',
  'наука',
  'queueResearch',
  'dropResearch',
  'чертёж',
  'чертёжУбрать',
];

const unanswered = new Map<number, Order>();
let lastNumber = 0;

/** The clock keeps the numbers growing over a reload, and the party itself over a change of device. */
export function sendOrder(order: Order): void {
  lastNumber = Math.max(Date.now(), lastNumber + 1, ordersDone(G) + 1);
  unanswered.set(lastNumber, order);
  сетьОтправить({ вид: 'приказ', приказ: order, number: lastNumber });
}

/** Before any newer order: the server takes them in the order of their numbers. */
export function sendOrdersAgain(): void {
  for (const [number, приказ] of unanswered) сетьОтправить({ вид: 'приказ', приказ, number });
}

/** An order sent twice is refused twice, and its player told once. */
export function takeRefusal(почему: string, number?: number): void {
  if (number !== undefined && !unanswered.delete(number)) return;
  СЕТЬ.последнийОтказ = почему || 'без причины';
  const isKnown = Object.hasOwn(ORDER_REFUSALS, почему);
  const reason = isKnown ? t(ORDER_REFUSALS[почему as OrderRefusal]) : почему;
  сетьСообщение(msg('net.orderRefused', { почему: reason }));
}

/** A party that comes from the server tells which orders it has answered, also when the answers were lost. */
export function takeAnswers(party: GameState): void {
  const done = ordersDone(party);
  const refused = party.refusedOrders?.[party.сетьМоёМесто ?? 0] ?? [];
  for (const { number, why } of refused) if (unanswered.has(number)) takeRefusal(why, number);
  for (const number of unanswered.keys()) if (number <= done) unanswered.delete(number);
}

/**
 * The open party may have been made before the server heard of the player's last orders. They are done to it here, as
 * they will be there, so that the player goes on from what was on screen.
 */
export function redoOrders(): void {
  // A server that never tells which orders it has answered would be overruled for good.
  if (!G.ordersDone) return;
  for (const order of unanswered.values()) {
    if (!SHOWN_AT_ONCE.includes(order.что)) continue;
    orderNamed(order.что)?.(G.сетьМоёМесто ?? 0, order, orderEnvironment());
  }
}

/** There is no way back to the party. Over a link that works, the answers would still have come. */
export function giveUpOrders(isLinked: boolean): void {
  if (unanswered.size && !isLinked) сетьСообщение(msg('net.ordersLost', { n: unanswered.size }));
  unanswered.clear();
}

function ordersDone({ ordersDone = {}, сетьМоёМесто = 0 }: GameState): number {
  return ordersDone[сетьМоёМесто] ?? 0;
}
