/** Settings whose change does more than write a field. */
import { applyDataLanguage, type LangCode, setLang, t } from '../lang';
import { saveSettings, settings } from '../rules/state';
import { neighbours } from './neighbours';
import { openSettingsScreen } from './settings-page';
import { applyStaticTexts } from './static-texts';

/** The platform takes a moment to enter or leave full screen. */
const FULLSCREEN_SETTLES = 120;

export function changeLanguage(code: LangCode): void {
  settings.lang = code;
  setLang(code);
  applyDataLanguage();
  saveSettings(settings);
  applyStaticTexts();
}

export async function toggleFullscreen(): Promise<void> {
  try {
    if (document.fullscreenElement) await document.exitFullscreen();
    else await document.documentElement.requestFullscreen();
  } catch {
    neighbours.showToast?.(t('toast.noFullscreen'));
  }
  setTimeout(openSettingsScreen, FULLSCREEN_SETTLES);
}
