/** How big, how nimble and in what manner each hull fights on the screen. */
import { COLONIZER_HULL } from '../render3d';
import type { BattleClass, Snapshot } from './records';

interface HullLook {
  /** Field pixels at a scale of 1. */
  readonly size: number;
  /** Degrees per second. */
  readonly turn: number;
  readonly class: BattleClass;
}

/** By hull id. */
const HULL_LOOKS: readonly HullLook[] = [
  { size: 26, turn: 230, class: 'лёгкий' },
  { size: 31, turn: 185, class: 'лёгкий' },
  { size: 38, turn: 135, class: 'средний' },
  { size: 46, turn: 110, class: 'тяжёлый' },
  { size: 56, turn: 95, class: 'тяжёлый' },
  { size: 42, turn: 70, class: 'средний' },
  { size: 29, turn: 240, class: 'лёгкий' },
  { size: 60, turn: 85, class: 'тяжёлый' },
  { size: 34, turn: 170, class: 'лёгкий' },
];
const UNKNOWN_HULL: HullLook = { size: 38, turn: 140, class: 'средний' };

const USUAL_HULL = 2;
const SATELLITE_SIZE = 30;

function lookOf({ hullId, colonizer }: Snapshot): HullLook {
  return HULL_LOOKS[colonizer ? COLONIZER_HULL : (hullId ?? USUAL_HULL)] ?? UNKNOWN_HULL;
}

export function battleClass(snap: Snapshot): BattleClass {
  return snap.sat ? 'тяжёлый' : lookOf(snap).class;
}

/** Each ship turns a little faster or slower than its hull; a satellite never turns. */
export function battleTurnRate(snap: Snapshot): number {
  return snap.sat ? 0 : lookOf(snap).turn * (0.85 + 0.3 * Math.random());
}

export function battleIconSize(snap: Snapshot, scale: number): number {
  return Math.round((snap.sat ? SATELLITE_SIZE : lookOf(snap).size) * scale);
}
