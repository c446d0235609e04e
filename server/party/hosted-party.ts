/** A party that the server runs for its players: made, advanced and ordered about by the rules, and told to each seat. */
import {
  endTurn,
  G,
  type GameState,
  host,
  migrateParty,
  type NewGameOptions,
  newGame,
  type OrderRefusal,
  orderEnvironment,
  orderNamed,
  partyText,
  type Seat,
  withG,
} from '../../src/rules';
import { packPiece, unpackParty } from './packed-messages';
import { openingOfParty } from './party-opening';
import type { PartyTexts } from './party-tasks';

/** The news that a seat has not been sent yet. */
type SeatNews = Required<Pick<GameState, (typeof NEWS_LISTS)[number]>>;

export interface HostedParty {
  state: GameState;
  readonly news: Map<Seat, SeatNews>;
}

const NEWS_LISTS = ['battleReports', 'toastQueue', 'forcedEvents'] as const;

/** An absent player finds this many of the latest on coming back. */
const KEPT_NEWS = { battleReports: 5, toastQueue: 40, forcedEvents: 10 } as const;

const IMPOSSIBLE_NOW: OrderRefusal = 'сейчас это невозможно';

export function createParty(options: NewGameOptions): HostedParty {
  const state = withG(null, () => newGame(options));
  state.сетеваяИгра = true;
  return { state, news: new Map() };
}

export function openParty(stored: Uint8Array): HostedParty {
  const state = withG(null, () => migrateParty(JSON.parse(unpackParty(stored))));
  return { state, news: new Map() };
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
  readonly refusal?: OrderRefusal;
  /** The party may be another one now. */
  readonly isDone: boolean;
}

/** Carries out what a player sent, and a numbered order only once, however often it comes. */
export function carryOut(
  party: HostedParty,
  seat: Seat,
  name: string,
  data: object,
  number?: number,
): OrderOutcome {
  const { ordersDone = {} } = party.state;
  if (number !== undefined && number <= (ordersDone[seat] ?? 0)) return { isDone: true };
  const outcome = tryOrder(party, seat, name, data);
  if (number !== undefined && outcome.isDone) party.state.ordersDone = { ...ordersDone, [seat]: number };
  return outcome;
}

function tryOrder(party: HostedParty, seat: Seat, name: string, data: object): OrderOutcome {
  const order = orderNamed(name);
  if (!order || party.state.over || !party.state.players[seat]?.alive) {
    return { refusal: IMPOSSIBLE_NOW, isDone: false };
  }
  const before = order.mustChange ? partyText(party.state) : null;
  let leftOut: OrderRefusal | undefined;
  const answer = withG(party.state, () => {
    const leaveOut = (why: OrderRefusal) => {
      leftOut ??= why;
    };
    return order(seat, { ...data }, { ...orderEnvironment(), leaveOut });
  });
  const changedNothing = before !== null && before === partyText(party.state);
  collectNews(party);
  if (answer && 'ошибка' in answer) return { refusal: answer.ошибка, isDone: false };
  return changedNothing
    ? { refusal: leftOut ?? IMPOSSIBLE_NOW, isDone: false }
    : { refusal: leftOut, isDone: true };
}

/**
 * The party as each of these seats is told it, written as a JSON string, since it travels inside a message. Each gets
 * its own news and battles with it, once.
 */
export function textsFor(party: HostedParty, seats: readonly Seat[]): PartyTexts {
  const news = new Map<Seat, Uint8Array>();
  for (const seat of seats) {
    const own = party.news.get(seat);
    if (own) news.set(seat, packPiece(newsText(own)));
    party.news.delete(seat);
  }
  return { seats, common: packParty(party), news };
}

/** What all players are told alike, which is also what brings the party back after a restart. */
export function packParty({ state }: HostedParty): Uint8Array {
  return packPiece(openingOfParty({ ...state, ...noNews() }));
}

/** The rules run for all seats here, and nobody listens: no sound, no store, no local player. */
export function silenceHost(): void {
  for (const name of Object.keys(host) as (keyof typeof host)[]) delete host[name];
  host.now = Date.now;
}

/** Moves the party's news to the seats they are for, so that each is told once, however rarely states are sent. */
function collectNews({ state, news }: HostedParty): void {
  const { battleReports, toastQueue, forcedEvents = [] } = state;
  Object.assign(state, noNews());
  state.встречиЖдут = [];
  if (!battleReports.length && !toastQueue.length && !forcedEvents.length) return;
  for (const { id, isAI, isPirate } of state.players) {
    if (isAI || isPirate) continue;
    const isMine = ({ data }: { data?: { кому?: Seat } }) => data?.кому === undefined || data.кому === id;
    const old = news.get(id) ?? noNews();
    const mine: SeatNews = {
      battleReports: [
        ...old.battleReports,
        ...battleReports.filter(({ кому }) => !кому || кому.includes(id)),
      ],
      toastQueue: [...old.toastQueue, ...toastQueue.filter(isMine)],
      forcedEvents: [...old.forcedEvents, ...forcedEvents.filter(isMine)],
    };
    for (const list of NEWS_LISTS) mine[list].splice(0, mine[list].length - KEPT_NEWS[list]);
    if (NEWS_LISTS.some((list) => mine[list].length)) news.set(id, mine);
  }
}

function noNews(): SeatNews {
  return { battleReports: [], toastQueue: [], forcedEvents: [] };
}

/** The news as further fields of the party's text: of two fields with one name the later one counts. */
function newsText(news: SeatNews): string {
  return JSON.stringify(`,${JSON.stringify(news).slice(1, -1)}`).slice(1, -1);
}
