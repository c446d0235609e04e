/** Settings whose change does more than write a field. */

import { neighbours } from '../../client/rooms';
import { applyDataLanguage, type LangCode, setLang, t } from '../../lang';
import { translateMadeNames } from '../../rules/party';
import { G, saveSettings, settings } from '../../rules/state';
import { applyStaticTexts } from '../screens/static-texts';
import { openSettingsScreen } from './settings-page';

/** The platform takes a moment to enter or leave full screen. */
const FULLSCREEN_SETTLES = 120;

export function changeLanguage(code: LangCode): void {
  settings.lang = code;
  setLang(code);
  applyDataLanguage();
  if (G?.сетеваяИгра) translateMadeNames(G);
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
