/** The real client's network play, without a screen, on the real server: one seat for it, the others for scripts. */
import { once } from 'node:events';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import WebSocket from 'ws';
import { действия } from '../src/client/actions';
import { watchPresses } from '../src/client/held-press';
import { pause } from '../src/client/pause';
import { neighbours } from '../src/client/rooms';
import { markupText, msg, t } from '../src/lang';
import { flownShare } from '../src/map/flown-share';
import {
  lastGathering,
  lastRooms,
  notePlayedRoom,
  ROOM_KEY,
  rememberGathering,
  rememberRoom,
} from '../src/net/kept/last-room';
import { BATTLES_KEY, keepUnreadNews, newsSeen } from '../src/net/kept/unread-news';
import { roomLeftForUpdate } from '../src/net/kept/update-return';
import { checkLink } from '../src/net/link';
import { ЛОББИ, войтиВКомнату } from '../src/net/lobby/lobby';
import { сетьЗакрытьСписок, сетьСмотретьСписок } from '../src/net/lobby/room-watcher';
import { сетьЗначокПолосы } from '../src/net/party/party-chip';
import { сетьПерехватитьДействия, сетьПриказ } from '../src/net/party/sent-orders';
import { takeSeat, сетьПринятьСостояние, сетьСобытие } from '../src/net/party/server-states';
import { forgetYears, yearArrived } from '../src/net/party/server-years';
import { takePause, сетьОтсчётПоехали } from '../src/net/party/shared-pause';
import {
  comeBack,
  leaveEndedParty,
  сетьВыйти,
  сетьИдёт,
  сетьОтправить,
  сетьПодключиться,
} from '../src/net/session';
import { сетьНачатьПартию } from '../src/net/session/party-start';
import { сетьПисьмо } from '../src/net/session/server-messages';
import { сетьВернутьсяСама } from '../src/net/session/way-back';
import { СЕТЬ } from '../src/net/session-record';
import { wireNet } from '../src/net/wire-net';
import { PRACTICAL_POOL } from '../src/rules/content';
import { isResearchable, tradePartners } from '../src/rules/economy';
import {
  atWar,
  type DiploOffer,
  processFleetMovement,
  sellShips,
  sendFleet,
  прыжокВозможен,
} from '../src/rules/fleet';
import { host as device } from '../src/rules/host';
import { newGame } from '../src/rules/party';
import {
  G,
  type GameState,
  gameYear,
  getStar,
  humanPlayer,
  playerColonies,
  playerShips,
  setG,
  withG,
  моёМесто,
} from '../src/rules/state';
import { memoryStore } from './headless';
import { PATIENCE } from './patience';
import { joinRoom, type RoomClient } from './room-client';
import { startTestServer, type TestServer, VERSION } from './room-server';

/** A page does without hearing of errors. */
class PageSocket extends WebSocket {
  constructor(address: string) {
    super(address);
    this.on('error', () => {});
  }
}

let server: TestServer;
let loadings = 0;
const toasts: string[] = [];

beforeEach(async () => {
  vi.stubGlobal('WebSocket', PageSocket);
  vi.stubGlobal('ОБНОВЛЕНИЕ', { версия: VERSION });
  Object.assign(neighbours, {
    isInParty: () => true,
    showToast: (text: string) => toasts.push(text),
    async startWithLoading(open: () => void) {
      loadings++;
      open();
    },
  } satisfies typeof neighbours);
  server = await startTestServer({ yearLength: 200 });
});

afterEach(async () => {
  сетьВыйти();
  await server.close();
  setG(null);
  vi.unstubAllGlobals();
});

const soon = (check: () => unknown) => vi.waitFor(() => expect(check()).toBeTruthy(), { timeout: PATIENCE });

/** The client is the second player. */
async function beginParty(): Promise<RoomClient> {
  const host = await joinRoom({ port: server.port, name: 'HOST', version: VERSION });
  const { код } = await host.hear('ты');
  await сетьПодключиться(`http://127.0.0.1:${server.port}`, 'GUEST', код);
  for (const player of [host.say, сетьОтправить]) player({ вид: 'готов', готов: true });
  await host.hear('комната', ({ игроки }) => игроки.length === 2 && игроки.every(({ готов }) => готов));
  const settings = {
    size: 'tiny',
    victory: 'conquest',
    difficulty: 'normal',
    боты: [],
    мест: 2,
    seed: 3,
  } as const;
  host.say({ вид: 'старт', настройки: { ...settings, боты: [] } });
  await soon(() => G?.сетеваяИгра && host.party);
  return host;
}

/** They hear only what the test tells them, in a time that the test moves on. */
function silentSockets() {
  const sockets: SilentSocket[] = [];
  class SilentSocket {
    static readonly OPEN = 1;
    readonly sent: string[] = [];
    readonly url: string;
    readyState = 1;
    onopen?: () => void;
    onmessage?: (message: { data: string }) => void;
    onclose?: () => void;
    constructor(url: string) {
      this.url = url;
      sockets.push(this);
    }
    send(text: string) {
      this.sent.push(text);
    }
    /** Its end is not heard of for as long as the network stays dead. */
    close() {}
  }
  vi.stubGlobal('WebSocket', SilentSocket);
  vi.useFakeTimers();
  return sockets;
}

async function enterSilentRoom(address: string, name: string) {
  const sockets = silentSockets();
  const entered = сетьПодключиться(address, name, 'ABCD');
  sockets[0].onopen?.();
  await entered;
  notePlayedRoom('ABCD');
  setG({ сетеваяИгра: true } as never);
  return sockets;
}

function slider() {
  const listeners = new Map<string, (event: object) => void>();
  vi.stubGlobal('addEventListener', (kind: string, hear: () => void) => listeners.set(kind, hear));
  watchPresses();
  return {
    press: () => listeners.get('pointerdown')?.({ isPrimary: true, target: { closest: () => ({}) } }),
    release: () => listeners.get('pointercancel')?.({}),
  };
}

