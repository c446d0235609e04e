/**
 * Whose request is answered next. A dozen answers are under way at once, for all together. When more are wanted, the
 * next place goes to the address that has had the fewest lately, and there to the connection that has had the fewest: so
 * whoever asks for much waits for himself.
 */
import type { Socket } from 'node:net';

/** Told at the end of the answer. */
type EndTurn = () => void;

interface Asker {
  /** Until when the answers that it has had still count. */
  busyUntil: number;
}

interface Household extends Asker {
  /** Its connections that wait for a place. */
  readonly waiting: Set<Connection>;
}

interface Connection extends Asker {
  /** The first of these waits for a place or has one. */
  readonly asked: { readonly address: string; readonly begin: (end: EndTurn) => void }[];
}

const PLACES = 12;
/** In milliseconds, like the next. An answer that takes longer waits for its reader or the database. */
const LONGEST_TURN = 30;
const ANSWER_COUNTS_FOR = 200;
/** Browsers and proxies send the next request after the answer. A connection that goes on asking reads no answers. */
const MOST_ASKED_AHEAD = 20;

/** Whoever hangs up before his turn never gets it. */
export function requestTurns(): (address: string, socket: Socket) => Promise<EndTurn> {
  const waiting = new Set<Household>();
  const addresses = new Map<string, Household>();
  const connections = new WeakMap<Socket, Connection>();
  let underWay = 0;

  return (address, socket) =>
    new Promise((begin) => {
      const connection = connections.get(socket) ?? newConnection(socket);
      if (connection.asked.length > MOST_ASKED_AHEAD) socket.destroy();
      if (socket.destroyed) return;
      if (connection.asked.push({ address, begin }) === 1) wait(connection);
    });

  function newConnection(socket: Socket): Connection {
    const connection: Connection = { busyUntil: 0, asked: [] };
    connections.set(socket, connection);
    socket.once('close', () => {
      const [first] = connection.asked;
      const household = first && addresses.get(first.address);
      if (household) stopWaiting(household, connection);
      connection.asked.length = 0;
    });
    return connection;
  }

  function wait(connection: Connection): void {
    const [{ address }] = connection.asked;
    const household = addresses.get(address) ?? { busyUntil: 0, waiting: new Set() };
    addresses.set(address, household);
    waiting.add(household);
    household.waiting.add(connection);
    beginNext();
  }

  function stopWaiting(household: Household, connection: Connection): void {
    household.waiting.delete(connection);
    if (!household.waiting.size) waiting.delete(household);
  }

  function beginNext(): void {
    // While nobody has to wait, it does not matter who has had how much.
    if (!waiting.size) addresses.clear();
    if (!waiting.size || underWay === PLACES) return;
    const now = performance.now();
    const household = nextOf(waiting, now);
    const connection = nextOf(household.waiting, now);
    stopWaiting(household, connection);
    for (const asker of [connection, household])
      asker.busyUntil = Math.max(asker.busyUntil, now) + ANSWER_COUNTS_FOR;
    underWay++;
    let isUnderWay = true;
    const giveAway = () => {
      if (isUnderWay) underWay--;
      isUnderWay = false;
      beginNext();
    };
    const late = setTimeout(giveAway, LONGEST_TURN);
    connection.asked[0].begin(() => {
      clearTimeout(late);
      giveAway();
      connection.asked.shift();
      if (connection.asked.length) wait(connection);
    });
  }
}

/** Of those that have had equally few, the one that waits longest. */
function nextOf<Kind extends Asker>(waiting: ReadonlySet<Kind>, now: number): Kind {
  let [next] = waiting;
  for (const each of waiting) {
    if (next.busyUntil <= now) break;
    if (each.busyUntil < next.busyUntil) next = each;
  }
  return next;
}
