/**
 * Tells the windows of one browser which of them has a saved party open, so that nobody plays it in two at once
 * unknowingly. Where the browser has no locks, the first refused save tells.
 */

let letGo: (() => void) | null = null;

/** Until the party is left or the window closes. */
export function holdOpenSlot(slot: number): void {
  leaveOpenSlot();
  const left = new Promise<void>((leave) => {
    letGo = leave;
  });
  // Browsers keep a page that was left for the way back to it, with all that it holds.
  window.onpagehide = letGo;
  window.onpageshow = () => letGo && holdOpenSlot(slot);
  // Shared: a party may be opened in two windows on purpose.
  locks()
    ?.request(lockName(slot), { mode: 'shared' }, () => left)
    .catch(() => {});
}

export function leaveOpenSlot(): void {
  letGo?.();
  letGo = null;
}

export async function isOpenElsewhere(slot: number): Promise<boolean> {
  const held = await locks()
    ?.query()
    .then((state) => state.held)
    .catch(() => []);
  return held?.some(({ name }) => name === lockName(slot)) ?? false;
}

/** Missing in old browsers, and where the page has no safe address. */
function locks(): LockManager | undefined {
  return navigator.locks;
}

function lockName(slot: number): string {
  return `party ${slot}`;
}
