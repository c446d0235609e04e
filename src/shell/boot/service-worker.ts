/**
 * Lets a game once opened from a link open again without a network. While there is a link everything comes from it,
 * so nothing old is ever served; the copies here are only for the time without one.
 */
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
}

const COPIES = 'zvd-без-сети';

const scope = self as unknown as WorkerScope;

scope.addEventListener('install', () => void scope.skipWaiting());
scope.addEventListener('activate', (event) => (event as WaitingEvent).waitUntil(scope.clients.claim()));

/** The page tells what it loaded before this program ran. */
scope.addEventListener('message', (event) => {
  const { data } = event as MessageEvent<readonly string[]>;
  (event as unknown as WaitingEvent).waitUntil(
    Promise.allSettled(data.map((address) => fetchAndKeep(new Request(address)))),
  );
});

scope.addEventListener('fetch', (event) => {
  const { request, respondWith } = event as FetchEvent;
  const isOwn = new URL(request.url).origin === location.origin;
  // A player of sound asks for parts, and a part is no copy of the file.
  if (!isOwn || request.method !== 'GET' || request.headers.has('range')) return;
  respondWith.call(event, fetchAndKeep(request));
});

async function fetchAndKeep(request: Request): Promise<Response> {
  const copies = await caches.open(COPIES);
  // One copy of each file, whatever version its address names.
  const key = request.url.replace(/[?#].*$/, '');
  try {
    const answer = await fetch(request);
    if (answer.status === 200) void copies.put(key, answer.clone()).catch(() => {});
    return answer;
  } catch (failure) {
    const copy = await copies.match(key);
    if (copy) return copy;
    throw failure;
  }
}
