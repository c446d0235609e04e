/**
 * Two hundred rooms of four players on this machine, with eleven hostile clients among them: `npm run soak-rooms`. Takes
 * some minutes, and means something only when the machine does nothing else.
 */
import { timeRooms } from './bench-rooms';

/** Percent of a year, and milliseconds. */
const MOST_LATE = 1;
const MOST_WAITED = 100;
const MOST_WAITED_FOR_FILE = 2000;
const SHARE = 0.99;

const { lateness, orderTimes, fileTimes, memory } = await timeRooms(true);
judge('years within 1 % of their time', lateness, MOST_LATE);
judge('orders answered within 100 ms', orderTimes, MOST_WAITED);
judge('files served within 2 s', fileTimes, MOST_WAITED_FOR_FILE);
console.log(
  `memory of the server: ${memory.map((each) => `${each.toFixed(0)} MB`).join(', a minute later ')}`,
);

function judge(name: string, values: readonly number[], most: number): void {
  const sorted = [...values].sort((a, b) => a - b);
  const good = sorted.filter((value) => value <= most).length / sorted.length;
  const at = (share: number) => sorted[Math.floor((sorted.length - 1) * share)]?.toFixed(1);
  console.log(
    `${name}: ${(100 * good).toFixed(2)} % of ${sorted.length} (median ${at(0.5)}, 99 % ${at(0.99)}, most ${at(1)})`,
  );
  if (!(good >= SHARE)) process.exitCode = 1;
}
