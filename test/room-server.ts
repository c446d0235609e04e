/** A game server for tests, with a data folder and a game version of its own. */
import { once } from 'node:events';
import { mkdtemp, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import WebSocket from 'ws';
import { type GameServer, startGameServer } from '../server/game-server';
import { readSettings, type Settings } from '../server/server-settings';
import type { RoomListEntry, RoomSettings } from '../src/net/messages';
import { joinRoom, type RoomClient } from './room-client';

export const VERSION = 'test';

export interface TestServer extends GameServer {
  /** For a server that starts again on what this one has left. */
  readonly settings: Settings;
}

export async function startTestServer(changes: Partial<Settings> = {}): Promise<TestServer> {
  const dataFolder = changes.dataFolder ?? (await mkdtemp(join(tmpdir(), 'rooms-')));
  await writeFile(join(dataFolder, 'обновление.json'), JSON.stringify({ версия: VERSION }));
  const settings: Settings = {
    ...readSettings(),
    port: 0,
    partyThreads: 2,
    yearLength: 40,
    ...changes,
    dataFolder,
  };
  const server = await startGameServer(settings, { folder: dataFolder });
  return { ...server, settings };
}

/** The open games, as somebody in the lobby sees them. */
export async function listAt(port: number): Promise<RoomListEntry[]> {
  const socket = new WebSocket(`ws://127.0.0.1:${port}/?${new URLSearchParams({ список: '1' })}`);
  const [text] = await once(socket, 'message');
  socket.close();
  return JSON.parse(String(text)).комнаты;
}

/** Lets so many players meet in a room and begin a party. */
export async function beginParty(
  port: number,
  names: readonly string[],
  wish: Partial<RoomSettings> = {},
  portOfGuests = port,
): Promise<{ players: RoomClient[]; code: string }> {
  const host = await joinRoom({ port, name: names[0], version: VERSION });
  const { код: code } = await host.hear('ты');
  const settings: RoomSettings = {
    size: 'small',
    victory: 'conquest',
    difficulty: 'normal',
    боты: [],
    мест: Math.max(4, names.length),
    seed: 7,
    ...wish,
  };
  host.say({ вид: 'объявить', настройки: settings });
  await host.hear('комната', ({ настройки }) => настройки.мест === settings.мест);
  const guests = [];
  for (const name of names.slice(1))
    guests.push(await joinRoom({ port: portOfGuests, name, version: VERSION, code }));
  const players = [host, ...guests];
  for (const player of players) player.say({ вид: 'готов', готов: true });
  await host.hear(
    'комната',
    ({ игроки }) => игроки.length === names.length && игроки.every(({ готов }) => готов),
  );
  host.say({ вид: 'старт', настройки: settings });
  await Promise.all(players.map((player) => player.hear('начали')));
  return { players, code };
}
