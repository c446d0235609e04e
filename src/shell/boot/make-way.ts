/** Another site, or another program of a developer, may have taken over the address at which a browser keeps the game. */
import { pause } from '../../client/pause';
import { deleteFileCache } from './update-cache';
import { failureText, разЗаПопытку } from './update-requests';

const TIMEOUT = 3000;
/** A release may take the files away for a moment. */
const TRIES = 3;
const AGAIN_AFTER = 2000;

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
  for (let tries = 0; tries < TRIES; tries++) {
    try {
      return !isGamePage(new TextDecoder().decode(await разЗаПопытку('./', TIMEOUT)));
    } catch (failure) {
      if (!isMissing(failure)) return false;
    }
    await pause(AGAIN_AFTER);
  }
  return true;
}

/** Leaves the address to whatever is there now. The player's parties are kept elsewhere, and stay. */
export async function makeWay(registration: ServiceWorkerRegistration | undefined): Promise<void> {
  await Promise.allSettled([deleteFileCache(), registration?.unregister()]);
}