test('actions become orders, and the party follows the server', async () => {
  const host = await beginParty();
  expect([моёМесто(), humanPlayer().name]).toEqual([1, 'GUEST']);
  await soon(() => СЕТЬ.перехвачено);

  const home = playerColonies(1)[0].colony!;
  expect(действия.startQueue(home, 'houses')).toBe(true);
  // On a busy machine they may be built before the next state comes.
  const isCarriedOut = ({ queue, housesLevel }: typeof home) => queue?.kind === 'houses' || housesLevel > 0;
  expect(isCarriedOut(home)).toBe(true);
  await soon(() => withG(host.party, () => isCarriedOut(playerColonies(1)[0].colony!)));

  const drawn = G;
  действия.setConvoys(false);
  await soon(() => G !== drawn && G.convoysBySeat?.[1] === false);

  // What is out of reach is told at once, and no order.
  const { отправлено } = СЕТЬ;
  const [own] = playerShips(1);
  const far = G.galaxy.stars.find((star) => !прыжокВозможен(getStar(own.locationStarId)!, star, own))!;
  expect(действия.sendFleet([own.id], far.id)).toEqual({ sent: [], rejected: [own] });
  expect(СЕТЬ.отправлено).toBe(отправлено);

  сетьПриказ('флот', { корабли: [playerShips(0)[0].id], куда: playerColonies(1)[0].id });
  await soon(() => СЕТЬ.последнийОтказ === 'не ваши корабли');
  // No marker of the server's is left for the player to read.
  expect(JSON.stringify(G)).not.toContain('§');
  host.socket.close();
});

test('a sale names its proceeds at once, a purchase what fits, and the server carries out just that', async () => {
  const host = await beginParty();
  await soon(() => СЕТЬ.перехвачено);
  const ids = playerShips(1).map(({ id }) => id);
  const alone = withG(structuredClone(G), () => sellShips(humanPlayer(), ids));
  expect(alone.total).toBeGreaterThan(0);
  const { money } = humanPlayer();
  expect(действия.sellShips(humanPlayer(), ids)).toEqual(alone);
  expect([playerShips(1).length, humanPlayer().money]).toEqual([0, money + alone.total]);
  await soon(() => withG(host.party, () => playerShips(1).length === 0));

  СЕТЬ.последнийОтказ = undefined;
  const lot = действия.tradeBuy(humanPlayer(), 'free', 'metal', 100);
  const count = lot.ok ? lot.count : 0;
  expect(count).toBeLessThan(100);
  await soon(() => host.party!.convoyShips.some(({ resAmount }) => resAmount === count));
  await soon(() => G.convoyShips.some(({ fromPoint }) => fromPoint));
  expect(СЕТЬ.последнийОтказ).toBeUndefined();
  host.socket.close();
});

test('a lost link leads back to the same seat, without a loading window', async () => {
  const host = await beginParty();
  const before = loadings;
  const { turn } = G;
  const { url } = СЕТЬ.сокет!;
  СЕТЬ.сокет?.close();
  await soon(() => !сетьИдёт());
  expect(действия.sendFleet([playerShips(1)[0].id], playerColonies(1)[0].id).sent).toEqual([]);
  await soon(() => сетьИдёт() && СЕТЬ.вернулисьБезЗаставки && G.turn > turn);
  expect([моёМесто(), loadings]).toEqual([1, before]);

  // An earlier request that the bad link delivers only now throws nobody out.
  await once(new PageSocket(url), 'close');
  const { turn: later } = G;
  await soon(() => G.turn > later);
  expect(сетьИдёт()).toBe(true);
  host.socket.close();
});

