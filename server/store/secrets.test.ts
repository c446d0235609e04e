import { mkdtemp, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { keptSecret } from './secrets';

test('the secret stays the same from start to start, but one that a power cut has emptied is made anew', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'secret-'));
  const first = await keptSecret(folder);
  expect(await keptSecret(folder)).toBe(first);
  for (const left of ['', '\0'.repeat(first.length)]) {
    await writeFile(join(folder, 'secret'), left);
    const made = await keptSecret(folder);
    expect(made).toMatch(/^[\w-]{43}$/);
    expect(await keptSecret(folder)).toBe(made);
  }
});
