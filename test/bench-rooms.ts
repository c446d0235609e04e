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
import { packForStore } from '../server/party/hosted-party';
import type { Member, Room, RunningParty } from '../server/rooms/room';
import { claimRoom, storeRoom } from '../server/rooms/room-store';
import { takeLease } from '../server/server-lease';
import { readSettings } from '../server/server-settings';
import { openDatabase } from '../server/store/database';
import { fingerprint } from '../server/store/secrets';
import type { GameState } from '../src/rules';
import { playParty } from './headless';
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
  /** Of the server, in megabytes: before and after. */
  readonly memory: number[];
}

const ROOMS = Number(process.env.BENCH_ROOMS ?? 200);
const PEOPLE = 4;
const COMPUTERS = 2;
const AGE = 100;
/** Of different ages too: in some years parties are stored, or told in full. */
const DIFFERENT_PARTIES = 15;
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
  await storeRooms(dataFolder);
  const { версия } = JSON.parse(await readFile('dist/game/обновление.json', 'utf8'));
  const server = spawn(process.execPath, ['build/tool.mjs', 'server/serve.ts'], {
    env: {
      ...process.env,
      PORT: String(PORT),
      DATA_FOLDER: dataFolder,
      YEAR_MS: String(YEAR),
      MOST_CONNECTIONS_PER_ADDRESS: String(2 * ROOMS * PEOPLE),
    },
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  try {
    await once(server.stdout, 'data');
    const load: RoomLoad = { lateness: [], orderTimes: [], fileTimes: [], traffic: [], memory: [] };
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

/** Rooms as a server finds them that has been started again. */
async function storeRooms(dataFolder: string): Promise<void> {
  const database = await openDatabase({ ...readSettings(), dataFolder });
  const lease = await takeLease(database, { address: 'before', length: 1e6, onDoubt() {}, onLoss() {} });
  const agedParties = Array.from({ length: DIFFERENT_PARTIES }, (_, i) => agedParty(i + 1, AGE + i));
  for (let i = 0; i < ROOMS + HOSTILE_ROOMS; i++) {
    const { turn, text } = agedParties[i % agedParties.length];
    const members = Array.from(
      { length: PEOPLE },
      (_, seat): Member => ({
        id: `${i}-${seat}`,
        address: '',
        token: fingerprint(tokenOf(i, seat)),
        name: `P${seat}`,
        race: '',
        spec: '',
        color: '',
        isReady: true,
        link: null,
        lostAt: null,
        account: null,
        orders: [],
        newsSeen: 0,
        pauseSpent: 0,
      }),
    );
    const party = {
      id: `load-${i}`,
      nonces: members.map(({ id }) => id),
      turn,
      scores: null,
    } as unknown as RunningParty;
    const room = { code: codeOf(i), address: '', members, host: members[0], settings: {}, party };
    await claimRoom(database, lease.id, room as unknown as Room);
    await storeRoom(database, lease.id, room as unknown as Room, text);
  }
  await lease.end();
  await database.close();
}

function agedParty(seed: number, years: number): { turn: number; text: Uint8Array } {
  const party: GameState = playParty({
    size: 'medium',
    opponents: PEOPLE + COMPUTERS - 1,
    seed,
    years,
    onlyComputers: true,
    playOn: true,
  });
  party.over = false;
  party.сетеваяИгра = true;
  for (const player of party.players.slice(0, PEOPLE)) player.isAI = false;
  return { turn: party.turn, text: packForStore({ state: party, news: [] }) };
}

async function play(room: number, seat: number, version: string, load: RoomLoad) {
  let isMeasured = false;
  let lastTurn = 0;
  let turnAt = 0;
  let orderedAt: number | null = null;
  let bytesBefore = 0;
  const socket = await openLightSocket(PORT, addressOf(room, seat, version), (beginning) => {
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
  });
  // The years go on once everybody is back.
  socket.send(JSON.stringify({ вид: 'mapDrawn' }));
  // The numbers of news are those of the clock.
  const showLife = () => socket.send(JSON.stringify({ вид: 'пульс', news: Date.now() }));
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
    socket.send(
      JSON.stringify({ вид: 'приказ', приказ: { что: 'хозяйство', пределКонвоев: Math.random() * 100 } }),
    );
    ordering = setTimeout(giveOrder, ORDER_EVERY);
  }
}

async function timeFile({ fileTimes }: RoomLoad): Promise<void> {
  const began = performance.now();
  await (await fetch(`http://127.0.0.1:${PORT}/index.html`)).arrayBuffer();
  fileTimes.push(performance.now() - began);
}

function addressOf(room: number, seat: number, version: string): string {
  const query = new URLSearchParams({
    имя: `P${seat}`,
    кто: tokenOf(room, seat),
    версия: version,
    код: codeOf(room),
  });
  return `/?${query}`;
}

/** Nothing where the system doesn't tell. */
async function memoryOf(process: number): Promise<number> {
  const status = await readFile(`/proc/${process}/status`, 'utf8').catch(() => '');
  return Number(/VmRSS:\s+(\d+)/.exec(status)?.[1] ?? 0) / 1024;
}

function codeOf(room: number): string {
  return room
    .toString(26)
    .padStart(4, '0')
    .replace(/./g, (digit) => String.fromCharCode(65 + Number.parseInt(digit, 26)));
}

function tokenOf(room: number, seat: number): string {
  return `load-${room}-${seat}`;
}

function pause(time: number): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, time));
}
