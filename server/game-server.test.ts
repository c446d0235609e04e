import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { createClient } from '@libsql/client';
import { expect, test, vi } from 'vitest';
import { PATIENCE } from '../test/patience';
import { joinRoom } from '../test/room-client';
import { startTestServer, VERSION } from '../test/room-server';

test('a server that starts before its database serves the game, and its rooms once the database is there', async () => {
  const told = vi.spyOn(console, 'error').mockReturnValue();
  // Every client shares its methods, so this is a database server that can't be reached at first.
  const client = Object.getPrototypeOf(createClient({ url: ':memory:' }));
  const unreached = vi.spyOn(client, 'execute').mockRejectedValue(new Error('fetch failed'));
  const databaseAddress = pathToFileURL(join(tmpdir(), `later-${process.pid}.db`)).href;
  const server = await startTestServer({ databaseAddress });
  const status = async (path: string) => (await fetch(`http://127.0.0.1:${server.port}/${path}`)).status;
  const enter = () => joinRoom({ port: server.port, name: 'ANNA', version: VERSION });
  expect([await status('обновление.json'), await status('kabinet/hall')]).toEqual([200, 503]);
  await expect(enter()).rejects.toThrow('503');
  unreached.mockRestore();
  const player = await vi.waitFor(enter, { timeout: PATIENCE, interval: 500 });
  expect((await player.hear('ты')).ведущий).toBe(true);
  expect(await status('kabinet/hall')).toBe(200);
  told.mockRestore();
  await server.close();
});
