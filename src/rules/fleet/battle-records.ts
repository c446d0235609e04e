/**
 * What a battle leaves for the battle screen. Reports are saved with the party and sent to every seat of a network
 * game, so their field names and the order of their lists never change.
 */
import type { WeaponLook } from '../content';
import type { Seat, StarId } from '../state/party-records';
import type { ShipId } from './fleet-records';

/** A ship's id, or "defence:" with the star and the number of the platform. */
export type FighterName = ShipId;
export type BattleSide = 'attacker' | 'defender';

export interface BattleReport {
  /** Turn of the battle. Without it a report never grows too old to be shown. */
  год?: number;
  /** The human seats among attacker and defender. */
  кому: Seat[];
  attackerId: Seat;
  /** The power that owned the star when the battle began. */
  defenderId: Seat;
  starName: string;
  replay: ReplayFrame[];
  attackerName: string;
  attackerColor: string;
  attackerRace: string | null;
  defenderRace: string | null;
  attackerPirate: boolean;
  defenderPirate: boolean;
  attackerSwarm: boolean;
  defenderSwarm: boolean;
  defenderName: string;
  defenderColor: string;
  attackerShips: (ShipSnapshot | DefenceSnapshot)[];
  defenderShips: (ShipSnapshot | DefenceSnapshot)[];
  attackerWeaponType: WeaponLook;
  defenderWeaponType: WeaponLook;
  destroyedAtt: number;
  destroyedDef: number;
  /** The screen draws satellites of its own. */
  defHasSatDefense: boolean;
  starId: StarId | null;
  scene: BattleScene;
  outcome: BattleSide;
  resultText: string;

  /** Only a battle at a colony has these; those of the tick battle are null when rounds decided it. */
  участники?: FighterName[] | null;
  тики?: BattleTape | null;
  исходДвижка?: 'win' | 'mutual' | null;
  заходов?: number | null;
  /** Mines that the screen shows going off. */
  mines?: number;
  /** The field of the colony's dome, and how many ships shared it. */
  shieldMax?: number;
  shieldShips?: number;
  capturedColonizers?: number;
}

/** A ship as it entered a battle; the last three fields are filled when it ends. */
export interface ShipSnapshot {
  id: ShipId;
  ownerId: Seat;
  hp: number;
  имя: string | null;
  hullId?: number;
  weaponId?: number;
  armorId?: number;
  engineId?: number;
  armorCount: number;
  weaponCount: number;
  colonizer: boolean;
  maxHp: number;
  armorRating: number;
  shotDamage: number;
  exp: number;
  /** Aim and evasion in percent. */
  меткость: number;
  уклонение: number;
  адмирал: { имя: string; черта: string } | null;
  /** Its share of the colony's dome. */
  shield?: number;
  hpAfter?: number;
  destroyed?: boolean;
  captured?: boolean;
  sat?: undefined;
}

/** How a piece of a colony's defence looks on the battle screen. */
export interface DefenceLook {
  hullId: 1;
  sat: true;
  /** Militia only, without a defence building: drawn as batteries instead of satellites. */
  батарея: boolean;
  colonizer: false;
  weaponId: number | null;
  armorId: null;
  weaponCount: 1;
  armorCount: 0;
  имя: null;
  maxHp: number;
}

/** A piece of a colony's defence, listed among the defending ships. */
export interface DefenceSnapshot extends DefenceLook {
  id: FighterName;
  ownerId: Seat | null;
  hp: number;
  shield?: number;
  hpAfter?: number;
  destroyed?: boolean;
}

export interface BattleScene {
  planetColors: readonly string[];
  planetKind: string;
  /** Picture code of the star's surface. */
  starSurface: string | null;
  planetRing: boolean;
  planets: ScenePlanet[];
  sunColor: string;
  hasColony: boolean;
  естьМир: boolean;
  /** A head-on meeting between the stars. */
  вПустоте: boolean;
}

export interface ScenePlanet {
  kind: string;
  size: number;
  hasRing: boolean;
  colors: readonly string[];
}

/** Collects a battle's frames while it runs. */
export interface BattleJournal {
  frames: ReplayFrame[];
  current: ReplayFrame | null;
  /** The entries of the open frame by their target. */
  targets: Map<FighterName, ReplayHit> | null;
}

export interface ReplayFrame {
  phase: 'opening' | 'preempt' | 'round';
  round: number;
  /** One entry for each target, with its state after the last hit. */
  hits: ReplayHit[];
  промахи?: ReplayMiss[];
}

export type HitKind = 'shot' | 'spore' | 'mine' | 'planet' | 'fleet';

export interface ReplayHit {
  id: FighterName;
  hp: number;
  shield: number;
  from: FighterName | null;
  weaponId: number | null;
  kind: HitKind;
}

export interface ReplayMiss {
  id: FighterName;
  from: FighterName | null;
  weaponId: number | null;
}

/** The exact record of a tick battle. */
export interface BattleTape {
  шагМс: number;
  поле: { ш: number; в: number };
  кадры: TapeFrame[];
  события: TapeEvent[];
}

export interface TapeFrame {
  t: number;
  /** Fighter, x, y. */
  к: [FighterName, number, number][];
}

export type TapeEvent =
  | {
      t: number;
      тип: 'выстрел';
      от: FighterName;
      по: FighterName;
      оружие: number | null;
      /** Tick at which the shot ends. */
      доT: number;
      промах: boolean;
    }
  | { t: number; тип: 'мимо'; от: FighterName | null; по: FighterName; оружие: number | null }
  | {
      t: number;
      тип: 'попал';
      от: FighterName | null;
      по: FighterName;
      оружие: number | null;
      hp: number;
      щит: number;
      вид: 'shot' | 'planet';
    }
  | { t: number; тип: 'гибель'; по: FighterName };
