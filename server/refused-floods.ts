/** Hangs up on what no browser sends, before it takes the time of everybody else. */
import type { Server } from 'node:http';

/** A request has some thirty, and whoever reads its answer sends no other one with it. */
const MOST_LINES_OF_PACKET = 200;
const LINE_END = 10;

export function refuseFloods(server: Server): void {
  server.on('connection', (socket) => socket.prependListener('data', spoilCrumbs));
  server.on('upgrade', ({ socket }) => socket.off('data', spoilCrumbs));
  // These would be answered past all turns.
  server.on('checkExpectation', ({ socket }) => socket.destroy());
  server.on('request', (request, response) => {
    // The request itself lets go of it.
    const { socket } = request;
    response.once('close', () => {
      // Its rest would be read in vain, and may have no end.
      if (!request.complete) socket.destroy();
    });
  });
}

/** Hundreds of tiny requests, or of pieces of one, take long to be read: zeros end the connection at once. */
function spoilCrumbs(packet: Buffer): void {
  let lines = 0;
  for (let at = packet.indexOf(LINE_END); at >= 0; at = packet.indexOf(LINE_END, at + 1)) {
    if (++lines > MOST_LINES_OF_PACKET) {
      packet.fill(0);
      return;
    }
  }
}
