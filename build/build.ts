/** Builds the playable game into dist/game: `npm run build`, with `--readable` if wanted. */
import { buildGame } from './game';

const started = performance.now();
const files = await buildGame({ readable: process.argv.includes('--readable') });
console.log(`Built ${files} files in ${Math.round(performance.now() - started)} ms`);
