/** Serves the built game, its rooms and the studio's site: `npm start`. `server-settings.ts` says what can be set. */
import { endAtSignals } from './end-at-signals';
import { startGameServer } from './game-server';
import { readSettings } from './server-settings';

const settings = readSettings();
try {
  const server = await startGameServer(settings, { folder: 'dist/game' });
  endAtSignals(server);
  console.log(`The game is at http://localhost:${server.port}/`);
} catch (error) {
  const { code, message } = error as NodeJS.ErrnoException;
  const { port } = settings;
  const taken = `Port ${port} is taken by another program. Choose another one: PORT=${port + 1} npm start`;
  console.error(code === 'EADDRINUSE' ? taken : message);
  process.exit(1);
}
