/**
 * Orders on their way. A link that breaks may swallow an order or its answer, so both ends know it by a number: it is
 * sent again over the next link, and the server carries out each number once. Until its answer comes, the player's
 * screen shows what it does.
 */
import { msg, t } from '../../lang';
import { withoutHost } from '../../rules/host';
import { type Order, type OrderRefusal, orderEnvironment, orderNamed } from '../../rules/party';
import { G, type GameState, humanPlayer } from '../../rules/state';
import { сетьОтправить } from '../link';
import { NEWS_LISTS } from '../messages';
import { сетьСообщение } from '../notices';
import { СЕТЬ } from '../session-record';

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

/** The server cuts off whoever floods it, and a link that was silent delivers at once what was sent meanwhile. */
const MOST_IN_A_WHILE = 20;
const WHILE = 3000;
/** What has waited for so long for a link, as on a phone that slept, was ordered in another situation. */
const GROWN_OLD_AFTER = 3 * 60_000;

const unanswered = new Map<number, Order>();
let lastNumber = 0;
/** The last one that has left over the present link, and how many have left in the last while. */
let lastSent = 0;
let justSent = 0;
/** The last one that had grown old when the present link was opened. None up to it is sent again. */
let lastOld = 0;

/**
 * The clock keeps the numbers growing over a reload, and the party itself over a change of device. An order that
 * `isShown` has been done to the open party already.
 */
export function sendOrder(order: Order, isShown: boolean): void {
  lastNumber = Math.max(Date.now(), lastNumber + 1, ordersDone(G) + 1);
  unanswered.set(lastNumber, order);
  sendWaiting();
  if (!isShown) show(order, lastNumber);
}

/** Before any newer order: the server takes them in the order of their numbers. */
export function sendOrdersAgain(): void {
  // Their numbers tell when they were given.
  const old = [...unanswered.keys()].filter((number) => Date.now() - number > GROWN_OLD_AFTER);
  lastSent = lastOld = old.at(-1) ?? 0;
  sendWaiting();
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
  // Only this tells that the server has not carried them out before the last link broke.
  if (party.ordersDone) loseOrders([...unanswered.keys()].filter((number) => number <= lastOld));
}

/**
 * The open party may have been made before the server heard of the player's last orders. They are done to it here, as
 * they will be there, so that the player goes on from what was on screen.
 */
export function redoOrders(): void {
  // A server that never tells which orders it has answered would be overruled for good.
  if (!G.ordersDone) return;
  // Nothing is done there any more in a party that is over, or for a power that has fallen.
  if (G.over || !humanPlayer().alive) return;
  withoutHost(() => {
    for (const [number, order] of unanswered) show(order, number);
  });
}

/** Does to the open party what the server will do to its own, but for what only the server can tell. */
export function aheadOfServer<Result>(act: () => Result): Result {
  const kept = NEWS_LISTS.map((list) => [list, G[list] && [...G[list]]]);
  const convoys = new Set(G.convoyShips);
  const result = act();
  Object.assign(G, Object.fromEntries(kept));
  // Only the server knows where a convoy begins: without that the map shows none, but its goods take up room.
  for (const convoy of G.convoyShips ?? []) {
    if (!convoys.has(convoy)) Object.assign(convoy, { fromId: null, fromPoint: null });
  }
  return result;
}

/** For a player who leaves: the page may end before their turn comes. */
export function sendOrdersAtOnce(): void {
  sendWaiting(Number.POSITIVE_INFINITY);
}

/** There is no way back to the party. Over a link that works, the answers would still have come. */
export function giveUpOrders(isLinked: boolean): void {
  if (isLinked) sendOrdersAtOnce();
  else loseOrders([...unanswered.keys()]);
  unanswered.clear();
}

function loseOrders(numbers: readonly number[]): void {
  if (numbers.length) сетьСообщение(msg('net.ordersLost', { n: numbers.length }));
  for (const number of numbers) unanswered.delete(number);
}

function show(order: Order, number: number): void {
  const env = { ...orderEnvironment(), number, isAhead: true };
  aheadOfServer(() => orderNamed(order.что)?.(G.сетьМоёМесто ?? 0, order, env));
}

function sendWaiting(most = MOST_IN_A_WHILE): void {
  for (const [number, приказ] of unanswered) {
    if (number <= lastSent) continue;
    if (justSent >= most) return;
    сетьОтправить({ вид: 'приказ', приказ, number });
    lastSent = number;
    justSent++;
    setTimeout(() => {
      justSent--;
      sendWaiting();
    }, WHILE);
  }
}

function ordersDone({ ordersDone = {}, сетьМоёМесто = 0 }: GameState): number {
  return ordersDone[сетьМоёМесто] ?? 0;
}
