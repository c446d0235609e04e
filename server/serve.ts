/** Serves the built game, its rooms and the studio's site: `npm start`. `server-settings.ts` says what can be set. */
import { startGameServer } from './game-server';
import { readSettings } from './server-settings';

const settings = readSettings();
try {
  const server = await startGameServer(settings, { folder: 'dist/game' });
  console.log(`The game is at http://localhost:${server.port}/`);
  for (const signal of ['SIGINT', 'SIGTERM'] as const) {
    process.once(signal, async () => {
      await server.close();
      process.exit();
    });
  }
} catch (error) {
  const { code, message } = error as NodeJS.ErrnoException;
  const { port } = settings;
  const taken = `Port ${port} is taken by another program. Choose another one: PORT=${port + 1} npm start`;
  console.error(code === 'EADDRINUSE' ? taken : message);
  process.exit(1);
}
