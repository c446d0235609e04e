/** The site alone, behind a proxy that tells the visitors' addresses, with a database that can go away. */
import { mkdtemp } from 'node:fs/promises';
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { readSettings } from '../server-settings';
import { type Database, openDatabase } from '../store/database';
import { mergeIntoCloud } from './achievement-cloud';
import { networkOf } from './requests';
import { studioSite } from './site';

/**
 * One server and one database serve all the tests, so accounts and counted attempts outlive the
 * test that made them. That is why the tests come from different addresses and use different
 * names; a new one should do the same.
 */
let server: Server;
let database: Database;
/**
 * A function, because the port is known only once the server listens. The closing slash matters,
 * as actions are simply appended.
 */
const address = () => `http://127.0.0.1:${(server.address() as AddressInfo).port}/kabinet/`;

beforeAll(async () => {
  // The folder is a fresh temporary one, so no real data is touched. `behindProxy` lets each
  // request name its visitor in `x-forwarded-for`, and the low limits on guesses are reached
  // within a few requests.
  const settings = {
    ...readSettings(),
    dataFolder: await mkdtemp(join(tmpdir(), 'site-')),
    behindProxy: true,
    mostGuesses: 2,
    mostOwnGuesses: 3,
  };
  database = await openDatabase(settings);
  const site = studioSite({ ...settings, database, secret: 'secret' });
  server = createServer((request, response) => void site(request, response));
  // Port 0 lets the system pick a free one. Without waiting for the callback, `address` could be
  // asked before there is a port.
  await new Promise<void>((ready) => server.listen(0, '127.0.0.1', ready));
});
afterAll(() => {
  server.close();
  database.close();
});

/**
 * Sends a form as a browser on the site would, with `from` as the visitor. Redirects are not
 * followed, so success shows as the 303 itself. `more` is spread last and can therefore replace
 * the name as well as add fields.
 */
async function submit(action: string, password: string, from: string, cookie = '', more = {}) {
  const response = await fetch(address() + action, {
    method: 'POST',
    redirect: 'manual',
    headers: { cookie, 'sec-fetch-site': 'same-origin', 'x-forwarded-for': from },
    body: new URLSearchParams({ name: 'Owner', password, ...more }),
  });
  // Keeps only the name and value of each cookie: `kabinet=key; Secure` becomes `kabinet=key`, fit
  // to be sent back in a `cookie` header.
  const cookies = response.headers.getSetCookie().map((each) => each.split(';')[0]);
  return { status: response.status, cookie: cookies.join('; ') };
}

// A /56 leaves the upper half of the fourth group: `4ff` becomes `400`. In the last row the zone
// has to be cut off first, or its colons would give nine groups, more than an address has, and
// filling up the skipped ones would throw.
test.each([
  ['192.0.2.7', '192.0.2.7'],
  ['::ffff:192.0.2.7', '192.0.2.7'],
  ['2001:DB8::1', '2001:db8:0:0::/56'],
  ['2001:db8:0:00:ffff::7:8', '2001:db8:0:0::/56'],
  ['1:2:3:4ff:5:6:7:8', '1:2:3:400::/56'],
  ['::1', '0:0:0:0::/56'],
  ['::1%1:1:1:1:1:1:1:1:1', '0:0:0:0::/56'],
])('%s counts as %s', (visitor, counted) => {
  expect(networkOf(visitor)).toBe(counted);
});

test('whoever guesses a password locks out nobody else', async () => {
  const { cookie } = await submit('signup', 'correct horse', '2001:db8:1::1');
  // Five addresses, but all within one /56, so they count as one visitor with two guesses.
  const guesses = Array.from({ length: 5 }, (_, i) => submit('signin', 'wrong', `2001:db8:2::${i + 1}`));
  const answers = (await Promise.all(guesses)).map(({ status }) => status);
  // Sorted, because the guesses run at once and any two of them may be the ones that were let
  // through.
  expect(answers.sort()).toEqual([403, 403, 429, 429, 429]);
  // Even the right password is refused now; otherwise the limit would not stop a guesser from
  // finding it.
  expect((await submit('signin', 'correct horse', '2001:db8:2::1')).status).toBe(429);
  // The cookie from signing up marks the owner's browser, whose guesses are counted apart from
  // those of the network around it.
  expect((await submit('signin', 'correct horse', '2001:db8:2::1', cookie)).status).toBe(303);
  // Gets 403 and not 429: the limit is for this name from this network, not for the network as a
  // whole.
  expect((await submit('signin', 'wrong', '2001:db8:2::1', '', { name: 'Neighbour' })).status).toBe(403);
  expect((await submit('signin', 'correct horse', '2001:db8:3::1')).status).toBe(303);
  // Whoever comes to the owner's browser can't guess without end either.
  const there = [];
  // One after another, so the order is certain: three wrong guesses are allowed by
  // `mostOwnGuesses`, and the fourth is refused. The successful sign-in above has used up none of
  // them.
  for (let i = 0; i < 4; i++) there.push((await submit('signin', 'wrong', '2001:db8:2::1', cookie)).status);
  expect(there).toEqual([403, 403, 403, 429]);
});

