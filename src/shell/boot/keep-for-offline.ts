/** A page opened from a link runs what the browser keeps of the game. An installed copy has all its files. */
import { pause } from '../../client/pause';
import { внутриОбёртки } from '../phone-wrapper';
import { type KeptVersion, keepMoreFiles, keepVersion, keptVersions, passPageTrial } from './kept-game';
import { offerRetry, SILENT, startProgress } from './loading-line';
import { makeWay, noteGameIsThere } from './make-way';
import { servedOverHttp } from './page-query';
import { openFileCache } from './update-cache';
import type { UpdateManifest } from './update-object';
import { BROKEN_FILE, fetchManifest, readManifest } from './update-requests';

/** Milliseconds in which a browser has begun to answer for the page. */
const TAKES_OVER = 3000;
const FILES_AT_ONCE = 3;
const LOOKS_EVERY = 500;
const TRIES_AGAIN_AFTER = 60_000;
/** A release replaces a server's files in a few seconds. */
const TRIES_IN_RELEASE = 3;
const RELEASE_GOES_ON = 2000;

type AskServer = () => Promise<UpdateManifest | null>;

/** What the game tells of its own use of the line. */
interface LineUse {
  readonly isLineFree?: () => boolean;
  readonly isPlayerResting?: () => boolean;
}

interface Connection {
  /** The player has asked the browser to spare data. */
  readonly saveData?: boolean;
}

/** The server's version, kept whole before any of it runs, or else the one at hand. */
export async function versionToRun(askServer: AskServer): Promise<string | undefined> {
  const [server, isAnswering] = await Promise.all([askServer(), browserAnswers()]);
  if (!isAnswering) return server?.версия;
  const [atHand] = await versionsAtHand();
  if (!server) return atHand?.version;
  // The player may leave before the game has started.
  void noteGameIsThere().catch(() => {});
  if (!atHand) return firstVersion(server, askServer);
  try {
    // A device that refuses to store it runs it from the server.
    await keepVersion(server, (total) => startProgress('Обновление', total));
    return server.версия;
  } catch {
    return atHand.version;
  }
}

function versionsAtHand(): Promise<readonly KeptVersion[]> {
  return openFileCache()
    .then(keptVersions)
    .catch(() => []);
}

/** With nothing at hand, the start waits a while until the server's files belong together. */
async function firstVersion(server: UpdateManifest, askServer: AskServer): Promise<string> {
  let isMixed = false;
  for (let tries = 0; tries < TRIES_IN_RELEASE; tries++) {
    try {
      await keepVersion(server, (total) => startProgress('Загрузка', total));
      return server.версия;
    } catch (failure) {
      const { name, message } = failure as Error;
      if (name === 'AbortError') offerRetry(SILENT);
      isMixed ||= message.startsWith(BROKEN_FILE);
    }
    if (isMixed) await pause(RELEASE_GOES_ON);
    // The server may have got a newer version meanwhile.
    const now = (await askServer()) ?? server;
    if (!isMixed && now.версия === server.версия) return now.версия;
    server = now;
  }
  // Some networks change a file each time.
  return server.версия;
}

/** Fetches what is still missing, quietly, whenever the player rests. */
export async function keepForOffline(game: LineUse): Promise<void> {
  if (!(await browserAnswers())) return;
  // What the network has changed on the way would only come so again.
  const isChanged = ({ message }: Error) => message.startsWith(BROKEN_FILE);
  while (!(await keepWholeGame(game).catch(isChanged))) await pause(TRIES_AGAIN_AFTER);
}

/** Goes on where it was broken off, now or at another start. Ends also when the device refuses to store more. */
async function keepWholeGame({
  isLineFree = () => true,
  isPlayerResting = () => true,
}: LineUse): Promise<true> {
  const { connection } = navigator as { connection?: Connection };
  const server = readManifest(await fetchManifest(''));
  await noteGameIsThere();
  let goesOn = await keepVersion(server);
  // On a first visit the menu may have been there before its page was kept.
  if (globalThis.ОБНОВЛЕНИЕ?.подтверждено) await passPageTrial();
  while (goesOn && !connection?.saveData) {
    while (!isPlayerResting()) await pause(LOOKS_EVERY);
    goesOn = await keepMoreFiles(FILES_AT_ONCE, isLineFree);
  }
  return true;
}

/** Ends with the page, unless that must have come from the server itself: it would only come so again. */
export async function leaveAddress(): Promise<void> {
  if (!(await versionsAtHand()).length) return;
  await makeWay(await serviceWorkers()?.getRegistration());
  location.reload();
  await new Promise(() => {});
}

/** Whether the browser answers this page's requests from what it keeps. It begins to on the first visit. */
export function browserAnswers(): Promise<boolean> {
  const serviceWorker = serviceWorkers();
  const isInstalled = внутриОбёртки() || globalThis.ОБНОВЛЕНИЕ?.включено;
  if (!servedOverHttp() || isInstalled || !serviceWorker) return Promise.resolve(false);
  if (serviceWorker.controller) return Promise.resolve(true);
  const takenOver = new Promise<boolean>((next) => {
    serviceWorker.addEventListener('controllerchange', () => next(true), { once: true });
  });
  // A page that was loaded past every cache stays so.
  const begun = serviceWorker.register('sw.js').then(({ active }) => !active && takenOver);
  return Promise.race([begun.catch(() => false), pause(TAKES_OVER).then(() => false)]);
}

/** Some pages may not even read the property, such as one in a frame that is closed off. */
function serviceWorkers(): ServiceWorkerContainer | undefined {
  try {
    return navigator.serviceWorker;
  } catch {
    return undefined;
  }
}
