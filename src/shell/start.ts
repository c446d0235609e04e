/** Starts the client. Importing the code files runs nothing; the loader calls this once, after all have run. */

import { wireBattleView } from '../battle/view3d/wire-battle-view';
import { wireBattle } from '../battle/wire-battle';
import { watchPresses } from '../client/held-press';
import { watchTouches } from '../client/line';
import { watchLostReleases } from '../client/lost-release';
import { markWhatScrolls } from '../client/more-below';
import { isShown } from '../client/page-elements';
import { neighbours } from '../client/rooms';
import { syncShellMetrics } from '../client/shell-metrics';
import { wireHud } from '../hud/wire-hud';
import { applyDataLanguage, detectLang, setLang } from '../lang';
import { wireMap } from '../map/wire-map';
import { wireAccount } from '../net/account/wire-account';
import { wireNet } from '../net/wire-net';
import { wirePanels } from '../panels/wire-panels';
import { modelEngineHost } from '../render3d';
import { host } from '../rules/host';
import { G, loadSettings, saveSettings, setSettings, settings } from '../rules/state';
import { wireViewer } from '../viewer/wire-viewer';
import { watchBackground } from './background-return';
import { bootGame } from './boot-screen';
import { wireDiagnostics } from './diagnostics/diagnostics';
import { startFrameLoop } from './frame-loop';
import { startJournal, зап } from './journal';
import { wireKeyboard } from './keyboard';
import { showStuckLoading } from './loading-mark';
import { offerFile } from './offer-file';
import { showWhetherSaved, watchOrders } from './party/keep-party';
import { watchWindows } from './party/open-elsewhere';
import { watchStage } from './party/stage';
import { wireYearClock } from './party/year-clock';
import { openRecordStore } from './record-copies';
import { startBackdrops } from './screens/backdrops';
import { wireNavigation } from './screens/navigation';
import { showStoredParties } from './screens/saves-page';
import { sizeStageDust } from './screens/stage-dust';
import { applyStaticTexts, поставитьВерсию } from './screens/static-texts';
import { applySettings } from './settings/apply-settings';
import { keepSlidersWhileScrolling } from './slider-scroll';
import { wireSound } from './sound/wire-sound';
import { wireShell } from './wire-shell';

const ACCOUNT_CHECK_AFTER = 3000;

/**
 * In this order: language before any text is made, the loop before the settings that steer it. A step whose code
 * file is missing does nothing, and the game starts without it.
 */
const STEPS: Readonly<Record<string, () => unknown>> = {
  journal: () => startJournal(),
  rules: connectRulesToDevice,
  settings: () => setSettings(loadSettings()),
  language: chooseLanguage,
  motion: () => document.body.classList.toggle('reduce-motion', settings.reduceMotion),
  shadows: rememberShadows,
  touches: watchTouches,
  presses: watchPresses,
  releases: watchLostReleases,
  sliders: keepSlidersWhileScrolling,
  scrolling: markWhatScrolls,
  sound: () => wireSound(),
  models: connectModelEngine,
  stuckLoading: showStuckLoading,
  version: поставитьВерсию,
  background: watchBackground,
  orders: watchOrders,
  windows: watchWindows,
  backdrops: startBackdrops,
  shell: wireShell,
  hud: () => wireHud(),
  panels: () => wirePanels(),
  battle: () => wireBattle(),
  battleView: () => wireBattleView(),
  viewer: () => wireViewer(),
  net: () => wireNet(),
  accountRoom: () => wireAccount(),
  navigation: wireNavigation,
  clock: wireYearClock,
  stage: watchStage,
  map: () => wireMap(),
  resize: () => addEventListener('resize', fitToWindow),
  frames: startFrameLoop,
  keyboard: wireKeyboard,
  texts: applyStaticTexts,
  look: applySettings,
  diagnostics: () => wireDiagnostics(),
  account: () => setTimeout(checkAccountQuietly, ACCOUNT_CHECK_AFTER),
};

/** Ends when the menu is on the screen. */
export async function startClient(): Promise<void> {
  for (const [name, step] of Object.entries(STEPS)) {
    try {
      await step();
    } catch (failure) {
      console.warn(`start: ${name}:`, failure);
    }
  }
  return bootGame();
}

function connectModelEngine(): void {
  modelEngineHost.journal = host.зап;
  modelEngineHost.update = globalThis.ОБНОВЛЕНИЕ;
}

function fitToWindow(): void {
  syncShellMetrics();
  if (!isShown('screen-game') || !G) return;
  neighbours.fitMap?.();
  sizeStageDust();
}

async function connectRulesToDevice(): Promise<void> {
  host.now = () => Date.now();
  host.зап = зап;
  host.offerFile = offerFile;
  host.autosaved = showWhetherSaved;
  host.forgetsAccount = !isSecureContext;
  try {
    host.store = await openRecordStore(showStoredParties);
  } catch {
    // A browser that forbids storage plays without saves.
  }
}

/** The device chooses on the first start only; after that the stored choice holds. */
function chooseLanguage(): void {
  if (!settings.lang) {
    settings.lang = detectLang();
    saveSettings(settings);
  }
  setLang(settings.lang);
  applyDataLanguage();
}

/** Records from before ships cast shadows have no such field. */
function rememberShadows(): void {
  if (settings.shadows !== undefined) return;
  settings.shadows = true;
  saveSettings(settings);
}

/** Nobody waits for the network here, and nobody is told when it fails. */
async function checkAccountQuietly(): Promise<void> {
  try {
    neighbours.resumeSignIn?.();
    // Some phones take long to open the browser's database.
    await neighbours.deviceKeyRead;
    if (!neighbours.кабинетКлюч?.()) return;
    const user = await neighbours.кабинетКтоЯ?.();
    void neighbours.collectScores?.();
    if (!user) return;
    neighbours.сетьНазватьсяКабинетом?.();
    await neighbours.кабинетСвестиДостижения?.();
  } catch {}
}
