/**
 * Three game servers on one PostgreSQL behind nginx, of which one is killed each minute: `npm run soak-servers`. Checks
 * that no party is lost or played twice and that all players come back in time, and tells what a machine can hold.
 * `--minutes 10 --rooms 200` is what it does when told nothing else.
 */
import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { chmod, mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { parseArgs } from 'node:util';
import { readSettings } from '../server/server-settings';
import { addressOf, householdOf, PEOPLE, someOrder, storeAgedRooms } from './aged-rooms';
import { judge } from './judge';
import { openLightSocket } from './light-socket';
import { freePort, startPostgres } from './postgres';

interface Server {
  readonly port: number;
  program: ChildProcess;
}

interface Room {
  /** How many of its players are in the party now. */
  present: number;
  latest: number;
  latestAt: number;
  /** The year before all players were lost. The party may go on from a little earlier. */
  before: number | null;
  isOver: boolean;
}

interface Player {
  /** Since when the party is out of reach. */
  lostAt: number | null;
  /** Of the present link. */
  turn: number;
  turnAt: number;
  /** The link may begin in the middle of a year. */
  knowsBeat: boolean;
}

const YEAR = 4000;
const ORDER_EVERY = 10_000;
const HEARTBEAT = 5000;
/** As the game does it. */
const RETURN_EVERY = 3000;
const OPENS_WITHIN = 6000;
const KILL_EVERY = 60_000;
const STARTS_AGAIN_AFTER = 20_000;
const SETTLE = 30_000;

const SERVERS = 3;

/** Percent of a year, milliseconds, and years. */
const MOST_LATE = 1;
const MOST_WAITED = 100;
const MOST_AWAY = 15_000;
const MOST_YEARS_LOST = 2;
/** One year of one party reaches all its players at once, unless two servers play it. */
const MOST_APART = 1000;

const ANSWER = /состояние|отказПриказа/;

const { values: wish } = parseArgs({
  options: { minutes: { type: 'string', default: '10' }, rooms: { type: 'string', default: '200' } },
});
const rooms = Array.from(
  { length: Number(wish.rooms) },
  (): Room => ({ present: 0, latest: 0, latestAt: 0, before: null, isOver: false }),
);
const players: Player[] = [];
const lateness: number[] = [];
const orderTimes: number[] = [];
const timesAway: number[] = [];
const yearsLost: number[] = [];
const faults: string[] = [];
let isMeasured = false;
let isEnding = false;

const folder = await mkdtemp(join(tmpdir(), 'servers-'));
// Nginx serves as another user than root.
await chmod(folder, 0o755);
const postgres = await startPostgres({ isMeasured: true });
const { версия: version } = JSON.parse(await readFile('dist/game/обновление.json', 'utf8'));
await storeAgedRooms({ ...readSettings(), databaseAddress: postgres.address }, rooms.length);
const servers: Server[] = [];
for (let i = 0; i < SERVERS; i++) {
  const port = await freePort();
  servers.push({ port, program: await startServer(port) });
}
const { port, program: nginx } = await startNginx(servers.map((server) => server.port));

const idle = await usage();
try {
  for (let i = 0; i < rooms.length * PEOPLE; i++) void play(Math.floor(i / PEOPLE), i % PEOPLE);
  await pause(SETTLE);
  isMeasured = true;
  const before = await usage();
  for (let minute = 0; minute < Number(wish.minutes); minute++) {
    await pause(KILL_EVERY - STARTS_AGAIN_AFTER);
    if (!minute) await tellUsage(before);
    const server = servers[minute % SERVERS];
    server.program.kill('SIGKILL');
    const away = () => players.filter(({ lostAt }) => lostAt !== null).length;
    await pause(1000);
    console.log(
      `minute ${minute + 1}: a server is killed, ${away()} of ${players.length} players have lost it`,
    );
    await pause(STARTS_AGAIN_AFTER - 1000);
    console.log(`          ${away()} are away when it starts again`);
    server.program = await startServer(server.port);
  }
  await pause(SETTLE);
  judgeAll();
} finally {
  isEnding = true;
  for (const { program } of servers) program.kill('SIGKILL');
  nginx.kill();
  await once(nginx, 'exit');
  await postgres.stop();
  await rm(folder, { recursive: true, force: true });
}
process.exit();

async function startServer(port: number): Promise<ChildProcess> {
  const program = spawn(process.execPath, ['build/tool.mjs', 'server/serve.ts'], {
    env: {
      ...process.env,
      PORT: String(port),
      DATABASE_URL: postgres.address,
      DATA_FOLDER: folder,
      YEAR_MS: String(YEAR),
      BEHIND_PROXY: '1',
    },
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  await once(program.stdout, 'data');
  return program;
}

/** With the settings that the example advises, on other ports. */
async function startNginx(ports: readonly number[]): Promise<{ port: number; program: ChildProcess }> {
  const port = await freePort();
  const example = await readFile('server/nginx.conf', 'utf8');
  const site = example
    .replace('/var/log/nginx', folder)
    .replace('listen 80;', `listen 127.0.0.1:${port};`)
    .replace('listen [::]:80;', '')
    .replace(
      /( *server [\d.:]+ max_fails=0;\n)+/,
      ports.map((each) => `server 127.0.0.1:${each} max_fails=0;\n`).join(''),
    );
  const places = ['client_body', 'proxy', 'fastcgi', 'uwsgi', 'scgi'];
  const settings = `
    daemon off; pid ${folder}/nginx.pid; error_log ${folder}/nginx.log;
    worker_processes 2; worker_rlimit_nofile 20000;
    events { worker_connections 8000; }
    http { ${places.map((each) => `${each}_temp_path ${folder}/${each};`).join(' ')} ${site} }`;
  await writeFile(join(folder, 'nginx.conf'), settings);
  const program = spawn('nginx', ['-p', folder, '-c', join(folder, 'nginx.conf')], {
    // Debian keeps it where only root looks.
    env: { ...process.env, PATH: `${process.env.PATH}:/usr/sbin` },
    stdio: ['ignore', 'inherit', 'ignore'],
  });
  await pause(1000);
  if (program.exitCode !== null) throw new Error(`nginx has ended: see ${folder}/nginx.log`);
  return { port, program };
}

async function play(number: number, seat: number): Promise<void> {
  const player: Player = { lostAt: performance.now(), turn: 0, turnAt: 0, knowsBeat: false };
  players.push(player);
  const room = rooms[number];
  // Friends live apart, so they come in at different servers.
  const from = householdOf(number, seat);
  while (!isEnding) {
    await stay(room, player, addressOf(number, seat, version), from).catch(() => {});
    await pause(RETURN_EVERY);
  }
}

/** From one link's beginning to its end. */
async function stay(room: Room, player: Player, address: string, from: string): Promise<void> {
  let isIn = false;
  let orderedAt: number | null = null;
  const socket = await openLightSocket(port, address, hear, from);
  const opens = setTimeout(() => socket.isOpen() || socket.end(), OPENS_WITHIN);
  const heartbeat = setInterval(() => socket.send(JSON.stringify({ вид: 'пульс' })), HEARTBEAT);
  const ordering = setInterval(
    () => {
      orderedAt = performance.now();
      socket.send(someOrder());
    },
    ORDER_EVERY * (0.8 + 0.4 * Math.random()),
  );
  await socket.closed;
  clearTimeout(opens);
  clearInterval(heartbeat);
  clearInterval(ordering);
  player.turn = 0;
  player.knowsBeat = false;
  if (!isIn) return;
  player.lostAt = performance.now();
  room.present--;
  if (!room.present) room.before = room.latest;

  function hear(beginning: string): void {
    const now = performance.now();
    if (beginning.includes('"начали"')) {
      if (isMeasured) timesAway.push(now - player.lostAt!);
      player.lostAt = null;
      isIn = true;
      room.present++;
      socket.send(JSON.stringify({ вид: 'mapDrawn' }));
    }
    if (beginning.includes('"отказ"')) faults.push(`A player was refused: ${beginning}`);
    if (beginning.includes('"конец"')) room.isOver = true;
    if (orderedAt !== null && ANSWER.test(beginning)) {
      if (isMeasured) orderTimes.push(now - orderedAt);
      orderedAt = null;
    }
    const turn = Number(/"(?:год|turn)":(\d+)/.exec(beginning)?.[1]);
    if (!turn || turn === player.turn) return;
    if (room.before !== null) {
      // Where the party goes on from: an event tells of the next year, a state may come before it.
      const begun = beginning.includes('"событие"') ? turn - 1 : turn;
      yearsLost.push(Math.max(0, room.before - begun));
      room.before = null;
      room.latest = 0;
    }
    hearYear(room, player, turn, now);
  }
}

function hearYear(room: Room, player: Player, turn: number, now: number): void {
  const { turn: last, turnAt } = player;
  player.turn = turn;
  player.turnAt = now;
  if (turn > room.latest) {
    room.latest = turn;
    room.latestAt = now;
  } else if (last && (turn < room.latest || now - room.latestAt > MOST_APART)) {
    faults.push(`Year ${turn} came ${Math.round(now - room.latestAt)} ms after year ${room.latest}`);
  }
  const isNext = turn === last + 1;
  if (isMeasured && isNext && player.knowsBeat) lateness.push((Math.abs(now - turnAt - YEAR) / YEAR) * 100);
  player.knowsBeat = isNext;
}

function judgeAll(): void {
  judge('years within 1 % of their time', lateness, MOST_LATE);
  judge('orders answered within 100 ms', orderTimes, MOST_WAITED);
  judge('players back within 15 s', timesAway, MOST_AWAY, 1);
  judge('parties that went back two years at most', yearsLost, MOST_YEARS_LOST, 1);
  const now = performance.now();
  const leftOut = players.filter(
    ({ lostAt, turnAt }, i) =>
      !rooms[Math.floor(i / PEOPLE)].isOver && (lostAt !== null || now - turnAt > 3 * YEAR),
  );
  console.log(
    `players left out at the end: ${leftOut.length}; parties over: ${rooms.filter(({ isOver }) => isOver).length}`,
  );
  console.log(
    `faults: ${faults.length}${faults
      .slice(0, 10)
      .map((each) => `\n  ${each}`)
      .join('')}`,
  );
  if (leftOut.length || faults.length) process.exitCode = 1;
}

interface Usage {
  readonly at: number;
  /** Seconds of processor time and megabytes of all game servers. */
  readonly time: number;
  readonly memory: number;
}

async function usage(): Promise<Usage> {
  const each = await Promise.all(
    servers.map(async ({ program: { pid } }) => {
      const [stat, status] = await Promise.all(
        ['stat', 'status'].map((name) => readFile(`/proc/${pid}/${name}`, 'utf8')),
      );
      const fields = stat.slice(stat.lastIndexOf(')') + 2).split(' ');
      return {
        time: (Number(fields[11]) + Number(fields[12])) / 100,
        memory: Number(/VmRSS:\s+(\d+)/.exec(status)![1]) / 1024,
      };
    }),
  );
  const sum = (of: 'time' | 'memory') => each.reduce((all, one) => all + one[of], 0);
  return { at: performance.now(), time: sum('time'), memory: sum('memory') };
}

async function tellUsage(before: Usage): Promise<void> {
  const { at, time, memory } = await usage();
  const cores = ((time - before.time) * 1000) / (at - before.at);
  console.log(
    `${rooms.length} rooms take ${cores.toFixed(1)} processor cores (${(rooms.length / cores).toFixed(0)} rooms a core) and ${memory.toFixed(0)} MB (${((memory - idle.memory) / rooms.length).toFixed(1)} MB a room)`,
  );
}