test('orders that a dying link has swallowed, with their answers, are carried out once', async () => {
  const host = await beginParty();
  await soon(() => СЕТЬ.перехвачено);
  const design = { ...humanPlayer().blueprints[0], id: 'bp_own' };
  const ordered = () => {
    const { queue, queued, housesLevel } = playerColonies(1)[0].colony!;
    return Number(queue !== null) + queued.length + housesLevel;
  };
  const сокет = СЕТЬ.сокет!;
  сокет.onmessage = null;
  действия.startQueue(playerColonies(1)[0].colony!, 'houses');
  await host.hear('состояние', ({ данные }) => /"queue":\{"kind":"houses"|"housesLevel":[1-9]/.test(данные));
  сокет.send = () => {};
  действия.keepDesign(humanPlayer(), design);
  const before = G;
  сокет.close();
  await soon(() => G !== before && humanPlayer().blueprints.at(-1)?.id === 'bp_own');
  expect(ordered()).toBe(1);
  host.socket.close();
});

test('what the player has set stays on screen in states made before the server has heard of it', async () => {
  const host = await beginParty();
  await soon(() => СЕТЬ.перехвачено);
  const settings = (party: GameState) =>
    withG(party, () => {
      const { sciActive, catAlloc, theorySplit } = party.players[1];
      const { tax, alloc } = playerColonies(1)[0].colony!;
      return { sciActive, catAlloc, theorySplit, tax, sci: alloc.sci, convoys: party.convoysBySeat?.[1] };
    });
  const openItem = () => PRACTICAL_POOL.find((item) => isResearchable(humanPlayer(), item));
  await soon(openItem);
  const сокет = СЕТЬ.сокет!;
  сокет.send = () => {};
  const { colony } = playerColonies(1)[0];
  действия.keepHouse(colony!, { налог: 55, workers: { sci: 0 } });
  const player = humanPlayer();
  действия.directResearch(player, { catAlloc: [0, 2, 1, 0, 1], theorySplit: 20 });
  const { type, id } = openItem()!;
  действия.setActiveResearch(player, type, id);
  действия.setAutoStaff(false, colony!);
  действия.setConvoys(false);
  const before = G;
  const wanted = structuredClone(settings(before));
  expect(wanted.sciActive).toEqual({ type, id });
  await soon(() => G !== before);
  expect(settings(G)).toEqual(wanted);
  сокет.close();
  await soon(() => host.party!.convoysBySeat?.[1] === false);
  expect(settings(host.party!)).toEqual(wanted);
  host.socket.close();
});

test('an order that comes too late leaves no trace in how the party has ended', async () => {
  const host = await beginParty();
  await soon(() => СЕТЬ.перехвачено);
  СЕТЬ.сокет!.send = () => {};
  действия.setConvoys(false);
  expect(G.convoysBySeat?.[1]).toBe(false);
  сетьПринятьСостояние({ данные: JSON.stringify({ ...host.party, over: true }) });
  expect([G.over, G.convoysBySeat?.[1]]).toEqual([true, undefined]);
  host.socket.close();
});

test('what is bought and begun stays so, at its price, in states made before the server has heard of it', async () => {
  const host = await beginParty();
  await soon(() => СЕТЬ.перехвачено);
  сетьОтправить({ вид: 'пауза', надо: true });
  await soon(() => СЕТЬ.пауза);
  const сокет = СЕТЬ.сокет!;
  const { send } = сокет;
  сокет.send = (text) => String(text).includes('приказ') || send.call(сокет, text);
  const look = (party: GameState) =>
    withG(party, () => {
      const { queue, queued } = playerColonies(1)[0].colony!;
      return [party.players[1].money, queue?.kind, queued.length];
    });
  const ask = async () => {
    const before = G;
    сетьОтправить({ вид: 'дайСостояние' });
    await soon(() => G !== before);
  };
  await ask();
  const me = humanPlayer();
  const { money } = me;
  expect(действия.tradeBuy(me, tradePartners(me)[0].id, 'metal', 3).ok).toBe(true);
  for (let i = 0; i < 2; i++) действия.startQueue(playerColonies(1)[0].colony!, 'houses');
  const shown = look(G);
  expect([shown[0] !== money, ...shown.slice(1)]).toEqual([true, 'houses', 1]);
  await ask();
  expect(look(G)).toEqual(shown);
  сокет.close();
  await soon(() => look(host.party!)[2] === 1);
  expect(look(host.party!)).toEqual(shown);
  host.socket.close();
});

test('however much is ordered, it leaves at a pace that the server bears, also over a new link', async () => {
  const sockets = await enterSilentRoom('http://patient', 'GUEST');
  const orders = (i: number) => sockets[i].sent.filter((text) => text.includes('приказ'));
  for (let i = 0; i < 60; i++) сетьПриказ('convoys', { isOn: i % 2 === 0 });
  const atOnce = [orders(0).length];
  await vi.advanceTimersByTimeAsync(20_000);
  sockets[0].onclose?.();
  await vi.advanceTimersByTimeAsync(4000);
  sockets[1].onopen?.();
  atOnce.push(orders(1).length);
  await vi.advanceTimersByTimeAsync(20_000);
  vi.useRealTimers();
  expect(Math.max(...atOnce)).toBeLessThan(40);
  expect(orders(0)).toHaveLength(60);
  expect(orders(1)).toEqual(orders(0));
});

test('whoever gives hundreds of orders and leaves at once has given them all', async () => {
  const host = await beginParty();
  await soon(() => СЕТЬ.перехвачено);
  for (let limit = 1; limit <= 300; limit++) действия.setConvoyLimit(limit);
  сетьВыйти();
  await host.hear('состояние', ({ данные }) => JSON.parse(данные).convoyLimitМеста?.[1] === 300);
  host.socket.close();
});

test('a refusal that a dying link has swallowed is told, once, also after a later order', async () => {
  const host = await beginParty();
  await soon(() => СЕТЬ.перехвачено);
  toasts.length = 0;
  const сокет = СЕТЬ.сокет!;
  сокет.onmessage = null;
  сетьПриказ('флот', { корабли: [playerShips(0)[0].id], куда: playerColonies(1)[0].id });
  действия.setConvoys(false);
  await host.hear('состояние', ({ данные }) => JSON.parse(данные).convoysBySeat?.[1] === false);
  сокет.close();
  await soon(() => сетьИдёт() && СЕТЬ.вернулисьБезЗаставки && G.convoysBySeat?.[1] === false);
  const { turn } = G;
  await soon(() => G.turn > turn);
  const refusal = msg('net.orderRefused', { почему: t('order.notYourShips') });
  expect(toasts.filter((text) => text === refusal)).toHaveLength(1);
  host.socket.close();
});

test('every tap on the way back to a room leads to the seat that was lost, also after one that was given up', async () => {
  const host = await joinRoom({ port: server.port, name: 'HOST', version: VERSION });
  const { код } = await host.hear('ты');
  const tap = () => сетьПодключиться(`http://127.0.0.1:${server.port}`, 'GUEST', код);
  await tap();
  сетьОтправить({ вид: 'готов', готов: true });
  const { игроки } = await host.hear('комната', (room) => room.игроки[1]?.готов);
  СЕТЬ.сокет!.close(4000);
  await soon(() => !сетьИдёт());
  // As on a page that has been loaded anew.
  Object.assign(СЕТЬ, { я: null, код: null });

  const givenUp = tap();
  сетьВыйти();
  expect(await Promise.all([givenUp, tap(), tap()])).toEqual([false, true, true]);
  await soon(() => СЕТЬ.комната);
  expect([СЕТЬ.я, СЕТЬ.комната?.игроки.map(({ готов }) => готов)]).toEqual([игроки[1].id, [false, true]]);
  host.socket.close();
});

test('in a new room a lost link waits for its player, whatever party he has played before', async () => {
  const sockets = await enterSilentRoom('http://server', 'GUEST');
  const entered = сетьПодключиться('http://server', 'GUEST', 'NEXT');
  sockets[1].onopen?.();
  await entered;
  sockets[1].onclose?.();
  await vi.advanceTimersByTimeAsync(2000);
  const back = comeBack();
  await vi.advanceTimersByTimeAsync(3000);
  sockets[2].onopen?.();
  await vi.advanceTimersByTimeAsync(10_000);
  vi.useRealTimers();
  expect([await back, сетьИдёт(), sockets.length]).toEqual([true, true, 3]);
});

test.each([
  ['on screen', 'over one more link', 2],
  ['being loaded', 'over the party’s own link', 1],
])(
  'a party that was %s as it ended leaves its player alone, and the score comes %s',
  async (place, _, links) => {
    const upload = vi.fn(async () => ({ ok: true, verified: true }));
    const account = { КАБИНЕТ: { человек: { id: 'anna' } }, кабинетКлюч: () => 'key' };
    Object.assign(neighbours, { ...account, кабинетОтправитьИтог: upload });
    const sockets = await enterSilentRoom('http://server', 'ANNA');
    const party = {
      ...newGame({ size: 'tiny', opponents: 1, seed: 9, race: 'sylph' }),
      turn: 301,
      over: true,
    };
    setG(null);
    const before = loadings;
    neighbours.startWithLoading = async (open) => {
      loadings++;
      if (place === 'being loaded') await pause(5000);
      open();
    };
    const tell = (i: number, message: object) => sockets[i].onmessage?.({ data: JSON.stringify(message) });
    const tellStart = (i: number) =>
      tell(i, { вид: 'начали', игроки: [], твоёМесто: 0, состояние: JSON.stringify(party) });
    const score = { счёт: 7, ts: 1, nonce: 'once', подпись: 'mine' };

    tellStart(0);
    await vi.advanceTimersByTimeAsync(1000);
    tell(0, { вид: 'конец' });
    if (links === 1) tell(0, { вид: 'заверено', ...score });
    await vi.advanceTimersByTimeAsync(6000);
    neighbours.isInParty = () => false;
    sockets[0].onclose?.();
    await vi.advanceTimersByTimeAsync(5000);
    if (links === 2) {
      tellStart(1);
      tell(1, { вид: 'заверено', ...score });
    }
    await vi.advanceTimersByTimeAsync(60_000);
    vi.useRealTimers();
    Object.assign(neighbours, {
      КАБИНЕТ: undefined,
      кабинетКлюч: undefined,
      кабинетОтправитьИтог: undefined,
    });
    const подробности = { раса: 'sylph', год: gameYear(301) };
    expect([upload.mock.calls, loadings - before, sockets.length]).toEqual([
      [[{ ...score, подробности }]],
      1,
      links,
    ]);
  },
);

test('a party that ends as its player has just come back leads him nowhere when the link is lost again', async () => {
  const sockets = await enterSilentRoom('http://server', 'GUEST');
  setG({ сетеваяИгра: true, players: [{ score: 7 }] } as never);
  sockets[0].onclose?.();
  await vi.advanceTimersByTimeAsync(4000);
  sockets[1].onopen?.();
  sockets[1].onmessage?.({ data: '{"вид":"конец"}' });
  sockets[1].onclose?.();
  await vi.advanceTimersByTimeAsync(30_000);
  vi.useRealTimers();
  expect([G.over, sockets.length]).toEqual([true, 2]);
});

test('the way back to a party stays until its player has seen the end, and no other one goes with it', () => {
  device.store = memoryStore();
  device.store.setItem(ROOM_KEY, 'PAST');
  for (const code of ['LEFT', 'OVER']) rememberRoom(code);
  expect(lastRooms()).toEqual(['OVER', 'LEFT', 'PAST']);
  setG({ сетеваяИгра: true, players: [{ score: 7 }] } as never);
  notePlayedRoom('OVER');
  СЕТЬ.код = 'OVER';
  сетьПисьмо({ вид: 'конец' });
  expect(lastRooms()).toEqual(['OVER', 'LEFT', 'PAST']);
  leaveEndedParty();
  expect(lastRooms()).toEqual(['LEFT', 'PAST']);
  device.store = undefined;
});

test('the lobby says when there is no link, and asks until the open games are back, but not once it is closed', async () => {
  const sockets = silentSockets();
  let isLinked = false;
  сетьСмотретьСписок('http://server', (rooms) => {
    isLinked = rooms !== null;
  });
  const answer = () => sockets.at(-1)?.onmessage?.({ data: '{"вид":"список","комнаты":[]}' });
  const close = () => sockets.at(-1)?.onclose?.();
  const seen: [boolean, number][] = [];
  const steps: readonly [() => void, number][] = [
    [answer, 5000],
    [close, 1000],
    [() => {}, 5000],
    [close, 6000],
    [answer, 5000],
    // Nothing tells a page that its network has died, or that its phone has another one now.
    [() => {}, 3000],
    [answer, 8000],
    [() => {}, 8000],
    [answer, 1000],
    [сетьЗакрытьСписок, 60_000],
  ];
  for (const [step, wait] of steps) {
    step();
    await vi.advanceTimersByTimeAsync(wait);
    seen.push([isLinked, sockets.length]);
  }
  vi.useRealTimers();
  expect(seen).toEqual([
    [true, 1],
    [false, 1],
    [false, 2],
    [false, 3],
    [true, 3],
    [true, 4],
    [true, 5],
    [false, 6],
    [true, 6],
    [true, 6],
  ]);
});

test('a server that takes the link and lets nobody in has not answered, and the lobby looks for games again', async () => {
  vi.stubGlobal('document', { getElementById: () => null });
  const sockets = silentSockets();
  // Left of an earlier party, which this link has nothing to do with.
  setG({ сетеваяИгра: true } as never);
  notePlayedRoom('PAST');
  toasts.length = 0;
  ЛОББИ.адрес = 'http://server';
  const entered = войтиВКомнату(null);
  sockets[0].onopen?.();
  await vi.advanceTimersByTimeAsync(9000);
  sockets[0].onclose?.();
  vi.useRealTimers();
  await entered;
  сетьЗакрытьСписок();
  ЛОББИ.адрес = null;
  expect([toasts, sockets.length]).toEqual([[t('net.noServer')], 2]);
});

test('a party says that nothing ordered arrives until its server has let the player in again', async () => {
  const strip = { innerHTML: '', querySelector: () => null };
  vi.stubGlobal('document', { getElementById: (id: string) => (id === 'lost-link' ? strip : null) });
  const sockets = await enterSilentRoom('http://server', 'GUEST');
  const said: boolean[] = [];
  const look = () => said.push(strip.innerHTML.includes(t('net.reconnecting')));
  for (const next of [1, 2]) {
    sockets[next - 1].onclose?.();
    await vi.advanceTimersByTimeAsync(3000);
    sockets[next].onopen?.();
    look();
  }
  sockets[2].onmessage?.({ data: '{"вид":"ты","id":"anna","код":"ABCD"}' });
  look();
  vi.useRealTimers();
  expect(said).toEqual([true, true, false]);
});

test('the ways back to a room outlive a server out of reach and a mistyped code, but not the room', async () => {
  device.store = memoryStore();
  const ways = () => [lastGathering(), ...lastRooms()];
  rememberGathering('WAIT');
  rememberRoom('PLAY');
  vi.stubGlobal('WebSocket', undefined);
  await expect(сетьПодключиться('http://server', 'GUEST', 'WAIT')).rejects.toThrow();
  сетьВыйти();
  vi.stubGlobal('WebSocket', PageSocket);
  expect(ways()).toEqual(['WAIT', 'PLAY']);
  for (const [code, left] of [
    ['TYPO', ['WAIT', 'PLAY']],
    ['PLAY', ['WAIT']],
    ['WAIT', ['']],
  ] as const) {
    await сетьПодключиться(`http://127.0.0.1:${server.port}`, 'GUEST', code);
    await soon(() => СЕТЬ.ушёлСам);
    expect(ways()).toEqual(left);
  }
  await сетьПодключиться(`http://127.0.0.1:${server.port}`, 'GUEST', null);
  await soon(lastGathering);
  const { код } = СЕТЬ;
  сетьПисьмо({ вид: 'отказ', причина: 'replaced' });
  expect(ways()).toEqual([код]);
  await сетьПодключиться(`http://127.0.0.1:${server.port}`, 'GUEST', код);
  await soon(() => СЕТЬ.я);
  rememberGathering('NEXT');
  сетьВыйти();
  expect(ways()).toEqual(['NEXT']);
  device.store = undefined;
});

test('a player turned away for an update is led back into the room, but not for ever when none comes', () => {
  vi.stubGlobal('sessionStorage', memoryStore());
  vi.stubGlobal('location', { reload() {} });
  vi.useFakeTimers();
  const turnAway = () => {
    СЕТЬ.код = 'ABCD';
    сетьПисьмо({ вид: 'отказ', причина: 'версия' });
    return roomLeftForUpdate();
  };
  const rooms = Array.from({ length: 20 }, turnAway);
  expect([rooms[0], rooms[1], rooms[19]]).toEqual(['ABCD', 'ABCD', null]);
  сетьПисьмо({ вид: 'ты', id: 'anna', код: 'ABCD', ведущий: true });
  expect(turnAway()).toBe('ABCD');
  vi.useRealTimers();
});

test('the seconds of a pause are those until time runs, also when somebody has asked to go on', () => {
  const party = newGame({ size: 'tiny', opponents: 1, seed: 9 });
  setG({ ...party, сетеваяИгра: true });
  Object.assign(СЕТЬ, { вкл: true, сокет: { readyState: WebSocket.OPEN, close() {} } });
  const shown = (просьбаОсталось: number | null) => {
    СЕТЬ.пауза = { кто: 'anna', имя: 'ANNA', осталось: 42_300, просьбаОсталось };
    return /data-net-number>(\d+)</.exec(markupText(сетьЗначокПолосы(false)))?.[1];
  };
  expect([shown(null), shown(8_200)]).toEqual(['43', '9']);
});

test.each([
  ['whoever came first can end it', 'anna', 'net.resume'],
  ['the others can ask for that', 'boris', 'net.ask'],
  ['nobody whose power has fallen can', '', null],
] as const)('a wait for friends names them, and %s', (_, кто, button) => {
  setG({ ...newGame({ size: 'tiny', opponents: 1, seed: 9 }), сетеваяИгра: true });
  const friends = ['CLARA', 'DORA', 'EMIL', 'FLORA'].map((имя) => ({ имя, isAwaited: true }));
  Object.assign(СЕТЬ, {
    вкл: true,
    сокет: { readyState: WebSocket.OPEN, close() {} },
    я: 'anna',
    комната: { игроки: [{ имя: 'ANNA' }, { имя: 'BORIS' }, ...friends] },
    пауза: { кто, имя: '', осталось: null, просьбаОсталось: null },
  });
  const chip = markupText(сетьЗначокПолосы(true));
  expect(chip).toContain(msg('net.waitingFor', { кто: 'CLARA, DORA, EMIL +1' }));
  expect(/data-net-pause[^>]*>(.*?)</.exec(chip)?.[1]).toBe(button ? t(button) : undefined);
});

test('a state that has waited for a slider sets no year back, and the end of a party waits for none', async () => {
  const { press, release } = slider();
  const party = newGame({ size: 'tiny', opponents: 1, seed: 9 });
  const tell = (turn: number) => {
    const state = { ...party, turn, galaxy: { ...party.galaxy, stars: [] } };
    сетьПисьмо({ вид: 'состояние', данные: JSON.stringify(state), год: turn });
  };
  const pulled = { сетеваяИгра: true, battleReports: [] } as never;
  setG(pulled);
  press();
  tell(72);
  сетьСобытие({ вид: 'событие', что: 'год', данные: { turn: 73 } });
  expect(G).toBe(pulled);
  release();
  await soon(() => G !== pulled);
  expect(G.turn).toBe(73);

  press();
  tell(77);
  expect(G.turn).not.toBe(77);
  сетьПисьмо({ вид: 'конец' });
  release();
  expect([G.turn, G.over]).toEqual([77, true]);
});

test('a state that waits for a slider as the link is lost is left to the next one, which brings it again', async () => {
  const sockets = await enterSilentRoom('http://server', 'GUEST');
  const { press, release } = slider();
  const pulled = G;
  press();
  const told = JSON.stringify({ ...newGame({ size: 'tiny', opponents: 1, seed: 9 }), lastNews: 5 });
  setG(pulled);
  сетьПринятьСостояние({ данные: told, год: 2 });
  sockets[0].onclose?.();
  await vi.advanceTimersByTimeAsync(4000);
  release();
  await vi.advanceTimersByTimeAsync(1000);
  vi.useRealTimers();
  expect([sockets.length, G === pulled]).toEqual([2, true]);
});

test('a server that answers no heartbeat keeps its quiet room, and is told all that it may expect', async () => {
  const [socket] = await enterSilentRoom('http://plain', 'ANNA B+');
  await vi.advanceTimersByTimeAsync(60_000);
  checkLink();
  await vi.advanceTimersByTimeAsync(60_000);
  vi.useRealTimers();
  expect(сетьИдёт()).toBe(true);
  expect(socket.url).toContain('=ANNA%20B%2B&');

  setG({ ...newGame({ size: 'tiny', opponents: 1, seed: 9 }), сетеваяИгра: true });
  сетьПерехватитьДействия();
  const [home] = playerColonies(0);
  действия.setAutoStaff(false, home.colony!);
  действия.acceptOffer({ kind: 'peace', fromId: 1, toId: 0 } as DiploOffer);
  expect(socket.sent.slice(-2).map((text) => JSON.parse(text).приказ)).toEqual([
    { что: 'хозяйство', звезда: home.id, автонайм: false },
    { что: 'дипломатия', кому: 1, состояние: 'peace', причина: t('diplo.bothAgreed'), isAnswer: true },
  ]);
});

test.each([
  ['as late as at its end', null, { id: 'anna' }, ['{"вид":"кабинет","кто":"anna"}'], []],
  ['in between, to the account section', { id: 'anna' }, null, ['{"вид":"кабинет","кто":"anna"}'], []],
  ['never', null, null, [], [t('kab.scoreFail')]],
])('the site tells whose a party’s score is %s', async (_, meanwhile, atLast, said, told) => {
  const answers = [null, null, atLast, null];
  const кабинетКтоЯ = async () => answers.shift() ?? null;
  const КАБИНЕТ: { человек: object | null } = { человек: null };
  Object.assign(neighbours, { КАБИНЕТ, кабинетКлюч: () => 'key', кабинетКтоЯ });
  const [socket] = await enterSilentRoom('http://server', 'ANNA');
  setG({ сетеваяИгра: true, players: [{ score: 7 }] } as never);
  toasts.length = 0;
  for (const message of [{ вид: 'комната', игроки: [] }, { вид: 'конец' }]) {
    socket.onmessage?.({ data: JSON.stringify(message) });
    await vi.advanceTimersByTimeAsync(100);
    КАБИНЕТ.человек = meanwhile;
  }
  await vi.advanceTimersByTimeAsync(9000);
  vi.useRealTimers();
  Object.assign(neighbours, { КАБИНЕТ: undefined, кабинетКлюч: undefined, кабинетКтоЯ: undefined });
  expect([socket.sent.filter((text) => text.includes('кабинет')), toasts]).toEqual([said, told]);
});

test.each([0, 60])(
  'a network that dies silently after %i seconds is noticed within twelve, and its orders are not taken for done',
  async (lived) => {
    const sockets = await enterSilentRoom(`http://lived-${lived}`, 'GUEST');
    const answer = () => {
      const isAsked = sockets[0].sent.splice(0).some((text) => text.includes('пульс'));
      if (isAsked) sockets[0].onmessage?.({ data: '{"вид":"пульс"}' });
    };
    answer();
    for (let second = 0; second < lived; second += 5) {
      await vi.advanceTimersByTimeAsync(5000);
      answer();
    }
    expect(сетьИдёт()).toBe(true);
    toasts.length = 0;
    сетьПриказ('convoys', { isOn: true });
    await vi.advanceTimersByTimeAsync(12_000);
    expect([сетьИдёт(), toasts]).toEqual([false, [t('net.lost'), t('net.reconnecting')]]);
    await vi.advanceTimersByTimeAsync(3000);
    expect(sockets).toHaveLength(2);
    await vi.advanceTimersByTimeAsync(180_000);
    vi.useRealTimers();
    expect(toasts.slice(-2)).toEqual([t('net.lostForGood'), msg('net.ordersLost', { n: 1 })]);
  },
);

test('what a phone had ordered before it slept is given up, unless its server has carried it out', async () => {
  const sockets = await enterSilentRoom('http://asleep', 'GUEST');
  const party = { ...newGame({ size: 'tiny', opponents: 1, seed: 9 }), ordersDone: {} };
  takeSeat(0);
  setG({ ...structuredClone(party), сетеваяИгра: true });
  сетьПриказ('convoys', { isOn: true });
  сетьПриказ('хозяйство', { пределКонвоев: 7 });
  const orders = (i: number) =>
    sockets[i].sent.map((text) => JSON.parse(text)).filter(({ вид }) => вид === 'приказ');
  const [{ number: done }] = orders(0);
  // No timer runs meanwhile.
  vi.setSystemTime(Date.now() + 10 * 60_000);
  sockets[0].onclose?.();
  await vi.advanceTimersByTimeAsync(3000);
  sockets[1].onopen?.();
  toasts.length = 0;
  expect([orders(1), G.convoyLimitМеста?.[0]]).toEqual([[], 7]);
  сетьПринятьСостояние({ данные: JSON.stringify({ ...party, ordersDone: { 0: done } }), год: 150 });
  vi.useRealTimers();
  expect([toasts, G.convoyLimitМеста?.[0]]).toEqual([[msg('net.ordersLost', { n: 1 })], undefined]);
});

test('a link lost while the party is loaded comes back once it is open', async () => {
  neighbours.startWithLoading = async (open) => {
    СЕТЬ.сокет?.close();
    await soon(() => !сетьИдёт());
    open();
  };
  const host = await beginParty();
  await soon(() => сетьИдёт() && СЕТЬ.вернулисьБезЗаставки);
  host.socket.close();
});

test('a slow server sees one attempt to return at a time', async () => {
  const connecting = new Set<object>();
  let attempts = 0;
  let most = 0;
  class SilentSocket {
    onclose?: () => void;
    constructor() {
      connecting.add(this);
      attempts++;
      most = Math.max(most, connecting.size);
    }
    close() {
      connecting.delete(this);
      this.onclose?.();
    }
  }
  vi.stubGlobal('WebSocket', SilentSocket);
  vi.useFakeTimers();
  setG({ сетеваяИгра: true } as never);
  notePlayedRoom('ABCD');
  Object.assign(СЕТЬ, { адрес: 'http://server', код: 'ABCD', ушёлСам: false });
  сетьВернутьсяСама();
  await vi.advanceTimersByTimeAsync(30_000);
  vi.useRealTimers();
  expect(attempts).toBeGreaterThan(2);
  expect(most).toBe(1);
});

test('the battle on screen and one that waits outlive the next state', async () => {
  const host = await beginParty();
  const [shown, waiting] = [{ starId: 'shown' }, { starId: 'waits' }];
  Object.assign(G, { battleOnScreen: shown, battleReports: [waiting] });
  const before = G;
  await soon(() => G !== before);
  expect([G.battleOnScreen, ...G.battleReports]).toEqual([shown, waiting]);
  host.socket.close();
});

test('news of states that came while the party was loaded, however long, are shown with the last of them', async () => {
  const state = (news?: string, lastNews?: number) => {
    const party = newGame({ size: 'tiny', opponents: 1, seed: 9 });
    const toastQueue = news ? [{ text: news, kind: 'good', data: {} }] : [];
    return JSON.stringify({ ...party, galaxy: { ...party.galaxy, stars: [] }, toastQueue, lastNews });
  };
  neighbours.startWithLoading = async (open) => {
    const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000);
    for (const i of [2, 3]) сетьПринятьСостояние({ данные: state(`news ${i}`, i), год: i });
    сетьПринятьСостояние({ данные: state(), год: 4 });
    clock.mockRestore();
    open();
  };
  await сетьНачатьПартию({
    вид: 'начали',
    игроки: [],
    твоёМесто: 0,
    зритель: false,
    состояние: state('news 1', 1),
  });
  expect(G.toastQueue.map(({ text }) => text)).toEqual(['news 1', 'news 2', 'news 3']);
  expect(newsSeen).toBe(3);
});

