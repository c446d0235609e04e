/** What a simulation of the tick battle works with and what it returns. Hit points count in thousandths. */
import type { CombatWeapon } from './combat-data';
import type { CombatSide, Stance } from './combat-design';
import type { Point } from './integer-math';

export interface CombatOptions {
  /** A whole number of 32 bits; all chance comes from it. */
  seed?: number;
  /** Whether events and frames are recorded. The battle is the same either way. */
  log?: boolean;
  /** Whether the damage of shots varies. */
  spread?: boolean;
  maxTicks?: number;
}

export interface CombatResult {
  version: string;
  seed: number;
  winner: CombatSide | null;
  outcome: 'win' | 'mutual' | 'timeout';
  /** The last tick in which anything could still happen. */
  lastTick: number;
  /** Tick of the first shot at a fighter. */
  firstFire: number | null;
  shots: number;
  /** How many times damage was dealt. */
  impacts: number;
  /** Missiles brought down by point defence. */
  pdKills: number;
  /** Every fighter, dead ones too, in id order. */
  survivors: CombatSurvivor[];
  events: CombatEvent[];
  frames: CombatFrame[];
}

export interface CombatSurvivor {
  id: number;
  side: CombatSide;
  hp: number;
  x: number;
  y: number;
}

export interface CombatFrame {
  t: number;
  ships: { id: number; x: number; y: number; hp: number }[];
}

export interface CombatHitEvent {
  t: number;
  type: 'hit' | 'dot';
  src: number;
  dst: number;
  weapon: number;
  mount: number;
  seq: number;
  damage: number;
}

export type CombatEvent =
  | { t: number; type: 'wasted'; projectile: number }
  | { t: number; type: 'pd'; src: number; mount: number; projectile: number; damage: number }
  | {
      t: number;
      type: 'miss';
      src: number;
      dst: number;
      projectile: number;
      weapon: number;
      mount: number;
      seq: number;
      chance: number;
    }
  | CombatHitEvent
  | { t: number; type: 'death'; id: number }
  | {
      t: number;
      type: 'fire';
      src: number;
      dst: number;
      mount: number;
      seq: number;
      weapon: number;
      x: number;
      y: number;
    };

export interface CombatFighter {
  readonly id: number;
  readonly side: CombatSide;
  readonly size: number;
  readonly speed: number;
  readonly armor: number;
  readonly stance: Stance;
  readonly maxHp: number;
  /** Factors in thousandths. */
  readonly fire: number;
  readonly aim: number;
  readonly dodge: number;
  /** The distance it wants to keep. */
  readonly desired: number;
  readonly mounts: CombatMount[];
  hp: number;
  x: number;
  y: number;
  /** Where it moves, until everybody has chosen. */
  readonly next: Point;
  /** Whether its position changed in the last movement. */
  moved: boolean;
  /** The fighter it moves toward. */
  target: CombatFighter | null;
  /** End ticks of the corrosion on it, oldest first. */
  corrosion: number[];
  /** Damage and corrosion dealt to it in this tick, until the tick's hits are applied together. */
  taken: number;
  corroded: number;
}

export interface CombatMount {
  readonly weapon: CombatWeapon;
  readonly index: number;
  /** Delays its first shot, so that the mounts of a fighter fire in turn. */
  readonly phase: number;
  ready: number;
  armed: boolean;
  /** Its shots and interceptions so far. */
  seq: number;
  lastTarget: CombatFighter | null;
  /** Successive shots at one target, up to 3. */
  streak: number;
}

/** A shot on its way. The records are used again and again. */
export interface CombatShot {
  id: number;
  src: CombatFighter;
  dst: CombatFighter;
  mount: number;
  seq: number;
  weapon: CombatWeapon;
  /** Damage before armour. */
  raw: number;
  /** 1 to 4 for the later parts of a spore hit, whose damage is `raw` as it stands; else 0. */
  part: number;

  /** The rest is of use only to what flies. */
  fired: number;
  expires: number;
  x: number;
  y: number;
  beforeX: number;
  beforeY: number;
  arriving: boolean;
  /** What a missile still stands against point defence; 0 for everything else. */
  health: number;
  /** Ticks until it hits, for point defence. */
  eta: number;
}

export interface Combat {
  readonly seed: number;
  readonly spread: boolean;
  readonly log: boolean;
  t: number;
  /** In id order. */
  readonly fighters: CombatFighter[];
  /** The living of each side, in id order. */
  readonly living: [CombatFighter[], CombatFighter[]];
  /** In the order in which they were fired. */
  readonly projectiles: CombatShot[];
  /** Shots that land at a known tick, by the tick modulo the length of the list. */
  readonly schedule: readonly CombatShot[][];
  scheduled: number;
  /** What lands in this tick. */
  readonly due: CombatShot[];
  /** Missiles within reach of the guard whose turn it is. */
  readonly near: CombatShot[];
  /** Records of spent shots. */
  readonly spare: CombatShot[];
  lastShot: number;
  readonly result: CombatResult;
}
