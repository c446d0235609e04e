/** The records of one battle on the screen. Places and sizes are field pixels, headings degrees on the screen. */
import type { ModelHandle } from '../render3d';
import type { DefenceSnapshot, ShipSnapshot } from '../rules/fleet';

export type Snapshot = ShipSnapshot | DefenceSnapshot;

/** How a ship moves and where it stands. */
export type BattleClass = 'лёгкий' | 'средний' | 'тяжёлый';

export interface Point {
  x: number;
  y: number;
}

/** A place in a formation. It outlives its ship: one from the reserve takes it over. */
export interface FormationSlot extends Point {
  unit: BattleUnit | null;
}

export interface BattleSide {
  /** The player's own side is always on the left. */
  readonly side: 'left' | 'right';
  readonly slots: FormationSlot[];
  /** Multiplies the hulls' sizes and the distances of their manoeuvres. */
  readonly scale: number;
  /** Ships that found no room on the field, in the order in which they follow. */
  reserve: Snapshot[];
  /** The ships placed at the start, by slot. */
  readonly queue: readonly Snapshot[];
  readonly civil: readonly Snapshot[];
  losses: number;
  readonly total: number;
  readonly raceId: string | null;
  /** The swarm counts as pirates too. */
  pirate: boolean;
  рой: boolean;
  обороняется: boolean;
  reserveEls?: HTMLElement[];
}

/** One ship or defence satellite on the field. */
export interface BattleUnit {
  readonly snap: Snapshot;
  readonly side: BattleSide;
  readonly raceId: string | null;
  readonly модель: ModelHandle | null;
  /** The player can take it into focus. */
  readonly живой3D: boolean;

  cx: number;
  cy: number;
  size: number;
  /** 0 points right and the angle grows clockwise. It is never wrapped. */
  курс: number;
  курсЦель: number;
  /** Bank in a turn. */
  крен: number;

  /** Shares from 0 to 1 of its own hit points and of its own shield. */
  hp: number;
  shield: number;
  /** It may shoot and be shot at. */
  active: boolean;
  режим: 'подход' | 'бой' | 'мёртв';
  burning: boolean;

  readonly класс: BattleClass;
  /** Field pixels per second. */
  readonly скорость: number;
  /** Degrees per second. */
  readonly turnRate: number;
  /** It makes for this place and keeps near it. */
  readonly станция: Point;
  /** Battle time before which it does not move, and that of its next change of heading. */
  readonly задержка: number;
  пересчёт: number;
  /** Keeps ships of one kind from moving in step. */
  readonly фаза: number;

  // Attack runs of light ships.
  заход: 'заход' | 'отход' | null;
  цель: BattleUnit | null;
  /** The side on which it passes its target. */
  бок: 1 | -1;
  точка: Point | null;

  /** How far it stands from its place on the tape. */
  aside?: Point;

  /** Its marker in the world layer: the inline opacity tells whether the ship is seen yet, a click is a tap on it. */
  readonly el: HTMLElement;
  readonly bar: HTMLElement;
  shBar: HTMLElement | null;
  /** Where the marker was last put. */
  писанL: number;
  писанT: number;
}
