/** What the rules want from the outside. The client or the server fills it; an absent entry means silence. */
export interface Host {
  /** Plays a named sound. */
  звук?: (name: string, loudness?: number, rate?: number) => void;
  /** Texts that outlive the program: saves, settings, achievements. May throw when full or forbidden. */
  store?: TextStore;
  /** Hears of each save that nobody has asked for whether the party is safe. */
  autosaved?: (isSafe: boolean) => void;
  /** Offers the user a file to keep; the answer, where there is one, tells whether he has taken it. Fails when refused. */
  offerFile?: (name: string, text: string, mediaType: string) => Promise<boolean> | undefined;
  /** Wall clock in milliseconds, for dates in stored records only. */
  now?: () => number;
  /** Adds a line to the diagnostic journal. */
  зап?: (source: string, text: string, details?: unknown) => void;
  /** Every reload signs the player out, as over plain HTTP, where the browser keeps no key. */
  forgetsAccount?: boolean;
  /** Shows newly opened achievements. */
  показатьДостижения?: (opened: readonly unknown[]) => void;
}

export interface TextStore {
  getItem(key: string): string | null;
  setItem(key: string, value: string): void;
  removeItem(key: string): void;
}

export const host: Host = {};

/** Does the work with nobody outside: no sound is heard, nothing is shown or stored. */
export function withoutHost<T>(work: () => T): T {
  const kept = { ...host };
  for (const name in kept) delete host[name as keyof Host];
  try {
    return work();
  } finally {
    Object.assign(host, kept);
  }
}
