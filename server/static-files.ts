/**
 * Serves the files of one folder, and nothing outside it: the game to browsers, and changed files, with the
 * manifest that lists them, to installed copies.
 */
import type { Stats } from 'node:fs';
import { type FileHandle, open, stat } from 'node:fs/promises';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { basename, extname, join, resolve, sep } from 'node:path';
import { pipeline } from 'node:stream/promises';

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

/** A build may have put another file in its place since, so its size and age are asked of the handle. */
interface OpenedFile {
  readonly handle: FileHandle;
  readonly type: string;
  readonly isPacked: boolean;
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
  const { range, 'accept-encoding': encodings } = request.headers;
  const isPacked = !range && /\bgzip\b/.test(String(encodings)) && (await hasPackedCopy(file));
  const type = TYPES[extname(file.path)] ?? 'application/octet-stream';
  const handle = await open(isPacked ? `${file.path}.gz` : file.path);
  try {
    await send({ handle, type, isPacked }, request, response);
  } finally {
    await handle.close();
  }
}

async function send(
  { handle, type, isPacked }: OpenedFile,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<void> {
  const { size, mtimeMs } = await handle.stat();
  const tag = `"${size.toString(36)}-${mtimeMs.toString(36)}"`;
  // A browser asks again each time, and is told in a few bytes that nothing has changed. Only with a strong tag does it
  // keep the parts of a track, and there are none of a packed file.
  response.setHeader('cache-control', 'no-cache');
  response.setHeader('etag', isPacked ? `W/${tag}` : tag);
  response.setHeader('vary', 'accept-encoding');
  if (request.headers['if-none-match']?.replace('W/', '') === tag) {
    response.writeHead(304).end();
    return;
  }
  response.setHeader('content-type', type);
  // The end of this file must not be joined to a beginning of another.
  const { range: wanted, 'if-range': begun = tag } = request.headers;
  const range = begun === tag ? rangeOf(wanted, size) : null;
  if (range) {
    const { start, end } = range;
    response.writeHead(206, {
      'content-range': `bytes ${start}-${end}/${size}`,
      'content-length': end - start + 1,
    });
  } else {
    if (isPacked) response.setHeader('content-encoding', 'gzip');
    response.writeHead(200, { 'content-length': size, 'accept-ranges': 'bytes' });
  }
  if (request.method === 'HEAD' || !size) {
    response.end();
    return;
  }
  // The client may have hung up while the file was looked for.
  if (request.socket.destroyed) return;
  await pipeline(handle.createReadStream(range ?? { end: size - 1 }), response).catch(() => {});
}

/** The build leaves one beside each text, of its file's age in whole milliseconds. Any other belongs to another build. */
async function hasPackedCopy({ path, stats }: FoundFile): Promise<boolean> {
  const copy = await stat(`${path}.gz`).catch(() => null);
  return copy?.isFile() === true && +copy.mtime === +stats.mtime;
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
