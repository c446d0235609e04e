/** The party of a room from its start to its end: its years, its players' orders, and what each is told of it. */
import { randomUUID } from 'node:crypto';
import { setTimeout as delay } from 'node:timers/promises';
import type { OrderRefusal, Seat } from '../../src/rules';
import type { PartyAnswer, PartyTexts } from '../party/party-tasks';
import type { PartyThreads } from '../party/party-threads';
import type { Settings } from '../server-settings';
import { newNonce, signScore } from '../site/score-table';
import type { Database } from '../store/database';
import { isOpen, keepsUp, type Link, send, sendWithParty } from './links';
import { type YearClock, yearClock } from './party-clock';
import { loadParty, storeParty } from './party-store';
import { type Member, type Room, roomPlayers, tellAll } from './room';
import { readRoomSettings } from './room-settings';
import type { PauseInForce } from './shared-pause';

export interface RoomServices {
  readonly settings: Settings;
  readonly threads: PartyThreads;
  readonly database: Database;
  readonly secret: string;
}

export interface RunningParty {
  readonly id: string;
  readonly clock: YearClock;
  /** One a seat: however often a final score is signed, it counts once. */
  readonly nonces: readonly string[];
  turn: number;
  /** Of every seat, once the party is over. */
  scores: readonly number[] | null;
  pause: PauseInForce | null;
  /** Lets the years go on after a pause. */
  resume: NodeJS.Timeout | undefined;
  isOpen: boolean;
  toldAt: number;
  telling: NodeJS.Timeout | undefined;
  storedAt: number;
}

/** As it comes from a client: of its data nothing is known yet. */
export type SentOrder = { readonly что: string } & Readonly<Record<string, unknown>>;

/** What players have just been told is packed already, so storing it costs little. */
const STORE_TOLD_EVERY = 5_000;
const STORE_EVERY_YEARS = 5;
/** A burst of orders is answered by one state. */
const LEAST_BETWEEN_STATES = 50;
const LEAST_BETWEEN_ASKED_TEXTS = 1_000;
const ORDER_FAILED: OrderRefusal = 'приказ не удалось выполнить';

export function newRunningParty(
  services: RoomServices,
  room: Room,
  stored?: Partial<RunningParty>,
): RunningParty {
  const { yearLength } = services.settings;
  // After a restart the parties share out the time, or all their years would fall on one moment.
  const firstYear = stored ? Math.random() * yearLength : yearLength;
  return {
    id: randomUUID(),
    nonces: room.members.map(newNonce),
    turn: 1,
    scores: null,
    ...stored,
    clock: yearClock(yearLength, firstYear, () => liveYear(services, room)),
    pause: null,
    resume: undefined,
    isOpen: false,
    toldAt: 0,
    telling: undefined,
    storedAt: performance.now(),
  };
}

/** Makes the party as the host's settings want it. When that fails, the room stays as it was. */
export async function startParty(services: RoomServices, room: Room): Promise<void> {
  const { size, victory, difficulty, seed, боты } = readRoomSettings(room.settings, room.members.length);
  const party = newRunningParty(services, room);
  room.party = party;
  try {
    await services.threads.ask(party.id, {
      what: 'create',
      options: {
        size,
        victory,
        difficulty,
        seed,
        боты,
        opponents: room.members.length - 1 + боты.length,
        места: room.members.map(({ name, race, spec, color }) => ({
          имя: name,
          раса: race || undefined,
          spec: spec || undefined,
          цвет: color || undefined,
        })),
      },
    });
  } catch (error) {
    console.error('A party could not be made:', error);
    void services.threads.ask(party.id, { what: 'close' }).catch(() => {});
    room.party = null;
    return;
  }
  party.isOpen = true;
  await Promise.all(room.members.map((member) => seatPlayer(services, room, member)));
  party.clock.go();
  await keepParty(services, room);
}

/** Sends the whole party to a player who begins it or comes back to it. */
export async function seatPlayer(services: RoomServices, room: Room, member: Member): Promise<void> {
  const { link } = member;
  const { party } = room;
  if (!party?.isOpen || !isOpen(link)) return;
  const seat = room.members.indexOf(member);
  const texts = await textsFor(services, room, seat);
  if (!texts) return;
  link.isInParty = true;
  const start = { вид: 'начали', игроки: roomPlayers(room), твоёМесто: seat, зритель: false };
  sendWithParty(link, start, 'состояние', texts, seat);
  if (!party.scores) return;
  send(link, { вид: 'конец' });
  sendScore(services, room, member);
}

/** For a client that has missed states. Whoever asks again and again waits a little. */
export async function sendState(services: RoomServices, room: Room, { link }: Member): Promise<void> {
  if (!link?.isInParty || link.isAsking) return;
  link.isAsking = true;
  await delay(link.textAt + LEAST_BETWEEN_ASKED_TEXTS - Date.now());
  link.isAsking = false;
  link.textAt = Date.now();
  const seat = room.members.findIndex((member) => member.link === link);
  if (seat < 0 || !room.party?.isOpen) return;
  const texts = await textsFor(services, room, seat);
  if (texts) sendWithParty(link, { вид: 'состояние', год: room.party.turn }, 'данные', texts, seat);
}

