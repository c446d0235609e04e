/** Players on real sockets: they meet, play, lose their links and come back, also to a server that has restarted. */
import { once } from 'node:events';
import { setTimeout as pause } from 'node:timers/promises';
import type { Worker } from 'node:worker_threads';
import { afterEach, expect, test, vi } from 'vitest';
import { unpackParty } from '../server/party/packed-messages';
import { loadRoom, loadState } from '../server/rooms/room-store';
import { openDatabase } from '../server/store/database';
import type { RoomState } from '../src/net/messages';
import { type GameState, getStar, mulberry32, type Seat, type Star, withG } from '../src/rules';
import { PATIENCE } from './patience';
import { joinRoom, type RoomClient } from './room-client';
import { beginParty, listAt, startTestServer, type TestServer, VERSION } from './room-server';
import { typedInRussian } from './russian-keyboard';

const servers: TestServer[] = [];

afterEach(async () => {
  vi.restoreAllMocks();
  for (const server of servers.splice(0)) await server.close();
});

async function server(changes?: Parameters<typeof startTestServer>[0]): Promise<TestServer> {
  const started = await startTestServer(changes);
  servers.push(started);
  return started;
}

const home = ({ party, seat }: RoomClient) => party!.galaxy.stars.find(({ ownerId }) => ownerId === seat)!;
const taxIs =
  (tax: number, { id }: Star) =>
  ({ данные }: { данные: string }) =>
    withG(JSON.parse(данные), () => getStar(id)!.colony!.tax) === tax;

test('two players play one party, each ordering only what is theirs', async () => {
  const { port } = await server({ yearLength: 300 });
  const { players } = await beginParty(port, ['ANNA', 'BORIS'], {
    боты: [{ раса: 'sylph', сложность: 'hard' }],
  });
  const [anna, boris] = players;
  expect([anna.seat, boris.seat]).toEqual([0, 1]);
  expect(anna.party!.players.map(({ name }) => name).slice(0, 2)).toEqual(['ANNA', 'BORIS']);
  expect(anna.party!.players[2]).toMatchObject({ race: 'sylph', isAI: true });

  const tax = (who: RoomClient, of: Seat, налог: number) =>
    who.say({ вид: 'приказ', приказ: { что: 'хозяйство', звезда: home(players[of]).id, налог } });
  tax(boris, 1, 33);
  tax(boris, 0, 55);
  await Promise.all(players.map((player) => player.hear('состояние', taxIs(33, home(boris)))));
  expect(home(anna).colony!.tax).not.toBe(55);

  const ship = boris.party!.ships.find(({ ownerId }) => ownerId === 0)!;
  boris.say({ вид: 'приказ', приказ: { что: 'флот', корабли: [ship.id], куда: home(boris).id } });
  await boris.hear('отказПриказа', ({ почему }) => почему === 'не ваши корабли');
  boris.say({ вид: 'приказ', приказ: { что: 'constructor' } as never });
  await boris.hear('отказПриказа');
});

test('whoever pauses in order to look sees the party as it is, not as it was two years ago', async () => {
  // The pause has to arrive before the next year, with which all are told the party anyway.
  const { port } = await server({ yearLength: 3000 });
  const { players } = await beginParty(port, ['ANNA', 'BORIS']);
  const { данные } = await players[1].hear('событие', ({ данные }) => данные.turn % 3 === 2);
  players[0].say({ вид: 'пауза', надо: true });
  await players[1].hear('комната', ({ пауза }) => пауза !== null);
  const { год } = await players[1].hear('состояние', ({ год = 0 }) => год >= данные.turn);
  expect(год! % 3).not.toBe(0);
});

