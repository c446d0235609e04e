import { mkdtemp } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { PATIENCE } from '../test/patience';
import { takeLease } from './server-lease';
import { readSettings } from './server-settings';
import { type Database, openDatabase } from './store/database';

test('a full disk stops the parties at once, not when the lease ends, and they go on once there is room', async () => {
  const dataFolder = await mkdtemp(join(tmpdir(), 'lease-'));
  const opened = await openDatabase({ ...readSettings(), databaseAddress: null, dataFolder });
  let isFull = false;
  const execute: Database['execute'] = async (statement) => {
    if (isFull) throw new Error('SQLITE_FULL: database or disk is full');
    return opened.execute(statement);
  };
  const onDoubt = vi.fn();
  const onFullDisk = vi.fn();
  const database = { ...opened, execute };
  const lease = await takeLease(database, {
    address: 'here',
    length: 8000,
    onDoubt,
    onFullDisk,
    onLoss() {},
  });
  expect(lease.isHeld()).toBe(true);
  isFull = true;
  await vi.waitFor(() => expect(onFullDisk).toHaveBeenCalled(), { timeout: 2 * PATIENCE });
  expect(lease.isHeld()).toBe(false);
  isFull = false;
  await vi.waitFor(() => expect(lease.isHeld()).toBe(true), { timeout: 2 * PATIENCE });
  expect(onDoubt).not.toHaveBeenCalled();
  await lease.end();
  await opened.close();
});
