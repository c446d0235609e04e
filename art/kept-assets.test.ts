/*
 * Compares the recorded keys with fresh ones over the paths of both lists, so a path missing from
 * either fails too.
 */
import { expect, it } from 'vitest';
import { jobKeys } from './build-art';
import { assetKeys } from './kept-assets';

it('keeps every picture, model and sound as the programs make it now: if not, run `npm run art`', async () => {
  const kept = await assetKeys();
  const now = await jobKeys();
  const paths = new Set([...Object.keys(kept), ...Object.keys(now)]);
  expect([...paths].filter((path) => kept[path] !== now[path])).toEqual([]);
});
