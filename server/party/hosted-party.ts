/** A party that the server runs for its players: made, advanced and ordered about by the rules, and told to each seat. */
import { NEWS_LISTS } from '../../src/net/messages';
import {
  type BattleReport,
  endTurn,
  G,
  type GameState,
  host,
  migrateParty,
  type NewGameOptions,
  type NewsItem,
  newGame,
  type OrderRefusal,
  orderEnvironment,
  orderNamed,
  type Seat,
  withG,
  withoutHeaps,
} from '../../src/rules';
import { packPiece, unpackParty } from './packed-messages';
import { openingOfParty, withoutWayBack } from './party-opening';
import { type Listener, NUMBERS_OF_OPENING, type PartyTexts } from './party-tasks';

/** Something that players are told once, kept until it is known to have reached them. */
interface News {
  readonly number: number;
  readonly list: (typeof NEWS_LISTS)[number];
  readonly item: BattleReport | NewsItem;
  /** Whom it has yet to reach. */
  seats: readonly Seat[];
}

export interface HostedParty {
  state: GameState;
  news: readonly News[];
  /** The number of the latest. */
  lastNews: number;
}

/** An absent player finds this many on coming back. */
const KEPT_NEWS = { battleReports: 5, toastQueue: 40, forcedEvents: 10 } as const;

/** Of each seat, for a player whose link has lost the answer. */
const KEPT_REFUSALS = 10;

const IMPOSSIBLE_NOW: OrderRefusal = 'сейчас это невозможно';

export function createParty(options: NewGameOptions): HostedParty {
  const state = withG(null, () => newGame(options));
  state.сетеваяИгра = true;
  state.ordersDone = {};
  return { state, news: [], lastNews: 0 };
}

/** Each `opening` of a party has a greater number than those before. */
export function openParty(stored: Uint8Array, opening: number): HostedParty {
  const { untoldNews = [], ...state } = JSON.parse(unpackParty(stored));
  return {
    state: withG(null, () => migrateParty(state)),
    news: untoldNews,
    lastNews: opening * NUMBERS_OF_OPENING,
  };
}

/** When a rule fails, the party stays as it was before the year, and the failure goes on to the caller. */
export function liveYear(party: HostedParty): void {
  withG(party.state, () => {
    try {
      endTurn();
    } finally {
      party.state = G;
    }
  });
  collectNews(party);
}

export interface OrderOutcome {
  /** Why it was not carried out, or not all of it. */
  readonly refusal?: string;
  /** The party may be another one now. */
  readonly isDone: boolean;
}

/** Carries out what a player sent. A numbered order is judged only once, however often it comes. */
export function carryOut(
  party: HostedParty,
  seat: Seat,
  name: string,
  data: object,
  number?: number,
): OrderOutcome {
  if (number === undefined) return tryOrder(party, seat, name, data);
  const { ordersDone = {}, refusedOrders = {} } = party.state;
  const refused = refusedOrders[seat] ?? [];
  if (number <= (ordersDone[seat] ?? 0)) {
    return { refusal: refused.find((each) => each.number === number)?.why, isDone: true };
  }
  const outcome = tryOrder(party, seat, name, data, number);
  const { refusal: why } = outcome;
  party.state.ordersDone = { ...ordersDone, [seat]: number };
  if (why) {
    party.state.refusedOrders = {
      ...refusedOrders,
      [seat]: [...refused, { number, why }].slice(-KEPT_REFUSALS),
    };
  }
  return outcome;
}

function tryOrder(party: HostedParty, seat: Seat, name: string, data: object, number?: number): OrderOutcome {
  const order = orderNamed(name);
  if (!order || party.state.over || !party.state.players[seat]?.alive) {
    return { refusal: IMPOSSIBLE_NOW, isDone: false };
  }
  const before = order.mustChange ? concernedBy(party.state, seat, data) : null;
  let leftOut: OrderRefusal | undefined;
  const answer = withG(party.state, () => {
    const leaveOut = (why: OrderRefusal) => {
      leftOut ??= why;
    };
    return order(seat, { ...data }, { ...orderEnvironment(), leaveOut, number });
  });
  const changedNothing = before !== null && before === concernedBy(party.state, seat, data);
  collectNews(party);
  if (answer && 'ошибка' in answer) return { refusal: answer.ошибка, isDone: false };
  return changedNothing
    ? { refusal: leftOut ?? IMPOSSIBLE_NOW, isDone: false }
    : { refusal: leftOut, isDone: true };
}

