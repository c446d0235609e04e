/** The records that the layers of the map's scene pass to each other and leave on its one state. */
import type { FleetViewRequest } from '../../client/rooms/viewer-room';
import type { ModelPassport } from '../../render3d';
import type { Convoy } from '../../rules/economy';
import type { Player } from '../../rules/state';
import type { Vector } from './vectors';

export interface SceneCamera {
  /** The view in layout pixels. */
  W: number;
  H: number;
  /** From the eye to the target. */
  D: number;
  глаз: Vector;
  цель: Vector;
  /** Unit vectors toward the target, to the right of the screen and up it. */
  f: Vector;
  s: Vector;
  u: Vector;
  отн: number;
  /** Of half the vertical field. */
  тангенс: number;
  /** View and projection in one. */
  vp: Float32Array;
  /** Layout pixels for a world unit at the target. */
  масштаб: number;
}

export interface Route {
  x1: number;
  z1: number;
  h1: number;
  x2: number;
  z2: number;
  h2: number;
}

/** One stack as drawn in this frame. */
export interface FleetStack {
  x: number;
  y: number;
  h: number;
  /** Heading on the plane, and bank about the nose. */
  угол: number;
  вираж: number;
  размер: number;
  /** Set by the layer that draws it. */
  isInView: boolean;
  n: number;
  hullId: number;
  colonizer: boolean;
  owner: Player;
  /** The drawn course of a stack in flight. */
  путь: Readonly<Route> | null;
  запись: FleetViewRequest;
}

/** A freighter as drawn in this frame. */
export interface FreighterMark {
  x: number;
  y: number;
  h: number;
  угол: number;
  хозяин: Player;
  /** Loaded: on its way out. */
  груз: boolean;
  resId: Convoy['resId'];
  /** Of its route. */
  цвет: string;
}

export interface MapTexture {
  т: WebGLTexture | null;
  /** Uploaded. */
  готова: boolean;
  /** Failed, and not tried again. */
  беда: boolean;
}

export interface MapMesh {
  /** Uploaded; only such a mesh is handed out. */
  готова: boolean;
  /** Can't be built in this context. */
  беда: boolean;
  п?: ModelPassport;
  /** The middle of the model's box, in model units. */
  центр: Vector;
  б?: Readonly<Record<'aP' | 'aN' | 'aC' | 'aG', WebGLBuffer>>;
  n: number;
}

/** Where the balls are drawn before they are read back; smaller ones take a corner of it. */
export interface SphereTarget {
  readonly N: number;
  readonly fb: WebGLFramebuffer;
  readonly т: WebGLTexture;
  readonly rb: WebGLRenderbuffer;
  readonly пиксели: ArrayBuffer;
}

export interface KeptHeight {
  readonly name: string;
  readonly height: number;
}
