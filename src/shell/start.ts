/** Starts the client. Importing the code files runs nothing; the loader calls this once, after all have run. */
import { wireHud } from '../hud/wire-hud';
import { applyDataLanguage, detectLang, setLang, t } from '../lang';
import { wireSimpleMap } from '../map/simple-map';
import { wirePanels } from '../panels/wire-panels';
import { modelEngineHost } from '../render3d';
import { host } from '../rules/host';
import { loadSettings, saveSettings, setSettings, settings } from '../rules/state';
import { applySettings } from './apply-settings';
import { startBackdrops } from './backdrops';
import { watchBackground } from './background-return';
import { bootGame } from './boot-screen';
import { wireDiagnostics } from './diagnostics';
import { startFrameLoop } from './frame-loop';
import { startJournal, зап } from './journal';
import { wireKeyboard } from './keyboard';
import { показатьЗастрявшуюЗагрузку } from './loading-mark';
import { wireMapInput } from './map-input';
import { wireNavigation } from './navigation';
import { neighbours } from './neighbours';
import { offerFile } from './offer-file';
import { звук } from './sounds';
import { wireMusic } from './sounds-music';
import { wireClickSounds, wireVibration } from './sounds-press';
import { applyStaticTexts, поставитьВерсию } from './static-texts';
import { wireYearClock } from './year-clock';

const ACCOUNT_CHECK_AFTER = 3000;

/** The order matters: language before any text is made, the loop before the settings that steer it. */
export function startClient(): void {
  startJournal();
  connectRulesToDevice();
  setSettings(loadSettings());
  wireClickSounds();
  chooseLanguage();
  document.body.classList.toggle('reduce-motion', settings.reduceMotion);
  rememberShadows();
  wireMusic();
  wireVibration();
  показатьЗастрявшуюЗагрузку();
  поставитьВерсию();
  watchBackground();
  startBackdrops();
  wireHud();
  wirePanels();
  wireNavigation();
  wireYearClock();
  wireSimpleMap();
  wireMapInput();
  startFrameLoop();
  wireKeyboard();
  applyStaticTexts();
  applySettings();
  wireDiagnostics();
  void bootGame();
  setTimeout(checkAccountQuietly, ACCOUNT_CHECK_AFTER);
}

function connectRulesToDevice(): void {
  try {
    host.store = localStorage;
  } catch {
    // A browser that forbids storage plays without saves.
  }
  host.now = () => Date.now();
  host.звук = звук;
  host.зап = зап;
  host.offerFile = offerFile;
  host.saveFailed = () => neighbours.showToast?.(t('toast.saveFailed'));
  modelEngineHost.journal = зап;
  modelEngineHost.text = t;
  modelEngineHost.update = globalThis.ОБНОВЛЕНИЕ;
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
    if (!neighbours.кабинетКлюч?.()) return;
    if (!(await neighbours.кабинетКтоЯ?.())) return;
    neighbours.сетьНазватьсяКабинетом?.();
    await neighbours.кабинетСвестиДостижения?.();
  } catch {}
}
