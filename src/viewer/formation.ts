/** How a fleet stands in its view: a wedge behind the strongest ship, or rows when it is large. */
import { COLONIZER_HULL } from '../render3d';
import { HULLS } from '../rules/content';
import type { Ship } from '../rules/fleet';
import { clamp } from '../rules/state';

/** In pixels at zoom 1 from the middle of the formation, the bow toward smaller y. */
export interface FleetFormationPlace {
  readonly x: number;
  readonly y: number;
  readonly размер: number;
}

export interface FormedShip {
  /** Its index in the fleet. */
  readonly номер: number;
  readonly ship: Ship;
  readonly place: FleetFormationPlace;
}

const STEP = 190;
const LARGEST_WEDGE = 12;
const WEDGE_DEPTH = 0.82 * STEP;
const ROW_DEPTH = 0.85 * STEP;
const NARROW = 620;
const USUAL_CAPACITY = 300;
const SMALLEST_START = 0.22;
const LARGEST_START = 1.35;

export function вРяду(width: number): number {
  return width < NARROW ? 5 : 10;
}

/** In the order in which they are drawn. */
export function formFleet(ships: readonly Ship[], perRow: number): FormedShip[] {
  const strongestFirst = ships
    .map((ship, номер) => ({ ship, номер }))
    .sort((a, b) => (b.ship.stats?.hp ?? 0) - (a.ship.stats?.hp ?? 0));
  const places = строй(
    strongestFirst.map(({ ship }) => ship),
    perRow,
  );
  return strongestFirst.map((formed, i) => ({ ...formed, place: places[i] }));
}

export function строй(ships: readonly Ship[], perRow: number): FleetFormationPlace[] {
  const count = ships.length;
  const rows = rowsOf(count, perRow);
  return ships.map((ship, i) => {
    const размер = размерПоКорпусу(ship);
    if (count > LARGEST_WEDGE) {
      const row = Math.floor(i / perRow);
      const inRow = Math.min(perRow, count - row * perRow);
      return { x: ((i % perRow) - (inRow - 1) / 2) * STEP, y: (row - (rows - 1) / 2) * ROW_DEPTH, размер };
    }
    const row = Math.floor((Math.sqrt(8 * i + 1) - 1) / 2);
    const place = i - (row * (row + 1)) / 2;
    return { x: (place - row / 2) * STEP, y: (row - (rows - 1) / 2) * WEDGE_DEPTH, размер };
  });
}

/** In pixels at zoom 1, by how much the hull holds. */
export function размерПоКорпусу({ colonizer, blueprintSnapshot }: Ship): number {
  const id = colonizer ? COLONIZER_HULL : blueprintSnapshot?.hullId;
  const capacity = HULLS.find((hull) => hull.id === id)?.size ?? USUAL_CAPACITY;
  return Math.round(72 * (capacity / 50) ** 0.33);
}

/** The zoom at which the whole formation fits. */
export function подобратьЗум(count: number, width: number, height: number): number {
  const perRow = вРяду(width);
  const rows = rowsOf(count, perRow);
  const isWedge = count <= LARGEST_WEDGE;
  const wide = (isWedge ? rows : Math.min(count, perRow)) * STEP + 120;
  const deep = rows * (isWedge ? WEDGE_DEPTH : ROW_DEPTH) + 160;
  return clamp(Math.min(width / wide, height / deep), SMALLEST_START, LARGEST_START);
}

function rowsOf(count: number, perRow: number): number {
  return count > LARGEST_WEDGE ? Math.ceil(count / perRow) : Math.ceil((Math.sqrt(8 * count + 1) - 1) / 2);
}
