/** The whole server on one address: the game's files, the rooms, and the studio's site. */
import { readFile } from 'node:fs/promises';
import { createServer, type IncomingMessage, type RequestListener, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import type { Duplex } from 'node:stream';
import { setTimeout as pause } from 'node:timers/promises';
import { WebSocketServer } from 'ws';
import { limitMessages } from './link-limits';
import { startPartyThreads } from './party/party-threads';
import { passedVisitor, passOn, usualAddress } from './pass-on';
import { refuseFloods } from './refused-floods';
import { requestTurns } from './request-turns';
import { openRooms, type Rooms, type Visit } from './rooms/rooms';
import { type ServerLease, takeLease } from './server-lease';
import type { Settings } from './server-settings';
import { visitorAddress } from './site/requests';
import { isForSite, studioSite } from './site/site';
import { serveFile } from './static-files';
import { limitAttempts } from './store/attempt-limits';
import { connectDatabase, isDiskFull, prepareDatabase } from './store/database';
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
const LEAD_AGAIN_AFTER = 500;
const LOG_AGAIN_AFTER = 60_000;
/** Players come back all at once after an update. Those who find no place here try again a second later. */
const MOST_AT_DOOR = 4096;
/** A proxy in front tries another server then. */
const WITHOUT_DATABASE = '502 Bad Gateway';

export async function startGameServer(settings: Settings, game: ServedGame): Promise<GameServer> {
  const database = await connectDatabase(settings);
  // However much others ask of the database, this server's signs of life must not wait for it.
  const lifeline = settings.databaseAddress ? await connectDatabase(settings) : database;
  const threads = await startPartyThreads(settings.partyThreads);
  let rooms: Rooms | undefined;
  let again: NodeJS.Timeout | undefined;
  // Until its database answers, the site only says that it can't.
  let secret = newKey();
  let site = studioSite({ ...settings, database, secret });
  let lease: ServerLease | undefined;
  const versionNow = gameVersion(game.folder);
  const links = new Map<string, number>();
  let linksNow = 0;
  const logged = limitAttempts(1, LOG_AGAIN_AFTER);

  const server = createServer();
  refuseFloods(server);
  const inTurn = requestTurns();
  server.on('request', async (request, response) => {
    const isRead = new Promise((end) => response.once('close', end));
    try {
      await inTurn(visitorAddress(request, settings.behindProxy), request.socket, async () => {
        await answer(request, response);
        await isRead;
      });
    } catch (error) {
      logFailure(request, error);
      if (!response.headersSent) response.writeHead(500);
      response.end();
    }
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
  server.on('upgrade', (request, stream, head) => {
    upgrade(request, stream, head).catch((error) => dropLink(request, error));
  });
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject);
    server.listen({ port: settings.port, backlog: MOST_AT_DOOR }, resolve);
  });
  const { port } = server.address() as AddressInfo;
  await openStored();

  return {
    port,
    async close() {
      server.close();
      clearTimeout(again);
      const left = { rooms, lease };
      rooms = undefined;
      lease = undefined;
      await left.rooms?.close();
      // Players who are led here meanwhile, and those sent away, find their rooms at the other servers.
      await left.lease?.end().catch(() => {});
      for (const socket of sockets.clients) socket.terminate();
      server.closeAllConnections();
      await threads.close();
      for (const each of new Set([lifeline, database])) await each.close();
    },
  };

  /** A database server may come up later than this one. Until then the game is served without its rooms. */
  async function openStored(): Promise<void> {
    try {
      await prepareDatabase(database);
      const { scoreSecret, databaseAddress, dataFolder } = settings;
      secret = scoreSecret ?? (await (databaseAddress ? sharedSecret(database) : keptSecret(dataFolder)));
      site = studioSite({ ...settings, database, secret });
      lease = await takeLease(lifeline, {
        address: settings.serverAddress ?? usualAddress(port),
        length: settings.leaseLength,
        onDoubt() {
          console.error('The database does not answer, so other servers may take the rooms over');
          rooms?.closeLinks();
        },
        onFullDisk() {
          logLasting('The disk is full, so the parties stand still until there is room again');
          rooms?.closeLinks();
        },
        onLoss() {
          logLasting('Other servers have taken the rooms over');
          rooms?.letGoOfAll();
        },
        onTwin(address) {
          logLasting(
            `Another server has the address ${address} too, so the two evict each other: give each its own SERVER_ADDRESS`,
          );
        },
      });
      rooms = openRooms({ settings, threads, database, secret, lease });
    } catch (error) {
      if (!settings.databaseAddress && !isDiskFull(error)) throw error;
      console.error('The database does not answer yet:', (error as Error).message);
      again = setTimeout(openStored, DATABASE_AGAIN_AFTER);
    }
  }

  /** For a trouble that is met again and again while it lasts. */
  function logLasting(line: string): void {
    if (logged.try(line)) console.error(line);
  }

  async function answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    if (game.answer?.(request, response)) return;
    await (isForSite(request) ? site(request, response) : serveFile(game.folder, request, response));
  }

  async function upgrade(request: IncomingMessage, stream: Duplex, head: Buffer): Promise<void> {
    stream.on('error', () => stream.destroy());
    const passed = passedVisitor(request, secret);
    const address = passed ?? visitorAddress(request, settings.behindProxy);
    await inTurn(address, request.socket, async () => {
      const query = queryOf(request);
      if (!query) return refuse(stream, '400 Bad Request');
      if (!mayEnter()) return refuse(stream, WITHOUT_DATABASE);
      if (!count(address, stream)) return refuse(stream, '503 Service Unavailable');
      const visit = { query, address, version: await versionNow() };
      // Whoever was led here stays: the room may be on its way to yet another server.
      const mayBeElsewhere = query.has('код') && !passed;
      if (mayBeElsewhere && !(await leadToRoom(visit, request, stream, head))) return;
      if (!rooms || !mayEnter()) return refuse(stream, WITHOUT_DATABASE);
      const { receive } = rooms;
      sockets.handleUpgrade(request, stream, head, (socket) => {
        limitMessages(socket, stream, settings.mostMessagesPerSecond);
        receive(socket, stream, visit).catch((error) => dropLink(request, error));
      });
    });
  }

  /** A server that has lost its database may have lost its rooms as well. */
  function mayEnter(): boolean {
    return rooms !== undefined && lease?.isHeld() === true;
  }

  /** False when an address has as many links as are free. */
  function count(address: string, stream: Duplex): boolean {
    const ofAddress = links.get(address) ?? 0;
    if (ofAddress >= settings.mostLinks - linksNow) return false;
    linksNow++;
    links.set(address, ofAddress + 1);
    stream.once('close', () => {
      linksNow--;
      const left = links.get(address)! - 1;
      if (left) links.set(address, left);
      else links.delete(address);
    });
    return true;
  }

  /** True when the room is here, or nowhere. */
  async function leadToRoom(
    visit: Visit,
    request: IncomingMessage,
    stream: Duplex,
    head: Buffer,
  ): Promise<boolean> {
    try {
      while (rooms && isThere(stream)) {
        const other = await rooms.whereabouts(visit);
        // Whoever has given up is on the way back by another link, which this one must not replace.
        if (!isThere(stream)) break;
        if (!other) return true;
        if (await passOn(other, request, stream, { head, visitor: visit.address, secret })) return false;
        logLasting(
          `Players can't be led to the server at ${other}: unless it has just ended, check its SERVER_ADDRESS`,
        );
        // If it has died, its rooms are soon free.
        await pause(LEAD_AGAIN_AFTER);
      }
    } catch (error) {
      console.error(`Nobody could be led to room ${visit.query.get('код')}:`, error);
    }
    refuse(stream, WITHOUT_DATABASE);
    return false;
  }
}

/** Without the query, which may hold the secret of a seat. */
function logFailure({ method, url }: IncomingMessage, error: unknown): void {
  console.error(`${method} ${url?.split('?')[0]} has failed:`, error);
}

function dropLink(request: IncomingMessage, error: unknown): void {
  logFailure(request, error);
  request.socket.destroy();
}

/** Nobody reads from a connection yet that waits to be answered, so its end has to be looked for. */
function isThere(stream: Duplex): boolean {
  stream.read(0);
  return !stream.destroyed && !stream.readableEnded;
}

function refuse(stream: Duplex, status: string): void {
  // The other end may never close its half.
  stream.once('finish', () => stream.destroy());
  stream.end(`HTTP/1.1 ${status}\r\nConnection: close\r\n\r\n`);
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

function queryOf({ url }: IncomingMessage): URLSearchParams | null {
  try {
    return new URL(url ?? '/', 'http://server').searchParams;
  } catch {
    return null;
  }
}
