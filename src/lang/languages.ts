import type { Dictionary, LangCode } from './dictionary';
import { LANG_EN_DATA } from './en/data';
import { LANG_EN_HELP } from './en/help';
import { LANG_EN_PHRASES } from './en/phrases';
import { LANG_EN } from './en/ui';
import { ownText } from './own-texts';
import { LANG_RU } from './ru/ui';
import { LANG_UK_DATA } from './uk/data';
import { LANG_UK_HELP } from './uk/help';
import { LANG_UK_PHRASES } from './uk/phrases';
import { LANG_UK } from './uk/ui';

export const LANGS: Readonly<Record<LangCode, { readonly название: string; readonly код: LangCode }>> = {
  ru: { название: 'Русский', код: 'ru' },
  en: { название: 'English', код: 'en' },
  uk: { название: 'Українська', код: 'uk' },
};

/** The language the player reads now. Russian until `setLang` is called. */
export let ЯЗЫК: LangCode = 'ru';

export function setLang(code: string): void {
  ЯЗЫК = isLangCode(code) ? code : 'en';
  if (typeof document !== 'undefined') document.documentElement.lang = ЯЗЫК;
}

/** The first language of the device that the game speaks, for a first start. */
export function detectLang(): LangCode {
  const device = typeof navigator === 'undefined' ? undefined : navigator;
  const preferred = device?.languages?.length ? device.languages : [device?.language ?? 'en'];
  for (const tag of preferred) {
    const code = String(tag).toLowerCase().slice(0, 2);
    if (isLangCode(code)) return code;
  }
  return 'en';
}

export function interfaceText(language: LangCode, key: string): string | undefined {
  return dictionaryText(language, key) ?? ownText(language, key);
}

/** Texts of the content tables. Russian has none: the tables themselves are Russian. */
export function dataText(key: string, language = ЯЗЫК): string | undefined {
  if (language === 'ru') return undefined;
  return entry(language === 'en' ? LANG_EN_DATA : LANG_UK_DATA, key);
}

/** Translations keyed by the Russian phrase itself. */
export function phraseDictionary(): Dictionary | undefined {
  if (ЯЗЫК === 'ru') return undefined;
  return ЯЗЫК === 'en' ? LANG_EN_PHRASES : LANG_UK_PHRASES;
}

/** Keys can come from the network, so what every object inherits is no entry. */
export function entry(dictionary: Dictionary | undefined, key: string): string | undefined {
  const text = dictionary?.[key];
  return typeof text === 'string' ? text : undefined;
}

function isLangCode(code: string): code is LangCode {
  return Object.keys(LANGS).includes(code);
}

function dictionaryText(language: LangCode, key: string): string | undefined {
  if (language === 'ru') return entry(LANG_RU, key);
  if (language === 'en') return entry(LANG_EN, key) ?? entry(LANG_EN_HELP, key);
  return entry(LANG_UK, key) ?? entry(LANG_UK_HELP, key);
}
