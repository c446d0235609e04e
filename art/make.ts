/**
 * `npm run art`: makes what changed since it was last made, and keeps it in the repository. With a part of a program's
 * path it makes only that.
 */
import { buildArt } from './build-art';

const began = Date.now();
const made = await buildArt(process.argv[2]);
console.log(`art: ${made} files are up to date after ${((Date.now() - began) / 1000).toFixed(1)} s`);
