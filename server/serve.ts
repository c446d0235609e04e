/** Serves the built game: `npm start`. The port can be set in PORT. */
import { createServer } from 'node:http';
import { serveFile } from './static-files';

const DEFAULT_PORT = 8080;

const port = Number(process.env.PORT ?? DEFAULT_PORT);
const server = createServer((request, response) => serveFile('dist/game', request, response));
server.on('error', ({ code, message }: NodeJS.ErrnoException) => {
  const taken = `Port ${port} is taken by another program. Choose another one: PORT=${port + 1} npm start`;
  console.error(code === 'EADDRINUSE' ? taken : message);
  process.exitCode = 1;
});
server.listen(port, () => console.log(`The game is at http://localhost:${port}/`));
