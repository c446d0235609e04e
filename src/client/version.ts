/** The version of the release, set by hand. */
import { t } from '../lang';

export const ВЕРСИЯ_ИГРЫ = '0.9';
export const ДАТА_ВЕРСИИ_RU = 'сентябрь 2026';

export function датаВерсии(): string {
  const text = t('about.released');
  return text && text !== 'about.released' ? text : ДАТА_ВЕРСИИ_RU;
}
