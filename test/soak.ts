/** Plays many whole parties and watches the truths that must hold each year: `npm run soak [years] [seeds]`. */
import { SIZE_ORDER, VICTORY_MODES } from '../src/rules';
import { playParty } from './headless';
import { brokenTruths, changesWhenStored } from './truths';

const [years = 800, seeds = 3] = process.argv.slice(2).map(Number);
const STORED_EVERY = 20;
/**
 * Set before the loops below, which call soak while the module is still being run.
 */
let faults = 0;

for (const size of SIZE_ORDER) {
  for (const { id: victory } of VICTORY_MODES) {
    for (let seed = 1; seed <= seeds; seed++) soak(size, victory, seed);
  }
}
process.exitCode = faults ? 1 : 0;

function soak(size: string, victory: string, seed: number): void {
  const name = `${size} ${victory} ${seed}`;
  try {
    // Seeds 1, 2 and 3 give 4, 7 and 3 opponents; as 3 and 7 share no factor, seven seeds in a row
    // cover 1 to 7.
    const options = { size, victory, seed, opponents: 1 + ((seed * 3) % 7), years };
    const party = playParty({
      ...options,
      afterYear: (open) => {
        const broken = brokenTruths(open);
        if (open.turn % STORED_EVERY === 0 && changesWhenStored(open)) broken.push('storing it changes it');
        if (broken.length) throw new Error(`turn ${open.turn}: ${broken.slice(0, 5).join('; ')}`);
      },
    });
    const end = party.over ? `${party.winReason}, seat ${party.winnerId}` : 'goes on';
    console.log(`${name}: turn ${party.turn}, ${end}`);
  } catch (error) {
    // A broken truth ends this party but not the run; the count turns into exit code 1 after the
    // last party.
    faults++;
    console.error(`${name}:`, error);
  }
}
