/**
 * Where in the galaxy a battle is shown: over the main world of its star. Field numbers are carried there by one scale
 * and one offset, which the camera takes in, so that everything else is drawn in field pixels.
 */
import { planetRadius, planetX, planetZ, type ShownDefence } from '../../map/gpu/planet-systems';
import { _к3Высота } from '../../map/gpu/star-heights';
import type { Vector } from '../../map/gpu/vectors';
import { getStar, type Star } from '../../rules/state';
import type { BattleViewApi } from '../view-api';

export interface BattlePlace {
  readonly звезда: Star;
  readonly defence: ShownDefence;
}

/** The main world as a ball in field pixels. */
export interface FieldWorld {
  readonly x: number;
  /** Of its middle, below the field's plane. */
  readonly h: number;
  readonly y: number;
  readonly r: number;
}

/** In units of the galaxy map; it changes while the world goes round its star. */
export interface FramePlace {
  зв: Star;
  hЗв: number;
  /** The main world. */
  rП: number;
  readonly цПл: Vector;
  /** Map units for a field pixel. */
  К: number;
  /** Under the middle of the field. */
  readonly центр: Vector;
}

/** Of the field's width. */
const WORLD_RADIUS = 0.22;
/** In radii over the world's middle. */
const FIELD_OVER_WORLD = 1.75;
/** In its own radii, where the battle has no place in the galaxy. */
export const LONE_WORLD_DEPTH = 1.04;
/** A star without worlds: the field floats beside it. */
const EMPTY_ORBIT = 40;
const EMPTY_RADIUS = 6;

const place: FramePlace = {
  зв: null as never,
  hЗв: 0,
  rП: 0,
  цПл: [0, 0, 0],
  К: 1,
  центр: [0, 0, 0],
};

/** Nothing for a battle between the stars. */
export function _б3МестоБоя({ report }: Pick<BattleViewApi, 'report'>): BattlePlace | null {
  if (report.scene?.естьМир === false) return null;
  const звезда = getStar(report.starId);
  if (!звезда?.visual) return null;
  const ships = [...report.attackerShips, ...report.defenderShips];
  const satellites = !report.defHasSatDefense && !ships.some(({ sat }) => sat);
  return { звезда, defence: { satellites, shield: !report.shieldMax } };
}

/** Nothing where no world lies below the field. */
export function worldInField(
  where: BattlePlace | null,
  { FW, FH, планета }: Pick<BattleViewApi, 'FW' | 'FH' | 'планета'>,
): FieldWorld | null {
  if (where) {
    if (!where.звезда.visual.planets.length) return null;
    const r = WORLD_RADIUS * FW;
    return { x: FW / 2, h: -FIELD_OVER_WORLD * r, y: FH / 2, r };
  }
  const disc = планета();
  return disc && { x: disc.cx, h: -LONE_WORLD_DEPTH * disc.r, y: disc.cy, r: disc.r };
}

export function _б3МирБоя(where: BattlePlace | null, fieldWidth: number): FramePlace | null {
  if (!where) return null;
  // A new state of a network party replaces every record.
  const star = getStar(where.звезда.id) ?? where.звезда;
  const world = star.visual.planets[0];
  place.зв = star;
  place.hЗв = _к3Высота(star);
  place.rП = world ? planetRadius(world) : EMPTY_RADIUS;
  place.К = place.rП / Math.max(1, WORLD_RADIUS * fieldWidth);
  const { цПл, центр, hЗв, rП } = place;
  центр[0] = цПл[0] = world ? planetX(star, world) : star.x + EMPTY_ORBIT;
  центр[2] = цПл[2] = world ? planetZ(star, world) : star.y;
  цПл[1] = hЗв;
  центр[1] = hЗв + FIELD_OVER_WORLD * rП;
  return place;
}
