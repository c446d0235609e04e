/**
 * Serves the game for `npm run dev`, which starts it anew when the server's own code has changed. It stores the running
 * parties before it ends, so that players come back to them.
 */
import type { ServerResponse } from 'node:http';
import { endAtSignals } from '../server/end-at-signals';
import { startGameServer } from '../server/game-server';
import { readSettings } from '../server/server-settings';
import { GAME_FOLDER } from './game';

const [, , reloadAddress] = process.argv;
/** Each open page keeps one answer open. When it ends there is a new build, and the page reloads as soon as it gets the next one. */
const pages = new Set<ServerResponse>();

const server = await startGameServer(readSettings(), {
  folder: GAME_FOLDER,
  answer(request, response) {
    if (request.url !== reloadAddress) return false;
    response.writeHead(200, { 'content-type': 'text/event-stream', 'cache-control': 'no-store' });
    response.write('retry: 500\n\n');
    pages.add(response);
    response.on('close', () => pages.delete(response));
    return true;
  },
});
console.log(`The game is at http://localhost:${server.port}/ and follows the sources`);

process.on('message', () => {
  for (const page of pages) page.end();
});
// However the other program ends.
process.once('disconnect', endAtSignals(server));
