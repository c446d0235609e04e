/** `npm run dev`: serves the game, builds what changed whenever a source is saved, and reloads the page. */
import { watch } from 'node:fs';
import type { ServerResponse } from 'node:http';
import { buildArt } from '../art/build-art';
import { startGameServer } from '../server/game-server';
import { readSettings } from '../server/server-settings';
import { buildGame, GAME_FOLDER } from './game';

const RELOAD_ADDRESS = '/reload';
/** Editors save in several steps. */
const CALM = 120;
/** Programs whose results are pictures, models and sounds. */
const ART = 'art';

const pages = new Set<ServerResponse>();
let waiting: NodeJS.Timeout | undefined;
let artChanged = false;
let building = false;
let changedMeanwhile = false;

await build();
for (const folder of ['src', ART]) {
  watch(folder, { recursive: true }, (_, name) => {
    if (name?.endsWith('.test.ts')) return;
    artChanged ||= folder === ART;
    clearTimeout(waiting);
    waiting = setTimeout(rebuild, CALM);
  });
}
const { port } = await startGameServer(readSettings(), {
  folder: GAME_FOLDER,
  answer(request, response) {
    if (request.url !== RELOAD_ADDRESS) return false;
    listen(response);
    return true;
  },
});
console.log(`The game is at http://localhost:${port}/ and follows the sources`);

async function rebuild(): Promise<void> {
  changedMeanwhile = building;
  if (building) return;
  building = true;
  const makesArt = artChanged;
  artChanged = false;
  if (await build(makesArt)) for (const page of pages) page.write('data: reload\n\n');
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

/** Each open page keeps one answer open, on which it hears of the next build. */
function listen(response: ServerResponse): void {
  response.writeHead(200, { 'content-type': 'text/event-stream', 'cache-control': 'no-store' });
  response.write('retry: 500\n\n');
  pages.add(response);
  response.on('close', () => pages.delete(response));
}