test.each([
  ['when the page was closed', memoryStore()],
  ['before a way over the menu, on a device that keeps nothing,', undefined],
])('what the player had not read or watched %s is there again, and not asked for twice', async (_, store) => {
  device.store = store;
  const host = await beginParty();
  const { код, адрес } = СЕТЬ;
  await soon(() => newsSeen);
  const unread = [{ text: 'unread', kind: 'good', data: {} }] as const;
  const battles = [{ starId: 'broken off' }, { starId: 'waits' }];
  Object.assign(G, { pendingEvents: [...unread], battleOnScreen: battles[0], battleReports: [battles[1]] });
  keepUnreadNews();
  const seen = String(newsSeen);
  сетьВыйти();
  setG(null);
  await сетьПодключиться(адрес!, 'GUEST', код);
  expect(new URL(СЕТЬ.сокет!.url).searchParams.get('news')).toBe(seen);
  await soon(() => G);
  expect([G.pendingEvents, G.battleReports]).toEqual([unread, battles]);
  device.store = undefined;
  host.socket.close();
});

test('a state without a new battle writes none of those that wait', () => {
  device.store = memoryStore();
  const written = vi.spyOn(device.store, 'setItem');
  СЕТЬ.я = 'seat';
  const battles = [{ starId: 'waits' }, { starId: 'waits, too' }];
  setG({ сетеваяИгра: true, battleReports: [...battles] } as never);
  const writesOf = (turns: number) => {
    for (let turn = 0; turn < turns; turn++) {
      G.battleReports = [...G.battleReports];
      G.pendingEvents = [{ text: `news of ${turn}`, kind: 'good', data: {} }];
      keepUnreadNews();
    }
    return written.mock.calls.filter(([key]) => key === BATTLES_KEY).length;
  };
  expect(writesOf(3)).toBe(1);
  G.battleReports.shift();
  expect(writesOf(2)).toBe(2);
  СЕТЬ.я = null;
  device.store = undefined;
});

