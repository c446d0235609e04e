/**
 * Orders on their way. A link that breaks may swallow an order or its answer, so both ends know it by a number: it is
 * sent again over the next link, and the server carries out each number once.
 */
import { msg } from '../lang';
import type { Order } from '../rules/party';
import { G, type GameState } from '../rules/state';
import { сетьОтправить, сетьСообщение } from './session';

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

export function takeRefusal(number: number | undefined): void {
  if (number !== undefined) unanswered.delete(number);
}

/** A party that comes from the server tells which orders are a part of it. */
export function takeAnswers(party: GameState): void {
  const done = ordersDone(party);
  for (const number of unanswered.keys()) if (number <= done) unanswered.delete(number);
}

/** There is no way back to the party. Over a link that works, the answers would still have come. */
export function giveUpOrders(isLinked: boolean): void {
  if (unanswered.size && !isLinked) сетьСообщение(msg('net.ordersLost', { n: unanswered.size }));
  unanswered.clear();
}

function ordersDone({ ordersDone = {}, сетьМоёМесто = 0 }: GameState): number {
  return ordersDone[сетьМоёМесто] ?? 0;
}
