/** The one record of the 3D view of a battle. Places and sizes are field pixels, heights above the field's plane. */
import type { CanvasLoan } from '../../client/gpu-canvas';
import type { SceneCamera } from '../../map/gpu/map-records';
import type { BattleUnit } from '../records';
import type { BattleViewApi } from '../view-api';
import type { BattlePlace } from './battle-place';
import type { Director } from './director';
import type { Rock } from './rocks';
import type { EffectDouble, TrackedUnit, WreckHalf } from './view-records';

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
  /** Those of them that live, in the order of `юниты()`. */
  readonly living: TrackedUnit[];
  readonly остовы: WreckHalf[];
  readonly реж: Director;

  /** That of the last frame, in pixels of the field's opening. */
  camera: SceneCamera | null;
  frame: number;
  /** The moment of the frame, in monotonic milliseconds, as all times here, and how many seconds it lasts. */
  now: number;
  step: number;
  дымВ: number;
}

export const _б3: { бой: BattleViewState | null } = { бой: null };

/** How the last frame saw a ship; one that it has not seen lies on the field's plane. */
export function trackOf({ следим }: BattleViewState, unit: BattleUnit): Pick<TrackedUnit, 'h'> {
  return следим.get(unit) ?? ON_PLANE;
}

export const ON_PLANE: Pick<TrackedUnit, 'h'> = { h: 0 };