test('a room turns away whom it has no place for, and knows its players again', async () => {
  const { port } = await server({ mostRooms: 2 });
  const refusal = async (name: string, code?: string, version = VERSION) => {
    const client = await joinRoom({ port, name, version, code });
    const { причина } = await client.hear('отказ');
    await client.closed;
    return причина;
  };
  expect(await refusal('OLD', undefined, 'older')).toBe('версия');
  expect(await refusal('LOST', 'ABCD')).toBe('noRoom');

  const host = await joinRoom({ port, name: 'HOST', version: VERSION });
  const { код: code } = await host.hear('ты');
  expect(await refusal('GREEDY')).toBe('busy');
  const announce = (wish: object) => host.say({ вид: 'объявить', настройки: wish as never });
  announce({ мест: 3, size: 'endless', боты: [{ раса: 'nobody' }, {}, {}, {}], __proto__: { seed: 3 } });
  const { настройки } = await host.hear('комната', ({ настройки }) => настройки.мест === 3);
  expect(настройки).toMatchObject({ size: 'medium', боты: [{ раса: null, сложность: 'normal' }, {}] });
  const guest = await joinRoom({ port, name: 'guest§<b>', version: VERSION, code });
  const friend = await joinRoom({ port, name: 'FRIEND', version: VERSION, code: typedInRussian(code) });
  expect(await refusal('FOURTH', code)).toBe('полно');
  const full = await friend.hear('комната');
  expect(full.игроки.map(({ имя }) => имя)).toEqual(['HOST', 'GUESTB', 'FRIEND']);
  expect(full.настройки.боты).toEqual([]);

  guest.say({ вид: 'выгнать', кто: full.игроки[2].id });
  guest.say({ вид: 'старт', настройки: full.настройки as never });
  host.say({ вид: 'выгнать', кто: full.игроки[1].id });
  await guest.hear('выгнали');
  host.socket.close();
  expect((await friend.hear('новыйВедущий')).кто).toBe(full.игроки[2].id);
  expect((await friend.hear('комната', ({ игроки }) => игроки.length === 1)).игроки[0].ведущий).toBe(true);
  // Nobody has left a party, so nothing is kept of a room without players.
  friend.socket.close();
  await friend.closed;
  const next = await joinRoom({ port, name: 'NEXT', version: VERSION });
  await next.hear('ты');
});

test('a gathering keeps the seats of players whose phones sleep, also over a restart, but not for long', async () => {
  const first = await server();
  const host = await joinRoom({ port: first.port, name: 'HOST', version: VERSION });
  const { код: code } = await host.hear('ты');
  const join = (port: number, name: string) => joinRoom({ port, name, version: VERSION, code });
  host.say({ вид: 'объявить', настройки: { мест: 4, боты: [{}, {}, {}] } as never });
  const friend = await join(first.port, 'FRIEND');
  for (const player of [host, friend]) {
    player.say({ вид: 'раса', раса: 'terran', spec: '', цвет: '', имя: '' });
    player.say({ вид: 'готов', готов: true });
  }
  const bothReady = ({ игроки }: RoomState) => игроки.length === 2 && игроки.every(({ готов }) => готов);
  const { игроки } = await host.hear('комната', bothReady);
  expect(new Set(игроки.map(({ цвет }) => цвет)).size).toBe(2);
  friend.socket.terminate();
  const away = await host.hear('комната', (room) => room.игроки[1]?.связь === 'нет');
  expect(away.игроки[1]).toMatchObject({ id: игроки[1].id, жив: true, готов: true });
  await first.close();

  const { port } = await server({ ...first.settings, port: 0 });
  const again = await join(port, 'FRIEND');
  expect(await again.hear('ты')).toMatchObject({ id: игроки[1].id, ведущий: false });
  expect((await again.hear('комната')).игроки).toHaveLength(2);
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 6 * 60_000);
  // With the clock, this link has been silent for too long as well.
  const awake = await join(port, 'FRIEND');
  const left = await awake.hear('комната', (room) => room.игроки.length === 1);
  expect(left.игроки[0]).toMatchObject({ имя: 'FRIEND', ведущий: true });
  // The one that had given way to a player is back.
  expect(left.настройки.боты).toHaveLength(3);
});

test('a player who gives up on the way in leaves no empty seat behind', async () => {
  const { port } = await server();
  const host = await joinRoom({ port, name: 'HOST', version: VERSION });
  const { код: code } = await host.hear('ты');
  const guest = await joinRoom({ port, name: 'GUEST', version: VERSION, code });
  await host.hear('комната', ({ игроки }) => игроки.length === 2);
  // A page says this by itself.
  guest.say({ вид: 'кабинет', кто: '7' });
  guest.say({ вид: 'пульс', news: 0 });
  await guest.hear('пульс');
  // Also the room as it was before the guest came.
  host.heard.length = 0;
  guest.socket.terminate();
  expect((await host.hear('комната')).игроки.map(({ имя }) => имя)).toEqual(['HOST']);
});

