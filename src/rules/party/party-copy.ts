/** A copy of the open party to go back to when a year fails: several times quicker than writing its text. */
import type { GameState } from '../state/party-records';

/** Never changed once made, only replaced, and most of a party: the copy shares them. */
const SHARED: readonly string[] = ['visual', 'lore', 'stats', 'blueprintSnapshot', 'rows', 'replay', 'тики'];

export function copyParty(party: GameState): GameState {
  return copyOf(party) as GameState;
}

function copyOf(value: unknown): unknown {
  if (typeof value !== 'object' || value === null) return value;
  if (Array.isArray(value)) return value.map(copyOf);
  const copy: Record<string, unknown> = { ...value };
  // It would lead back into the party that failed; readers find the star by its id.
  if (copy.starRef) copy.starRef = undefined;
  for (const key in copy) {
    const part = copy[key];
    if (typeof part === 'object' && part !== null && !SHARED.includes(key)) copy[key] = copyOf(part);
  }
  return copy;
}
