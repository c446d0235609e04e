/** Reads the exact record of a tick battle: where every ship is at a moment, and what has happened up to it. */

import {
  type BattleTape,
  type FighterName,
  type ReplayFrame,
  type TapeEvent,
  type TapeFrame,
  TICKS_PER_ROUND,
} from '../rules/fleet';
import { lengthOf } from '../rules/state';
import { shortestTurn } from './angles';
import { placeInWedge, type TapeView } from './field';
import type { BattleUnit, Point } from './records';

/** The fleets come in before the tape begins. */
const ЛЕНТА_ПОДХОД = 2200;
const WANTED_LENGTH = 20_000;
const FASTEST = 2.5;
/** A large battle fires hundreds of shots a round; more than these would hide the ships. */
export const SHOTS_PER_ROUND = 24;

const AFTER_LAST_EVENT = 8;
const TURNS_WITHIN = 220;
const CATCHES_UP_WITHIN = 400;
const PUSHED_WITHIN = 60;
const MOST_PUSHED = 0.5;
/** The width of a ship in its lengths; most of them fly side by side. */
const SLIMNESS = 0.6;
/** Field pixels from one frame of the tape to the next. */
const LEAST_MOVE = 4;
const STEEPEST_BANK = 24;

export type TapeShot = Extract<TapeEvent, { тип: 'выстрел' }>;

interface FramePlaces {
  readonly t: number;
  readonly places: ReadonlyMap<FighterName, TapeFrame['к'][number]>;
}

export interface TapePlayback {
  readonly лента: BattleTape;
  readonly view: TapeView;
  /** How much faster than it was fought a long battle is shown. */
  readonly лентаСкорость: number;
  readonly lastTick: number;
  now: FramePlaces;
  next: FramePlaces;
  /** The frame at or before the current tick, and the next event. */
  лентаКадр: number;
  лентаСобытие: number;
  /** Fully played rounds. */
  лентаРаунд: number;
  /** Of the shots that can be seen: how many the round has, and how many of them have been fired. */
  shotsInRound: number;
  лентаВыстреловВРаунде: number;
  лентаКончилась: boolean;
  /** The round that the caption names. */
  captioned: number;
}

export function startTape(лента: BattleTape, view: TapeView): TapePlayback {
  const lastTick = лента.события.at(-1)?.t ?? 0;
  const length = (lastTick + 10) * лента.шагМс;
  return {
    лента,
    view,
    лентаСкорость: Math.max(1, Math.min(FASTEST, length / WANTED_LENGTH)),
    lastTick,
    now: placesOf(лента, 0),
    next: placesOf(лента, 1),
    лентаКадр: 0,
    лентаСобытие: 0,
    лентаРаунд: 0,
    shotsInRound: 0,
    лентаВыстреловВРаунде: 0,
    лентаКончилась: false,
    captioned: 0,
  };
}

/** Below 0 while the fleets come in. */
export function лентаТик({ лентаСкорость, лента }: TapePlayback, clock: number): number {
  return ((clock - ЛЕНТА_ПОДХОД) * лентаСкорость) / лента.шагМс;
}

/** Battle time that a shot needs from one tick to another. */
export function flightTime({ лента, лентаСкорость }: TapePlayback, from: number, to: number): number {
  return (Math.max(0, to - from) * лента.шагМс) / лентаСкорость;
}

export interface TapeStep {
  /** What has happened since the last step, in its order. */
  readonly events: readonly TapeEvent[];
  readonly roundPlayed: boolean;
}

const NO_EVENTS: readonly TapeEvent[] = [];

/** Never answers events of two rounds at once: the next round waits for the next frame. */
export function шагЛенты(playback: TapePlayback, tick: number): TapeStep {
  const { события } = playback.лента;
  const roundEnd = TICKS_PER_ROUND * (playback.лентаРаунд + 1) - 1;
  const limit = Math.min(tick, roundEnd);
  const first = playback.лентаСобытие;
  while (события[playback.лентаСобытие]?.t <= limit) playback.лентаСобытие++;
  const roundPlayed = tick >= roundEnd;
  if (roundPlayed) playback.лентаРаунд++;
  playback.лентаКончилась =
    playback.лентаСобытие >= события.length && tick > playback.lastTick + AFTER_LAST_EVENT;
  const events = first < playback.лентаСобытие ? события.slice(first, playback.лентаСобытие) : NO_EVENTS;
  return { events, roundPlayed };
}

/** Spreads the shown shots over the whole round. `canBeSeen` tells those between ships on the field. */
export function isShotShown(
  playback: TapePlayback,
  shot: TapeShot,
  canBeSeen: (shot: TapeShot) => boolean,
): boolean {
  if (!canBeSeen(shot)) return false;
  const fired = playback.лентаВыстреловВРаунде++;
  if (!fired) playback.shotsInRound = shotsOfRound(playback, shot.t).filter(canBeSeen).length;
  const share = Math.min(1, SHOTS_PER_ROUND / playback.shotsInRound);
  return Math.floor((fired + 1) * share) > Math.floor(fired * share);
}

