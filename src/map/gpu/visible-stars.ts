/** The stars in view of this frame, with where they stand on the screen. The records are kept from frame to frame. */
import { G, type Point, type Star, starDrawRadius } from '../../rules/state';
import { keptAt } from './kept-records';
import type { SceneCamera } from './map-records';
import { projectInto, type ScreenPoint } from './scene-camera';
import { _к3Высота } from './star-heights';

export interface VisibleStar {
  star: Star;
  э: ScreenPoint;
  /** Over the galaxy plane. */
  h: number;
}

/** In pixels beyond the edges: glows and rings still reach into the view from there. */
const MARGIN = 140;
const COLONY_ROOM = 2;

const records: VisibleStar[] = [];
const inView: VisibleStar[] = [];
const around: VisibleStar[] = [];

export function starsInView({ W, H }: SceneCamera): VisibleStar[] {
  let count = 0;
  for (const star of G.galaxy.stars) {
    let record = records[count];
    if (!record) {
      record = { star, э: { x: 0, y: 0, w: 0 }, h: 0 };
      records.push(record);
    }
    record.star = star;
    record.h = _к3Высота(star);
    const { э } = record;
    if (!projectInto(э, star.x, record.h, star.y)) continue;
    if (э.x < -MARGIN || э.x > W + MARGIN || э.y < -MARGIN || э.y > H + MARGIN) continue;
    inView[count++] = record;
  }
  inView.length = count;
  return inView;
}

/** Within so far of a point of the galaxy, in sight or not. */
export function starsAround({ x, y }: Point, reach: number): readonly VisibleStar[] {
  let count = 0;
  for (const star of G.galaxy.stars) {
    const dx = star.x - x;
    const dy = star.y - y;
    if (dx * dx + dy * dy > reach * reach) continue;
    const record = keptAt(around, count++);
    record.star = star;
    record.h = _к3Высота(star);
  }
  around.length = count;
  return around;
}

/** The radius of a star's ball; a colony gives it some room. */
export function ballRadius(star: Star): number {
  return starDrawRadius(star.visual) + (star.colony ? COLONY_ROOM : 0);
}
