/**
 * Whose request is answered next. A connection has one answer under way and an address so many; the others wait for
 * their turn, and lose it when they hang up. So nobody is held up by one who asks for more than he can take.
 */
import type { IncomingMessage, Server, ServerResponse } from 'node:http';
import type { Socket } from 'node:net';

export interface Turn {
  readonly response: ServerResponse;
  answer(): void;
}

interface Line {
  underWay: number;
  readonly waiting: Set<Turn>;
}

/** Browsers and proxies send the next request after the answer. A connection that goes on asking reads no answers. */
const MOST_ASKED_AHEAD = 20;
/** Reading the requests takes time as well, so whoever sent too many isn't heard for a while. */
const UNHEARD_FOR = 10_000;

export function requestTurns(server: Server, mostOfOneAddress: number) {
  const lines = new Map<string, Line>();
  const askedAhead = new WeakMap<Socket, Turn[]>();
  const connections = new Set<Socket>();
  const unheard = new Set<string | undefined>();

  server.on('connection', (socket) => {
    if (unheard.has(socket.remoteAddress)) {
      socket.destroy();
      return;
    }
    connections.add(socket);
    socket.once('close', () => connections.delete(socket));
  });
  // Players beside him keep their links.
  server.on('upgrade', ({ socket }) => connections.delete(socket));

  return (address: string, { socket }: IncomingMessage, turn: Turn): void => {
    // The rest of a packet is still read after its connection has been closed.
    if (socket.destroyed) return;
    const ahead = askedAhead.get(socket);
    if (!ahead) {
      askedAhead.set(socket, []);
      begin(address, socket, turn);
    } else if (ahead.length < MOST_ASKED_AHEAD) ahead.push(turn);
    else shutOut(socket.remoteAddress);
  };

  function begin(address: string, socket: Socket, turn: Turn): void {
    const line = lines.get(address) ?? { underWay: 0, waiting: new Set() };
    lines.set(address, line);
    // Told at the end of the answer, and when the client hangs up before.
    turn.response.once('close', () => {
      if (!line.waiting.delete(turn)) line.underWay--;
      answerNext(line);
      if (!line.underWay) lines.delete(address);
      const next = askedAhead.get(socket)?.shift();
      if (next && !socket.destroyed) begin(address, socket, next);
      else askedAhead.delete(socket);
    });
    line.waiting.add(turn);
    answerNext(line);
  }

  function answerNext(line: Line): void {
    const [next] = line.waiting;
    if (!next || line.underWay >= mostOfOneAddress) return;
    line.waiting.delete(next);
    line.underWay++;
    next.answer();
  }

  function shutOut(from: string | undefined): void {
    unheard.add(from);
    setTimeout(() => unheard.delete(from), UNHEARD_FOR).unref();
    for (const socket of connections) if (socket.remoteAddress === from) socket.destroy();
  }
}
