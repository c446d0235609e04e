/** Another site, or another program of a developer, may have taken over the address at which a browser keeps the game. */
import { cacheKey, deleteFileCache, openFileCache } from './update-cache';
import { failureText, разЗаПопытку } from './update-requests';

const TIMEOUT = 3000;
/** When the server was first found to have nothing at all, since it last had the game. */
const GONE_SINCE = cacheKey('zvd-versions', 'gone', '');
/** Some proxies answer so for as long as the server behind them is being renewed. */
const GONE_FOR_GOOD = 24 * 3_600_000;

/** Whether the server itself says that it has no such file. A network that answers in its place sends another page. */
export function isMissing(failure: unknown): boolean {
  return /^ответ (404|410)$/.test(failureText(failure));
}

export function isGamePage(markup: string): boolean {
  return markup.includes('id="screen-loading"');
}

/** The server answers, and has neither the game's list of files nor its page. */
export async function hasNoGame(): Promise<boolean> {
  try {
    await разЗаПопытку(`обновление.json?с=${Date.now()}`, TIMEOUT);
    return false;
  } catch (failure) {
    if (!isMissing(failure)) return false;
  }
  try {
    return !isGamePage(new TextDecoder().decode(await разЗаПопытку('./', TIMEOUT)));
  } catch (failure) {
    return isMissing(failure) && isGoneForGood().catch(() => false);
  }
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
