/**
 * Whose password is hashed next, which takes long. Addresses take turns, and at each of them its people: everybody whom
 * his browser knows has a turn of his own, and all others share one.
 */
import type { ServerResponse } from 'node:http';

export interface Asker {
  readonly address: string;
  /** Empty for whoever isn't known here. */
  readonly person: string;
  readonly response: ServerResponse;
}

interface Turn extends Asker {
  begin(): void;
}

/** Files are read, and messages packed, by the same few threads: these must never all be busy with passwords. */
const MOST_AT_ONCE = 2;

export function passwordTurns() {
  const waiting = new Map<string, Map<string, Turn[]>>();
  let underWay = 0;

  return async <Result>(asker: Asker, work: () => Promise<Result>): Promise<Result> => {
    if (underWay === MOST_AT_ONCE) await new Promise<void>((begin) => wait({ ...asker, begin }));
    else underWay++;
    try {
      return await work();
    } finally {
      beginNext();
    }
  };

  function wait(turn: Turn): void {
    const people = waiting.get(turn.address) ?? new Map<string, Turn[]>();
    const turns = people.get(turn.person) ?? [];
    turns.push(turn);
    waiting.set(turn.address, people.set(turn.person, turns));
  }

  function beginNext(): void {
    for (const [address, people] of waiting) {
      const [[person, turns]] = people;
      const { response, begin } = turns.shift()!;
      // Whoever has had a turn goes to the end.
      people.delete(person);
      if (turns.length) people.set(person, turns);
      waiting.delete(address);
      if (people.size) waiting.set(address, people);
      if (response.destroyed) continue;
      begin();
      return;
    }
    underWay--;
  }
}
