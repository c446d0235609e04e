/** The one record of the map's GPU drawing, which the map, the 3D battle and the fleet view share. */

import type { ModelHandle } from '../../render3d';
import type { StarId } from '../../rules/state';
import type {
  FleetStack,
  FreighterMark,
  KeptHeight,
  MapMesh,
  MapTexture,
  SceneCamera,
  SphereTarget,
} from './map-records';
import type { ProgramRecord, ScenePrograms, SphereMesh } from './programs';

export type { ProgramRecord, ScenePrograms, SphereMesh };

export interface MapGpuState {
  холст: HTMLCanvasElement | null;
  gl: WebGLRenderingContext | null;
  /** Null before the first attempt; false while there is no GPU drawing. */
  годна: boolean | null;
  /** Yaw and tilt of the map's camera in radians; no tilt looks straight down. */
  рыскание: number;
  наклон: number;
  /** The vertical field of every scene camera. */
  readonly поле: number;
  пр: ScenePrograms;
  сфера: SphereMesh;
  квадрат: WebGLBuffer;
  белая: WebGLTexture;
  /** The grain of clouds. */
  noise: WebGLTexture;
  /** The flat batch: its GPU buffer, its floats and how many of them are used. */
  плоск: WebGLBuffer;
  буф: Float32Array<ArrayBuffer>;
  дл: number;
  /** Height at which flat shapes without one of their own are drawn. */
  у: number;
  текстуры: Record<string, MapTexture>;
  сетки: Map<ModelHandle, MapMesh>;
  /** The camera of the scene drawn last, whoever drew it. */
  кам: SceneCamera | null;
  /** The map window in layout pixels at the last map frame. */
  ширина: number;
  высота: number;
  высоты: Map<StarId, KeptHeight>;
  /** Monotonic milliseconds: when the loss was first seen, and when the context was last asked back; 0 for never. */
  потерянС: number;
  проситьВ: number;
  буферШара: SphereTarget | null;
  холстШара: HTMLCanvasElement | null;
  /** What the last frame drew, for its later layers and the labels. */
  значки: FleetStack[];
  грузы: FreighterMark[];
  системы: Set<StarId>;
  /** A fleet on its way is in view. */
  isFleetFlying: boolean;
}

export const JOURNAL_SOURCE = 'карта3D';

const BATCH_START = 65_536;
const MADE_WITH_CONTEXT = null as never;

export const _к3: MapGpuState = {
  холст: null,
  gl: null,
  годна: null,
  рыскание: 0,
  наклон: 0.8,
  поле: (40 * Math.PI) / 180,
  пр: MADE_WITH_CONTEXT,
  сфера: MADE_WITH_CONTEXT,
  квадрат: MADE_WITH_CONTEXT,
  белая: MADE_WITH_CONTEXT,
  noise: MADE_WITH_CONTEXT,
  плоск: MADE_WITH_CONTEXT,
  буф: new Float32Array(BATCH_START),
  дл: 0,
  у: 0,
  текстуры: {},
  сетки: new Map(),
  кам: null,
  ширина: 0,
  высота: 0,
  высоты: new Map(),
  потерянС: 0,
  проситьВ: 0,
  буферШара: null,
  холстШара: null,
  значки: [],
  грузы: [],
  системы: new Set(),
  isFleetFlying: false,
};

/** False only once it is known that there is no GPU drawing. */
export function карта3Dвключена(): boolean {
  return _к3.годна !== false;
}
