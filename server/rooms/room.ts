/** The records of a room: who is in it, what party they want, and the party once it runs. */
import type {
  RoomListEntry,
  RoomPlayer,
  RoomSettings,
  RoomState,
  ServerMessage,
  SharedPause,
} from '../../src/net/messages';
import { freeColor, type Seat } from '../../src/rules';
import { type Allowance, allowance } from '../allowances';
import type { PartyName } from '../party/party-tasks';
import { isOpen, type Link, qualityOf, send } from './links';
import type { YearClock } from './party-clock';
import { fittingSettings } from './room-settings';

export interface Room {
  readonly code: string;
  /** From where it was made. */
  readonly address: string;
  /** In the order they came, which becomes the order of seats. */
  members: Member[];
  host: Member;
  /** As the host wishes them, whether or not all has a place now. */
  settings: Partial<RoomSettings>;
  /** Whom its host has taken out, once for each time. */
  removed: readonly Pick<Member, 'token' | 'address'>[];
  party: RunningParty | null;
  /** Since when no player has a link. */
  emptySince: number | null;
  /** As it was last stored before its party began. */
  kept: { readonly record: string; readonly at: number };
  /** What its players were last told of it. */
  told: string;
  /** How many changes they may be told. */
  changes?: Allowance;
  telling?: NodeJS.Timeout;
}

export interface Member {
  readonly id: string;
  /** Fingerprint of the secret by which the player is known again. */
  readonly token: string;
  /** From where the player came last. */
  address: string;
  name: string;
  race: string;
  spec: string;
  color: string;
  isReady: boolean;
  link: Link | null;
  /** Heartbeats until a guest counts as staying: of one who gives up on the way in, nothing is kept. */
  greetings?: number;
  /** When the link was lost. */
  lostAt: number | null;
  /** When the last year passed while he was there. */
  playedAt: number;
  /** Orders that are still to be carried out, the first of them now. */
  readonly orders: NumberedOrder[];
  /** The last news that is known to have arrived. */
  newsSeen: number;
  /** The studio account for which the final score is signed. */
  account: string | null;
  /** Milliseconds for which the others have waited in this party. */
  pauseSpent: number;
}

/** As it comes from a client: of its data nothing is known yet. */
export type SentOrder = { readonly что: string } & Readonly<Record<string, unknown>>;

export interface NumberedOrder {
  readonly order: SentOrder;
  /** By which its client knows the answer. */
  readonly number?: number;
}

export interface RunningParty extends PartyName {
  readonly clock: YearClock;
  /** One a seat: however often a final score is signed, it counts once. */
  readonly nonces: readonly string[];
  turn: number;
  /** Whose powers have fallen: they may watch. */
  fallen: readonly Seat[];
  /** Of every seat, once the party is over. */
  scores: readonly number[] | null;
  /** Somebody is there for whom the years run. */
  isPlayed: boolean;
  pause: PauseInForce | null;
  /** Who has stopped the years, also while they are counted down to, and since when that has not been charged. */
  held: { readonly by: Member; since: number } | null;
  /** Those who are still to see the galaxy before the years begin or go on. */
  awaited: Set<Member>;
  /** Lets the years begin, or go on after a pause. */
  resume: NodeJS.Timeout | undefined;
  isOpen: boolean;
  /** On its way back from the store, since its thread has ended. */
  opening: Promise<void> | undefined;
  /** When its players may next be told how it stands. */
  tellAt: number;
  /** How many states may be told before the next year. */
  states?: Allowance;
  telling: NodeJS.Timeout | undefined;
  isTelling: boolean;
  keeping: NodeJS.Timeout | undefined;
}

export interface PauseInForce {
  shown(): SharedPause;
  end(reason?: 'времяВышло'): void;
  ask(member: Member): void;
  /** Without a word, when the party is closed. */
  forget(): void;
  readonly holder: Member;
}

const CHANGES_PER_SECOND = 4;
const CHANGES_AT_ONCE = 10;
/**
 * Whoever had been gone for longer when the last year passed is not waited for. Friends stop within some minutes of each
 * other, and a page that one of them leaves open plays on for eleven.
 */
