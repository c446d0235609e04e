/** A PostgreSQL of the tests' own: Debian's programs, run by an ordinary user on a folder that is thrown away. */
import { execFile, spawn } from 'node:child_process';
import { randomInt } from 'node:crypto';
import { once } from 'node:events';
import { chown, mkdtemp, readdir, rm } from 'node:fs/promises';
import { createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { promisify } from 'node:util';

export interface TestPostgres {
  /** For `DATABASE_URL`. */
  readonly address: string;
  stop(): Promise<void>;
}

const VERSIONS = '/usr/lib/postgresql';
const READY = 'ready to accept connections';
/** It refuses to run as root. Everybody has this user, who owns nothing. */
const NOBODY = 65534;

export interface PostgresOptions {
  readonly port?: number;
  /** Writes to the disk as it does for players; others need not survive a power cut. */
  readonly isMeasured?: boolean;
}

export async function startPostgres(options: PostgresOptions = {}): Promise<TestPostgres> {
  const user = process.getuid?.() === 0 ? { uid: NOBODY, gid: NOBODY } : {};
  const folder = await mkdtemp(join(tmpdir(), 'postgres-'));
  if (user.uid) await chown(folder, user.uid, user.gid);
  const programs = await programFolder();
  const data = join(folder, 'data');
  const first = ['-D', data, '-U', 'game', '-A', 'trust', '-E', 'UTF8', '--locale=C', '--no-sync'];
  await promisify(execFile)(join(programs, 'initdb'), first, { ...user, cwd: folder });

  const { port = await freePort(), isMeasured } = options;
  const settings = [`port=${port}`, 'listen_addresses=127.0.0.1', `unix_socket_directories=${folder}`];
  if (!isMeasured) settings.push('fsync=off');
  const server = spawn(
    join(programs, 'postgres'),
    ['-D', data, ...settings.flatMap((setting) => ['-c', setting])],
    { ...user, cwd: folder, stdio: ['ignore', 'ignore', 'pipe'] },
  );
  const end = () => server.kill('SIGQUIT');
  process.once('exit', end);
  let told = '';
  await new Promise<void>((ready, fail) => {
    server.stderr.on('data', (text) => {
      told += text;
      if (told.includes(READY)) ready();
    });
    server.once('exit', () => fail(new Error(`PostgreSQL has ended: ${told}`)));
  });
  return {
    address: `postgres://game@127.0.0.1:${port}/postgres`,
    async stop() {
      process.off('exit', end);
      if (server.exitCode === null) {
        end();
        await once(server, 'exit');
      }
      await rm(folder, { recursive: true, force: true });
    },
  };
}

async function programFolder(): Promise<string> {
  const versions = await readdir(VERSIONS).catch(() => []);
  const [newest] = versions.sort((a, b) => Number(b) - Number(a));
  // Elsewhere they are on the path.
  return newest ? join(VERSIONS, newest, 'bin') : '';
}

/** Not one that the system gives to whoever names none: another server might get it before it is used. */
export async function freePort(): Promise<number> {
  const port = randomInt(20_000, 30_000);
  const server = createServer().listen(port, '127.0.0.1');
  const isFree = await once(server, 'listening').catch(() => false);
  server.close();
  return isFree ? port : freePort();
}
