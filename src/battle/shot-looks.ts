/** How a battle names, draws and sounds the shots of each kind of weapon. */
import type { WeaponLook } from '../rules/content';

/**
 * Maps each kind of weapon to one row of looks and sound, which `shotLook` hands out. Kinds share
 * two sound tracks and are told apart by rate and loudness, so a new kind needs only a row, not a
 * new track. The table is checked against `WeaponLook`, so a kind without a row does not compile.
 */
interface ShotStyle {
  /** Key of what the battle calls such weapons. */
  readonly name: string;
  readonly colour: string;
  /** A lower rate sounds heavier. */
  readonly track: 'laser' | 'missile';
  /**
   * Spore at 1.5 and acid at 0.75 use the same track, the one twice as fast as the other.
   */
  readonly rate: number;
  readonly loudness: number;
  /**
   * Left out where it does not apply, so a missing value means no.
   */
  readonly isBeam?: boolean;
  readonly leavesTrail?: boolean;
}

// biome-ignore format: tables are read by column
const SHOT_LOOKS = {
  laser: { name: 'battle.lasers', colour: '#8fe9ff', track: 'laser', rate: 1, loudness: 0.45 },
  missile: { name: 'battle.missiles', colour: '#ff9a4d', track: 'missile', rate: 1, loudness: 0.45, leavesTrail: true },
  plasma: { name: 'battle.plasma', colour: '#c792ff', track: 'laser', rate: 0.85, loudness: 0.5 },
  beam: { name: 'battle.beams', colour: '#6ff0c8', track: 'laser', rate: 0.7, loudness: 0.4, isBeam: true },
  ultimate: { name: 'battle.destroyer', colour: '#ff5f6b', track: 'laser', rate: 0.6, loudness: 0.75 },
  adapt: { name: 'battle.adapt', colour: '#4fd0ff', track: 'laser', rate: 1.05, loudness: 0.5 },
  shard: { name: 'battle.shard', colour: '#ffc94d', track: 'missile', rate: 0.8, loudness: 0.55, leavesTrail: true },
  lance: { name: 'battle.lance', colour: '#ff5f6b', track: 'laser', rate: 0.62, loudness: 0.65 },
  wind: { name: 'battle.wind', colour: '#c792ff', track: 'laser', rate: 1.45, loudness: 0.35 },
  spore: { name: 'battle.spore', colour: '#6fe08a', track: 'missile', rate: 1.5, loudness: 0.3 },
  flak: { name: 'battle.flak', colour: '#ff9a4d', track: 'missile', rate: 1.3, loudness: 0.4, leavesTrail: true },
  calc: { name: 'battle.calc', colour: '#4dffb3', track: 'laser', rate: 1.25, loudness: 0.35, isBeam: true },
  acid: { name: 'battle.acid', colour: '#b8e04a', track: 'missile', rate: 0.75, loudness: 0.45, leavesTrail: true },
} satisfies Record<WeaponLook, ShotStyle>;

export function shotLook(wtype: WeaponLook): ShotStyle {
  // The types promise a row for every kind, but a value that arrives at run time may be unknown or
  // absent; it then looks and sounds like a laser. The row is the shared one, not a copy.
  return SHOT_LOOKS[wtype] ?? SHOT_LOOKS.laser;
}
