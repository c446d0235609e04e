import { readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { OWN_SIGNS } from './drawn-signs';
import { SIGNS } from './signs';

/** A sign that is missing here shows in the system's own colours, or as an empty box. */
test('every pictorial sign that the client shows is in its font', () => {
  const known = new Set([...SIGNS, ...Object.keys(OWN_SIGNS)]);
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter((file) =>
    file.endsWith('.ts'),
  );
  const missing = new Set<string>();
  for (const file of files) {
    const text = readFileSync(`src/${file}`, 'utf8');
    for (const [sign] of text.matchAll(/[\u{1f000}-\u{1faff}]|[\u{2600}-\u{27bf}](?=\ufe0f)/gu)) {
      if (!known.has(sign)) missing.add(sign);
    }
  }
  expect([...missing]).toEqual([]);
});
