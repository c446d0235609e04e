/**
 * Tells the windows of one browser which of them has a saved party open, so that nobody plays it in two at once
 * unknowingly. Where the browser has no locks, the first refused save tells.
 */

/** What this window itself holds. */
let own: { readonly slot: number; readonly letGo: () => void } | null = null;

/** Until the party is left or the window closes. */
export function holdOpenSlot(slot: number): void {
  leaveOpenSlot();
  const left = new Promise<void>((letGo) => {
    own = { slot, letGo };
  });
  // Browsers keep a page that was left for the way back to it, with all that it holds.
  window.onpagehide = () => own?.letGo();
  window.onpageshow = () => own && holdOpenSlot(slot);
  // Shared: a party may be opened in two windows on purpose.
  locks()
    ?.request(lockName(slot), { mode: 'shared' }, () => left)
    .catch(() => {});
}

export function leaveOpenSlot(): void {
  own?.letGo();
  own = null;
}

export async function isOpenElsewhere(slot: number): Promise<boolean> {
  const held = await locks()
    ?.query()
    .then((state) => state.held)
    .catch(() => []);
  const holders = held?.filter(({ name }) => name === lockName(slot)) ?? [];
  return holders.length > Number(own?.slot === slot);
}

/** Missing in old browsers, and where the page has no safe address. */
function locks(): LockManager | undefined {
  return navigator.locks;
}

function lockName(slot: number): string {
  return `party ${slot}`;
}