test('a cookie is secure unless the visitor came over plain HTTP, where a browser would drop it', async () => {
  const isSecure = async (headers?: Record<string, string>) => {
    // The redirect must not be followed, as the cookie is read from this first answer.
    const response = await fetch(`${address()}?language=en`, { redirect: 'manual', headers });
    return response.headers.get('set-cookie')!.includes('Secure');
  };
  expect(await isSecure({ 'x-forwarded-proto': 'http' })).toBe(false);
  expect(await isSecure({ 'x-forwarded-proto': 'https' })).toBe(true);
  // Without word from the proxy the cookie counts as secure.
  expect(await isSecure()).toBe(true);
});

test('a name has an apostrophe, whichever one a keyboard has', async () => {
  const from = '192.0.2.16';
  const status = async (action: string, name: string) =>
    (await submit(action, 'correct horse', from, '', { name })).status;
  expect(await status('signup', 'Дар’я')).toBe(303);
  // Each spelling opens the same account and is refused as a new one. The name stands in the
  // compared list so that a failure tells which spelling it was.
  for (const name of ["Дар'я", 'Дарʼя', 'ДАР＇Я'])
    expect([name, await status('signin', name), await status('signup', name)]).toEqual([name, 303, 400]);
  // An apostrophe is allowed only inside a name, and not twice in a row.
  for (const name of ["'Анна'", 'Анна’', "Ан''на"]) expect(await status('signup', name)).toBe(400);
  // As it was already kept when names could have no other.
  const { rows } = await database.execute(`select name from users where login = 'дарʼя'`);
  expect(rows).toHaveLength(1);
});

test('a class behind one address links all its devices at once', async () => {
  const ask = async (point: string, body: object) => {
    const headers = { 'x-forwarded-for': '192.0.2.17' };
    const sent = { method: 'POST', headers, body: JSON.stringify(body) };
    return (await fetch(`${address()}api/zarvend/${point}`, sent)).json();
  };
  // Each pupil takes a code and asks three times about it, which makes 400 requests from one
  // address, and none may be refused. Nobody confirms the codes, so the right answer to each
  // exchange is `waiting`.
  const pupils = Array.from({ length: 100 }, async () => {
    const { code } = await ask('code', {});
    return [
      await ask('exchange', { code }),
      await ask('exchange', { code }),
      await ask('exchange', { code }),
    ];
  });
  const answers = (await Promise.all(pupils)).flat();
  expect(answers).toEqual(Array(300).fill({ ok: false, state: 'waiting' }));
});

test('a form pressed twice makes one account', async () => {
  const press = async (name: string, form: string, password = 'correct horse') =>
    (await submit('signup', password, '192.0.2.8', '', { name, form })).status;
  // Both presses carry the same form value and both succeed, whichever comes first; the line below
  // shows that this also holds once the account exists.
  expect(await Promise.all([press('Twice', 'a'), press('Twice', 'a')])).toEqual([303, 303]);
  expect(await press('Twice', 'a')).toBe(303);
  // Neither another person's form nor another password opens it.
  expect([await press('Twice', 'b'), await press('Twice', 'a', 'wrong horse')]).toEqual([400, 400]);
  expect(await press('Short', 'c', 'short')).toBe(400);
});

test('whoever sends many passwords at once keeps nobody else waiting', async () => {
  const answered: string[] = [];
  const signIn = async (from: string, name: string) => {
    await submit('signin', 'wrong', from, '', { name });
    answered.push(from);
  };
  // Each request has a name of its own, so the limit on guesses for one name doesn't refuse them
  // and all of them reach the hashing.
  const flood = Array.from({ length: 8 }, (_, i) => signIn('192.0.2.14', `Name ${i}`));
  await Promise.all([...flood, signIn('192.0.2.15', 'Other')]);
  // In plain order of arrival the other visitor would be ninth, at index 8. By turns he waits only
  // for the few already begun.
  expect(answered.indexOf('192.0.2.15')).toBeLessThan(5);
});

test('whoever floods the form with what is refused takes nothing from a neighbour', async () => {
  const from = '192.0.2.10';
  const make = async (name: string) => (await submit('signup', 'correct horse', from, '', { name })).status;
  expect(await make('Taken')).toBe(303);
  // Not awaited here: the neighbour's request has to arrive while the refused ones are still being
  // dealt with.
  const flood = Array.from({ length: 20 }, () => make('Taken'));
  expect(await make('Neighbour of a flood')).toBe(303);
  expect(new Set(await Promise.all(flood))).not.toContain(303);
});

