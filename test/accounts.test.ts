/** The road of a studio account: signing up, linking a game, its achievements, and a score that counts. */
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import type { SignedScore } from '../src/net/messages';
import { startPostgres, type TestPostgres } from './postgres';
import { joinRoom } from './room-client';
import { beginParty, startTestServer, type TestServer, VERSION } from './room-server';
import { typedInRussian } from './russian-keyboard';

type Answer = Record<string, unknown> & { ok?: boolean };

let server: TestServer;
const address = () => `http://127.0.0.1:${server.port}/kabinet/`;

async function api(point: string, body?: object, key?: string): Promise<Answer & { status: number }> {
  const response = await fetch(`${address()}api/zarvend/${point}`, {
    method: body ? 'POST' : 'GET',
    headers: key ? { 'X-Kabinet-Key': key } : {},
    body: body && JSON.stringify(body),
  });
  return { status: response.status, ...((await response.json()) as Answer) };
}

/** What a browser sends with a form: where it comes from, and the cookie. */
async function submit(action: string, fields: Record<string, string>, cookie = '', from = 'same-origin') {
  const response = await fetch(address() + action, {
    method: 'POST',
    redirect: 'manual',
    headers: { cookie, 'sec-fetch-site': from },
    body: new URLSearchParams(fields),
  });
  const { status, headers } = response;
  return {
    status,
    location: headers.get('location'),
    cookie: headers.get('set-cookie')?.split(';')[0] ?? '',
  };
}

interface Linked {
  readonly code: string;
  readonly token: string;
  readonly user: { readonly id: string; readonly name: string };
}

async function linkDevice(cookie: string): Promise<Linked> {
  const { code } = await api('code', {});
  expect(await api('exchange', { code })).toMatchObject({ ok: false, state: 'waiting' });
  // The button may be pressed twice.
  const confirm = () => submit('confirm', { code: typedInRussian(String(code)) }, cookie);
  expect([(await confirm()).status, (await confirm()).status]).toEqual([303, 303]);
  const linked = await api('exchange', { code });
  // The first answer may have got lost.
  expect(await api('exchange', { code })).toEqual(linked);
  return { ...linked, code } as never;
}

const pageOf = async (cookie: string) => (await fetch(address(), { headers: { cookie } })).text();

/** The hidden fields of a form on a page. */
function fieldsOf(page: string, action: string): Record<string, string> {
  const [, form] = new RegExp(`action="${action}">(.*?)</form>`, 's').exec(page)!;
  return Object.fromEntries(
    [...form.matchAll(/type="hidden" name="(\w+)" value="([^"]*)"/g)].map(([, ...field]) => field),
  );
}

const signUp = (name: string) => submit('signup', { name, password: 'correct horse' });