test('a hidden page keeps its player in the room while its browser answers, and a dead link only his seat', async () => {
  const { port } = await server();
  const dead = await joinRoom({ port, name: 'DEAD', version: VERSION });
  const { код: code } = await dead.hear('ты');
  const hidden = await joinRoom({ port, name: 'HIDDEN', version: VERSION, code });
  const friend = await joinRoom({ port, name: 'FRIEND', version: VERSION, code });
  for (const player of [hidden, dead]) player.say = () => {};
  dead.socket.pause();
  const { now } = Date;
  let later = 0;
  vi.spyOn(Date, 'now').mockImplementation(() => now() + later);
  for (; later < 40_000; later += 10_000) await once(hidden.socket, 'ping');
  const { игроки } = await friend.hear('комната', (room) => room.игроки[0].связь === 'нет');
  expect(игроки[1].связь).not.toBe('нет');
  // The room waits for its host.
  expect(игроки[0].ведущий).toBe(true);
  expect(hidden.socket.readyState).toBe(hidden.socket.OPEN);
});

test('a request that a bad link delivers late neither replaces a later one nor makes a second player', async () => {
  const { port } = await server();
  const join = (attempt?: number, code?: string) =>
    joinRoom({ port, name: 'ANNA', version: VERSION, code, attempt });
  const host = await join(7);
  const { код: code } = await host.hear('ты');
  expect(await (await join(6, code)).closed).toBe(1006);
  expect((await host.hear('комната')).игроки).toHaveLength(1);

  const { players, code: running } = await beginParty(port, ['ANNA', 'BORIS']);
  const second = await join(9, running);
  await players[0].hear('отказ');
  expect(await (await join(8, running)).closed).toBe(1006);
  await second.hear('событие');
  // Other windows, and clients that don't number their attempts, replace as ever.
  const third = await join(10, running);
  expect((await second.hear('отказ')).причина).toBe('replaced');
  await join(undefined, running);
  expect((await third.hear('отказ')).причина).toBe('replaced');
});

test('whoever is removed twice stays out, and an address only after many of its keys', async () => {
  const { port } = await server();
  const host = await joinRoom({ port, name: 'HOST', version: VERSION });
  const { код: code } = await host.hear('ты');
  const guests = new Map<string, RoomClient>();
  const enter = async (name: string, address = '127.0.0.7') => {
    const guest = await joinRoom({ port, name, version: VERSION, code, address });
    guests.set(name, guest);
    return Promise.race([guest.hear('ты').then(() => 'in'), guest.hear('отказ').then((no) => no.причина)]);
  };
  const remove = async (name: string) => {
    host.say({ вид: 'выгнать', кто: guests.get(name)!.id });
    await guests.get(name)!.hear('выгнали');
  };
  for (const friend of ['ANNA', 'BORIS', 'CLARA']) expect(await enter(friend)).toBe('in');
  expect(await enter('DORA')).toBe('полно');
  await remove('ANNA');
  expect(await enter('ANNA')).toBe('in');
  await remove('ANNA');
  expect(await enter('ANNA')).toBe('removed');
  for (const stranger of ['A', 'B', 'C', 'D']) {
    expect(await enter(stranger)).toBe('in');
    await remove(stranger);
  }
  expect(await enter('E')).toBe('removed');
  expect(await enter('EMIL', '127.0.0.8')).toBe('in');
  await remove('BORIS');
  expect(await enter('FLORA', '127.0.0.1')).toBe('in');
});