test('a name that others would not see makes no account, but still opens the one it has', async () => {
  const { cookie } = await submit('signup', 'correct horse', '192.0.2.11', '', { name: 'Unseen' });
  // Makes sure that the account exists, or the update below would change no row and the last check
  // would fail for another reason.
  expect(cookie).toMatch(/^kabinet=./);
  // Unicode counts these as letters, though they show as blank, so a check for letters alone would
  // let them through.
  const unseen = { name: '\u3164\u115f\uffa0' };
  expect((await submit('signup', 'correct horse', '192.0.2.11', '', unseen)).status).toBe(400);
  // As accounts were once made.
  const login = unseen.name.normalize('NFKC');
  await database.execute({ sql: `update users set login = ? where login = 'unseen'`, args: [login] });
  expect((await submit('signin', 'correct horse', '192.0.2.11', '', unseen)).status).toBe(303);
});

test('a name of marks without end costs the server nothing', async () => {
  const before = process.cpuUsage();
  // The two marks belong to different combining classes, so normalizing has to move each of the
  // second kind before all of the first: done naively, about 32,000 × 32,000 steps.
  const body = `name=${'\u0301'.repeat(32_000)}${'\u0316'.repeat(32_000)}&password=x`;
  const headers = { 'sec-fetch-site': 'same-origin', 'x-forwarded-for': '192.0.2.12' };
  // The server may break off the connection instead of answering, which rejects the fetch; only
  // the time spent matters here.
  await fetch(`${address()}signin`, { method: 'POST', headers, body }).catch(() => {});
  const { user, system } = process.cpuUsage(before);
  // In microseconds, so one second, with the client's share included, as both run in this process.
  expect(user + system).toBeLessThan(1_000_000);
});

test('whoever presses a form twice after too many wrong passwords is not told that the own name is taken', async () => {
  const from = '192.0.2.9';
  const press = async () =>
    (await submit('signup', 'correct horse', from, '', { name: 'Mine', form: 'm' })).status;
  expect(await press()).toBe(303);
  // Uses up both guesses for this name, so the repeated form can no longer have its password
  // checked.
  for (let i = 0; i < 2; i++) await submit('signin', 'wrong', from, '', { name: 'Mine' });
  expect(await press()).toBe(429);
});

test('an overgrown copy of achievements comes down to what was earned, by one write for all who ask', async () => {
  const user = { id: 'collector', name: 'Collector', login: 'collector' };
  const ids = Array.from({ length: 20_000 }, (_, i) => `junk-${i}`);
  const grown = JSON.stringify({ wins: 3, open: ['pervaya-pobeda', ...ids], paths: ['science', ...ids] });
  await database.execute({
    sql: 'insert into clouds ("user", data, edition) values (?, ?, 1)',
    args: [user.id, grown],
  });
  // All thirty find the overgrown copy at the same time and add nothing of their own, so each must
  // get the same cleaned one.
  const copies = await Promise.all(Array.from({ length: 30 }, () => mergeIntoCloud(database, user, {})));
  const earned = { wins: 3, open: ['pervaya-pobeda'], paths: ['science'] };
  expect(copies).toEqual(Array(30).fill(earned));
  // An id that this server doesn't know is kept when it comes from a game, unlike the junk above.
  const { open } = await mergeIntoCloud(database, user, { open: ['of-a-later-game'] });
  expect(open).toEqual(['pervaya-pobeda', 'of-a-later-game']);
  const { rows } = await database.execute(`select edition from clouds where "user" = 'collector'`);
  // It began at 1; the thirty cleanings together added one and the new achievement another. A
  // write for each caller would have given far more.
  expect(Number(rows[0].edition)).toBe(3);
});

test('without its database the site says so, and is back with it', async () => {
  const ask = (path: string) => fetch(address() + path, { headers: { 'accept-language': 'uk' } });
  vi.spyOn(console, 'error').mockImplementation(() => {});
  // The site holds this same object, so its queries fail from here on, while the real database
  // stays open underneath.
  vi.spyOn(database, 'execute').mockRejectedValue(new Error('fetch failed'));
  const [page, api] = [await ask('hall'), await ask('api/zarvend/top')];
  expect([page.status, api.status]).toEqual([503, 503]);
  expect(await page.text()).toContain('Сайт зараз не може відповісти');
  expect(await api.json()).toEqual({ ok: false, error: 'unavailable' });
  const other = await fetch(`${address()}hall?language=en`, {
    redirect: 'manual',
    headers: { cookie: 'kabinet=key' },
  });
  // Choosing a language works without the database, even for a visitor with a session cookie.
  expect(other.headers.get('location')).toBe('./hall');
  // Brings back the real `execute`; the same site then answers again without being started anew.
  vi.restoreAllMocks();
  expect((await ask('hall')).status).toBe(200);
});