function shotsOfRound({ лента }: TapePlayback, tick: number): TapeShot[] {
  const round = Math.floor(tick / TICKS_PER_ROUND);
  return лента.события.filter(
    (event) => event.тип === 'выстрел' && Math.floor(event.t / TICKS_PER_ROUND) === round,
  ) as TapeShot[];
}

export function shownRound(tick: number): number {
  return Math.max(1, Math.floor(tick / TICKS_PER_ROUND) + 1);
}

/** The last of the report's frames that belongs to the rounds played so far; −1 for none. */
export function replayFrameOfRound(replay: readonly ReplayFrame[], round: number): number {
  return replay.findLastIndex((frame) => frame.phase !== 'round' || (frame.round ?? 0) <= round);
}

/** Puts the ships where the tape has them; answers false while they still come in by themselves. */
export function вестиПоЛенте(
  playback: TapePlayback,
  units: readonly BattleUnit[],
  { clock, ms, drawnShare }: { readonly clock: number; readonly ms: number; readonly drawnShare: number },
): boolean {
  const tick = лентаТик(playback, clock);
  if (tick < 0) return false;
  windTo(playback, tick);
  const { now, next, view } = playback;
  const share = next.t > now.t ? Math.max(0, Math.min(1, (tick - now.t) / (next.t - now.t))) : 0;
  for (const unit of units) {
    const { id } = unit.snap;
    const from = now.places.get(id);
    // A ship that has died is absent.
    if (!from) continue;
    const to = next.places.get(id) ?? from;
    const x = from[1] + (to[1] - from[1]) * share;
    const y = from[2] + (to[2] - from[2]) * share;
    catchUp(unit, placeInWedge(view, id, x, y), ms);
    const ahead = view.зеркалим ? from[1] - to[1] : to[1] - from[1];
    steer(unit, ahead * view.к, (to[2] - from[2]) * view.к, Math.min(1, ms / TURNS_WITHIN));
    unit.режим = 'бой';
  }
  makeRoom(units, drawnShare, ms);
  return true;
}

function windTo(playback: TapePlayback, tick: number): void {
  const { кадры } = playback.лента;
  while (кадры[playback.лентаКадр + 1]?.t <= tick) {
    playback.лентаКадр++;
    playback.now = playback.next;
    playback.next = placesOf(playback.лента, playback.лентаКадр + 1);
  }
}

/** After the last frame the ships stay. */
function placesOf({ кадры }: BattleTape, index: number): FramePlaces {
  const { t, к } = кадры[Math.min(index, кадры.length - 1)];
  return { t, places: new Map(к.map((place) => [place[0], place])) };
}

/** A ship that came in by itself joins its place on the tape within a moment instead of leaping there. */
function catchUp(unit: BattleUnit, { x, y }: Point, ms: number): void {
  unit.aside ??= { x: unit.cx - x, y: unit.cy - y };
  const left = Math.exp(-ms / CATCHES_UP_WITHIN);
  unit.aside.x *= left;
  unit.aside.y *= left;
  unit.cx = x + unit.aside.x;
  unit.cy = y + unit.aside.y;
}

/** The rules know no hulls that take up room: shown, the ships of a fleet push each other aside. */
function makeRoom(units: readonly BattleUnit[], drawnShare: number, ms: number): void {
  const share = Math.min(MOST_PUSHED, ms / PUSHED_WITHIN);
  for (const unit of units) {
    for (const other of units) {
      if (other === unit) break;
      if (!unit.aside || !other.aside) continue;
      const x = unit.cx - other.cx;
      const y = (unit.cy - other.cy) / SLIMNESS;
      const far = lengthOf(x, y) || 1;
      const least = ((unit.size + other.size) / 2) * drawnShare;
      if (far >= least) continue;
      const push = ((least - far) * share) / far / 2;
      unit.aside.x += x * push;
      unit.aside.y += y * SLIMNESS * push;
      other.aside.x -= x * push;
      other.aside.y -= y * SLIMNESS * push;
    }
  }
}

/** The nose turns into the way that the tape tells, whoever pushes the ship aside, and the ship banks into the turn. */
function steer(unit: BattleUnit, dx: number, dy: number, share: number): void {
  let bank = 0;
  if (lengthOf(dx, dy) > LEAST_MOVE) {
    const needed = shortestTurn(unit.курс, (Math.atan2(dy, dx) * 180) / Math.PI);
    unit.курс += needed * share;
    bank = Math.max(-STEEPEST_BANK, Math.min(STEEPEST_BANK, -needed));
  }
  unit.крен += (bank - unit.крен) * share;
}
