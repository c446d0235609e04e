/** What a tap can hit. Every drawn frame writes both lists anew, the stars into the same records: keep none. */
import type { FleetViewRequest } from '../client/rooms/viewer-room';
import type { Star } from '../rules/state';

export interface StarHitRecord {
  readonly star: Star;
  /** The star's place on the galaxy plane. */
  readonly x: number;
  readonly y: number;
  /** How far from there a tap still hits, in units of the galaxy. */
  readonly r: number;
}

/** One stack of ships as it is drawn; a tap hands it on as the fleet to look at. */
export interface FleetHitRecord extends FleetViewRequest {
  readonly x: number;
  readonly y: number;
  /** The height over the galaxy plane. */
  readonly h: number;
  readonly радиус: number;
}

export let starPositionsScreen: StarHitRecord[] = [];

/** In the order of drawing. */
export const ФЛОТЫ_НА_КАРТЕ: FleetHitRecord[] = [];

export function setStarPositionsScreen(stars: StarHitRecord[]): void {
  starPositionsScreen = stars;
}
