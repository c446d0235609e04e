/**
 * Two hundred rooms of four players on this machine, with hostile clients among them: `npm run soak-rooms`. Takes
 * some minutes, and means something only when the machine does nothing else.
 */
import { timeRooms } from './bench-rooms';
import { judge } from './judge';

/** Percent of a year, and milliseconds. */
const MOST_LATE = 1;
const MOST_WAITED = 100;
const MOST_WAITED_FOR_FILE = 2000;
/** Four at once, the two that follow, and one for a year. */
const MOST_STATES = 7;

const { lateness, orderTimes, fileTimes, states, memory } = await timeRooms(true);
judge('years within 1 % of their time', lateness, MOST_LATE);
judge('orders answered within 100 ms', orderTimes, MOST_WAITED);
judge('files served within 2 s', fileTimes, MOST_WAITED_FOR_FILE);
judge('seconds in which the friends of a hostile player hear seven states at most', states, MOST_STATES);
console.log(
  `memory of the server: ${memory.map((each) => `${each.toFixed(0)} MB`).join(', a minute later ')}`,
);