test('a party played alone is never replaced by one of the server’s', async () => {
  const host = await beginParty();
  const alone = newGame({ size: 'tiny', opponents: 1, seed: 9 });
  const received = СЕТЬ.последнийГод;
  await soon(() => СЕТЬ.последнийГод !== received);
  expect(G).toBe(alone);
  expect(действия.startQueue(playerColonies(0)[0].colony!, 'houses')).toBe(true);
  expect(playerColonies(0)[0].colony!.queue?.kind).toBe('houses');
  host.socket.close();
});

test('ships glide on through the states that orders bring, and through a pause', async () => {
  const host = await beginParty();
  const party = host.party!;
  vi.useFakeTimers({ now: 1_000_000, toFake: ['Date'] });
  forgetYears();
  yearArrived(party.turn);
  СЕТЬ.шагГода = 4000;
  vi.setSystemTime(1_002_000);
  const flown = () => {
    сетьПринятьСостояние({ данные: JSON.stringify(party), год: party.turn });
    return Date.now() - СЕТЬ.времяСнимка!;
  };
  const before = flown();
  takePause({ кто: 'HOST', имя: 'HOST', осталось: 90_000, просьбаОсталось: null });
  vi.setSystemTime(1_032_000);
  takePause(null);
  expect([before, flown()]).toEqual([2000, 2000]);
  vi.useRealTimers();
  host.socket.close();
});