export async function giveOrder(
  services: RoomServices,
  room: Room,
  member: Member,
  { что, ...data }: SentOrder,
  number?: number,
): Promise<void> {
  const { party } = room;
  if (!party?.isOpen) return;
  const seat = room.members.indexOf(member);
  const refuse = (почему: string) => send(member.link, { вид: 'отказПриказа', почему, number });
  const now = performance.now();
  const tellsAtOnce = now - party.toldAt >= LEAST_BETWEEN_STATES;
  if (tellsAtOnce) party.toldAt = now;
  try {
    const answer = await services.threads.ask(party.id, {
      what: 'order',
      seat,
      name: что,
      data,
      number,
      tell: tellsAtOnce ? seatsToTell(room) : [],
    });
    if (answer.refusal) refuse(answer.refusal);
    if (!answer.isDone) return;
    tellTexts(services, room, answer);
    // A player who was only coming back was not among those to tell.
    if (!answer.texts?.seats.includes(seat)) tellSoon(services, room);
  } catch (error) {
    console.error(`Order ${что} has failed:`, error);
    refuse(ORDER_FAILED);
  }
}

/** The final score, signed for the account that the player has named. Only that account can hand it in. */
export function sendScore({ secret }: RoomServices, { party, members }: Room, member: Member): void {
  const { link, account } = member;
  if (!party?.scores || !account || !link?.isInParty || link.hasScore) return;
  link.hasScore = true;
  const seat = members.indexOf(member);
  send(link, { вид: 'заверено', ...signScore(secret, account, party.scores[seat], party.nonces[seat]) });
}

/** Stores the party as it stands, so that a restart of the server loses nothing. */
export async function keepParty(services: RoomServices, room: Room): Promise<void> {
  const { party } = room;
  if (!party?.isOpen) return;
  try {
    const { stored } = await services.threads.ask(party.id, { what: 'store' });
    await store(services, room, party, stored!);
  } catch (error) {
    // A closing server has stored it already.
    if (party.isOpen) console.error('A party could not be stored:', error);
  }
}

async function store(
  { database }: RoomServices,
  room: Room,
  party: RunningParty,
  state: Uint8Array,
): Promise<void> {
  // The room may have closed meanwhile.
  if (!party.isOpen) return;
  party.storedAt = performance.now();
  await storeParty(database, room, party, state);
}

/** Opens the stored party: after a restart, or when its thread has ended. */
export async function reopenParty({ threads, database }: RoomServices, party: RunningParty): Promise<void> {
  const stored = await loadParty(database, party.id);
  if (!stored) throw new Error(`Party ${party.id} is not stored`);
  party.turn = (await threads.ask(party.id, { what: 'open', stored })).turn;
  party.isOpen = true;
}

export function endParty({ threads }: RoomServices, party: RunningParty): void {
  party.isOpen = false;
  party.clock.stop();
  party.pause?.forget();
  clearTimeout(party.resume);
  clearTimeout(party.telling);
  void threads.ask(party.id, { what: 'close' }).catch(() => {});
}

async function liveYear(services: RoomServices, room: Room): Promise<void> {
  const party = room.party!;
  const { threads } = services;
  try {
    if (!threads.has(party.id)) {
      await reopenParty(services, party);
      // Whoever has come back meanwhile could not be told the party.
      const untold = room.members.filter(({ link }) => !link?.isInParty);
      for (const member of untold) await seatPlayer(services, room, member);
    }
    const answer = await threads.ask(party.id, { what: 'year', tell: seatsToTell(room) });
    if (!party.isOpen) return;
    party.turn = answer.turn;
    tellTexts(services, room, answer);
    for (const [seat, { link }] of room.members.entries()) {
      const knows = answer.texts?.seats.includes(seat) || !link?.isInParty;
      if (!knows) send(link, { вид: 'событие', что: 'год', данные: { turn: answer.turn } });
    }
    if (answer.scores) finish(services, room, answer.scores);
    const isOld = performance.now() - party.storedAt > STORE_EVERY_YEARS * services.settings.yearLength;
    if (answer.scores || isOld) void keepParty(services, room);
  } catch (error) {
    // The party is as it was before the year, which is tried again when the next one is due.
    console.error(`A year of party ${party.id} has failed:`, error);
  }
}

function finish(services: RoomServices, room: Room, scores: readonly number[]): void {
  const party = room.party!;
  party.scores = scores;
  party.clock.stop();
  clearTimeout(party.resume);
  party.pause?.forget();
  party.pause = null;
  tellAll(room, { вид: 'конец' });
  for (const member of room.members) sendScore(services, room, member);
}

async function textsFor(
  { threads }: RoomServices,
  { party }: Room,
  seat: Seat,
): Promise<PartyTexts | undefined> {
  try {
    return (await threads.ask(party!.id, { what: 'text', tell: [seat] })).texts;
  } catch (error) {
    console.error('A party could not be read:', error);
    return undefined;
  }
}

function tellSoon(services: RoomServices, room: Room): void {
  const party = room.party!;
  party.telling ??= setTimeout(async () => {
    party.telling = undefined;
    party.toldAt = performance.now();
    const tell = seatsToTell(room);
    if (!party.isOpen || !tell.length) return;
    const answer = await services.threads.ask(party.id, { what: 'text', tell }).catch(() => null);
    if (answer) tellTexts(services, room, answer);
  }, LEAST_BETWEEN_STATES);
}

function tellTexts(services: RoomServices, room: Room, { texts, turn }: PartyAnswer): void {
  if (!texts) return;
  for (const seat of texts.seats) {
    const { link } = room.members[seat];
    if (link?.isInParty) sendWithParty(link, { вид: 'состояние', год: turn }, 'данные', texts, seat);
  }
  const party = room.party!;
  if (performance.now() - party.storedAt < STORE_TOLD_EVERY) return;
  store(services, room, party, texts.common).catch((error) =>
    console.error('A party could not be stored:', error),
  );
}

/** Whoever lags behind is told later, with the news kept for then. */
function seatsToTell({ members }: Room): Seat[] {
  const isTold = (link: Link | null) => isOpen(link) && link.isInParty && keepsUp(link);
  return members.flatMap(({ link }, seat) => (isTold(link) ? [seat] : []));
}
