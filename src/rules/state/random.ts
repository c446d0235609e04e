/** The one source of chance of all rules. It can be swapped for a seeded one for a stretch of work. */
import type { RandomSource } from './numbers';

let source: RandomSource = ordinarySource;

/** One draw in [0, 1) from the source in place. */
export function random(): number {
  return source();
}

/** Does the work with another source in place, and puts the previous one back, also on failure. */
export function withRandom<T>(other: RandomSource, work: () => T): T {
  const previous = source;
  source = other;
  try {
    return work();
  } finally {
    source = previous;
  }
}

/** A real number in [min, max). */
export function rnd(min: number, max: number): number {
  return min + random() * (max - min);
}

/** A whole number from min to max, both included. */
export function rndInt(min: number, max: number): number {
  return Math.floor(rnd(min, max + 1));
}

export function pick<T>(list: readonly T[]): T {
  return list[Math.floor(random() * list.length)];
}

/** Shuffles the list in place and returns it. */
export function shuffle<T>(list: T[]): T[] {
  return перемешатьС(list, random);
}

export function перемешатьС<T>(list: T[], generator: RandomSource): T[] {
  for (let i = list.length - 1; i > 0; i--) {
    const j = Math.floor(generator() * (i + 1));
    const moved = list[i];
    list[i] = list[j];
    list[j] = moved;
  }
  return list;
}

export function uid(prefix: string): string {
  return `${prefix}_${random().toString(36).slice(2, 9)}`;
}

/** A seed for a new party: a whole number from 1 to 2147483647. */
export function случайноеСемя(): number {
  return Math.floor(random() * 2147483647) + 1;
}

function ordinarySource(): number {
  return Math.random();
}
