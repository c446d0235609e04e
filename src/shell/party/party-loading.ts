/**
 * The one road into a party, whether new, saved or received: the loading window, the pictures, the party
 * itself, the warm-up of what it will show, the game screen, and the flight to the home star.
 */

import { forgetPartyChoices } from '../../client/interface-state';
import { lineToBeFree, withLine } from '../../client/line';
import { isShown } from '../../client/page-elements';
import { pause } from '../../client/pause';
import { neighbours } from '../../client/rooms';
import { markupText, msg, t } from '../../lang';
import { partySlot } from '../../rules/party';
import { G, humanPlayer, моёМесто } from '../../rules/state';
import { отметкаЗагрузки } from '../loading-mark';
import { newestRecords } from '../record-copies';
import { isInParty, showScreen } from '../screens/screens';
import { sizeStageDust } from '../screens/stage-dust';
import {
  closeLoadingWindow,
  loadingTip,
  openLoadingWindow,
  showLoadingShare,
  showLoadingStep,
} from './loading-window';
import { holdOpenSlot } from './open-elsewhere';
import { ensureStarTextures, requestListedStars, texturesMissing } from './party-pictures';
import { warmGalaxy, прогретьПартию } from './party-warm-up';
import { показатьПрологРасы } from './race-prologue';
import { startAutoPlay, updateSpeedButton } from './year-clock';

const PICTURE_STAGES = ['load.stars', 'load.worlds', 'load.yards', 'load.almost'] as const;
const STAGE_TICKS = 14;
const TICK = 90;
const GROWTH_PER_TICK = 1.5;
/** How far the bar may creep while nothing has arrived yet. */
const CREEP_LIMIT = 92;
/** The share of the bar that belongs to the pictures; the warm-up has the rest. */
const PICTURES_SHARE = 88;
/** After so long without progress the player is told what is awaited. */
const SILENCE = 8000;
const WATCH = 500;
const LAST_LOOK = 180;

const HINT_AFTER_FLIGHT = 4600;
const HINT_WITHOUT_FLIGHT = 1100;
const TIP_WITHOUT_HOME = 900;

let onTheRoad = false;

/**
 * `makeGame` puts the party in place; `новаяПартия` adds the prologue of the player's race. A second call
 * while a party is still opening does nothing.
 */
export async function startWithLoading(
  makeGame: () => void | Promise<void>,
  новаяПартия = false,
): Promise<void> {
  if (onTheRoad) return;
  onTheRoad = true;
  try {
    await withLine(openParty(makeGame));
  } catch (error) {
    // Also when a damaged save turns out to be one only while its galaxy is warmed up.
    console.warn('не удалось создать партию:', (error as Error).message);
    closeLoadingWindow();
    neighbours.showToast?.(t('toast.partyFailed'));
    return;
  } finally {
    onTheRoad = false;
  }
  if (новаяПартия && !G.сетеваяИгра) await показатьПрологРасы();
  if (isShown('screen-game')) flyHome();
}

/** Opens the game screen of the party in place. `intro` tells that a flight of the camera follows. */
export function startGameScreen({ intro = false } = {}): void {
  neighbours.применитьОбликРасы?.(humanPlayer()?.race ?? null);
  showScreen('game');
  document.getElementById('star-tooltip')?.classList.add('hidden');
  forgetPartyChoices();
  requestAnimationFrame(() => {
    neighbours.fitMap?.();
    neighbours.updateTopbar?.();
    sizeStageDust();
    // Only now, or the first picture of the map would wait for them.
    setTimeout(loadTheRest);
  });
  neighbours.updateThreatMusic?.();
  startAutoPlay();
  updateSpeedButton();
  if (!intro) setTimeout(hintTurnButton, HINT_WITHOUT_FLIGHT);
}

/** What the map doesn't show at once leaves the line to what it does. */
async function loadTheRest(): Promise<void> {
  neighbours.прогретьПоверхности?.();
  await lineToBeFree();
  if (!isInParty()) return;
  neighbours.подогретьЗначкиКораблей?.();
  requestListedStars();
  warmGalaxy();
  await lineToBeFree();
  neighbours.завестиЗвуки?.();
}

