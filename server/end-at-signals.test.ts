import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtemp } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { createClient } from '@libsql/client';
import { expect, test, vi } from 'vitest';
import { PATIENCE } from '../test/patience';

test('a server frees its rooms before it ends, however many signals come', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'signals-'));
  const program = spawn(process.execPath, ['build/tool.mjs', 'server/serve.ts'], {
    env: { ...process.env, PORT: '0', DATA_FOLDER: folder },
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  const ended = once(program, 'exit');
  const [address] = /http\S+/.exec(String(await once(program.stdout, 'data')))!;
  const database = createClient({ url: pathToFileURL(join(folder, 'server.db')).href });
  const servers = async () => (await database.execute('select * from servers')).rows.length;
  expect(await servers()).toBe(1);

  // Until this ends, the server can't free anything.
  const hold = await database.transaction('write');
  program.kill('SIGTERM');
  // Each time over a connection of its own: one that was in use at the signal is still answered.
  const ask = () => fetch(address, { headers: { connection: 'close' } });
  await vi.waitFor(() => expect(ask()).rejects.toThrow(), PATIENCE);
  for (const signal of ['SIGTERM', 'SIGHUP'] as const) program.kill(signal);
  await hold.rollback();
  expect(await ended).toEqual([0, null]);
  expect(await servers()).toBe(0);
  database.close();
});