test('nothing that a client sends can stop a room', async () => {
  const { port } = await server({ yearLength: 300 });
  const { players, code } = await beginParty(port, ['ANNA', 'MALLORY']);
  const [anna, mallory] = players;
  const frames = [
    'not JSON',
    'null',
    '[]',
    '7',
    '{"вид":"__proto__"}',
    '{"вид":"constructor"}',
    '{"вид":"приказ"}',
    '{"вид":"приказ","приказ":{"что":["флот"]}}',
    '{"вид":"приказ","приказ":{"что":"флот","корабли":{"length":1e9},"куда":{}}}',
    '{"вид":"приказ","приказ":{"что":"хозяйство","звезда":"__proto__","alloc":{"farm":1e999}}}',
    '{"вид":"приказ","приказ":{"что":"чертёж","чертёж":{"__proto__":{"isAdmin":true}}}}',
    '{"вид":"приказ","приказ":{"что":"наука","области":[null,{},[],"",1]}}',
    '{"вид":"кабинет","кто":{"toString":1}}',
    '{"вид":"выгнать","кто":"0"}',
    '{"вид":"старт","настройки":{"мест":-1}}',
  ];
  for (const frame of frames) mallory.socket.send(frame);
  mallory.socket.send(Buffer.alloc(100), { binary: true });
  mallory.say({ вид: 'пауза', надо: true });
  await anna.hear('комната', ({ пауза }) => пауза?.имя === 'MALLORY');

  mallory.socket.send('x'.repeat(200_000));
  expect(await mallory.closed).toBe(1009);
  const again = await joinRoom({ port, name: 'MALLORY', version: VERSION, code });
  await again.hear('начали');
  for (let i = 0; i < 1000; i++) again.say({ вид: 'пульс' });
  expect(await again.closed).toBe(1006);

  anna.say({ вид: 'приказ', приказ: { что: 'хозяйство', звезда: home(anna).id, налог: 21 } });
  await anna.hear('состояние', taxIs(21, home(anna)));
});

test('eight players keep one party through lost, slow and doubled links, and a restart', async () => {
  const first = await server({ yearLength: 50 });
  const names = ['A', 'B', 'C', 'D', 'E', 'F', 'G', 'H'];
  const { players, code } = await beginParty(first.port, names, { size: 'large' });
  const random = mulberry32(5);
  const comeBack = async (seat: number, port: number) => {
    const player = await joinRoom({ port, name: names[seat], version: VERSION, code });
    await player.hear('начали');
    expect(player.seat).toBe(seat);
    players[seat] = player;
  };
  let turn = 1;
  for (let step = 0; turn < 100; step++) {
    const seat = Math.floor(random() * names.length);
    const player = players[seat];
    if (step % 3 === 0) player.socket.terminate();
    if (step % 3 === 2) {
      player.socket.pause();
      setTimeout(() => player.socket.resume(), 300);
    } else {
      await comeBack(seat, first.port);
      if (step % 3 === 1) expect((await player.hear('отказ')).причина).toBe('replaced');
    }
    await new Promise((resolve) => setTimeout(resolve, 100));
    turn = Math.max(...players.map(({ party }) => party!.turn));
  }

  players[0].say({ вид: 'пауза', надо: true });
  await Promise.all(
    players.map(async (player) => {
      // What was sent before the pause may still be on its way until then.
      await player.hear('паузаТикает');
      player.heard.length = 0;
      player.say({ вид: 'дайСостояние' });
      await player.hear('состояние');
    }),
  );
  await first.close();
  const database = await openDatabase(first.settings);
  const stored = JSON.parse(unpackParty((await loadState(database, code))!));
  database.close();
  for (const player of players) expect(withoutNews(player.party!)).toEqual(withoutNews(stored));

  const second = await server({ ...first.settings, port: 0 });
  await Promise.all(names.map((_, seat) => comeBack(seat, second.port)));
  expect(players[3].party!.turn).toBeGreaterThanOrEqual(stored.turn);
  await players[3].hear('состояние', ({ год = 0 }) => год > stored.turn);
});

test('a busy party holds up no other one in its thread', async () => {
  const { port } = await server({ partyThreads: 1, yearLength: 100, mostMessagesPerSecond: 10_000 });
  const { players: crowd } = await beginParty(port, ['MALLORY', 'EVE', 'OSCAR', 'TRUDY']);
  const { players } = await beginParty(port, ['ANNA', 'BORIS']);
  const hammer = setInterval(() => {
    for (const each of crowd) {
      for (let i = 0; i < 50; i++)
        each.say({ вид: 'приказ', приказ: { что: 'снятьОчередь', звезда: `${i}` } });
    }
  }, 10);
  try {
    await players[0].hear('событие', ({ данные }) => данные.turn > 10);
    players[1].say({ вид: 'приказ', приказ: { что: 'хозяйство', звезда: home(players[1]).id, налог: 21 } });
    await players[0].hear('состояние', taxIs(21, home(players[1])));
  } finally {
    clearInterval(hammer);
  }
});

test('a party that is over is no longer listed, however long its players stay', async () => {
  const { port } = await server({ yearLength: 1 });
  const { players, code } = await beginParty(port, ['ANNA', 'BORIS'], { victory: 'timed', size: 'tiny' });
  expect((await listAt(port)).map(({ код }) => код)).toEqual([code]);
  await Promise.all(players.map((player) => player.hear('конец')));
  expect(await listAt(port)).toEqual([]);
  expect(players.map(({ socket }) => socket.readyState)).toEqual([1, 1]);
});

