/**
 * Files that the game fetches while it runs. A link that breaks is no missing file: they are asked for until they have
 * come. A network that wants its users to sign in first may answer for any file with a page of its own.
 */

const FIRST_PAUSE = 1000;
const LONGEST_PAUSE = 30_000;
/** By which a server says that it has no such file. */
const MISSING: readonly number[] = [404, 410];

let waiting = 0;

/** Something that was asked for has not come, and will be asked for again. */
export function isLinkBroken(): boolean {
  return waiting > 0;
}

/** Nothing when the server has no such file. Fails when the link has broken. */
export async function fetchFile(address: string, options?: RequestInit): Promise<Response | null> {
  const answer = await fetch(address, options);
  if (MISSING.includes(answer.status)) return null;
  if (!answer.ok || isPage(answer)) throw new Error(`${answer.status}: ${address}`);
  return answer;
}

/** Tries anew after each failure, past what the browser has kept: that may be the page that stood in for the file. */
export async function untilItComes<Result>(
  address: string,
  fetchIt: (cache: RequestCache) => Promise<Result>,
): Promise<Result> {
  let cache: RequestCache = 'default';
  for (let wait = FIRST_PAUSE; ; cache = 'reload') {
    try {
      return await fetchIt(cache);
    } catch (failure) {
      if (!comesOverLink(address)) throw failure;
      waiting++;
      const isBack = await linkIsBack(wait);
      waiting--;
      wait = isBack ? FIRST_PAUSE : Math.min(2 * wait, LONGEST_PAUSE);
    }
  }
}

/** Puts what the server has in the place of what the browser has kept. */
export async function fetchAnew(address: string): Promise<void> {
  try {
    const answer = await fetch(address, { cache: 'reload' });
    await answer.blob();
  } catch {
    // Whoever needs the file asks again.
  }
}

/** Files beside a page that was opened from disk, and copies that the page has unpacked, don't. */
function comesOverLink(address: string): boolean {
  return /^https?:$/.test(new URL(address, document.baseURI).protocol);
}

export function isPage({ headers }: Response): boolean {
  return /^text\/html/i.test(headers.get('content-type') ?? '');
}

/** Ends early, and answers true, when the device is online again or the player comes back to the page. */
function linkIsBack(longest: number): Promise<boolean> {
  return new Promise((goOn) => {
    const life = new AbortController();
    const end = (isBack: boolean) => {
      clearTimeout(timer);
      life.abort();
      goOn(isBack);
    };
    const timer = setTimeout(end, longest, false);
    const { signal } = life;
    addEventListener('online', () => end(true), { signal });
    document.addEventListener('visibilitychange', () => document.hidden || end(true), { signal });
  });
}
