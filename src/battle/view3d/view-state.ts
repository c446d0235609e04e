/** The one record of the 3D view of a battle. Places and sizes are field pixels, heights above the field's plane. */
import type { CanvasLoan } from '../../client/gpu-canvas';
import type { SceneCamera } from '../../map/gpu/scene-camera';
import type { Vector } from '../../map/gpu/vectors';
import type { ModelHandle } from '../../render3d';
import type { BattleUnit } from '../records';
import type { BattleViewApi } from '../view-api';
import type { BattlePlace } from './battle-place';
import type { Director } from './director';
import type { EffectDouble } from './effect-doubles';
import type { Rock } from './rocks';
import type { WreckHalf } from './wrecks';

export type Colour = Readonly<Vector>;

/** What the view remembers of a ship from frame to frame. */
export interface TrackedUnit {
  readonly unit: BattleUnit;
  readonly модель: ModelHandle | null;
  h: number;
  /** Nothing in the ship's first frame. */
  hBefore: number | null;
  /** The frame that last saw it. */
  seen: number;
}

export interface BattleViewState {
  readonly api: BattleViewApi;
  readonly поле: HTMLElement;
  readonly life: AbortController;
  /** Of the map's canvas, in full screen only: in the corner the map draws on it. */
  loan: CanvasLoan | null;
  вУглу: boolean;
  /** The layer of the bars and its context, in full screen only. */
  слой: HTMLCanvasElement | null;
  с2: CanvasRenderingContext2D | null;

  readonly мир: BattlePlace | null;
  readonly камни: readonly Rock[];
  readonly эффекты: EffectDouble[];
  readonly узлы: Map<Node, EffectDouble>;
  /** Doubles that have played out, for the next effects. */
  readonly spare: EffectDouble[];
  readonly следим: Map<BattleUnit, TrackedUnit>;
  readonly остовы: WreckHalf[];
  readonly реж: Director;

  /** That of the last frame, in pixels of the field's opening. */
  camera: SceneCamera | null;
  frame: number;
  /** Monotonic milliseconds, as all times here. */
  прошлыйКадр: number;
  дымВ: number;
}

export const _б3: { бой: BattleViewState | null } = { бой: null };

export function heightOf({ следим }: BattleViewState, unit: BattleUnit): number {
  return следим.get(unit)?.h ?? 0;
}