test('a fleet sent late after a state leaves from its star, and glides on when the server answers', async () => {
  await enterSilentRoom('http://server', 'GUEST');
  сетьПерехватитьДействия();
  Object.assign(neighbours, { СЕТЬ });
  forgetYears();
  takeSeat(0);
  const server = newGame({ size: 'tiny', opponents: 1, seed: 9 });
  const [first, second] = playerShips(0).map((ship) => {
    ship.stats.speed *= 9;
    return ship.id;
  });
  const [target] = G.galaxy.links.flatMap(({ a, b }) => (a === playerColonies(0)[0].id ? b : []));
  setG({ сетеваяИгра: true, battleReports: [] } as never);
  СЕТЬ.шагГода = 4000;
  const tell = () => сетьПринятьСостояние({ данные: JSON.stringify(server), год: server.turn });
  const flightOf = (id: string) => playerShips(0).find((ship) => ship.id === id)!.travel;
  const flown = (id = first) => flownShare(flightOf(id)!);
  tell();
  const year = async (turn: number, after: number) => {
    await vi.advanceTimersByTimeAsync(after);
    сетьСобытие({ вид: 'событие', что: 'год', данные: { turn } });
  };
  await year(2, 4000);
  await year(3, 4000);
  await vi.advanceTimersByTimeAsync(3800);
  действия.sendFleet([first], target);
  expect(flown()).toBe(0);

  // Over a slow link the order has come only in the next year.
  await year(4, 200);
  await vi.advanceTimersByTimeAsync(1600);
  server.turn = 4;
  withG(server, () => sendFleet([first], target));
  const before = flown();
  expect(before).toBeGreaterThan(0);
  tell();
  expect(flown()).toBeCloseTo(before);

  // One that is sent in a pause leaves after it, and both are there when the server lets them land.
  takePause({ кто: 'HOST', имя: 'HOST', осталось: 90_000, просьбаОсталось: null });
  действия.sendFleet([second], target);
  await vi.advanceTimersByTimeAsync(30_000);
  withG(server, () => sendFleet([second], target));
  tell();
  сетьОтсчётПоехали(3000);
  for (const counted of [0, 2900, 100]) {
    await vi.advanceTimersByTimeAsync(counted);
    expect([flown(), flown(second)]).toEqual([expect.closeTo(before), 0]);
  }
  await vi.advanceTimersByTimeAsync(2390);
  while (flightOf(second)) {
    withG(server, processFleetMovement);
    server.turn++;
    const shown = [first, second].map((id) => flown(id));
    tell();
    expect([first, second].map((id) => (flightOf(id) ? flown(id) : 1))).toEqual(
      shown.map((share) => expect.closeTo(share)),
    );
    await vi.advanceTimersByTimeAsync(4000);
  }
  vi.useRealTimers();
});