/** All that an order which must change something can change: its power, and the star and the ships that it names. */
function concernedBy({ players, galaxy, ships }: GameState, seat: Seat, data: object) {
  const { звезда, корабль, корабли }: Readonly<Record<string, unknown>> = { ...data };
  const named = new Set<unknown>(Array.isArray(корабли) ? корабли : [корабль]);
  return JSON.stringify([
    players[seat],
    galaxy.stars.filter(({ id }) => id === звезда).map(withoutWayBack),
    ships.filter(({ id }) => named.has(id)),
  ]);
}

/**
 * The party as each of these seats is told it, written as a JSON string, since it travels inside a message. Each gets
 * its own news and battles with it, as far as they have not been sent there.
 */
export function textsFor(party: HostedParty, listeners: readonly Listener[]): PartyTexts {
  const news = new Map<Seat, Uint8Array>();
  for (const { seat, sent, seen } of listeners) {
    forget(party, seat, ({ number }) => number <= seen);
    const own = party.news.filter(({ number, seats }) => number > sent && seats.includes(seat));
    if (own.length) news.set(seat, packFields({ ...asLists(own), lastNews: own.at(-1)?.number }));
  }
  return { common: packCommon(party), news, lastNews: party.lastNews };
}

/** What brings the party back after a restart: what all players are told alike, and the news still on their way. */
export function packForStore(party: HostedParty): Uint8Array {
  return Uint8Array.from(Buffer.concat([packCommon(party), packFields({ untoldNews: party.news })]));
}

function packCommon({ state }: HostedParty): Uint8Array {
  return packPiece(openingOfParty({ ...state, ...asLists([]) }));
}

/** The rules run for all seats here, and nobody listens: no sound, no store, no local player. */
export function silenceHost(): void {
  for (const name of Object.keys(host) as (keyof typeof host)[]) delete host[name];
  host.now = Date.now;
}

/** Takes the news out of the party, so that each seat is told its own once, however rarely states are sent. */
function collectNews(party: HostedParty): void {
  const { state } = party;
  const people = state.players.filter(({ isAI, isPirate }) => !isAI && !isPirate).map(({ id }) => id);
  const number = party.lastNews + 1;
  const fresh = NEWS_LISTS.flatMap((list) =>
    (state[list] ?? []).map((item) => ({
      number,
      list,
      item,
      seats: people.filter((id) => isFor(id, item)),
    })),
  );
  Object.assign(state, asLists([]));
  state.встречиЖдут = [];
  if (!fresh.length) return;
  party.news = [...party.news, ...fresh];
  party.lastNews = number;
  for (const seat of people) {
    for (const list of NEWS_LISTS) {
      const own = party.news.filter((each) => each.list === list && each.seats.includes(seat));
      const kept = withoutHeaps(own, KEPT_NEWS[list], ({ item }) => ('kind' in item ? item.kind : undefined));
      if (kept.length < own.length) forget(party, seat, (each) => own.includes(each) && !kept.includes(each));
    }
  }
}

function isFor(seat: Seat, item: { кому?: readonly Seat[]; data?: { кому?: Seat } }): boolean {
  const to = item.кому ?? item.data?.кому;
  return to === undefined || [to].flat().includes(seat);
}

function forget(party: HostedParty, seat: Seat, isOld: (news: News) => boolean): void {
  for (const news of party.news) if (isOld(news)) news.seats = news.seats.filter((each) => each !== seat);
  party.news = party.news.filter(({ seats }) => seats.length);
}

function asLists(news: readonly News[]) {
  return Object.fromEntries(
    NEWS_LISTS.map((name) => [name, news.filter(({ list }) => list === name).map(({ item }) => item)]),
  );
}

/** Further fields of the party's text: of two fields with one name the later one counts. */
function packFields(fields: object): Uint8Array {
  return packPiece(JSON.stringify(`,${JSON.stringify(fields).slice(1, -1)}`).slice(1, -1));
}