const PLAYED_LAST_WITHIN = 14 * 60_000;
/** As the friends are told it whose powers have fallen, while nobody else is there. It is nobody's to end. */
const NOBODY_LEADS: SharedPause = { кто: '', имя: '', осталось: null, просьбаОсталось: null };

export function newRoom(known: Pick<Room, 'code' | 'address' | 'settings' | 'members' | 'host'>): Room {
  return {
    ...known,
    removed: [],
    party: null,
    emptySince: performance.now(),
    kept: { record: '', at: 0 },
    told: '',
  };
}

/**
 * For whom the years run: players whose powers live, or all once none does. Who is gone counts only if he was among
 * those who played last, or a party would wait for ever for a friend who has stopped coming.
 */
export function leaders(room: Room): readonly Member[] {
  const { members } = room;
  const since = lastPlayed(room) - PLAYED_LAST_WITHIN;
  const players = members.filter(({ link, playedAt }) => isOpen(link) || playedAt > since);
  const living = players.filter((member) => !hasFallen(room, member));
  return living.length ? living : players;
}

/** His power has: he may watch. */
export function hasFallen({ members, party }: Room, member: Member): boolean {
  return party?.fallen.includes(members.indexOf(member)) === true;
}

export function lastPlayed({ members }: Room): number {
  return Math.max(...members.map(({ playedAt }) => playedAt));
}

export function tellAll(room: Room, message: ServerMessage): void {
  for (const { link } of room.members) send(link, message);
}

/** Tells the players how the room stands, when that has changed: at once, unless it changes on and on. */
export function tellRoom(room: Room): void {
  if (room.telling) return;
  const text = textOf(room);
  if (room.told === text) return;
  room.changes ??= allowance(CHANGES_PER_SECOND, CHANGES_AT_ONCE);
  const wait = room.changes.wait();
  if (wait) {
    room.telling = setTimeout(() => {
      room.telling = undefined;
      tellRoom(room);
    }, wait);
    return;
  }
  room.changes.take(1);
  room.told = text;
  tellAll(room, { вид: 'комната', ...roomState(room) });
}

function textOf(room: Room): string {
  const { пауза, ...rest } = roomState(room);
  return JSON.stringify([rest, пауза?.кто]);
}

export function roomState(room: Room): RoomState {
  return {
    игроки: roomPlayers(room),
    настройки: fittingSettings(room),
    пауза: room.party?.pause?.shown() ?? (missedLeaders(room).length ? NOBODY_LEADS : null),
  };
}

export function roomPlayers(room: Room): RoomPlayer[] {
  const { members, host, party } = room;
  const missed = missedLeaders(room);
  // As the party gives them: two players of one race have different ones.
  const colored: { color: string }[] = [];
  for (const { color } of members) colored.push({ color: color && freeColor(color, colored) });
  return members.map((member, seat) => ({
    id: member.id,
    имя: member.name,
    ведущий: member === host,
    готов: member.isReady,
    раса: member.race,
    spec: member.spec,
    цвет: colored[seat].color,
    связь: qualityOf(member.link),
    // Players who gather count also while their phones sleep.
    жив: !party || isOpen(member.link),
    isAwaited: party?.awaited.has(member) || missed.includes(member) || undefined,
  }));
}

/** All of them, when none is there. */
function missedLeaders(room: Room): readonly Member[] {
  if (!room.party || room.party.scores) return [];
  const all = leaders(room);
  return all.some(({ link }) => isOpen(link)) ? [] : all;
}

export function listEntry(room: Room): RoomListEntry {
  const { code, members, host, party } = room;
  return {
    код: code,
    ведущий: host.name,
    игроков: members.length,
    началась: party !== null,
    год: party?.turn,
    настройки: fittingSettings(room),
    расы: members.map(({ race }) => race).filter(Boolean),
  };
}

/** Of a party that is over nobody else wants to know, however long its players stay. */
export function isListed(room: Room): boolean {
  return hasLivePlayer(room) && !room.party?.scores;
}

export function hasLivePlayer({ members }: Room): boolean {
  return members.some(({ link }) => isOpen(link));
}
