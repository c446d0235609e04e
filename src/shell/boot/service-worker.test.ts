/*
 * Runs the real service worker against a cache, a network and a worker scope held in memory, and
 * checks which page or file it answers with. Loading the worker hands its fetch listener to the
 * tests. A test then sets what the server has, keeps some versions, and opens an address through
 * that listener. The kept files and the trials of pages last from one opening to the next within a
 * test, which lets a test play several starts in a row; they are emptied before the next test.
 */
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { type KeptVersion, notePageTrial, type PageTrial, VERSIONS } from './kept-game';
import { cacheKey } from './update-cache';

/**
 * Ends with a slash because paths are appended to it directly, and because the worker cuts the
 * length of its scope's path off each address.
 */
const GAME = 'https://game.example/';
const MANIFEST = 'обновление.json';
/**
 * Carries the id by which isGamePage knows the game, so a plain text such as 'Sign in' counts as a
 * foreign page.
 */
const gamePage = (text: string) => `<p id="screen-loading">${text}</p>`;

/** What the server has by its path: a text, a status without one, or nothing when no answer comes. */
type Served = Readonly<Record<string, string | number | null>>;

const files = new Map<string, Response>();
const cache = {
  // A response's body can be read only once. Without the clone, a second opening of the same file
  // would fail.
  match: async (key: string) => files.get(key)?.clone(),
  put: async (key: string, answer: Response) => void files.set(key, answer),
  delete: async (key: string) => files.delete(key),
} as unknown as Cache;
/**
 * A mock, so that a test can make one opening of the cache fail. Deleting ignores the name and
 * empties everything, which is how the tests see that the worker has made way.
 */
const store = { open: vi.fn(async () => cache), delete: async () => files.clear() };
/**
 * Nothing here resets its count, so the test that expects exactly one call stands before the
 * others that make way.
 */
const unregister = vi.fn();
let served: Served;
let asked: string[];
let answerTo: (event: object) => void;

// The globals have to be in place before the import, since the worker reads self and adds its
// listeners while it loads.
beforeAll(async () => {
  vi.stubGlobal('caches', store);
  vi.stubGlobal('fetch', async (request: string | { url: string }) => {
    // The worker asks by request or by relative address, such as './'. Taking the pathname drops
    // the query, so the changing time behind the manifest's name does not matter.
    const { pathname } = new URL(typeof request === 'string' ? request : request.url, GAME);
    // URL encodes Cyrillic letters in percent form, and without decoding the manifest would never
    // match its key. The page itself becomes the empty path.
    const path = decodeURI(pathname.slice(1));
    asked.push(path);
    const answer = served[path];
    if (answer === null) throw new TypeError('No network');
    // A path that is not listed gives 404, a text gives 200, and a number gives an empty answer
    // with that status.
    return typeof answer === 'string' ? new Response(answer) : new Response('', { status: answer ?? 404 });
  });
  vi.stubGlobal('self', {
    addEventListener: (kind: string, listen: typeof answerTo) => {
      // The install and activate listeners are dropped, so the scope needs neither skipWaiting nor
      // clients.
      if (kind === 'fetch') answerTo = listen;
    },
    registration: { scope: GAME, unregister },
  });
  await import('./service-worker');
});

afterAll(() => vi.unstubAllGlobals());

beforeEach(() => {
  files.clear();
  asked = [];
});

async function open(path: string, mode = 'navigate'): Promise<string> {
  // A plain object, because the Request constructor refuses the mode 'navigate'.
  const request = { url: GAME + path, method: 'GET', mode, headers: new Headers() };
  // The promise's own resolve serves as respondWith. Should the worker decline a request, nothing
  // resolves it and the test runs into its time limit.
  const answer = await new Promise<Response>((respondWith) => answerTo({ request, respondWith }));
  return answer.text();
}

