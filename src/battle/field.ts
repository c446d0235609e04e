/** The field of a battle in numbers: the band in which the formations stand, the world below it, the sun. */
import type { BattleReport, BattleTape, FighterName } from '../rules/fleet';
import type { Point } from './records';
import type { PlanetDisc } from './view-api';

export interface BattleField {
  /** Measured once, at the opening; a field that grows later keeps them. */
  readonly FW: number;
  readonly FH: number;
  readonly АРЕНА: number;
  readonly АРЕНА_ЛЕВО: number;
  readonly АРЕНА_ПРАВО: number;
  readonly planetGeo: PlanetDisc | null;
  readonly sunPos: Point;
  readonly drawnShare: number;
}

const PLANET_COLOURS = ['#a9846a', '#5c4634', '#e0c2a0'];
const NARROWEST_ARENA = 700;
/** Below this width ships drawn in their own size would cover one another. */
const FULL_SIZE_WIDTH = 390;

export function fieldOf(FW: number, FH: number, scene: BattleReport['scene'] | undefined): BattleField {
  const АРЕНА = Math.min(FW, Math.max(NARROWEST_ARENA, 1.4 * FH));
  const АРЕНА_ЛЕВО = (FW - АРЕНА) / 2;
  return {
    FW,
    FH,
    АРЕНА,
    АРЕНА_ЛЕВО,
    АРЕНА_ПРАВО: FW - АРЕНА_ЛЕВО,
    planetGeo: scene?.естьМир === false ? null : planetDisc(FW, FH, scene?.planetColors),
    sunPos: { x: 0.3 * FW + 55, y: 0.05 * FH + 55 },
    drawnShare: Math.min(1, FW / FULL_SIZE_WIDTH),
  };
}

/** It rises over the lower edge by 0.42 of its diameter. */
function planetDisc(FW: number, FH: number, colors?: readonly string[]): PlanetDisc {
  const diameter = 0.78 * Math.min(FW, FH);
  return {
    cx: FW / 2,
    cy: FH - 0.42 * diameter + diameter / 2,
    r: diameter / 2,
    colors: colors?.length ? colors : PLANET_COLOURS,
  };
}

/** The share at which ships of this size stand beside one another instead of in a heap. */
export function shareWithRoom(places: readonly Point[], size: number): number {
  const rooms = places.map((place) => {
    const others = places.filter((other) => other !== place);
    return Math.min(size, ...others.map(({ x, y }) => Math.hypot(x - place.x, y - place.y)));
  });
  const room = rooms.reduce((sum, one) => sum + one, 0) / Math.max(1, rooms.length);
  return Math.max(LEAST_SHARE, Math.min(1, (MAY_OVERLAP * room) / size));
}

/** How the places of a tape lie in the field: fitted to where the battle really took place. */
export interface TapeView {
  /** The tape always has the attacker on the left; when he is shown on the right, it is mirrored. */
  readonly зеркалим: boolean;
  readonly ширина: number;
  readonly x0: number;
  readonly y0: number;
  /** Field pixels for one unit of the tape. */
  readonly к: number;
  readonly дx: number;
  readonly дy: number;
  readonly wings: ReadonlyMap<FighterName, number>;
}

/** Ships are longer than wide, and they fly at different heights. */
const MAY_OVERLAP = 1.6;
const LEAST_SHARE = 0.55;
const LEAST_MARGIN = 120;
const WEDGE = 5;
/** In units of the tape; the outermost ships of a wedge must stay within the margin. */
const WING_STEP = 55;

export function fitTape(
  tape: BattleTape,
  зеркалим: boolean,
  { FW, FH }: Pick<BattleField, 'FW' | 'FH'>,
): TapeView {
  const ширина = tape.поле.ш;
  let [x0, x1, y0, y1] = [Infinity, -Infinity, Infinity, -Infinity];
  for (const { к } of tape.кадры) {
    for (const [, x, y] of к) {
      const shown = зеркалим ? ширина - x : x;
      x0 = Math.min(x0, shown);
      x1 = Math.max(x1, shown);
      y0 = Math.min(y0, y);
      y1 = Math.max(y1, y);
    }
  }
  // A tape without a single place.
  if (x0 > x1) [x0, x1, y0, y1] = [0, ширина, 0, tape.поле.в];
  const marginX = Math.max(LEAST_MARGIN, 0.1 * (x1 - x0));
  const marginY = Math.max(LEAST_MARGIN, 0.18 * (y1 - y0));
  const width = x1 - x0 + 2 * marginX;
  const height = y1 - y0 + 2 * marginY;
  const к = Math.min(FW / width, FH / height);
  return {
    зеркалим,
    ширина,
    x0: x0 - marginX,
    y0: y0 - marginY,
    к,
    дx: (FW - width * к) / 2,
    дy: (FH - height * к) / 2,
    wings: wingsOf(tape),
  };
}

/**
 * The rules stand each fleet in one straight column, where its ships would cover one another. Shown, it flies in
 * wedges: this is how far each ship lies back.
 */
function wingsOf({ кадры: [first], поле }: BattleTape): Map<FighterName, number> {
  const wings = new Map<FighterName, number>();
  const isLeft = ([, x]: readonly [FighterName, number, number]) => x < поле.ш / 2;
  for (const back of [-WING_STEP, WING_STEP]) {
    const column = first.к.filter((ship) => isLeft(ship) === back < 0).sort((a, b) => a[2] - b[2]);
    const length = column.length / Math.ceil(column.length / WEDGE);
    column.forEach(([id], i) => {
      wings.set(id, back * Math.abs((i % length) - (length - 1) / 2));
    });
  }
  return wings;
}

export function лентаВПоле(view: TapeView, x: number, y: number): Point {
  const shown = view.зеркалим ? view.ширина - x : x;
  return { x: view.дx + (shown - view.x0) * view.к, y: view.дy + (y - view.y0) * view.к };
}

export function placeInWedge(view: TapeView, id: FighterName, x: number, y: number): Point {
  return лентаВПоле(view, x + (view.wings.get(id) ?? 0), y);
}

/** Where a ship stands when the tape begins. */
export function лентаСтанция(tape: BattleTape, view: TapeView, id: FighterName): Point | null {
  const place = tape.кадры[0]?.к.find(([ship]) => ship === id);
  return place ? placeInWedge(view, ...place) : null;
}
