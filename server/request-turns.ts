/**
 * Whose request is answered next. A connection has one answer under way and an address so many; the others wait for
 * their turn, and lose it when they hang up. Whoever asks for much waits also until the answers before have been worth
 * their time. So nobody is held up by one who asks for more than he can take.
 */
import type { IncomingMessage, Server, ServerResponse } from 'node:http';
import type { Socket } from 'node:net';
import { networkOf } from './site/requests';

export interface Turn {
  readonly response: ServerResponse;
  answer(): void;
}

interface Line {
  underWay: number;
  /** With how many answers each one's connection has had: a neighbour of somebody who asks on and on goes first. */
  readonly waiting: Map<Turn, number>;
  /** The time until which the answers it has had are to be made up for. */
  restedAt: number;
  again?: NodeJS.Timeout;
}

/** Browsers and proxies send the next request after the answer. A connection that goes on asking reads no answers. */
const MOST_ASKED_AHEAD = 20;
/** While others of the same address wait. A browser may have read an answer to its end before the server knows. */
const MOST_AHEAD_OF_OTHERS = 2;
/** Reading the requests takes time as well, so whoever sent too many isn't heard for a while. */
const UNHEARD_FOR = 10_000;
/** In milliseconds, ten times what an answer costs: no address gets more than a tenth of the thread that serves all. */
const REST_AFTER_ANSWER = 10;
const REST_AFTER_MEGABYTE = 30;
/** The game asks for much when it is opened, and a whole class may open it at once. */
const REST_PUT_OFF = 40_000;
/** Several answers at once cost half as much as one after another. */
const REST_TOGETHER = 100;
const FORGET_EVERY = 10_000;
/** Without those of players in rooms. A hundred browsers have fewer. */
const MOST_CONNECTIONS = 1000;

export function requestTurns(server: Server, mostOfOneAddress: number, behindProxy = false) {
  const lines = new Map<string, Line>();
  const askedAhead = new WeakMap<Socket, Turn[]>();
  const answersHad = new WeakMap<Socket, number>();
  const connections = new Map<string, Set<Socket>>();
  const unheard = new Set<string>();
  const forgetting = setInterval(forgetRested, FORGET_EVERY).unref();
  server.once('close', () => clearInterval(forgetting));

  server.on('connection', (socket) => {
    const from = networkOf(socket.remoteAddress ?? '');
    if (unheard.has(from)) {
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
    const isCrowded = (lines.get(address)?.waiting.size ?? 0) > mostOfOneAddress;
    const mostAhead = isCrowded ? MOST_AHEAD_OF_OTHERS : MOST_ASKED_AHEAD;
    if (!ahead) {
      askedAhead.set(socket, []);
      begin(address, socket, turn);
    } else if (ahead.length < mostAhead) ahead.push(turn);
    else shutOut(networkOf(socket.remoteAddress ?? ''));
  };

  function leave(from: string, socket: Socket): void {
    const open = connections.get(from);
    if (open?.delete(socket) && !open.size) connections.delete(from);
  }

  function begin(address: string, socket: Socket, turn: Turn): void {
    const line = lines.get(address) ?? { underWay: 0, waiting: new Map(), restedAt: 0 };
    lines.set(address, line);
    const had = answersHad.get(socket) ?? 0;
    const sentBefore = socket.bytesWritten;
    // Told at the end of the answer, and when the client hangs up before.
    turn.response.once('close', () => {
      if (!line.waiting.delete(turn)) line.underWay--;
      answersHad.set(socket, had + 1);
      owe(line, ((socket.bytesWritten - sentBefore) / 2 ** 20) * REST_AFTER_MEGABYTE);
      answerNext(line);
      const next = askedAhead.get(socket)?.shift();
      if (next && !socket.destroyed) begin(address, socket, next);
      else askedAhead.delete(socket);
    });
    line.waiting.set(turn, had);
    answerNext(line);
  }

  function answerNext(line: Line): void {
    if (!line.waiting.size || line.underWay >= mostOfOneAddress || line.again) return;
    const early = line.restedAt - performance.now() - REST_PUT_OFF;
    if (early > 0) {
      line.again = setTimeout(() => {
        line.again = undefined;
        answerNext(line);
      }, early + REST_TOGETHER).unref();
      return;
    }
    owe(line, REST_AFTER_ANSWER);
    const fewest = Math.min(...line.waiting.values());
    const [next] = [...line.waiting].find(([, had]) => had === fewest)!;
    line.waiting.delete(next);
    line.underWay++;
    next.answer();
    answerNext(line);
  }

  function forgetRested(): void {
    for (const [address, line] of lines)
      if (!line.underWay && !line.waiting.size && line.restedAt < performance.now()) lines.delete(address);
  }

  function owe(line: Line, rest: number): void {
    line.restedAt = Math.max(line.restedAt, performance.now()) + rest;
  }

  function shutOut(from: string): void {
    unheard.add(from);
    setTimeout(() => unheard.delete(from), UNHEARD_FOR).unref();
    for (const socket of connections.get(from) ?? []) socket.destroy();
  }
}
