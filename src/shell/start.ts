/** Starts the client. Importing the code files runs nothing; the loader calls this once, after all have run. */
import { applyDataLanguage, detectLang, setLang } from '../lang';
import { host } from '../rules/host';
import { loadSettings, saveSettings, setSettings, settings } from '../rules/state';
import { bootGame } from './boot-screen';
import { показатьЗастрявшуюЗагрузку } from './loading-mark';
import { neighbours } from './neighbours';

const ACCOUNT_CHECK_AFTER = 3000;

/** The order matters: language before any text is made, the loop before the settings that steer it. */
export function startClient(): void {
  connectRulesToDevice();
  setSettings(loadSettings());
  // (S3) click sounds
  chooseLanguage();
  document.body.classList.toggle('reduce-motion', settings.reduceMotion);
  rememberShadows();
  // (S3) music elements and volumes, first tap, vibration
  показатьЗастрявшуюЗагрузку();
  // (S2) version line; return from the background; menu backdrops; shell metrics
  // (S2) buttons of menu, setup, saves, hall, settings and pages
  // (S3) year clock controls and ring
  // (S2) in-game menu, bottom navigation, panel close
  // (S3) map input and window size; first frame of the loop; keyboard
  // (S2) applyStaticTexts(); applySettings();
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
