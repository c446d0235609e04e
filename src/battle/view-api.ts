/**
 * The contract between the battle and its 3D view. The battle runs in a layer of invisible page elements; the view
 * reads it through `BattleViewApi` in every frame and draws all that the player sees of the field.
 *
 * One field pixel is one pixel of the field as it stood at the opening. A field that has grown since (a corner
 * window that was expanded) is drawn larger as a whole: `fit()` tells by how much, and the numbers of `вид()` stay
 * in the pixels of the opening.
 */
import type { ModelHandle } from '../render3d';
import type { BattleReport } from '../rules/fleet';
import type { BattleUnit, Point } from './records';

/** A field point p is shown at (x, y) + зум·p; пси turns about the vertical, тета tilts from it, in radians. */
export interface BattleCamera {
  зум: number;
  x: number;
  y: number;
  пси: number;
  тета: number;
}

/** What a beam may leave from: a ship or one of the colony's own satellites. */
export interface ShotSource {
  /** No ship of the report. */
  readonly snap?: undefined;
  readonly cx: number;
  readonly cy: number;
  readonly size: number;
  readonly active: boolean;
}

/** The class of an effect node: what the 3D view draws for it. */
export type EffectClass =
  | 'battle-explosion'
  | 'battle-flash'
  | 'battle-hit-flash'
  | 'battle-rico'
  | 'battle-muzzle'
  | 'battle-debris'
  | 'battle-trail'
  | 'battle-smoke'
  | 'warp-streak'
  | 'warp-flash'
  | 'landing-flash'
  | 'landing-ring'
  | 'colony-light'
  | 'prize-ring'
  | 'sea-mine'
  | 'planet-dome'
  | 'battle-shot-wrap';

/** An effect node in numbers. */
export interface Effect {
  readonly node: HTMLElement;
  readonly kind: EffectClass;
  /** The middle and the radius of its disc. */
  x: number;
  y: number;
  r: number;
  /** Above the field's plane; nothing for that of the ship which the effect befalls. */
  h: number | null;
  /** A class besides its kind's. */
  also: '' | 'final' | 'from-left' | 'from-right' | 'искра-залпа';
  /** Hexadecimal; empty for the kind's own. */
  colour: string;
  /** How far an ember flies. */
  dx: number;
  dy: number;
  /** What a projectile's node carries. */
  shot: ShotInFlight | null;
}

export interface ShotInFlight {
  readonly projectile: HTMLElement;
  readonly aim: Readonly<Point>;
  readonly isMiss: boolean;
  /** Milliseconds; 0 where only the weapon's style tells. */
  readonly flight: number;
}

export interface LiveBeam {
  readonly src: BattleUnit | ShotSource;
  readonly tgt: BattleUnit;
  readonly colour: string;
  readonly луч: HTMLElement;
  readonly wrap: HTMLElement;
}

export interface PlanetDisc {
  readonly cx: number;
  readonly cy: number;
  readonly r: number;
  readonly colors: readonly string[];
}

/** A ship of the closing scenes: no one shoots at it, it has no bars, and its going leaves no wreck. */
export interface SceneShip {
  readonly модель: ModelHandle;
  /** A captured one drifts with cold engines. */
  readonly isFlying: boolean;
  cx: number;
  cy: number;
  /** Above the field's plane. */
  h: number;
  курс: number;
  size: number;
}

/** The ship that the player looks at, turned and tilted by hand, in radians. */
export interface ShipFocus {
  readonly unit: BattleUnit;
  readonly дПоворот: number;
  readonly наклон: number;
}

/** The field's present size in pixels of the opening, and how many of today's pixels one of them takes. */
export interface FieldFit {
  readonly scale: number;
  readonly width: number;
  readonly height: number;
}

export interface BattleViewApi {
  readonly field: HTMLElement;
  /** The layer of effect nodes. */
  readonly мир: HTMLElement;
  readonly фон: HTMLElement;
  readonly FW: number;
  readonly FH: number;
  readonly report: BattleReport;
  readonly вУглу: boolean;
  /**
   * In a small field everything is drawn at this share of its size: ships, heights and effects. Their places and
   * the distances between them stay.
   */
  readonly drawnShare: number;
  /** The living ships, the left side first: one list, which each call fills anew. */
  юниты(): BattleUnit[];
  /** What a node of the layer stands for, if the view has a double for it. */
  effectOf(node: Node): Effect | undefined;
  /** Defence satellites that no ship of the report stands for. */
  спутники(): readonly ShotSource[];
  лучи(): ReadonlyMap<string, LiveBeam>;
  вид(): BattleCamera;
  задатьВид(view: BattleCamera): void;
  fit(): FieldFit;
  планета(): PlanetDisc | null;
  светило(): Point;
  sceneShips(): readonly SceneShip[];
  focus(): ShipFocus | null;
  /** What the closing scene shows besides the ships. */
  landing(): LandingPlace | null;
  /** The field's upper share that the summary leaves free. */
  freeShare(): number;
}

/** On the ground of the main world, below the field's plane. */
export interface LandingPlace {
  readonly x: number;
  readonly h: number;
  readonly y: number;
  /** Of the world. */
  readonly r: number;
}

export interface BattleView {
  /** Answers whether there is GPU drawing for it. */
  бой3Dначать(api: BattleViewApi): boolean;
  бой3DвПолныйЭкран(): boolean;
  бой3Dзакончить(): void;
  /** Where a ship that lands is seen best; nothing without a world. */
  landingPlace(): LandingPlace | null;
  /** Where the last frame showed a field point, in pixels of the field element; nothing behind the eye. */
  pointOnScreen(x: number, height: number, y: number): Point | null;
}

/** The 3D view fills it when the client starts; without it a battle goes straight to its summary. */
export const battleView: Partial<BattleView> = {};
