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
  /** In the order in which they fall due. */
  events: ClockEvent[];
  /** Those of this frame, and those that have run and serve again. */
  readonly due: ClockEvent[];
  readonly spare: ClockEvent[];
}

interface ClockEvent {
  t: number;
  run: (subject: never) => void;
  subject: unknown;
}

/** A long gap between frames holds the battle up instead of making it leap. */
const LONGEST_FRAME = 100;
const FIRST_FRAME = 16;

export function newClock(): BattleClock {
  return {
    clock: 0,
    speed: 1,
    наПаузе: false,
    finished: false,
    lastNow: 0,
    events: [],
    due: [],
    spare: [],
  };
}

/** What comes with every shot hands over a subject in place of a new function. */
export function later<Subject>(
  clock: BattleClock,
  ms: number,
  run: (subject: Subject) => void,
  subject?: Subject,
): void {
  const event = clock.spare.pop() ?? { t: 0, run, subject };
  event.t = clock.clock + ms;
  event.run = run;
  event.subject = subject;
  const { events } = clock;
  let place = events.length;
  // Of two entries for the same moment the one made later comes first.
  for (; place > 0 && events[place - 1].t >= event.t; place--) events[place] = events[place - 1];
  events[place] = event;
}

/** Answers the battle time of the frame, also while the clock stands. */
export function passFrame(clock: BattleClock, now: number): number {
  const frame = clock.lastNow ? Math.min(LONGEST_FRAME, now - clock.lastNow) : FIRST_FRAME;
  clock.lastNow = now;
  const step = frame * clock.speed;
  if (!clock.наПаузе) clock.clock += step;
  return step;
}

/** Runs what has fallen due. What that adds waits for the next frame, and one that ends the battle stops the rest. */
export function runDue(clock: BattleClock): void {
  const { events, due, spare } = clock;
  let count = 0;
  while (count < events.length && events[count].t <= clock.clock) {
    due[count] = events[count];
    count++;
  }
  if (!count) return;
  events.copyWithin(0, count);
  events.length -= count;
  for (let i = 0; i < count && !clock.finished; i++) {
    const { run, subject } = due[i];
    due[i].subject = null;
    spare.push(due[i]);
    run(subject as never);
  }
}

export function stopForGood(clock: BattleClock): void {
  clock.finished = true;
  clock.events = [];
}