test('between two states an offer runs out in the year in which the server ends it', () => {
  setG({ ...newGame({ size: 'tiny', opponents: 2, seed: 9 }), сетеваяИгра: true });
  forgetYears();
  const offer = { toId: 0, sum: 0, year: 2500 } as const;
  G.diploOffers = [
    { ...offer, fromId: 1, kind: 'peace' },
    { ...offer, fromId: 2, kind: 'tribute' },
  ];
  const seen = [10, 11, 12].map((turn) => {
    сетьСобытие({ вид: 'событие', что: 'год', данные: { turn } });
    return [G.diploOffers?.length, atWar(0, 1), atWar(0, 2)];
  });
  expect(seen).toEqual([
    [2, false, false],
    [2, false, false],
    [0, false, true],
  ]);
  expect([G.turn, G.toastQueue]).toEqual([12, []]);
});

test('an order’s state in the same year marks no second year', () => {
  setG({ сетеваяИгра: true } as never);
  forgetYears();
  СЕТЬ.шагГода = 4000;
  vi.useFakeTimers({ now: 1_000_000 });
  const year = (turn: number) => сетьСобытие({ вид: 'событие', что: 'год', данные: { turn } });
  year(5);
  vi.setSystemTime(1_003_000);
  year(6);
  expect(СЕТЬ.шагГода).toBe(3600);
  vi.setSystemTime(1_004_000);
  year(6);
  expect([СЕТЬ.шагГода, СЕТЬ.годПришёл]).toEqual([3600, 1_003_000]);

  // After a silence of the link years come late, in a heap, and the next one early.
  for (const [turn, at] of [15_000, 15_050, 16_000, 19_000].entries()) {
    vi.setSystemTime(1_000_000 + at);
    year(7 + turn);
  }
  expect(СЕТЬ.шагГода).toBe(3600);
  vi.useRealTimers();
});