/** Keeps versions whose pages say their names, the newest first, with what is known of each page. */
async function keep(versions: Readonly<Record<string, PageTrial | undefined>>): Promise<void> {
  const list: KeptVersion[] = [];
  for (const [version, trial] of Object.entries(versions)) {
    // The script's name contains the version, so it belongs to that version alone, while both
    // versions have an index.html.
    const paths = ['index.html', `${version}.js`];
    const entries = paths.map((path) => [path, { отпечаток: version, размер: 1 }] as const);
    for (const path of paths) files.set(cacheKey('zvd-copy', path, version), new Response(gamePage(version)));
    list.push({ version, files: Object.fromEntries(entries) });
    await notePageTrial(cache, list.at(-1)!, trial);
  }
  files.set(VERSIONS, new Response(JSON.stringify(list)));
}

// The new page is untried, so the worker asks the server first and has the old one at hand. In the
// last two cases neither list nor page is the game's, but a first start merely notes the time and
// still opens the kept page.
it.each<[string, Served, string]>([
  ['a server that has a better page', { '': gamePage('mended') }, gamePage('mended')],
  ['no network', { '': null }, gamePage('old')],
  ['a server in trouble', { '': 502 }, gamePage('old')],
  ['a server that has lost its files for a moment', { '': 404, [MANIFEST]: '{}' }, gamePage('old')],
  ['a proxy whose server is being renewed', { '': 404 }, gamePage('old')],
  ['a network that wants its user to sign in', { '': 'Sign in', [MANIFEST]: 'Sign in' }, gamePage('old')],
])('opens a page that has never shown the menu only after the server, with %s', async (_, has, opened) => {
  served = has;
  await keep({ new: undefined, old: 'passed' });
  expect(await open('')).toBe(opened);
});

it('opens a page that has shown the menu without asking anybody', async () => {
  await keep({ new: 'passed', old: 'passed' });
  expect([await open(''), asked]).toEqual([gamePage('new'), []]);
});

// The first start notes 'begun' and takes the server's page. The second finds that note, changes
// it to 'skipped' and opens the old page; the third clears the note and opens the old page again.
// The fourth thus finds the new page untried.
it('skips a page that did not get to the menu twice, and then tries it again', async () => {
  served = { '': gamePage('new') };
  await keep({ new: undefined, old: 'passed' });
  const opened: string[] = [];
  for (let start = 0; start < 4; start++) opened.push(await open(''));
  expect(opened).toEqual(['new', 'old', 'old', 'new'].map(gamePage));
});

// No day of waiting here: the list gives 404 while the page's address answers with something
// foreign, which together show that another site is there.
it('makes way for another site', async () => {
  served = { '': 'another site' };
  await keep({ new: undefined });
  expect(await open('')).toBe('another site');
  expect([files.size, unregister.mock.calls.length]).toEqual([0, 1]);
});

// The first opening notes when the game was gone, and the second comes 25 hours later, past the
// limit of 24. Only one version is kept on purpose: with an older page that had passed, the second
// opening would return that one without asking the server.
it.each<[string, Served, string]>([
  ['nothing', { '': 404 }, ''],
  ['one page for every address', { '': 'another site', [MANIFEST]: 'another site' }, 'another site'],
])('makes way once the server has had %s for a day', async (_, has, opened) => {
  served = has;
  await keep({ new: undefined });
  expect(await open('')).toBe(gamePage('new'));
  vi.setSystemTime(Date.now() + 25 * 3_600_000);
  expect(await open('')).toBe(opened);
  vi.useRealTimers();
  expect(files.size).toBe(0);
});

// The request names no version, so whichever kept version lists the file may answer. Only the
// older one lists old.js, and the server would give 404.
it('has for an older window what the new version lacks', async () => {
  served = {};
  await keep({ new: 'passed', old: 'passed' });
  expect(await open('old.js', 'no-cors')).toBe(gamePage('old'));
});

// The rejection holds for a single call. The worker treats the failure like a file that is not
// kept and passes the request on.
it('leaves the game to its server when the browser can not open what it keeps', async () => {
  served = { '': gamePage('served') };
  store.open.mockRejectedValueOnce(new Error('Unexpected internal error'));
  expect(await open('')).toBe(gamePage('served'));
});
