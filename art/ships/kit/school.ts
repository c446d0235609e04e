import { type NozzlePaint, nozzle, turret, windows, wingMarks } from './details';
import type { Plating } from './plating';
import { blade, hull, type Paint, type Profile, type Ribs, type Solid, type Table, table } from './solid';
import { between, type V3 } from './vector';
import type { Part } from './yard';

/**
 * A school of design: what all ships of one people have in common. A fleet's file sets it up once and
 * then speaks of hulls, frames and wings only.
 */
export interface Style {
  readonly armour: Paint;
  /** What shows between and below the armour. */
  readonly frame: Paint;
  readonly gun: Paint;
  readonly light: Paint;
  readonly engine: NozzlePaint;
  readonly hullProfile: Profile;
  /** The floor of trenches that the profile marks; the frame's paint, full of machinery, unless said. */
  readonly trench?: Paint;
  /** For the smaller hulls beside the main one, where it is simpler. */
  readonly shellProfile?: Profile;
  readonly frameProfile: Profile;
  /** Adjusts how armour is plated. */
  readonly plating?: Partial<Plating>;
  /** A factor on the width of all bevels. */
  readonly softness?: number;
}

/** In all of these `detail` is the length of a plate: the smaller, the larger the ship seems. */
export function school(style: Style) {
  const softness = style.softness ?? 1;

  const plates = (detail: number): Plating => ({
    size: detail,
    seam: detail * 0.045 + 0.006,
    grain: 1.9,
    raised: 0.24,
    height: detail * 0.06,
    machinery: 0.07,
    machineryPaint: style.frame,
    fine: 0.55,
    lit: 0.2,
    light: style.light,
    vents: 0.06,
    ...style.plating,
  });
  const works = (detail: number): Plating => ({
    size: detail * 0.7,
    seam: detail * 0.05,
    raised: 0.2,
    height: detail * 0.12,
    machinery: 0.5,
    machineryPaint: style.frame,
  });

  const trench: Paint = style.trench ?? {
    ...style.frame,
    plating: { size: 0.8, machinery: 4, lit: 2.5 },
  };

  /** Turrets stand out from the deck below them. */
  const house: Paint = { colour: between(style.armour.colour, style.gun.colour, 0.55) };

  /** Any solid, plated like armour. */
  const clad = (detail: number, solid: Solid, changes?: Partial<Plating>): Part => ({
    solid,
    bevel: (0.02 + detail * 0.025) * softness,
    plating: { ...plates(detail), ...changes },
  });
  /** Any solid without plates. */
  const plain = (solid: Solid, bevel = 0): Part => ({ solid, bevel });
  /** Any solid full of machinery. */
  const worked = (detail: number, solid: Solid): Part => ({ solid, bevel: 0.02, plating: works(detail) });

  const wing = (detail: number, chords: Table, paint = style.armour): Part =>
    clad(detail, blade(chords, paint), {
      size: detail * 1.7,
      grain: 2.4,
      machinery: 0,
      raised: 0,
      lit: 0,
      fine: 0.3,
    });

  return {
    clad,
    plain,
    worked,
    wing,
    /** A wing of one colour with flaps and a painted band. */
    markedWing: (detail: number, chords: Table, band: Paint, { colour } = style.armour): Part[] => [
      wing(detail, chords, { ...style.armour, colour, accents: [] }),
      plain(wingMarks(chords, style.frame, band)),
    ],
    armour: (detail: number, ribs: Ribs, at?: V3, paint = style.armour): Part =>
      clad(detail, hull(style.hullProfile, ribs, paint, at, trench)),
    shell: (detail: number, ribs: Ribs, at?: V3, paint = style.armour): Part =>
      clad(detail, hull(style.shellProfile ?? style.hullProfile, ribs, paint, at)),
    frame: (detail: number, ribs: Ribs, at?: V3): Part =>
      worked(detail, hull(style.frameProfile, ribs, style.frame, at)),
    engines: (radius: number, places: Table, sides = 10): Part =>
      plain(points(places).flatMap((at) => nozzle(at, radius, radius * 1.4, style.engine, sides))),
    guns: (size: number, places: Table, barrels = 2): Part =>
      plain(points(places).flatMap((at) => turret(at, size, barrels, house, style.gun))),
    lights: (from: V3, to: V3, normal: V3, count: number, size: number, paint = style.light): Part =>
      plain(windows(from, to, normal, count, size, paint)),
  };
}

/** Rows of `x y z`. */
function points(places: Table): V3[] {
  return table(places, 3).map(([x, y, z]): V3 => [x!, y!, z!]);
}
