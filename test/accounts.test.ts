/** The road of a studio account: signing up, linking a game, its achievements, and a score that counts. */
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import type { SignedScore } from '../src/net/messages';
import { startPostgres, type TestPostgres } from './postgres';
import { beginParty, startTestServer, type TestServer } from './room-server';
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
    const page = await (await fetch(address(), { headers: { cookie } })).text();
    const [, device] = /name="device" value="([^"]+)"/.exec(page)!;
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
    const { players } = await beginParty(server.port, ['ANNA', 'BORIS'], { victory: 'timed', size: 'tiny' });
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
    expect(await handIn({ ...signed, счёт: 1e6 }, winner.token)).toMatchObject({ ok: true, verified: false });
    for (let i = 0; i < 2; i++)
      expect(await handIn(signed, winner.token)).toMatchObject({ ok: true, verified: true });
    const { top } = await api('top');
    expect(top).toEqual([{ place: 1, name: 'Winner', score: signed.счёт, race: 'terran', year: 2799 }]);
    expect(await (await fetch(`${address()}hall`)).text()).toContain('Winner');
    expect((await fetch(address().slice(0, -1))).url).toBe(address());
  });
});
