/** Whose request is answered next. A dozen answers are under way at once, and one of each connection. */
import type { Duplex } from 'node:stream';
import { places } from './turns';

const PLACES = 12;
/** In milliseconds. An answer that takes longer waits for its reader or the database. */
const LONGEST_TURN = 30;
/** Browsers and proxies send the next request after the answer. A connection that goes on asking reads no answers. */
const MOST_ASKED_AHEAD = 20;

export function requestTurns() {
  const inPlace = places(PLACES, LONGEST_TURN);
  const connections = new WeakMap<Duplex, { ahead: number; oneByOne: ReturnType<typeof places> }>();

  return async (address: string, socket: Duplex, answer: () => Promise<void>): Promise<void> => {
    const connection = connections.get(socket) ?? { ahead: 0, oneByOne: places(1) };
    connections.set(socket, connection);
    if (++connection.ahead > MOST_ASKED_AHEAD) socket.destroy();
    const asker = [address, socket] as const;
    await connection.oneByOne(asker, socket, () => {
      connection.ahead--;
      return inPlace(asker, socket, answer);
    });
  };
}
