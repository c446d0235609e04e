/**
 * Whose turn is next, wherever many want the same. It goes to the address that has had least lately, and there to the
 * person, connection or party that has had least: so whoever asks for much waits for himself.
 */

/** An address, and who of those behind it asks. */
export type Asker = readonly [address: string, person: unknown];

/** All who ask, an address, or somebody there. */
interface Line<Wish> {
  /** Since when it waits, or later for what it has had lately. The earliest is next. */
  place: number;
  readonly wishes: Wish[];
  readonly people: Map<unknown, Line<Wish>>;
  /** Those of them who want something now. */
  readonly waiting: Set<Line<Wish>>;
}

/** So many milliseconds is somebody behind the others for each that he has had. Who has had a tenth of all waits for nobody. */
const SET_BACK = 10;
const LONGEST_SET_BACK = 10_000;
/** Milliseconds of work for which a place counts that is given to somebody. */
const PLACE_COUNTS_FOR = 20;
/** What is urgent is done as if it had been asked for so many milliseconds earlier. */
const HEAD_START = 200;

/** Does one thing after another. In between newcomers are let in, one for each look at the network. */
export function oneByOne() {
  const turns = fairTurns<() => void>();
  let isWorking = false;

  return (asker: Asker, work: () => void, isUrgent = false): void => {
    turns.add(asker, work, isUrgent);
    if (!isWorking) setImmediate(workOn);
    isWorking = true;
  };

  function workOn(): void {
    const next = turns.next();
    isWorking = next !== undefined;
    if (!next) return;
    // Before the work, which may fail.
    setImmediate(workOn);
    const began = performance.now();
    next.wish();
    turns.count(next.asker, performance.now() - began);
  }
}

/**
 * So many are served at the same time. A place is free again after the work, or after so many milliseconds, when the work
 * is mostly waiting. Whoever has hung up by his turn never gets one.
 */
export function places(most: number, longest?: number) {
  const turns = fairTurns<{ readonly line: { readonly destroyed: boolean }; begin(): void }>();
  let free = most;

  return async <Result>(
    asker: Asker,
    line: { readonly destroyed: boolean },
    work: () => Promise<Result>,
  ): Promise<Result> => {
    await new Promise<void>((begin) => {
      turns.add(asker, { line, begin });
      giveAway();
    });
    let isTaken = true;
    const leave = () => {
      if (isTaken) free++;
      isTaken = false;
      giveAway();
    };
    const late = longest && setTimeout(leave, longest);
    try {
      return await work();
    } finally {
      clearTimeout(late);
      leave();
    }
  };

  function giveAway(): void {
    while (free) {
      const next = turns.next();
      if (!next) return;
      if (next.wish.line.destroyed) continue;
      free--;
      turns.count(next.asker, PLACE_COUNTS_FOR);
      next.wish.begin();
    }
  }
}

function fairTurns<Wish>() {
  interface Turn {
    readonly asker: Asker;
    readonly wish: Wish;
  }
  const everybody = newLine<Turn>();

  return {
    add(asker: Asker, wish: Wish, isUrgent = false): void {
      const since = performance.now() - (isUrgent ? HEAD_START : 0);
      let line = everybody;
      for (const name of asker) {
        const next = line.people.get(name) ?? newLine();
        line.people.set(name, next);
        if (!line.waiting.has(next)) next.place = Math.max(next.place, since);
        line.waiting.add(next);
        line = next;
      }
      line.wishes.push({ asker, wish });
    },
    next(): Turn | undefined {
      const address = firstOf(everybody);
      if (!address) return undefined;
      const person = firstOf(address)!;
      const turn = person.wishes.shift();
      if (!person.wishes.length) address.waiting.delete(person);
      if (!address.waiting.size) everybody.waiting.delete(address);
      return turn;
    },
    /** Notes for how many milliseconds somebody has been served. */
    count(asker: Asker, milliseconds: number): void {
      const now = performance.now();
      let { people } = everybody;
      for (const name of asker) {
        const line = people.get(name);
        if (!line) return;
        const place = Math.max(line.place, now) + SET_BACK * milliseconds;
        line.place = Math.min(place, now + LONGEST_SET_BACK);
        people.delete(name);
        people.set(name, line);
        forgetIdle(people, now);
        ({ people } = line);
      }
    },
  };
}

function newLine<Wish>(): Line<Wish> {
  return { place: 0, wishes: [], people: new Map(), waiting: new Set() };
}

function firstOf<Wish>({ waiting }: Line<Wish>): Line<Wish> | undefined {
  let [first] = waiting;
  for (const line of waiting) if (line.place < first.place) first = line;
  return first;
}

/** Those who were served longest ago stand first. */
function forgetIdle<Wish>(people: Map<unknown, Line<Wish>>, now: number): void {
  for (const [name, { place, wishes, waiting }] of people) {
    if (place > now || wishes.length || waiting.size) return;
    people.delete(name);
  }
}
