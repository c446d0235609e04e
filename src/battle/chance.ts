/** Chance that only looks depend on: what happens in a battle was decided by the rules. */

export function between(low: number, high: number): number {
  return low + Math.random() * (high - low);
}

export function pickRandom<Item>(list: readonly Item[]): Item | undefined {
  return list[Math.floor(Math.random() * list.length)];
}

export function shuffleInPlace<Item>(list: Item[]): Item[] {
  for (let i = list.length - 1; i > 0; i--) {
    const other = Math.floor(Math.random() * (i + 1));
    [list[i], list[other]] = [list[other], list[i]];
  }
  return list;
}
