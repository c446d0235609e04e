/** Serves the files of one folder, and nothing outside it. */
import { createReadStream, statSync } from 'node:fs';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { extname, join, resolve, sep } from 'node:path';

const TYPES: Readonly<Record<string, string>> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.webmanifest': 'application/manifest+json',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.svg': 'image/svg+xml',
  '.mp3': 'audio/mpeg',
};

export function serveFile(folder: string, request: IncomingMessage, response: ServerResponse): void {
  const path = fileFor(folder, request.url ?? '/');
  if (!path) {
    response.writeHead(404, { 'content-type': 'text/plain; charset=utf-8' }).end('Not found');
    return;
  }
  response.writeHead(200, {
    'content-type': TYPES[extname(path)] ?? 'application/octet-stream',
    'cache-control': 'no-cache',
  });
  if (request.method === 'HEAD') response.end();
  else createReadStream(path).pipe(response);
}

function fileFor(folder: string, url: string): string | null {
  const root = resolve(folder);
  try {
    const path = resolve(join(root, decodeURIComponent(new URL(url, 'http://game').pathname)));
    if (path !== root && !path.startsWith(root + sep)) return null;
    const stats = statSync(path);
    if (stats.isFile()) return path;
    const index = join(path, 'index.html');
    return statSync(index).isFile() ? index : null;
  } catch {
    return null;
  }
}