test('a server that is killed has kept what players did a few seconds ago', async () => {
  const { port, settings } = await server({ yearLength: 1e9 });
  const { players, code } = await beginParty(port, ['ANNA', 'BORIS']);
  const star = home(players[0]);
  const database = await openDatabase(settings);
  for (const налог of [20, 21]) {
    players[0].say({ вид: 'приказ', приказ: { что: 'хозяйство', звезда: star.id, налог } });
    await players[0].hear('состояние', taxIs(налог, star));
  }
  await vi.waitFor(
    async () => {
      const данные = unpackParty((await loadState(database, code))!);
      expect(taxIs(21, star)({ данные })).toBe(true);
    },
    { timeout: PATIENCE, interval: 200 },
  );
  database.close();
});

test('a party that all have left stands still until they are back, days later on a server that has restarted', async () => {
  const first = await server();
  const { players, code } = await beginParty(first.port, ['ANNA', 'BORIS']);
  await players[0].hear('событие', ({ данные }) => данные.turn > 10);
  for (const { socket } of players) socket.close();
  await Promise.all(players.map(({ closed }) => closed));
  await first.close();
  const database = await openDatabase(first.settings);
  const left = (await loadRoom(database, code))!.party!.turn;
  database.close();

  const now = vi.spyOn(Date, 'now');
  const waitDays = () => void now.mockReturnValue(Date.now() + 5 * 24 * 3600_000);
  waitDays();
  const { port } = await server({ ...first.settings, port: 0, mostRooms: 1 });
  const comeBack = async (name: string) => {
    const player = await joinRoom({ port, name, version: VERSION, code });
    await player.hear('начали');
    return player;
  };
  const boris = await comeBack('BORIS');
  const { игроки, пауза } = await boris.hear('комната');
  expect([игроки[0].isAwaited, пауза?.осталось]).toEqual([true, null]);
  await pause(500);
  expect([boris.seat, boris.party!.turn]).toEqual([1, left]);
  const anna = await comeBack('ANNA');
  await boris.hear('событие', ({ данные }) => данные.turn > left);
  for (const { socket } of [anna, boris]) socket.close();
  // Once it rests, it takes no place on the server.
  await vi.waitFor(
    async () => {
      const next = await joinRoom({ port, name: 'NEXT', version: VERSION });
      await vi.waitFor(() => expect(next.heard.length).toBeGreaterThan(0));
      expect(next.heard[0].вид).toBe('ты');
    },
    { timeout: PATIENCE, interval: 500 },
  );

  waitDays();
  const early = await comeBack('ANNA');
  const { turn } = early.party!;
  expect(turn).toBeGreaterThan(left);
  early.say({ вид: 'пауза', надо: false });
  await early.hear('событие', ({ данные }) => данные.turn > turn);
});

test('whoever is removed while he talks on is let go of at once', async () => {
  const { port } = await server();
  const host = await joinRoom({ port, name: 'HOST', version: VERSION });
  const { код: code } = await host.hear('ты');
  const guest = await joinRoom({ port, name: 'GUEST', version: VERSION, code });
  const { id } = await guest.hear('ты');
  host.say({ вид: 'выгнать', кто: id });
  for (let i = 0; i < 90; i++) guest.say({ вид: 'пульс' });
  expect(await Promise.race([guest.closed, pause(20_000)])).toBe(1005);
});

test('a stranger wakes no resting party, whose players come back also from his address', async () => {
  const first = await server();
  const { code } = await beginParty(first.port, ['ANNA', 'BORIS']);
  await first.close();
  const { port } = await server({ ...first.settings, port: 0, mostRooms: 2 });
  const enter = (name: string, code?: string, address?: string) =>
    joinRoom({ port, name, version: VERSION, code, address });
  expect((await (await enter('EVE', code)).hear('отказ')).причина).toBe('полно');
  const host = await enter('HOST');
  await vi.waitFor(() => expect(host.heard.length).toBeGreaterThan(0), PATIENCE);
  expect(host.heard[0].вид).toBe('ты');
  await (await enter('BORIS', code)).hear('начали');
  // However many parties are woken at one address, others find a place for a new one.
  const next = await enter('NEXT', undefined, '127.0.0.8');
  await vi.waitFor(() => expect(next.heard.length).toBeGreaterThan(0), PATIENCE);
  expect(next.heard[0].вид).toBe('ты');
});