/** Throws when the party can't be made; the player then stays where he was. */
async function openParty(makeGame: () => void | Promise<void>): Promise<void> {
  отметкаЗагрузки('начало загрузки партии');
  if (texturesMissing()) await loadPictures();
  else openLoadingWindow(t('load.title'), t(PICTURE_STAGES[0]), true);
  отметкаЗагрузки('создание галактики');
  await newestRecords();
  await makeGame();
  if (!G.сетеваяИгра) holdOpenSlot(partySlot());
  showLoadingStep(t(PICTURE_STAGES[0]));
  await warmUp();
  отметкаЗагрузки('запуск экрана игры');
  showLoadingStep(t('load.begins'));
  showLoadingShare(100);
  await pause(LAST_LOOK);
  closeLoadingWindow();
  startGameScreen({ intro: true });
  отметкаЗагрузки(null);
}

async function loadPictures(): Promise<void> {
  let shown = 0;
  let ticks = 0;
  let finished = 0;
  let wanted = 0;
  let lastArrival = performance.now();
  const raiseBar = (percent: number) => {
    shown = Math.max(shown, percent);
    showLoadingShare(shown);
  };
  openLoadingWindow(t('load.title'), t('load.places'), true);
  showLoadingShare(0);
  const creep = setInterval(() => {
    ticks++;
    if (shown < CREEP_LIMIT) raiseBar(shown + GROWTH_PER_TICK);
    if (ticks % STAGE_TICKS === 0) {
      const stage = Math.min(Math.floor(ticks / STAGE_TICKS), PICTURE_STAGES.length - 1);
      showLoadingStep(t(PICTURE_STAGES[stage]));
    }
    if (wanted && performance.now() - lastArrival > SILENCE) {
      showLoadingStep(msg('load.waiting', { есть: finished, всего: wanted }));
    }
  }, TICK);
  отметкаЗагрузки('текстуры');
  await ensureStarTextures((done, total) => {
    finished = done;
    wanted = total;
    lastArrival = performance.now();
    отметкаЗагрузки(`текстуры ${done} из ${total}`);
    raiseBar((done / total) * 100);
  });
  clearInterval(creep);
  raiseBar(PICTURES_SHARE);
}

async function warmUp(): Promise<void> {
  let finished = 0;
  let wanted = 0;
  let lastJob = performance.now();
  const watch = setInterval(() => {
    if (performance.now() - lastJob <= SILENCE) return;
    showLoadingStep(msg('load.warming', { есть: finished, всего: wanted || '?' }));
  }, WATCH);
  отметкаЗагрузки('прогрев: начало');
  try {
    await прогретьПартию((done, total) => {
      finished = done;
      wanted = total;
      lastJob = performance.now();
      showLoadingShare(PICTURES_SHARE + Math.round((done / Math.max(1, total)) * (100 - PICTURES_SHARE)));
      if (done === Math.floor(total * 0.4)) showLoadingStep(t(PICTURE_STAGES[1]));
      if (done === Math.floor(total * 0.7)) showLoadingStep(t(PICTURE_STAGES[2]));
    });
  } finally {
    clearInterval(watch);
  }
}

function flyHome(): void {
  const home = G.galaxy.stars.find((star) => star.ownerId === моёМесто());
  if (home) {
    neighbours.introFlyTo?.(home);
    setTimeout(hintTurnButton, HINT_AFTER_FLIGHT);
  } else {
    setTimeout(() => neighbours.showToast?.(plainTip()), TIP_WITHOUT_HOME);
  }
}

function hintTurnButton(): void {
  const button = document.getElementById('btn-autoplay');
  if (button && isShown('screen-game')) neighbours.showHintNear?.(button, t('hint.turnButton'), 'turnButton');
}

/** A toast shows plain text. */
function plainTip(): string {
  return markupText(loadingTip()).replace(/<[^>]+>/g, '');
}
