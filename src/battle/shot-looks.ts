/** What each kind of weapon looks and sounds like in a battle. */

interface ShotLook {
  readonly colour: string;
  /** A lower rate sounds heavier. */
  readonly track: 'laser' | 'missile';
  readonly rate: number;
  readonly loudness: number;
  readonly isBeam?: boolean;
  readonly leavesTrail?: boolean;
}

/** By the look of the weapon. */
const SHOT_LOOKS: Readonly<Record<string, ShotLook>> = {
  laser: { colour: '#8fe9ff', track: 'laser', rate: 1, loudness: 0.45 },
  missile: { colour: '#ff9a4d', track: 'missile', rate: 1, loudness: 0.45, leavesTrail: true },
  plasma: { colour: '#c792ff', track: 'laser', rate: 0.85, loudness: 0.5 },
  beam: { colour: '#6ff0c8', track: 'laser', rate: 0.7, loudness: 0.4, isBeam: true },
  ultimate: { colour: '#ff5f6b', track: 'laser', rate: 0.6, loudness: 0.75 },
  adapt: { colour: '#4fd0ff', track: 'laser', rate: 1.05, loudness: 0.5 },
  shard: { colour: '#ffc94d', track: 'missile', rate: 0.8, loudness: 0.55, leavesTrail: true },
  lance: { colour: '#ff5f6b', track: 'laser', rate: 0.62, loudness: 0.65 },
  wind: { colour: '#c792ff', track: 'laser', rate: 1.45, loudness: 0.35 },
  spore: { colour: '#6fe08a', track: 'missile', rate: 1.5, loudness: 0.3 },
  flak: { colour: '#ff9a4d', track: 'missile', rate: 1.3, loudness: 0.4, leavesTrail: true },
  calc: { colour: '#4dffb3', track: 'laser', rate: 1.25, loudness: 0.35, isBeam: true },
  acid: { colour: '#b8e04a', track: 'missile', rate: 0.75, loudness: 0.45, leavesTrail: true },
};

export function shotLook(wtype: string): ShotLook {
  return SHOT_LOOKS[wtype] ?? SHOT_LOOKS.laser;
}
