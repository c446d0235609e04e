/** Times and sizes of headless parties from fixed seeds, as percentiles: `npm run bench`. */
import { loadGame, migrateParty, newGame, partyText, SIZE_ORDER } from '../src/rules';
import { measureBattleFrames } from './bench-battle-frames';
import { timeBattles } from './bench-battles';
import { measureMapFrames } from './bench-map';
import { measureRest } from './bench-rest';
import { timeRooms } from './bench-rooms';
import { playParty } from './headless';

const PARTIES_PER_SIZE = 40;
const LATE_YEARS = [100, 300, 600];
/** Years around each late one that are measured. */
const WINDOW = 25;

printRow('', ['median', '90 %', '99 %', 'most']);

for (const size of SIZE_ORDER) {
  const times = Array.from({ length: PARTIES_PER_SIZE }, (_, seed) =>
    timeOf(() => newGame({ size, opponents: 6, seed: seed + 1 })),
  );
  report(`new ${size} party, ms`, times);
}

const yearTimes = LATE_YEARS.map((): number[] => []);
const textLengths = LATE_YEARS.map((): number[] => []);
const loadTimes: number[] = [];
for (const seed of [1, 2, 3]) {
  playParty({
    size: 'huge',
    opponents: 7,
    seed,
    years: LATE_YEARS[LATE_YEARS.length - 1] + WINDOW,
    playOn: true,
    afterYear: (party, took) => {
      LATE_YEARS.forEach((year, i) => {
        if (Math.abs(party.turn - year) < WINDOW) yearTimes[i].push(took);
        if (party.turn === year) textLengths[i].push(partyText(party).length);
      });
    },
  });
  const text = JSON.stringify(loadGame());
  for (let i = 0; i < 10; i++) loadTimes.push(timeOf(() => migrateParty(JSON.parse(text))));
}
LATE_YEARS.forEach((year, i) => {
  report(`year about turn ${year}, ms`, yearTimes[i]);
});
LATE_YEARS.forEach((year, i) => {
  report(
    `saved text at turn ${year}, thousand characters`,
    textLengths[i].map((length) => length / 1000),
  );
});
report('load a late party, ms', loadTimes);
for (const { name, times } of timeBattles()) report(name, times);
const mapFrames = await measureMapFrames();
report('script of a map frame at turn 300, ms', mapFrames.times);
report('garbage of a map frame, KB', [mapFrames.garbage]);
const battleFrames = await measureBattleFrames();
report('script of a battle frame, 18 ships a side, ms', battleFrames.times);
report('garbage of a battle frame, KB', [battleFrames.garbage]);
const rest = await measureRest();
report('memory of the page on a phone, MB', [rest.page]);
report('memory of its graphics on a phone, MB', [rest.graphics]);
for (const [where, { vertices, frames, script }] of Object.entries(rest.work)) {
  report(`${where}: thousand vertices a second`, [vertices / 1000]);
  report(`${where}: frames a second`, [frames]);
  report(`${where}: script a second, ms`, [script]);
}
const { lateness, orderTimes, traffic } = await timeRooms();
report('network year off its length, %', lateness);
report('answer to a network order, ms', orderTimes);
report('traffic of a network player, KB/s', traffic);

function timeOf(work: () => unknown): number {
  const start = performance.now();
  work();
  return performance.now() - start;
}

function report(name: string, values: readonly number[]): void {
  const sorted = [...values].sort((a, b) => a - b);
  const at = (share: number) => sorted[Math.min(sorted.length - 1, Math.floor(sorted.length * share))] ?? 0;
  printRow(
    name,
    [at(0.5), at(0.9), at(0.99), at(1)].map((value) => value.toFixed(1)),
  );
}

function printRow(name: string, cells: readonly string[]): void {
  console.log(name.padEnd(50) + cells.map((cell) => cell.padStart(9)).join(''));
}
