/** Builds the playable game into dist/game. */
import { cpSync, existsSync, mkdirSync } from 'node:fs';
import { bundleCodeFiles } from './bundle-code';

const TARGET = 'dist/game';

const started = performance.now();
mkdirSync(TARGET, { recursive: true });
const files = await bundleCodeFiles(TARGET, !process.argv.includes('--readable'));
if (existsSync('src/shell/page')) cpSync('src/shell/page', TARGET, { recursive: true });
console.log(`Built ${files.length} code files in ${Math.round(performance.now() - started)} ms`);
