import { buildArt } from './build-art';

/** Makes the art alone, without the game: all of it, or the programs whose path contains the argument. */
const only = process.argv.slice(2).find((word) => !word.endsWith('.ts')) ?? '';
const began = Date.now();
const made = await buildArt('dist/game', only);
console.log(`art: ${made.length} files in place after ${((Date.now() - began) / 1000).toFixed(1)} s`);
