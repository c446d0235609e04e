/*
 * Checks how password hashing is queued: it must leave threads free for reading files, and turns
 * must go round by address, then by person. Each test makes its own queue, since waiting turns and
 * the count of running work live inside it. Order is judged by what the work itself records.
 */
import { stat } from 'node:fs/promises';
import type { ServerResponse } from 'node:http';
import { expect, test } from 'vitest';
import { hashPassword } from '../store/secrets';
import { passwordTurns } from './password-turns';

const response = {} as ServerResponse;
const gone = { destroyed: true } as ServerResponse;

test('many passwords at once leave the server free for other work', async () => {
  const takeTurn = passwordTurns();
  let done = 0;
  const hashes = Array.from({ length: 6 }, (_, i) =>
    takeTurn({ address: 'one', person: '', response }, () => hashPassword(`password ${i}`)).finally(
      () => done++,
    ),
  );
  await stat('package.json');
  expect(done).toBeLessThan(3);
  await Promise.all(hashes);
});

test('nobody waits for what other addresses have sent before, nor an owner for his neighbours', async () => {
  const takeTurn = passwordTurns();
  const begun: string[] = [];
  const send = (name: string, address: string, person = '', from = response) =>
    takeTurn({ address, person, response: from }, async () => void begun.push(name));
  const flood = Array.from({ length: 8 }, (_, i) => send(`flood ${i}`, 'home'));
  // The destroyed response makes the queue drop this turn, so its promise never settles and must
  // not be awaited.
  void send('left', 'home', 'other owner', gone);
  const others = [send('owner', 'home', 'owner'), send('elsewhere', 'away')];
  await Promise.all([...flood, ...others]);
  expect(begun.slice(0, 2)).toEqual(['flood 0', 'flood 1']);
  // Home gives flood 2 and goes behind away; elsewhere follows, then home again, where left is
  // dropped and owner begins.
  expect(begun.slice(2, 5).sort()).toEqual(['elsewhere', 'flood 2', 'owner']);
  expect(begun).toHaveLength(10);
});
