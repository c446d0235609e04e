/** A line of measured width between a browser and a server on this machine, shared by all their connections. */
import { connect, createServer, type Socket } from 'node:net';
import { setTimeout as pause } from 'node:timers/promises';
import type { GameServer } from './browser';

export interface LinkWidth {
  /** Megabits a second. */
  readonly speed: number;
  /** Milliseconds before a question has its answer's first byte. */
  readonly delay: number;
}

export interface SlowLink extends GameServer {
  /** Bytes that have come to the browser. */
  received(): number;
  setWidth(width: LinkWidth): void;
}

export const OPEN_LINK: LinkWidth = { speed: Number.POSITIVE_INFINITY, delay: 0 };

export async function openSlowLink(server: GameServer): Promise<SlowLink> {
  const target = new URL(server.address);
  let link = OPEN_LINK;
  let received = 0;
  /** When the line has carried all that was given to it. */
  let free = 0;

  const carry = async (part: Buffer, browser: Socket) => {
    free = Math.max(free, performance.now()) + (part.length * 8) / (link.speed * 1000);
    await pause(free - performance.now());
    received += part.length;
    // A browser that has read enough of a track leaves the rest where it is.
    if (!browser.write(part)) await new Promise((read) => browser.once('drain', read).once('close', read));
  };

  const relay = createServer((browser) => {
    const far = connect({ port: Number(target.port), host: target.hostname });
    for (const socket of [browser, far]) socket.setNoDelay().on('error', () => {});
    browser.on('data', async (question) => {
      await pause(link.delay);
      far.write(question);
    });
    far.on('data', async (part) => {
      far.pause();
      await carry(part, browser);
      far.resume();
    });
    browser.on('close', () => far.destroy());
    far.on('end', () => browser.end());
  });
  await new Promise<void>((ready) => relay.listen(0, '127.0.0.1', ready));
  const { port } = relay.address() as { port: number };
  return {
    address: `http://127.0.0.1:${port}/`,
    received: () => received,
    setWidth: (width) => {
      link = width;
    },
    close: () => {
      relay.close();
      server.close();
    },
  };
}
