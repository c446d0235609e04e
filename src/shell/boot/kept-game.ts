/**
 * The game as a browser keeps it for the time without a network, or with a bad one. Files are kept under their
 * fingerprints, and a list of versions names them: a new version takes the old one's place by one write of that
 * list, once its page and all its code are there. Pictures, models and sounds follow when the player rests.
 */
import { cacheKey, openFileCache, убратьЛишнее } from './update-cache';
import type { FileEntry, UpdateManifest } from './update-object';
import { BROKEN_FILE, отпечаток } from './update-requests';

export interface KeptVersion {
  readonly version: string;
  /** Every file of the game by its path, kept already or not. */
  readonly files: Readonly<Record<string, FileEntry>>;
}

/** Takes the sum of bytes to come, and answers what counts them. */
type Progress = (total: number) => (bytes: number) => void;
interface FetchOptions {
  readonly arrived?: (bytes: number) => void;
  readonly isLineFree?: () => boolean;
}
type Listed = readonly [path: string, entry: FileEntry];

/** How a page has fared: one that did not get to the menu is skipped twice and then tried again. */
export type PageTrial = 'begun' | 'skipped' | 'passed';

/** The list of kept versions. */
export const VERSIONS = cacheKey('zvd-versions', 'list', '');
export const PAGE = 'index.html';
/** In the session's store: a broken page has been loaded anew since the last that has shown the menu. */
export const LOADED_ANEW = 'zvd_loaded_anew';
/** A connection on which nothing has come for so long counts as broken. */
const SILENCE = 5000;
/** Saved parties and what the browser itself needs share the room with the game. */
const ROOM_LEFT = 50_000_000;

/**
 * The one that runs without a network, and one before it, which another window may still run, or whose page opens the
 * game where the new one could not be kept.
 */
export async function keptVersions(cache: Cache): Promise<readonly KeptVersion[]> {
  const list = await cache.match(VERSIONS);
  return list ? list.json() : [];
}

export function keptFile(cache: Cache, version: KeptVersion, path: string): Promise<Response | undefined> {
  const entry = version.files[path];
  return entry ? cache.match(keyOf([path, entry])) : Promise.resolve(undefined);
}

/**
 * Puts the server's version in the place of the kept one. Answers false when it can't be stored, though its code is
 * whole, and fails when not all of its code can be had.
 */
export function keepVersion(server: UpdateManifest, begun?: Progress): Promise<boolean> {
  return alone('versions', async () => {
    const cache = await openFileCache();
    const kept = await keptVersions(cache);
    const { файлы, rest = {}, картинки, тяжёлые, версия } = server;
    const fresh: KeptVersion = { version: версия, files: { ...файлы, ...картинки, ...тяжёлые, ...rest } };
    const needed = Object.entries({ [PAGE]: rest[PAGE], ...файлы });
    const missing = await missingOf(cache, needed);
    const arrived = missing.length ? begun?.(sizeOf(missing)) : undefined;
    await fetchAndKeep(cache, missing, { arrived });
    // The page alone may come from the server.
    if (missing.length && (await missingOf(cache, Object.entries(файлы))).length) return false;
    if (JSON.stringify(kept[0]) === JSON.stringify(fresh)) return true;
    const isFresh = (each: KeptVersion) => each.version === версия && pageMark(each) === pageMark(fresh);
    const others = kept.filter((each) => !isFresh(each));
    const before = (await standingBy(cache, others)) ?? others[0];
    return keepList(cache, before ? [fresh, before] : [fresh]);
  });
}

/**
 * The version whose page opens the game when a newer one can't: the last that has shown the menu. Some networks write
 * into every page, so that it can't be kept.
 */
export async function standingBy(
  cache: Cache,
  versions: readonly KeptVersion[],
): Promise<KeptVersion | undefined> {
  let first: KeptVersion | undefined;
  for (const version of versions) {
    if (!(await keptFile(cache, version, PAGE))) continue;
    if ((await pageTrial(cache, version)) === 'passed') return version;
    first ??= version;
  }
  return first;
}

export async function pageTrial(cache: Cache, version: KeptVersion): Promise<PageTrial | undefined> {
  const note = await cache.match(trialKey(version));
  return note && ((await note.text()) as PageTrial);
}

export async function notePageTrial(cache: Cache, version: KeptVersion, trial?: PageTrial): Promise<void> {
  const key = trialKey(version);
  await (trial ? put(cache, key, new Response(trial)) : cache.delete(key));
}

/** The page that runs has shown the menu. */
export async function passPageTrial(): Promise<void> {
  try {
    sessionStorage.removeItem(LOADED_ANEW);
    const name = document.querySelector<HTMLMetaElement>('meta[name=page]')!.content;
    const cache = await openFileCache();
    const own: KeptVersion[] = [];
    for (const version of await keptVersions(cache)) {
      const page = await keptFile(cache, version, PAGE);
      if ((await page?.text())?.includes(name)) own.push(version);
    }
    // Where somebody has changed a page by hand, two have one name.
    if (own.length === 1) await notePageTrial(cache, own[0], 'passed');
  } catch {
    // A browser that keeps nothing has no page to choose.
  }
}

