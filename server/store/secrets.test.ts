import { stat } from 'node:fs/promises';
import { expect, test } from 'vitest';
import { hashPassword } from './secrets';

test('many passwords at once leave the server free for other work', async () => {
  let done = 0;
  const hashes = Array.from({ length: 6 }, (_, i) => hashPassword(`password ${i}`).finally(() => done++));
  await stat('package.json');
  expect(done).toBeLessThan(3);
  await Promise.all(hashes);
});
