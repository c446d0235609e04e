/**
 * Counts attempts by name (an address, a login), so that nobody can try on for ever. The names are kept for a while, so
 * no text of a visitor's own choice may be one: its fingerprint can.
 */

export interface AttemptLimit {
  /** Counts one more attempt. False when there were too many. */
  try(name: string): boolean;
  /** An attempt that succeeded clears the ones before. */
  forget(name: string): void;
}

/** Memory stays bounded however many addresses come: the oldest name makes place for a new one. */
const MOST_NAMES = 100_000;

export function limitAttempts(most: number, perMilliseconds: number): AttemptLimit {
  const counts = new Map<string, { count: number; until: number }>();
  return {
    try(name) {
      const now = performance.now();
      const known = counts.get(name);
      if (known && known.until > now) return ++known.count <= most;
      counts.delete(name);
      // The oldest stand first.
      for (const [old, { until }] of counts) {
        if (until > now && counts.size < MOST_NAMES) break;
        counts.delete(old);
      }
      counts.set(name, { count: 1, until: now + perMilliseconds });
      return most > 0;
    },
    forget: (name) => void counts.delete(name),
  };
}
