/**
 * Whose request is answered next. A connection has one answer under way and an address so many; the others wait for
 * their turn, and lose it when they hang up. An address that has had very many answers gets further ones at a pace. So
 * nobody is held up by one who asks for more than he can take.
 */
import type { IncomingMessage, Server, ServerResponse } from 'node:http';
import type { Socket } from 'node:net';
import { allowancesByName } from './allowances';
import { networkOf } from './site/requests';

export interface Turn {
  readonly response: ServerResponse;
  answer(): void;
}

interface Line {
  /** Each with the timer by which it gives its turn away. */
  readonly underWay: Map<Turn, NodeJS.Timeout>;
  readonly waiting: Set<Turn>;
  again?: NodeJS.Timeout;
}

/** Browsers and proxies send the next request after the answer. A connection that goes on asking reads no answers. */
const MOST_ASKED_AHEAD = 20;
/** What it has sent was read in vain, which takes time as well. An address that sends more of it isn't heard meanwhile. */
const VAIN_BYTES_PER_SECOND = 40_000;
const VAIN_BYTES_AT_ONCE = 20_000;
/** To open a connection and to close it takes as long. */
const BYTES_OF_CONNECTION = 1000;
/** An answer that takes longer waits for its reader, who may be gone: his neighbours must not wait with it. */
const LONGEST_TURN = 5000;
/** An answer takes up to a millisecond of the thread that serves all, and nobody gets more than a tenth of it for long. */
const ANSWERS_PER_SECOND = 100;
/** A whole class may open the game at once, and each browser asks for hundreds of files in the first minute. */
const ANSWERS_AT_ONCE = 8000;
/** Sending one takes as long as so many answers. */
const ANSWERS_OF_MEGABYTE = 3;
/** In milliseconds. Several answers at once cost half as much as one after another. */
const PACE = 100;
/** Without those of players in rooms. A hundred browsers have fewer. */
const MOST_CONNECTIONS = 1000;

export function requestTurns(server: Server, mostOfOneAddress: number, behindProxy = false) {
  const lines = new Map<string, Line>();
  const answersOf = allowancesByName(ANSWERS_PER_SECOND, ANSWERS_AT_ONCE);
  const askedAhead = new WeakMap<Socket, Turn[]>();
  const connections = new Map<string, Set<Socket>>();
  const inVain = allowancesByName(VAIN_BYTES_PER_SECOND, VAIN_BYTES_AT_ONCE);

  server.on('connection', (socket) => {
    const from = networkOf(socket.remoteAddress ?? '');
    if (inVain(from).wait()) {
      socket.destroy();
      return;
    }
    const open = connections.get(from) ?? new Set();
    connections.set(from, open.add(socket));
    socket.once('close', () => leave(from, socket));
    // Whoever comes anew may be a neighbour of the one who holds so many.
    if (open.size > MOST_CONNECTIONS && !behindProxy) {
      const [oldest] = open;
      leave(from, oldest);
      oldest.destroy();
    }
  });
  // Players beside him keep their links.
  server.on('upgrade', ({ socket }) => leave(networkOf(socket.remoteAddress ?? ''), socket));

  return (address: string, { socket }: IncomingMessage, turn: Turn): void => {
    // The rest of a packet is still read after its connection has been closed.
    if (socket.destroyed) return;
    const ahead = askedAhead.get(socket);
    if (!ahead) {
      askedAhead.set(socket, []);
      begin(address, socket, turn);
    } else if (ahead.length < MOST_ASKED_AHEAD) ahead.push(turn);
    else hangUp(socket);
  };

  function leave(from: string, socket: Socket): void {
    const open = connections.get(from);
    if (open?.delete(socket) && !open.size) connections.delete(from);
  }

  function begin(address: string, socket: Socket, turn: Turn): void {
    const line = lines.get(address) ?? { underWay: new Map(), waiting: new Set() };
    lines.set(address, line);
    const sentBefore = socket.bytesWritten;
    // Told at the end of the answer, and when the client hangs up before.
    turn.response.once('close', () => {
      line.waiting.delete(turn);
      endTurn(line, turn);
      answersOf(address).take(((socket.bytesWritten - sentBefore) / 2 ** 20) * ANSWERS_OF_MEGABYTE);
      answerNext(address, line);
      const isOver = !line.underWay.size && !line.waiting.size;
      // An answer that took long may end after its line.
      if (isOver && lines.get(address) === line) lines.delete(address);
      const next = askedAhead.get(socket)?.shift();
      if (next && !socket.destroyed) begin(address, socket, next);
      else askedAhead.delete(socket);
    });
    line.waiting.add(turn);
    answerNext(address, line);
  }

  function answerNext(address: string, line: Line): void {
    const [next] = line.waiting;
    if (!next || line.underWay.size >= mostOfOneAddress || line.again) return;
    const answers = answersOf(address);
    if (answers.wait()) {
      line.again = setTimeout(() => {
        line.again = undefined;
        answerNext(address, line);
      }, answers.wait() + PACE).unref();
      return;
    }
    answers.take(1);
    line.waiting.delete(next);
    const late = () => {
      endTurn(line, next);
      answerNext(address, line);
    };
    line.underWay.set(next, setTimeout(late, LONGEST_TURN).unref());
    next.answer();
    answerNext(address, line);
  }

  function endTurn({ underWay }: Line, turn: Turn): void {
    clearTimeout(underWay.get(turn));
    underWay.delete(turn);
  }

  /** Neighbours at the same address lose their connections only when it has sent too much. */
  function hangUp(socket: Socket): void {
    const from = networkOf(socket.remoteAddress ?? '');
    inVain(from).take(socket.bytesRead);
    socket.destroy();
    if (!inVain(from).wait()) return;
    for (const each of connections.get(from) ?? []) {
      inVain(from).take(BYTES_OF_CONNECTION);
      each.destroy();
    }
  }
}