describe.each(['a file', 'PostgreSQL'])('with %s as its memory', (memory) => {
  let postgres: TestPostgres | undefined;

  beforeAll(async () => {
    if (memory === 'PostgreSQL') postgres = await startPostgres();
    const databaseAddress = postgres?.address ?? null;
    server = await startTestServer({ yearLength: 1, mostGuesses: 2, databaseAddress });
  });
  afterAll(async () => {
    await server.close();
    await postgres?.stop();
  });

  test('only its owner gets into an account, and only from the site itself', async () => {
    const { cookie } = await signUp('Вера Холод');
    expect(cookie).toMatch(/^kabinet=./);
    expect((await signUp('вера  холод')).status).toBe(400);
    expect((await submit('signin', { name: 'Вера Холод', password: 'wrong horse' })).status).toBe(403);
    expect((await submit('signin', { name: 'ВЕРА ХОЛОД', password: 'correct horse' })).cookie).toMatch(
      /^kabinet=./,
    );

    const { code } = await api('code', {});
    await submit('confirm', { code: String(code) }, cookie, 'cross-site');
    expect(await api('exchange', { code })).toMatchObject({ state: 'waiting' });
    expect(await api('exchange', { code: 'AAAA-AAAA' })).toMatchObject({ ok: false, state: 'bad' });

    const { token, code: used } = await linkDevice(cookie);
    expect((await submit('confirm', { code: used }, (await signUp('Stranger')).cookie)).status).toBe(400);
    const { device } = fieldsOf(await pageOf(cookie), 'revoke');
    expect(await api('me', undefined, token)).toMatchObject({ ok: true, user: { name: 'Вера Холод' } });
    expect((await submit('revoke', { device })).location).toBe('./');
    expect(await api('me', undefined, token)).toMatchObject({ ok: true });
    expect((await submit('revoke', { device }, cookie)).location).toBe('./?revoked');
    expect(await api('me', undefined, token)).toMatchObject({ status: 401, error: 'key_unknown' });
    expect(await api('exchange', { code: used })).toMatchObject({ ok: false, state: 'bad' });
    expect(await api('me', undefined, token)).toMatchObject({ status: 401 });

    const tries = await Promise.all(
      Array.from({ length: 3 }, () => submit('signin', { name: 'Nobody\0', password: 'x' })),
    );
    expect(tries.map(({ status }) => status).sort()).toEqual([403, 403, 429]);
  });

  test('whoever has found a lost phone is nobody there once it is unlinked', async () => {
    const phone = (await signUp('Loser')).cookie;
    await linkDevice(phone);
    const computer = (await submit('signin', { name: 'Loser', password: 'correct horse' })).cookie;
    const [found, own] = [await api('code', {}), await api('code', {})];
    await submit('confirm', { code: String(found.code) }, phone);
    await submit('confirm', { code: String(own.code) }, computer);
    const lost = fieldsOf(await pageOf(computer), 'revoke');
    expect((await submit('revoke', lost, computer)).location).toBe('./?revoked');
    expect((await submit('revoke', lost, computer)).location).toBe('./');
    expect(await api('exchange', { code: found.code })).toMatchObject({ ok: false, state: 'bad' });
    expect(await api('exchange', { code: own.code })).toMatchObject({ ok: true, user: { name: 'Loser' } });
    expect(await pageOf(phone)).not.toContain('Loser');
    expect(await pageOf(computer)).toContain('Loser');
  });

  test('a page left open does nothing for whoever has signed in since', async () => {
    const anna = (await signUp('Anna')).cookie;
    const boris = (await signUp('Boris')).cookie;
    const { token } = await linkDevice(anna);
    const { code } = await api('code', {});
    const page = await pageOf(anna);
    for (const action of ['confirm', 'revoke']) {
      const sent = { ...fieldsOf(page, action), code: String(code) };
      expect([action, (await submit(action, sent, boris)).status]).toEqual([action, 409]);
    }
    expect(await api('exchange', { code })).toMatchObject({ state: 'waiting' });
    expect(await api('me', undefined, token)).toMatchObject({ user: { name: 'Anna' } });
    // Nor is he told again what was done before.
    const notice = async (cookie: string) => {
      const response = await fetch(`${address()}?revoked`, { headers: { cookie } });
      const isTold = (await response.text()).includes('class="notice');
      return { isTold, cookie: `${cookie}; ${response.headers.get('set-cookie')?.split(';')[0]}` };
    };
    const first = await notice(anna);
    expect([first.isTold, (await notice(first.cookie)).isTold]).toEqual([true, false]);
  });

  test('devices of one person add up what they have earned', async () => {
    const { cookie } = await signUp('Pilot');
    const [phone, desktop] = [await linkDevice(cookie), await linkDevice(cookie)];
    await Promise.all([
      api('cloud', { data: { open: ['a', 'b'], wins: 7, winNoWar: 1 } }, phone.token),
      api('cloud', { data: { open: ['b', 'c'], wins: 12, winNoWar: 0 } }, desktop.token),
    ]);
    const { data } = await api('cloud', { data: { wins: 'many', open: 1, __proto__: 1 } }, phone.token);
    expect(data).toEqual({ open: expect.arrayContaining(['a', 'b', 'c']), wins: 12, winNoWar: 1 });
  });

  test('the score of a finished party enters the hall once, for the one who played it', async () => {
    const winner = await linkDevice((await signUp('Winner')).cookie);
    const thief = await linkDevice((await signUp('Thief')).cookie);
    const wish = { victory: 'timed', size: 'tiny' };
    const { players, code } = await beginParty(server.port, ['ANNA', 'BORIS'], wish);
    const [anna] = players;
    anna.say({ вид: 'кабинет', кто: winner.user.id });
    await anna.hear('конец');
    const signed = await anna.hear('заверено');
    expect(signed.счёт).toBe(Math.round(anna.party!.players[0].score));
    expect(anna.party!.over).toBe(true);

    const handIn = ({ счёт, ts, nonce, подпись }: SignedScore, key: string) =>
      api(
        'score',
        { score: счёт, ts, nonce, signature: подпись, details: { раса: 'terran', год: 2799 } },
        key,
      );
    expect(await handIn(signed, thief.token)).toMatchObject({ ok: true, verified: false });
    // Another person with the same device looks in.
    const { closed, socket } = anna;
    socket.close();
    await closed;
    const back = await joinRoom({ port: server.port, name: 'ANNA', version: VERSION, code });
    await back.hear('комната');
    back.say({ вид: 'кабинет', кто: thief.user.id });
    expect(await back.hear('заверено')).toMatchObject({ account: winner.user.id, nonce: signed.nonce });
    expect(await handIn({ ...signed, счёт: 1e6 }, winner.token)).toMatchObject({ ok: true, verified: false });
    for (let i = 0; i < 2; i++)
      expect(await handIn(signed, winner.token)).toMatchObject({ ok: true, verified: true });
    const { top } = await api('top');
    expect(top).toEqual([{ place: 1, name: 'Winner', score: signed.счёт, race: 'terran', year: 2799 }]);
    expect(await (await fetch(`${address()}hall`)).text()).toContain('Winner');
    expect((await fetch(address().slice(0, -1))).url).toBe(address());
  });
});
