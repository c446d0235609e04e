/**
 * `npm run art`: makes what changed since it was last made, and keeps it in the repository. With a part of a program's
 * path it makes only that, into the built game alone, to look at.
 */
import { buildArt, jobKeys } from './build-art';
import { readAsset } from './cache';
import { keepAssets } from './kept-assets';

const only = process.argv[2] ?? '';
const began = Date.now();
const made = await buildArt('dist/game', only);
if (!only) {
  const keys = await jobKeys();
  await keepAssets(keys, (path) => readAsset(keys[path]));
}
console.log(`art: ${made.length} files in place after ${((Date.now() - began) / 1000).toFixed(1)} s`);
