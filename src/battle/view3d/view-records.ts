/** What the 3D view of a battle keeps of ships, wrecks and effects from frame to frame. */
import type { Vector } from '../../map/gpu/vectors';
import type { ModelHandle } from '../../render3d';
import type { BattleUnit } from '../records';

export type Colour = Readonly<Vector>;

/** A ship as the frames draw it. */
export interface TrackedUnit {
  readonly unit: BattleUnit;
  readonly модель: ModelHandle | null;
  h: number;
  /** In its first frame the same. */
  hBefore: number;
  opacity: number;
  /** The frame that last saw it. */
  seen: number;
}

export type EffectKind =
  | 'взрыв'
  | 'вспышка'
  | 'искра'
  | 'дуло'
  | 'обломок'
  | 'дым'
  | 'прыжок'
  | 'мина'
  | 'купол'
  | 'колония'
  | 'волна'
  | 'снаряд'
  | 'щит';

/** One shape for all kinds, so that played-out ones can serve again. */
export interface EffectDouble {
  вид: EffectKind;
  x: number;
  y: number;
  /** Above the field's plane. */
  h: number;
  т0: number;
  /** Infinite for those that stay with their node. */
  жизнь: number;
  /** In this frame, and as a share of its life. */
  age: number;
  f: number;
  /** When its node left the layer; infinite before. */
  снят: number;
  узел: HTMLElement | null;
  /** Makes fire and smoke differ from their neighbours. */
  seed: number;
  сила: number;
  r: number;
  цвет: Colour | null;
  мал: boolean;
  /** How far an ember flies. */
  dx: number;
  dy: number;
  слева: boolean;
  // Projectiles.
  промах: boolean;
  x1: number;
  y1: number;
  мс: number;
  /** In a salvo; 0 for a single shot. */
  ракеты: number;
  от: BattleUnit | null;
  к: BattleUnit | null;
  /** Whose shield flashes. */
  u: BattleUnit | null;
}

export interface WreckHalf {
  readonly модель: ModelHandle;
  readonly x: number;
  readonly y: number;
  readonly h: number;
  /** Degrees. */
  readonly курс: number;
  readonly крен: number;
  readonly size: number;
  /** Over the whole drift, as the spin is. */
  readonly dx: number;
  readonly dy: number;
  readonly вр: number;
  readonly т0: number;
  readonly isBow: boolean;
}
