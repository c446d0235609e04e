/** From the loading window over the back-story to the main menu. */

import { fetchAnew } from '../client/fetched-files';
import { playerToRest, withLine } from '../client/line';
import { pause } from '../client/pause';
import { путьКартинки } from '../client/picture-path';
import { neighbours } from '../client/rooms';
import { t } from '../lang';
import { показатьИсториюГалактики } from './party/galaxy-story';
import {
  closeLoadingWindow,
  loadingElement,
  openLoadingWindow,
  showLoadingShare,
  showLoadingStep,
} from './party/loading-window';
import { showScreen } from './screens/screens';

/** Everything heavier waits until a party opens. */
const PRELOAD_ASSETS = [
  { file: 'menu-bg.jpg', caption: 'boot.halls' },
  { file: 'setup-bg.jpg', caption: 'boot.charts' },
  { file: 'help-bg.jpg', caption: 'boot.archives' },
  { file: 'hall-bg.jpg', caption: 'boot.fame' },
  { file: 'settings-bg.jpg', caption: 'boot.dials' },
  { file: 'load-game.jpg', caption: 'boot.engines' },
] as const;

const FIRST_PAUSE = 120;
/** The window stays at least this long after the page began to load, so that it never just flickers. */
const SHOWN_AT_LEAST = 2000;
const FADE = 620;
/** Of a server that has not answered for so long, no more pictures are awaited. */
const PATIENCE = 5000;
/** A line on which the pictures took longer has no room for music beside what the player waits for. */
const QUICK = 4000;

/** Ends when the main menu is on the screen. */
export async function bootGame(): Promise<void> {
  openLoadingWindow(t('boot.title'), t('boot.links'));
  showLoadingShare(0);
  await pause(FIRST_PAUSE);
  await withLine(loadPictures());
  showLoadingStep(t('boot.welcome'));
  await pause(SHOWN_AT_LEAST - performance.now());
  loadingElement('screen-loading').classList.add('done');
  await pause(FADE);
  closeLoadingWindow();
  neighbours.playCurrentTrack?.();
  // Whom an update has taken out of a party with friends it leads straight back.
  const comeBack = neighbours.wayBackAfterUpdate?.();
  const story = comeBack ? undefined : показатьИсториюГалактики();
  // Whoever reads it has seen the game start, and may put it away here.
  globalThis.ОБНОВЛЕНИЕ?.всёХорошо();
  await story;
  showScreen('menu');
  neighbours.playCurrentTrack?.();
  comeBack?.();
}

async function loadPictures(): Promise<void> {
  const began = performance.now();
  const late = () => pause(PATIENCE).then(() => 'late');
  for (const [index, { file, caption }] of PRELOAD_ASSETS.entries()) {
    if ((await Promise.race([loadPicture(путьКартинки(file)), late()])) === 'late') break;
    showLoadingShare(((index + 1) / PRELOAD_ASSETS.length) * 100);
    showLoadingStep(t(caption));
  }
  if (performance.now() - began > QUICK) neighbours.holdMusic?.(playerToRest());
}

/** A picture that fails counts as loaded: the screen that needs it does without. */
function loadPicture(address: string): Promise<void> {
  return new Promise((done) => {
    const picture = new Image();
    picture.onload = () => done();
    picture.onerror = () => fetchAnew(address).then(done);
    picture.src = address;
  });
}