/**
 * Fetches a few more files of the kept version, and answers whether to go on. Breaks off when the line is wanted for
 * something else, and fails when the files can't be had.
 */
export function keepMoreFiles(count: number, isLineFree: () => boolean): Promise<boolean> {
  return alone('files', async () => {
    const cache = await openFileCache();
    const [version] = await keptVersions(cache);
    if (!version) return false;
    const missing = await missingOf(cache, Object.entries(version.files));
    if (!missing.length || !(await hasRoomFor(missing))) return false;
    try {
      return await fetchAndKeep(cache, missing.slice(0, count), { isLineFree });
    } catch (failure) {
      if (isLineFree()) throw failure;
      return true;
    }
  });
}

/** Two windows must not fetch the same files, nor tidy up after each other. Fails when the other has fallen asleep. */
function alone<Result>(work: string, run: () => Promise<Result>): Promise<Result> {
  if (!navigator.locks) return run();
  const wait = new AbortController();
  setTimeout(() => wait.abort(), SILENCE);
  return navigator.locks.request(`zvd-${work}`, { signal: wait.signal }, run);
}

async function keepList(cache: Cache, versions: readonly KeptVersion[]): Promise<boolean> {
  if (!(await put(cache, VERSIONS, new Response(JSON.stringify(versions))))) return false;
  const named = versions.flatMap(({ files }) => Object.entries(files));
  await убратьЛишнее(
    cache,
    'zvd-copy',
    named.map(([path, entry]) => [path, entry.отпечаток]),
  );
  await убратьЛишнее(
    cache,
    'zvd-page',
    versions.map((version) => [PAGE, pageMark(version)]),
  );
  return true;
}

async function missingOf(cache: Cache, files: readonly Listed[]): Promise<Listed[]> {
  const kept = new Set((await cache.keys()).map(({ url }) => url));
  return files.filter((file) => !kept.has(keyOf(file)));
}

/** What has come stays kept when the rest does not come. */
async function fetchAndKeep(
  cache: Cache,
  files: readonly Listed[],
  { arrived, isLineFree = () => true }: FetchOptions,
): Promise<boolean> {
  const line = new AbortController();
  let silence: ReturnType<typeof setTimeout> | undefined;
  const stillComes = () => {
    clearTimeout(silence);
    if (!isLineFree()) return line.abort();
    silence = setTimeout(() => line.abort(), SILENCE);
  };
  stillComes();
  const fetchOne = async (file: Listed) => {
    const [path, { отпечаток: expected, размер }] = file;
    // What the page has shown already need not come again, unless something on the way has kept an old copy of it.
    for (const through of ['no-cache', 'no-store'] as const) {
      const answer = await fetch(encodeURI(path), { cache: through, signal: line.signal });
      if (!answer.ok) throw new Error(`ответ ${answer.status}`);
      const bytes = await readAll(answer, stillComes);
      if ((await отпечаток(bytes)) !== expected) continue;
      arrived?.(размер);
      const type = answer.headers.get('content-type') ?? '';
      return put(cache, keyOf(file), new Response(bytes, { headers: { 'content-type': type } }));
    }
    // Some networks write into every page. The game runs there, but the page can't be kept.
    if (path === PAGE) return false;
    throw new Error(`${BROKEN_FILE} ${path}`);
  };
  try {
    return (await Promise.all(files.map(fetchOne))).every(Boolean);
  } finally {
    clearTimeout(silence);
    line.abort();
  }
}

async function readAll(answer: Response, cameOn: () => void): Promise<ArrayBuffer> {
  const parts: Uint8Array<ArrayBuffer>[] = [];
  const reader = answer.body!.getReader();
  for (let part = await reader.read(); !part.done; part = await reader.read()) {
    cameOn();
    parts.push(part.value);
  }
  return new Blob(parts).arrayBuffer();
}

async function hasRoomFor(files: readonly Listed[]): Promise<boolean> {
  const { quota, usage } = (await navigator.storage?.estimate?.()) ?? {};
  if (quota === undefined || usage === undefined) return true;
  return quota - usage - sizeOf(files) > ROOM_LEFT;
}

function sizeOf(files: readonly Listed[]): number {
  return files.reduce((sum, [, { размер }]) => sum + размер, 0);
}

/** Answers whether the device has stored it. */
function put(cache: Cache, key: string, answer: Response): Promise<boolean> {
  return cache.put(key, answer).then(
    () => true,
    () => false,
  );
}

function trialKey(version: KeptVersion): string {
  return cacheKey('zvd-page', PAGE, pageMark(version));
}

/** Older lists name no page. */
function pageMark({ files }: KeptVersion): string {
  return files[PAGE]?.отпечаток ?? '';
}

function keyOf([path, { отпечаток: fingerprint }]: Listed): string {
  return cacheKey('zvd-copy', path, fingerprint);
}
