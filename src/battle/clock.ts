/**
 * The clock of one battle. All that belongs to the fight is an entry in its queue, so a pause stops everything at
 * once and a slower clock slows everything that hangs on it.
 */

export interface BattleClock {
  /** Battle time in milliseconds since the opening. */
  clock: number;
  speed: number;
  наПаузе: boolean;
  /** A finished clock never runs anything again. */
  finished: boolean;
  lastNow: number;
  events: { readonly t: number; readonly fn: () => void }[];
}

/** A long gap between frames holds the battle up instead of making it leap. */
const LONGEST_FRAME = 100;
const FIRST_FRAME = 16;

export function newClock(): BattleClock {
  return { clock: 0, speed: 1, наПаузе: false, finished: false, lastNow: 0, events: [] };
}

export function later(clock: BattleClock, ms: number, fn: () => void): void {
  clock.events.push({ t: clock.clock + ms, fn });
}

/** Answers the battle time of the frame, also while the clock stands. */
export function passFrame(clock: BattleClock, now: number): number {
  const frame = clock.lastNow ? Math.min(LONGEST_FRAME, now - clock.lastNow) : FIRST_FRAME;
  clock.lastNow = now;
  const step = frame * clock.speed;
  if (!clock.наПаузе) clock.clock += step;
  return step;
}

/**
 * Runs what has fallen due by its time; of two entries for the same moment the one made later comes first. What
 * they add waits for the next frame, and one that ends the battle stops the rest.
 */
export function runDue(clock: BattleClock): void {
  const { events } = clock;
  const due: BattleClock['events'] = [];
  let waiting = 0;
  for (const event of events) {
    if (event.t <= clock.clock) due.push(event);
    else events[waiting++] = event;
  }
  if (!due.length) return;
  events.length = waiting;
  for (const { fn } of due.reverse().sort((a, b) => a.t - b.t)) {
    if (clock.finished) return;
    fn();
  }
}

export function stopForGood(clock: BattleClock): void {
  clock.finished = true;
  clock.events = [];
}
