/** Another site, or another program of a developer, may have taken over the address at which a browser keeps the game. */
import { cacheKey, deleteFileCache, openFileCache } from './update-cache';
import { failureText, readManifest, разЗаПопытку } from './update-requests';

const TIMEOUT = 3000;
/** When the address was first found without the game, since it last had it. */
const GONE_SINCE = cacheKey('zvd-versions', 'gone', '');
/** A proxy whose server is being renewed, or a network that wants its user to sign in, answers so for a while. */
const GONE_FOR_GOOD = 24 * 3_600_000;

/** Whether the server has no list of the game's files, or a page came in its place. */
export function isWithoutList(failure: unknown): boolean {
  return isMissing(failure) || failure instanceof SyntaxError;
}

function isMissing(failure: unknown): boolean {
  return /^ответ (404|410)$/.test(failureText(failure));
}

export function isGamePage(markup: string): boolean {
  return markup.includes('id="screen-loading"');
}

/** The server answers, and has neither the game's list of files nor its page. */
export async function hasNoGame(): Promise<boolean> {
  let listFailure: unknown;
  try {
    readManifest(await разЗаПопытку(`обновление.json?с=${Date.now()}`, TIMEOUT));
    return false;
  } catch (failure) {
    if (!isWithoutList(failure)) return false;
    listFailure = failure;
  }
  try {
    if (isGamePage(new TextDecoder().decode(await разЗаПопытку('./', TIMEOUT)))) return false;
    // A network that answers for every address would have had a page for the list as well.
    if (isMissing(listFailure)) return true;
  } catch (failure) {
    if (!isMissing(failure)) return false;
  }
  return isGoneForGood().catch(() => false);
}

async function isGoneForGood(): Promise<boolean> {
  const cache = await openFileCache();
  const since = await cache.match(GONE_SINCE);
  if (since) return Date.now() - Number(await since.text()) > GONE_FOR_GOOD;
  await cache.put(GONE_SINCE, new Response(String(Date.now())));
  return false;
}

export async function noteGameIsThere(): Promise<void> {
  await (await openFileCache()).delete(GONE_SINCE);
}

/** Leaves the address to whatever is there now. The player's parties are kept elsewhere, and stay. */
export async function makeWay(registration: ServiceWorkerRegistration | undefined): Promise<void> {
  await Promise.allSettled([deleteFileCache(), registration?.unregister()]);
}
