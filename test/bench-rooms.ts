/**
 * The room server under load: rooms of four people and two computer powers, a hundred years into their parties, on
 * real sockets. Every player gives an order now and then. The server runs as a program of its own, as it is started.
 * Clients that mean it harm can be let loose on it at the same time.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtemp, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { readSettings } from '../server/server-settings';
import { addressOf, householdOf, PEOPLE, someOrder, storeAgedRooms } from './aged-rooms';
import { HOSTILE_ROOMS, harmRooms } from './hostile-clients';
import { openLightSocket } from './light-socket';

export interface RoomLoad {
  /** How far each year was from its due length, in percent of it. */
  readonly lateness: number[];
  /** From an order to the next state, in milliseconds. */
  readonly orderTimes: number[];
  /** From asking for a file to its end, in milliseconds. */
  readonly fileTimes: number[];
  /** What each player received, in kilobytes a second. */
  readonly traffic: number[];
  /** How many states a player was told in each second whose friends do harm. */
  readonly states: number[];
  /** Of the server, in megabytes: before and after. */
  readonly memory: number[];
}

const ROOMS = Number(process.env.BENCH_ROOMS ?? 200);
const YEAR = 4000;
const ORDER_EVERY = 10_000;
const SETTLE = 10_000;
const MEASURE = 60_000;
const HEARTBEAT = 5000;
const FILE_EVERY = 1000;
const PORT = 8197;
const ANSWER = /состояние|начали|отказПриказа/;

export async function timeRooms(isHarmed = false): Promise<RoomLoad> {
  const dataFolder = await mkdtemp(join(tmpdir(), 'room-load-'));
  await storeAgedRooms({ ...readSettings(), dataFolder }, ROOMS + HOSTILE_ROOMS);
  const { версия } = JSON.parse(await readFile('dist/game/обновление.json', 'utf8'));
  const server = spawn(process.execPath, ['build/tool.mjs', 'server/serve.ts'], {
    env: { ...process.env, PORT: String(PORT), DATA_FOLDER: dataFolder, YEAR_MS: String(YEAR) },
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  try {
    await once(server.stdout, 'data');
    const load: RoomLoad = {
      lateness: [],
      orderTimes: [],
      fileTimes: [],
      traffic: [],
      states: [],
      memory: [],
    };
    const seats = Array.from({ length: ROOMS * PEOPLE }, (_, i) => ({
      room: Math.floor(i / PEOPLE),
      seat: i % PEOPLE,
    }));
    const players = [];
    for (const { room, seat } of seats) players.push(await play(room, seat, версия, load));
    const harm = isHarmed
      ? await harmRooms({
          port: PORT,
          addressOf: (room, seat) => addressOf(ROOMS + room, seat, версия),
          newRoom: `/?${new URLSearchParams({ имя: 'M', версия })}`,
          onSecond: (states) => load.states.push(states),
        })
      : null;
    await pause(SETTLE);
    for (const player of players) player.measure(true);
    load.memory.push(await memoryOf(server.pid!));
    const askForFiles = setInterval(() => void timeFile(load), FILE_EVERY);
    await pause(MEASURE);
    clearInterval(askForFiles);
    load.memory.push(await memoryOf(server.pid!));
    for (const player of players) player.measure(false);
    harm?.end();
    for (const player of players) player.leave();
    return load;
  } finally {
    server.kill();
    await once(server, 'exit');
    await rm(dataFolder, { recursive: true, force: true });
  }
}

async function play(room: number, seat: number, version: string, load: RoomLoad) {
  let isMeasured = false;
  let lastTurn = 0;
  let turnAt = 0;
  let orderedAt: number | null = null;
  let bytesBefore = 0;
  const hear = (beginning: string) => {
    const now = performance.now();
    const turn = Number(/"(?:год|turn)":(\d+)/.exec(beginning)?.[1]);
    if (turn > lastTurn) {
      const isNext = turn === lastTurn + 1;
      if (isMeasured && isNext) load.lateness.push((Math.abs(now - turnAt - YEAR) / YEAR) * 100);
      lastTurn = turn;
      turnAt = now;
    }
    if (orderedAt !== null && ANSWER.test(beginning)) {
      if (isMeasured) load.orderTimes.push(now - orderedAt);
      orderedAt = null;
    }
  };
  const socket = await openLightSocket(PORT, addressOf(room, seat, version), hear, householdOf(room));
  // The years go on once everybody is back.
  socket.send(JSON.stringify({ вид: 'mapDrawn' }));
  const showLife = () => socket.send(JSON.stringify({ вид: 'пульс' }));
  const heartbeat = setInterval(showLife, HEARTBEAT);
  let ordering = setTimeout(giveOrder, Math.random() * ORDER_EVERY);

  return {
    measure(begins: boolean) {
      isMeasured = begins;
      if (begins) bytesBefore = socket.received();
      else load.traffic.push((socket.received() - bytesBefore) / MEASURE);
    },
    leave() {
      clearInterval(heartbeat);
      clearTimeout(ordering);
      socket.end();
    },
  };

  function giveOrder(): void {
    orderedAt = performance.now();
    socket.send(someOrder());
    ordering = setTimeout(giveOrder, ORDER_EVERY);
  }
}

async function timeFile({ fileTimes }: RoomLoad): Promise<void> {
  const began = performance.now();
  await (await fetch(`http://127.0.0.1:${PORT}/index.html`)).arrayBuffer();
  fileTimes.push(performance.now() - began);
}

/** Nothing where the system doesn't tell. */
async function memoryOf(process: number): Promise<number> {
  const status = await readFile(`/proc/${process}/status`, 'utf8').catch(() => '');
  return Number(/VmRSS:\s+(\d+)/.exec(status)?.[1] ?? 0) / 1024;
}

function pause(time: number): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, time));
}
