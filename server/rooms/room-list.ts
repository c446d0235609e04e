/** The list of open games, and who watches it. */
import type { WebSocket } from 'ws';
import type { RoomListEntry, WatcherMessage } from '../../src/net/messages';
import type { ServerLease } from '../server-lease';
import type { Database } from '../store/database';
import { keepsUp, sendText } from './links';
import { isListed, listEntry } from './room';
import type { RoomMap } from './room-map';
import { roomsElsewhere } from './room-store';

export interface RoomList {
  /** Tells the list over this socket, now and whenever it changes. */
  watch(socket: WebSocket): Promise<void>;
  close(): void;
}

const LOOK_EVERY = 1_000;
/** The years of running parties are told less often. A lobby that hears nothing for long would take its link for lost. */
const TELL_ANYWAY_AFTER = 2_500;
const GOING_AWAY = 1001;

export function openRoomList(
  { database, lease }: { readonly database: Database; readonly lease: ServerLease },
  rooms: RoomMap,
): RoomList {
  const watchers = new Set<WebSocket>();
  /** As other servers' rooms were when last looked at. */
  let elsewhere: readonly RoomListEntry[] = [];
  let looking: Promise<void> | undefined;
  let told = { changes: '', at: 0 };
  const telling = setInterval(tellWatchers, LOOK_EVERY);

  return {
    async watch(socket) {
      watchers.add(socket);
      socket.on('close', () => watchers.delete(socket));
      await lookElsewhere();
      sendText(socket, textOf(openGames()));
    },
    close() {
      clearInterval(telling);
      for (const socket of watchers) socket.close(GOING_AWAY);
    },
  };

  function tellWatchers(): void {
    if (!watchers.size) return;
    void lookElsewhere();
    const games = openGames();
    const changes = JSON.stringify(games.map(({ год, ...game }) => game));
    const now = performance.now();
    if (changes === told.changes && now - told.at < TELL_ANYWAY_AFTER) return;
    told = { changes, at: now };
    // Written once for all: it is long when there are many rooms.
    const text = Buffer.from(textOf(games));
    for (const socket of watchers) if (keepsUp({ socket })) sendText(socket, text);
  }

  function openGames(): RoomListEntry[] {
    const here = rooms.all().filter(isListed).map(listEntry);
    return [...here, ...elsewhere.filter(({ код }) => !rooms.get(код))];
  }

  /** One look serves all who come meanwhile. Without an answer the list stays as it was. */
  function lookElsewhere(): Promise<void> {
    looking ??= roomsElsewhere(database, lease.id)
      .then((found) => {
        elsewhere = found;
      })
      .catch(() => {})
      .finally(() => {
        looking = undefined;
      });
    return looking;
  }
}

function textOf(комнаты: readonly RoomListEntry[]): string {
  return JSON.stringify({ вид: 'список', комнаты } satisfies WatcherMessage);
}
