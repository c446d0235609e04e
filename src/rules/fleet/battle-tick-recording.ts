/** Folds a recorded pass of the tick battle into the round replay and the exact tape of a battle report. */
import { replayHitOf, фазаЖурнала } from './battle-journal';
import { ТИК_ШКАЛА_ПРОЧНОСТИ } from './battle-platforms';
import type {
  BattleJournal,
  BattleTape,
  DefenceSnapshot,
  FighterName,
  ReplayFrame,
  TapeEvent,
} from './battle-records';
import type { CombatEvent, CombatResult } from './boy-tikami/combat-records';
import type { Ship } from './fleet-records';

/** Ties a fighter of the engine to the ship or the piece of defence it stands for. */
export interface FighterLink {
  наш: Ship | DefenceSnapshot;
  /** Its full hull and its share of the dome, in the engine's hit points. */
  корпус: number;
  щит: number;
  /** Hull that it brought into the battle, in thousandths; lost before, lost for good. */
  hullAtStart: number;
  /** What it had when this pass began, in thousandths. */
  вошёл: number;
}

export type FighterMap = ReadonlyMap<number, FighterLink>;

export const TICKS_PER_ROUND = 10;

type TapeShot = Extract<TapeEvent, { тип: 'выстрел' }>;

/** More mounts than a fighter carries, and more shots than a mount fires in a pass. */
const MOST_MOUNTS = 1024;
const MOST_SHOTS = 4096;

/** The game's hit points and shield for what the engine left of a fighter. Damage eats the shield first. */
export function leftInGame(link: FighterLink, leftMilli: number): { hp: number; shield: number } {
  const left = Math.max(0, leftMilli);
  const shieldMilli = Math.max(0, left - link.hullAtStart);
  const share = (left - shieldMilli) / Math.max(1, link.корпус * 1000);
  return {
    hp: share > 0 ? Math.max(1, Math.round(link.наш.maxHp * share)) : 0,
    shield: shieldMilli / 1000 / ТИК_ШКАЛА_ПРОЧНОСТИ,
  };
}

/** The offsets tell where the rounds of the replay and the ticks of the tape stand when this pass begins. */
export function записьТиковогоБоя(
  result: CombatResult | null,
  fighters: FighterMap,
  journal: BattleJournal | null | undefined,
  roundOffset: number,
  tape: BattleTape | null | undefined,
  tickOffset: number,
): void {
  if (!journal || !result?.events.length) return;
  recordRounds(result.events, fighters, journal, roundOffset);
  if (!tape) return;
  recordPositions(result, fighters, tape, tickOffset);
  recordEvents(result.events, fighters, tape, tickOffset);
}

function recordRounds(
  events: readonly CombatEvent[],
  fighters: FighterMap,
  journal: BattleJournal,
  roundOffset: number,
): void {
  const left = remainders(fighters);
  let opened = 0;
  const frameAt = (t: number): ReplayFrame => {
    const round = roundOffset + Math.floor(t / TICKS_PER_ROUND) + 1;
    if (round !== opened) фазаЖурнала(journal, 'round', round);
    opened = round;
    return journal.current!;
  };
  for (const event of events) {
    if (event.type !== 'miss' && event.type !== 'hit' && event.type !== 'dot') continue;
    const target = fighters.get(event.dst);
    if (!target) continue;
    const source = fighters.get(event.src);
    const frame = frameAt(event.t);
    if (event.type === 'miss') {
      frame.промахи ??= [];
      frame.промахи.push({ id: target.наш.id, from: nameOf(source), weaponId: shipWeapon(source) });
      continue;
    }
    const state = leftInGame(target, left.take(event.dst, event.damage));
    const hit = replayHitOf(journal, target.наш.id);
    hit.hp = state.hp;
    hit.shield = state.shield;
    hit.from = nameOf(source);
    hit.weaponId = weaponOfFighter(source);
    hit.kind = source ? 'shot' : 'planet';
  }
}

function recordPositions(
  result: CombatResult,
  fighters: FighterMap,
  tape: BattleTape,
  tickOffset: number,
): void {
  for (const frame of result.frames) {
    const places: [FighterName, number, number][] = [];
    for (const { id, x, y } of frame.ships) {
      const link = fighters.get(id);
      if (link) places.push([link.наш.id, Math.round(x), Math.round(y)]);
    }
    if (places.length) tape.кадры.push({ t: tickOffset + frame.t, к: places });
  }
}

function recordEvents(
  events: readonly CombatEvent[],
  fighters: FighterMap,
  tape: BattleTape,
  tickOffset: number,
): void {
  const shots = new Map<number, TapeShot>();
  const left = remainders(fighters);
  for (const event of events) {
    const t = tickOffset + event.t;
    if (event.type === 'death') {
      const fallen = fighters.get(event.id);
      if (fallen) tape.события.push({ t, тип: 'гибель', по: fallen.наш.id });
      continue;
    }
    if (event.type === 'pd' || event.type === 'wasted') continue;
    const target = fighters.get(event.dst);
    if (!target) continue;
    const source = fighters.get(event.src);
    const по = target.наш.id;
    const оружие = weaponOfFighter(source);
    if (event.type === 'fire') {
      if (!source) continue;
      const shot: TapeShot = {
        t,
        тип: 'выстрел',
        от: source.наш.id,
        по,
        оружие,
        доT: t + 1,
        промах: false,
      };
      shots.set(shotNumber(event), shot);
      tape.события.push(shot);
      continue;
    }
    // Spores that burn on later are no end of a shot, nor are the splinters that reach its target's neighbours.
    const shot = event.type === 'dot' ? undefined : shots.get(shotNumber(event));
    if (shot?.по === по) {
      shot.доT = t;
      shot.промах = event.type === 'miss';
    }
    if (event.type === 'miss') {
      tape.события.push({ t, тип: 'мимо', от: nameOf(source), по, оружие });
    } else {
      const { hp, shield } = leftInGame(target, left.take(event.dst, event.damage));
      const вид = source ? 'shot' : 'planet';
      tape.события.push({ t, тип: 'попал', от: nameOf(source), по, оружие, hp, щит: shield, вид });
    }
  }
}

/** One number for each shot of a pass. */
function shotNumber({ src, mount, seq }: { src: number; mount: number; seq: number }): number {
  return (src * MOST_MOUNTS + mount) * MOST_SHOTS + seq;
}

/** Counts down what every fighter has left during the pass. */
function remainders(fighters: FighterMap): { take(id: number, damage: number): number } {
  const left = new Map<number, number>();
  return {
    take(id, damage) {
      const before = left.get(id) ?? fighters.get(id)?.вошёл ?? 0;
      const after = Math.max(0, before - damage);
      left.set(id, after);
      return after;
    },
  };
}

function nameOf(link: FighterLink | undefined): FighterName | null {
  return link?.наш.id ?? null;
}

function shipWeapon(link: FighterLink | undefined): number | null {
  return link && 'blueprintSnapshot' in link.наш ? (link.наш.blueprintSnapshot?.weaponId ?? null) : null;
}

/** A piece of a colony's defence carries its gun itself. */
function weaponOfFighter(link: FighterLink | undefined): number | null {
  return shipWeapon(link) ?? (link && 'weaponId' in link.наш ? link.наш.weaponId : null);
}
