/** `npm run dev`: serves the game, builds what changed whenever a source is saved, and reloads the page. */
import { type ChildProcess, fork } from 'node:child_process';
import { once } from 'node:events';
import { watch } from 'node:fs';
import { join } from 'node:path';
import { buildArt } from '../art/build-art';
import { buildGame } from './game';

const RELOAD_ADDRESS = '/reload';
/** Editors save in several steps. */
const CALM = 120;
/** Programs whose results are pictures, models and sounds. */
const ART = 'art';
/** What the server runs. Rooms go on undisturbed while anything else changes. */
const SERVED = ['server', join('src', 'rules'), join('src', 'lang'), join('src', 'net', 'messages')];

let server: ChildProcess | undefined;
let waiting: NodeJS.Timeout | undefined;
let artChanged = false;
let serverChanged = false;
let building = false;
let changedMeanwhile = false;

await build();
await startServer();
for (const folder of ['src', 'server', ART]) {
  watch(folder, { recursive: true }, (_, name) => {
    if (name?.endsWith('.test.ts')) return;
    const path = join(folder, name ?? '');
    artChanged ||= folder === ART;
    serverChanged ||= SERVED.some((served) => path.startsWith(served));
    clearTimeout(waiting);
    waiting = setTimeout(rebuild, CALM);
  });
}

async function rebuild(): Promise<void> {
  changedMeanwhile = building;
  if (building) return;
  building = true;
  const makesArt = artChanged;
  artChanged = false;
  if (await build(makesArt)) {
    if (serverChanged || !server?.connected) await startServer();
    else server.send('built');
  }
  building = false;
  if (changedMeanwhile) void rebuild();
}

async function build(makesArt = false): Promise<boolean> {
  const started = performance.now();
  try {
    if (makesArt) await buildArt();
    await buildGame({ readable: true, reloadFrom: RELOAD_ADDRESS });
    console.log(`Built in ${Math.round(performance.now() - started)} ms`);
    return true;
  } catch (error) {
    console.error((error as Error).message);
    return false;
  }
}

/** In the place of the one before, once that has stored its parties. */
async function startServer(): Promise<void> {
  serverChanged = false;
  if (server?.connected) {
    server.disconnect();
    await once(server, 'exit');
  }
  server = fork('build/tool.mjs', ['build/dev-server.ts', RELOAD_ADDRESS]);
}
