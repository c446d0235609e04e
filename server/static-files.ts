/**
 * Serves the files of one folder, and nothing outside it: the game to browsers, and changed files, with the
 * manifest that lists them, to installed copies.
 */
import { createReadStream, type Stats } from 'node:fs';
import { stat } from 'node:fs/promises';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { basename, extname, join, resolve, sep } from 'node:path';
import { pipeline } from 'node:stream';

const TYPES: Readonly<Record<string, string>> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.webmanifest': 'application/manifest+json',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.svg': 'image/svg+xml',
  '.woff2': 'font/woff2',
  '.mp3': 'audio/mpeg',
};

/** The game's own are far shorter, and tidying one up takes time. */
const LONGEST_PATH = 1000;

interface FoundFile {
  readonly path: string;
  readonly stats: Stats;
}

/** A folder asked for without the slash at its end: links of its page would lead beside it. */
interface FolderName {
  readonly folder: string;
}

export async function serveFile(
  folder: string,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<void> {
  // The page of an installed copy is served by the phone itself, so its requests come from another origin.
  response.setHeader('access-control-allow-origin', '*');
  if (request.method !== 'GET' && request.method !== 'HEAD') {
    response.writeHead(405, { allow: 'GET, HEAD' }).end();
    return;
  }
  const file = await findFile(folder, request.url ?? '/');
  if (!file) {
    response.writeHead(404, { 'content-type': 'text/plain; charset=utf-8' }).end('Not found');
    return;
  }
  if ('folder' in file) {
    response.writeHead(301, { location: `${encodeURIComponent(file.folder)}/` }).end();
    return;
  }
  const packed = await packedCopy(file);
  const tag = `"${file.stats.size.toString(36)}-${file.stats.mtimeMs.toString(36)}"`;
  // A browser asks again each time, and is told in a few bytes that nothing has changed. A strong tag promises the
  // same bytes, packed or not; only with one does a browser keep the parts of a track.
  response.setHeader('cache-control', 'no-cache');
  response.setHeader('etag', packed ? `W/${tag}` : tag);
  response.setHeader('vary', 'accept-encoding');
  if (request.headers['if-none-match']?.replace('W/', '') === tag) {
    response.writeHead(304).end();
    return;
  }
  response.setHeader('content-type', TYPES[extname(file.path)] ?? 'application/octet-stream');
  // The end of this file must not be joined to a beginning of another.
  const { range: wanted, 'if-range': begun = tag } = request.headers;
  const range = begun === tag && rangeOf(wanted, file.stats.size);
  if (range) {
    const { start, end } = range;
    const { size } = file.stats;
    response.writeHead(206, {
      'content-range': `bytes ${start}-${end}/${size}`,
      'content-length': end - start + 1,
    });
    send(file.path, request, response, range);
    return;
  }
  const isPacked = packed && /\bgzip\b/.test(String(request.headers['accept-encoding']));
  if (isPacked) response.setHeader('content-encoding', 'gzip');
  const sent = isPacked ? packed : file;
  response.writeHead(200, { 'content-length': sent.stats.size, 'accept-ranges': 'bytes' });
  send(sent.path, request, response);
}

function send(
  path: string,
  request: IncomingMessage,
  response: ServerResponse,
  range?: { start: number; end: number },
): void {
  if (request.method === 'HEAD') {
    response.end();
    return;
  }
  // The client may have hung up while the file was looked for.
  if (request.socket.destroyed) return;
  pipeline(createReadStream(path, range), response, () => {});
}

/** The build leaves one beside each text; an older one than its file is out of date. */
async function packedCopy(file: FoundFile): Promise<FoundFile | null> {
  const path = `${file.path}.gz`;
  const stats = await stat(path).catch(() => null);
  return stats?.isFile() && stats.mtimeMs >= file.stats.mtimeMs ? { path, stats } : null;
}

/** Some players of sound ask for a part first. Anything but one plain range gets the whole file. */
function rangeOf(header: string | undefined, size: number): { start: number; end: number } | null {
  const [, from, to] = /^bytes=(\d+)-(\d*)$/.exec(header ?? '') ?? [];
  if (!from) return null;
  const start = Number(from);
  const end = Math.min(to ? Number(to) : size - 1, size - 1);
  return start <= end ? { start, end } : null;
}

async function findFile(folder: string, url: string): Promise<FoundFile | FolderName | null> {
  const root = resolve(folder);
  try {
    const { pathname } = new URL(url, 'http://game');
    if (pathname.length > LONGEST_PATH) return null;
    const asked = decodeURIComponent(pathname);
    const path = resolve(join(root, asked));
    if (path !== root && !path.startsWith(root + sep)) return null;
    const stats = await stat(path);
    if (stats.isFile()) return { path, stats };
    if (!asked.endsWith('/')) return { folder: basename(path) };
    const index = join(path, 'index.html');
    return { path: index, stats: await stat(index) };
  } catch {
    return null;
  }
}
