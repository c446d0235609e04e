/** Keeps the whole game in the browser, quietly, whenever the player rests. An installed copy has all its files. */
import { внутриОбёртки } from '../phone-wrapper';
import { keepMoreFiles, keepVersion } from './kept-game';
import { elementOf } from './loading-line';
import { servedOverHttp } from './page-query';
import { fetchManifest, readManifest } from './update-requests';

const FILES_AT_ONCE = 3;
/** After the player's last touch. */
const REST = 3000;
const LOOKS_EVERY = 500;
const TRIES_AGAIN_AFTER = 60_000;
const TOUCHES = ['pointerdown', 'pointermove', 'keydown', 'wheel'];

interface Connection {
  /** The player has asked the browser to spare data. */
  readonly saveData?: boolean;
}

export function keepForOffline(): void {
  const isInstalled = внутриОбёртки() || globalThis.ОБНОВЛЕНИЕ?.включено;
  if (!servedOverHttp() || isInstalled || !navigator.serviceWorker) return;
  let touched = 0;
  for (const touch of TOUCHES) {
    addEventListener(
      touch,
      () => {
        touched = performance.now();
      },
      { passive: true, capture: true },
    );
  }
  const isResting = () =>
    performance.now() - touched > REST &&
    !document.hidden &&
    elementOf('screen-loading').classList.contains('hidden');
  void keepWholeGame(isResting);
}

/** Goes on where it was broken off, now or at another start. Ends also when the device refuses to store more. */
async function keepWholeGame(isResting: () => boolean): Promise<void> {
  const rest = async () => {
    while (!isResting()) await pause(LOOKS_EVERY);
  };
  for (;;) {
    try {
      if (!(await keepVersion(readManifest(await fetchManifest(''))))) return;
      await letWorkerAnswer();
      const { connection } = navigator as { connection?: Connection };
      while (!connection?.saveData && (await keepMoreFiles(FILES_AT_ONCE))) await rest();
      return;
    } catch {
      await pause(TRIES_AGAIN_AFTER);
    }
  }
}

async function letWorkerAnswer(): Promise<void> {
  const registration = await navigator.serviceWorker.register('sw.js');
  // One that came before there was a version to answer with could not take over, and is not tried again by itself.
  await registration.update();
}

function pause(milliseconds: number): Promise<void> {
  return new Promise((next) => setTimeout(next, milliseconds));
}
