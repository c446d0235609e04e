/** Times of whole tick battles between fleets of mixed weapons, for the benchmarks. */
import { type CombatDesign, SpatialCombat } from '../src/rules';

const BATTLES = 20;
/** One of each way to fight: beams, plasma, missiles, flak and all that the races add. */
const WEAPONS = [4, 7, 9, 100, 102, 104, 106, 108, 110, 112, 114];

export interface TimedBattles {
  name: string;
  /** Milliseconds of each battle. */
  times: number[];
}

export function timeBattles(): TimedBattles[] {
  return [
    { name: 'battle of 60 ships, ms', times: battles(fleets(60, 600)) },
    { name: 'battle of 60 ships with its tape, ms', times: battles(fleets(60, 600), true) },
    { name: 'battle of 512 fighters, ms', times: battles(fleets(512, 300)) },
  ];
}

function battles(fighters: readonly CombatDesign[], log = false): number[] {
  return Array.from({ length: BATTLES }, (_, seed) => {
    const start = performance.now();
    SpatialCombat.simulate(fighters, { seed, log });
    return performance.now() - start;
  });
}

function fleets(count: number, size: number): CombatDesign[] {
  return Array.from({ length: count }, (_, i) =>
    SpatialCombat.fit({
      id: i,
      side: i < count / 2 ? 0 : 1,
      size,
      weapon: WEAPONS[i % WEAPONS.length],
      engineId: 3,
      armorId: 3,
      plates: 4,
      countLimit: 32,
    }),
  );
}