test('a page that is closed or put away has sent all that was ordered there', async () => {
  const page = Object.assign(new EventTarget(), { hidden: true, getElementById: () => null });
  vi.stubGlobal('document', page);
  wireNet();
  const sockets = await enterSilentRoom('http://brief', 'GUEST');
  for (let i = 0; i < 60; i++) сетьПриказ('convoys', { isOn: i % 2 === 0 });
  page.dispatchEvent(new Event('visibilitychange'));
  expect(sockets[0].sent.filter((text) => text.includes('приказ'))).toHaveLength(60);
  vi.useRealTimers();
});

test.each(['open', 'broken'])(
  'a page hidden for ten minutes, its link %s until then, plays no party before it is looked at',
  async (link) => {
    const empty = { getElementById: () => null, querySelectorAll: () => [] };
    const page = Object.assign(new EventTarget(), { hidden: false, ...empty });
    vi.stubGlobal('document', page);
    wireNet();
    const sockets = await enterSilentRoom('http://unseen', 'GUEST');
    const wait = (minutes: number) => vi.advanceTimersByTimeAsync(minutes * 60_000);
    const turn = (hidden: boolean) => {
      page.hidden = hidden;
      page.dispatchEvent(new Event('visibilitychange'));
    };
    // Players still gather, and their party begins while this one looks elsewhere.
    setG(null);
    turn(true);
    await wait(30);
    const состояние = JSON.stringify(newGame({ size: 'tiny', opponents: 1, seed: 9 }));
    sockets[0].onmessage?.({ data: JSON.stringify({ вид: 'начали', игроки: [], твоёМесто: 0, состояние }) });
    await wait(9);
    expect(сетьИдёт()).toBe(true);
    turn(false);
    await wait(1);
    turn(true);
    await wait(9);
    expect(сетьИдёт()).toBe(true);

    toasts.length = 0;
    if (link === 'broken') sockets[0].onclose?.();
    await wait(2);
    const { length } = sockets;
    expect([сетьИдёт(), length > 1]).toEqual([false, link === 'broken']);
    await wait(600);
    expect(sockets).toHaveLength(length);
    turn(false);
    await wait(0.1);
    sockets[length].onopen?.();
    await wait(0.1);
    vi.useRealTimers();
    expect([сетьИдёт(), toasts.at(-1)]).toEqual([true, t('net.backAgain')]);
  },
);
