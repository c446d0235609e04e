/** Serves the built game: `npm start`. The port can be set in PORT. */
import { createServer } from 'node:http';
import { serveFile } from './static-files';

const DEFAULT_PORT = 8080;

const port = Number(process.env.PORT ?? DEFAULT_PORT);
createServer((request, response) => serveFile('dist/game', request, response)).listen(port, () => {
  console.log(`The game is at http://localhost:${port}/`);
});