test('one address may have as many rooms as are left to others, and those without players give way', async () => {
  const { port } = await server({ mostRooms: 6 });
  const enter = async (address: string, code?: string) => {
    const player = await joinRoom({ port, name: address, version: VERSION, address, code });
    await vi.waitFor(() => expect(player.heard.length).toBeGreaterThan(0), PATIENCE);
    return player;
  };
  const flood = await Promise.all(Array.from({ length: 5 }, () => enter('127.0.0.7')));
  expect(flood.filter(({ heard }) => heard[0].вид === 'ты')).toHaveLength(3);
  const friend = await enter('127.0.0.8');
  const { код: code } = await friend.hear('ты');
  // A phone that sleeps.
  friend.socket.terminate();
  for (const { socket } of flood) socket.terminate();
  for (let i = 0; i < 10; i++) (await enter('127.0.0.7')).socket.terminate();
  expect((await (await enter('127.0.0.9')).hear('ты')).ведущий).toBe(true);
  expect((await (await enter('127.0.0.8', code)).hear('ты')).id).toBe(friend.id);
});

test('two windows of one browser find their own seats on a server that has restarted', async () => {
  const first = await server();
  const { players, code } = await beginParty(first.port, ['ANNA', 'ANNA']);
  await first.close();
  const { port } = await server({ ...first.settings, port: 0, mostRooms: 2 });
  // They return at the same moment, so that their requests may overtake each other.
  for (const { id, seat } of players.reverse()) {
    const again = await joinRoom({ port, name: 'ANNA', version: VERSION, code, held: id, attempt: 1 + seat });
    // No year passes before all are back.
    const { игроки } = await again.hear('комната');
    expect(игроки[seat].isAwaited).toBe(true);
    await again.hear('начали');
    expect(again.seat).toBe(seat);
  }
  // Their room still counts for the address from which it was made.
  const greedy = await joinRoom({ port, name: 'GREEDY', version: VERSION });
  expect((await greedy.hear('отказ')).причина).toBe('busy');
  await (await joinRoom({ port, name: 'MODEST', version: VERSION, address: '127.0.0.8' })).hear('ты');
});

test('news come again over a new link until the player is known to have them', async () => {
  const { port } = await server();
  const { players, code } = await beginParty(port, ['ANNA', 'BORIS']);
  const texts = ({ party }: RoomClient) => party!.toastQueue.map(({ text }) => text);
  // From now on no heartbeat tells that news have arrived.
  players[1].say = () => {};
  players[1].heard.length = 0;
  await players[1].hear('состояние', ({ данные }) => данные.includes('"lastNews"'));
  const told = texts(players[1]);
  const comeBack = async () => {
    const again = await joinRoom({ port, name: 'BORIS', version: VERSION, code });
    await again.hear('начали');
    return again;
  };
  players[0].say({ вид: 'пауза', надо: true });
  await players[0].hear('паузаТикает');
  const second = await comeBack();
  expect(texts(second)).toEqual(expect.arrayContaining(told));
  second.say({ вид: 'пульс', news: second.party!.lastNews });
  second.say({ вид: 'дайСостояние' });
  await second.hear('состояние');
  expect(texts(await comeBack())).toEqual([]);
});

test('a party outlives the failure of its thread', async () => {
  const threads: Worker[] = [];
  const note = (thread: Worker) => threads.push(thread);
  process.on('worker', note);
  const { port } = await server({ partyThreads: 1, yearLength: 100 });
  process.off('worker', note);
  const { players, code } = await beginParty(port, ['ANNA', 'BORIS']);
  await players[0].hear('событие', ({ данные }) => данные.turn > 6);
  vi.spyOn(console, 'error').mockReturnValue();
  // The one before it is the database's.
  await threads.at(-1)!.terminate();
  const again = await joinRoom({ port, name: 'BORIS', version: VERSION, code });
  await again.hear('начали');
  await again.hear('событие', ({ данные }) => данные.turn > 10);
});

function withoutNews(party: GameState): object {
  return { ...party, battleReports: [], toastQueue: [], forcedEvents: [], lastNews: 0, untoldNews: [] };
}
