/** The whole server on one address: the game's files, the rooms, and the studio's site. */
import { readFile } from 'node:fs/promises';
import { createServer, type IncomingMessage, type RequestListener } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import type { Duplex } from 'node:stream';
import { type WebSocket, WebSocketServer } from 'ws';
import { startPartyThreads } from './party/party-threads';
import { requestTurns } from './request-turns';
import { openRooms, type Rooms } from './rooms/rooms';
import type { Settings } from './server-settings';
import { visitorAddress } from './site/requests';
import { isForSite, studioSite } from './site/site';
import { serveFile } from './static-files';
import { connectDatabase, prepareDatabase } from './store/database';
import { keptSecret, newKey, sharedSecret } from './store/secrets';

export interface GameServer {
  readonly port: number;
  /** Stores the running parties first. */
  close(): Promise<void>;
}

export interface ServedGame {
  readonly folder: string;
  /** Answers what a development server adds; false leaves the request to the others. */
  readonly answer?: (...request: Parameters<RequestListener>) => boolean;
}

const MANIFEST = 'обновление.json';
const REREAD_AFTER = 1000;
const DATABASE_AGAIN_AFTER = 2000;

export async function startGameServer(settings: Settings, game: ServedGame): Promise<GameServer> {
  const database = await connectDatabase(settings);
  const threads = await startPartyThreads(settings.partyThreads);
  let rooms: Rooms | undefined;
  let again: NodeJS.Timeout | undefined;
  // Until its database answers, the site only says that it can't.
  let site = studioSite({ ...settings, database, secret: newKey() });
  await openStored();
  const versionNow = gameVersion(game.folder);
  const links = new Map<string, number>();

  const answer: RequestListener = (request, response) => {
    if (game.answer?.(request, response)) return;
    const answered = isForSite(request) ? site(request, response) : serveFile(game.folder, request, response);
    answered.catch((error) => {
      console.error(`${request.method} ${request.url?.split('?')[0]} has failed:`, error);
      if (!response.headersSent) response.writeHead(500);
      response.end();
    });
  };

  const server = createServer();
  const takeTurn = requestTurns(server, settings.mostRequestsOfOneAddress);
  server.on('request', (request, response) => {
    const address = visitorAddress(request, settings.behindProxy);
    takeTurn(address, request, { response, answer: () => answer(request, response) });
  });
  const sockets = new WebSocketServer({
    noServer: true,
    maxPayload: settings.mostMessageBytes,
    perMessageDeflate: {
      // The parties' threads pack each state for itself, and with the whole window.
      serverNoContextTakeover: true,
      clientNoContextTakeover: true,
      serverMaxWindowBits: 15,
    },
  });
  server.on('upgrade', (request, stream, head) => void upgrade(request, stream, head));
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject);
    server.listen(settings.port, resolve);
  });

  return {
    port: (server.address() as AddressInfo).port,
    async close() {
      server.close();
      clearTimeout(again);
      await rooms?.close();
      for (const socket of sockets.clients) socket.terminate();
      server.closeAllConnections();
      await threads.close();
      await database.close();
    },
  };

  /** A database server may come up later than this one. Until then the game is served without its rooms. */
  async function openStored(): Promise<void> {
    try {
      await prepareDatabase(database);
      const { scoreSecret, databaseAddress, dataFolder } = settings;
      const secret =
        scoreSecret ?? (await (databaseAddress ? sharedSecret(database) : keptSecret(dataFolder)));
      site = studioSite({ ...settings, database, secret });
      rooms = openRooms({ settings, threads, database, secret });
    } catch (error) {
      if (!settings.databaseAddress) throw error;
      console.error('The database does not answer yet:', (error as Error).message);
      again = setTimeout(openStored, DATABASE_AGAIN_AFTER);
    }
  }

  async function upgrade(request: IncomingMessage, stream: Duplex, head: Buffer): Promise<void> {
    stream.on('error', () => stream.destroy());
    const address = visitorAddress(request, settings.behindProxy);
    const query = queryOf(request);
    const version = await versionNow();
    // From here to the count of the new link nothing may wait, or a burst would pass the limits.
    const ofAddress = links.get(address) ?? 0;
    const isFull = sockets.clients.size >= settings.mostLinks || ofAddress >= settings.mostLinksOfOneAddress;
    if (isFull || !query || !rooms) {
      stream.end(
        `HTTP/1.1 ${query ? '503 Service Unavailable' : '400 Bad Request'}\r\nConnection: close\r\n\r\n`,
      );
      return;
    }
    const { receive } = rooms;
    sockets.handleUpgrade(request, stream, head, (socket) => {
      links.set(address, (links.get(address) ?? 0) + 1);
      socket.on('close', () => {
        const left = (links.get(address) ?? 1) - 1;
        if (left) links.set(address, left);
        else links.delete(address);
      });
      closeWhenFlooding(socket, settings.mostMessagesPerSecond);
      receive(socket, stream, { query, address, version });
    });
  }
}

/** The version of the game that this server serves, also when it has been built anew meanwhile. */
function gameVersion(folder: string): () => Promise<string> {
  let version = Promise.resolve('');
  let readAt = Number.NEGATIVE_INFINITY;
  const read = async (before: Promise<string>) => {
    try {
      return String(JSON.parse(await readFile(join(folder, MANIFEST), 'utf8')).версия);
    } catch {
      // In the middle of a build the version before it still holds.
      return before;
    }
  };
  return () => {
    if (performance.now() - readAt < REREAD_AFTER) return version;
    readAt = performance.now();
    version = read(version);
    return version;
  };
}

/** Bursts are fine; what lasts for seconds is no player. */
function closeWhenFlooding(socket: WebSocket, perSecond: number): void {
  const burst = perSecond * 5;
  let allowed = burst;
  let last = Date.now();
  socket.on('message', () => {
    const now = Date.now();
    allowed = Math.min(burst, allowed + ((now - last) * perSecond) / 1000) - 1;
    last = now;
    if (allowed < 0) socket.terminate();
  });
}

function queryOf({ url }: IncomingMessage): URLSearchParams | null {
  try {
    return new URL(url ?? '/', 'http://server').searchParams;
  } catch {
    return null;
  }
}
