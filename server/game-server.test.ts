import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import type { Client, Config } from '@libsql/client';
import { expect, test, vi } from 'vitest';
import { PATIENCE } from '../test/patience';
import { joinRoom } from '../test/room-client';
import { startTestServer, VERSION } from '../test/room-server';

const away = vi.hoisted(() => ({ isAway: true }));

/** A database server that can't be reached at first. */
vi.mock('@libsql/client', async (load) => {
  const { createClient } = await load<typeof import('@libsql/client')>();
  return {
    createClient(config: Config): Client {
      const client = createClient(config);
      const execute = client.execute.bind(client) as (...asked: unknown[]) => Promise<never>;
      const answer = async (...asked: unknown[]) => {
        if (away.isAway) throw new Error('fetch failed');
        return execute(...asked);
      };
      return Object.assign(client, { execute: answer });
    },
  };
});

test('a server that starts before its database serves the game, and its rooms once the database is there', async () => {
  const told = vi.spyOn(console, 'error').mockReturnValue();
  const databaseAddress = pathToFileURL(join(tmpdir(), `later-${process.pid}.db`)).href;
  const server = await startTestServer({ databaseAddress });
  const status = async (path: string) => (await fetch(`http://127.0.0.1:${server.port}/${path}`)).status;
  const enter = () => joinRoom({ port: server.port, name: 'ANNA', version: VERSION });
  expect([await status('обновление.json'), await status('kabinet/hall')]).toEqual([200, 503]);
  await expect(enter()).rejects.toThrow('503');
  away.isAway = false;
  const player = await vi.waitFor(enter, { timeout: PATIENCE, interval: 500 });
  expect((await player.hear('ты')).ведущий).toBe(true);
  expect(await status('kabinet/hall')).toBe(200);
  told.mockRestore();
  await server.close();
});
