/**
 * Answers the page of the game and its files from the version that the browser keeps, and asks the server only for
 * what is not kept. Which version that is, the page decides at each start. Nothing here may keep a player from a game
 * that its server has: whatever fails, the request goes on to the server.
 */
import {
  type KeptVersion,
  keptFile,
  keptVersions,
  notePageTrial,
  PAGE,
  pageTrial,
  standingBy,
} from './kept-game';
import { hasNoGame, isGamePage, makeWay } from './make-way';
import { openFileCache } from './update-cache';

interface WaitingEvent extends Event {
  waitUntil(work: Promise<unknown>): void;
}
interface FetchEvent extends Event {
  readonly request: Request;
  respondWith(answer: Promise<Response>): void;
}
interface WorkerScope extends EventTarget {
  skipWaiting(): Promise<void>;
  readonly clients: { claim(): Promise<void> };
  readonly registration: ServiceWorkerRegistration;
}

/** Copies of an earlier program of this kind, which kept single files whatever their version. */
const EARLIER_COPIES = 'zvd-без-сети';
/** How the page names the version whose file it wants. */
const VERSION = /^[\da-f]{16}$/;
const PATIENCE = 30_000;
/** For a server that may have a better page than the one at hand. */
const SHORT_PATIENCE = 3000;

const scope = self as unknown as WorkerScope;

scope.addEventListener('install', () => void scope.skipWaiting());
scope.addEventListener('activate', (event) => {
  (event as WaitingEvent).waitUntil(Promise.all([scope.clients.claim(), caches.delete(EARLIER_COPIES)]));
});

scope.addEventListener('fetch', (event) => {
  const { request } = event as FetchEvent;
  const isFile = /\/$|\.\w+$/.test(new URL(request.url).pathname) && request.method === 'GET';
  // What the page fetches in order to keep it comes from the server. A page loaded anew only names itself so.
  const isToKeep = request.cache === 'no-store' || (request.cache === 'no-cache' && !request.destination);
  const wantsServer = isToKeep || !request.url.startsWith(scope.registration.scope);
  if (!isFile || wantsServer) return;
  (event as FetchEvent).respondWith(answer(request));
});

async function answer(request: Request): Promise<Response> {
  const kept = await answerFromKept(request).catch(() => null);
  return kept ?? fetch(request);
}

/** Nothing when the game that is kept has no such file. */
async function answerFromKept(request: Request): Promise<Response | null> {
  const { pathname, searchParams } = new URL(request.url);
  const folder = new URL(scope.registration.scope).pathname;
  const path = decodeURIComponent(pathname.slice(folder.length)).replace(/(^|\/)$/, '$1index.html');
  const cache = await openFileCache();
  const versions = await keptVersions(cache);
  if (path === PAGE && request.mode === 'navigate') return openPage(request, cache, versions);
  const wanted = searchParams.get('v') ?? '';
  const isWanted = VERSION.test(wanted) ? (each: KeptVersion) => each.version === wanted : () => true;
  // A window may still run the older version, and want what the newer one lacks.
  const [version, older] = versions.filter((each) => each.files[path] && isWanted(each));
  if (!version) return null;
  const found = (await keptFile(cache, version, path)) ?? (await fetchInTime(request));
  const standIn = !found?.ok && older && (await keptFile(cache, older, path));
  // The page has to know a file that the server lacks from a broken link.
  const copy = standIn || found || Response.error();
  const range = request.headers.get('range');
  return range && copy.status === 200 ? partOf(copy, range) : copy;
}

/**
 * A page that has shown the menu opens the game at once. Until then the server may have a better one, and the last that
 * has shown it stands by.
 */
async function openPage(
  request: Request,
  cache: Cache,
  [newest, ...older]: readonly KeptVersion[],
): Promise<Response | null> {
  if (!newest) return null;
  const page = (await keptFile(cache, newest, PAGE)) ?? null;
  const trial = page && (await pageTrial(cache, newest));
  if (trial === 'passed') return page;
  const sound = await standingBy(cache, older);
  const standIn = sound && (await keptFile(cache, sound, PAGE));
  if (trial && standIn) {
    await notePageTrial(cache, newest, trial === 'begun' ? 'skipped' : undefined);
    return standIn;
  }
  const atHand = standIn ?? page;
  if (!atHand) return null;
  if (page) await notePageTrial(cache, newest, 'begun');
  const served = await fetchPage(request, page ? SHORT_PATIENCE : PATIENCE);
  if (served?.isGame) return served.answer;
  if (!served || !(await hasNoGame())) return atHand;
  await makeWay(scope.registration);
  return served.answer;
}

/** Nothing, unless the whole page comes in time. */
async function fetchPage(
  request: Request,
  patience: number,
): Promise<{ answer: Response; isGame: boolean } | null> {
  const line = new AbortController();
  const silence = setTimeout(() => line.abort(), patience);
  try {
    const answer = await fetch(request, { cache: 'no-cache', signal: line.signal });
    return { answer, isGame: answer.ok && isGamePage(await answer.clone().text()) };
  } catch {
    return null;
  } finally {
    clearTimeout(silence);
  }
}

/** Nothing, unless an answer begins in time. */
async function fetchInTime(request: Request): Promise<Response | null> {
  const line = new AbortController();
  const silence = setTimeout(() => line.abort(), PATIENCE);
  const answer = await fetch(request, { signal: line.signal }).catch(() => null);
  clearTimeout(silence);
  return answer;
}

/** Players of sound ask for parts. */
async function partOf(copy: Response, range: string): Promise<Response> {
  const [, from, to] = /^bytes=(\d+)-(\d*)$/.exec(range) ?? [];
  if (!from) return copy;
  const whole = await copy.blob();
  const start = Number(from);
  const part = whole.slice(start, to ? Number(to) + 1 : whole.size, whole.type);
  const place = `bytes ${start}-${start + part.size - 1}/${whole.size}`;
  return new Response(part, { status: 206, headers: { 'content-range': place } });
}
