/** The texts that stand in the shell markup for good, put into the current language. */

import { устройствоСейчас } from '../../client/device';
import { byId, setText } from '../../client/page-elements';
import type { PageKey } from '../../client/rooms/shell-room';
import { ВЕРСИЯ_ИГРЫ, датаВерсии } from '../../client/version';
import { t } from '../../lang';
import { PAGE_THEMES } from './screens';

/**
 * From a selector to the key of its text. The lookup takes the first match in the document, so a
 * second element with the same class would keep its old words.
 */
const TEXTS: Readonly<Record<string, string>> = {
  '#btn-newgame': 'menu.newGame',
  '#btn-continue': 'menu.continue',
  '#btn-howto': 'menu.help',
  '#btn-about': 'menu.about',
  '#btn-halloffame': 'menu.hall',
  '#btn-network': 'menu.network',
  '#btn-settings': 'menu.settings',
  '#btn-page-back': 'btn.back',
  '.tb-turn .lbl': 'tb.year',
  '.logo-sub': 'menu.sub',
  '#mode-bar-cancel': 'label.cancel',
  '.load-title span': 'menu.title2',
  '.ld-tipbox b': 'boot.tip',
};

const THEMES: readonly (readonly [key: PageKey, title: string, sub: string])[] = [
  ['about', 'menu.about', 'menu.aboutSub'],
  ['hall', 'menu.hall', 'menu.hallSub'],
  ['settings', 'set.title', 'set.sub'],
  ['help', 'menu.help', 'help.howGalaxyWorks'],
];

/**
 * Each name serves twice, as the value of data-panel and as the end of a text key: 'map' leads to
 * nav.map.
 */
const TABS = ['map', 'colonies', 'fleet', 'yard', 'science', 'diplo'];

/**
 * Can be run again at will, since it overwrites what stands there. On a change of language setLang
 * has to come first, because t gives the words of the current language.
 */
export function applyStaticTexts(): void {
  for (const [selector, key] of Object.entries(TEXTS)) setText(document.querySelector(selector), t(key));
  for (const tab of TABS) {
    setText(document.querySelector(`#bottomnav [data-panel="${tab}"] .nt`), t(`nav.${tab}`));
  }
  // The theme objects are changed in place, so whoever reads PAGE_THEMES afterwards gets the new
  // words.
  for (const [key, title, sub] of THEMES) Object.assign(PAGE_THEMES[key], { title: t(title), sub: t(sub) });
  setText(byId('sv-hint'), t(устройствоСейчас() === 'pc' ? 'sv.hint' : 'sv.hintTouch'));
  // Just the first node is rewritten. Setting the text of the whole title would remove the span
  // inside it, which has its own entry in TEXTS.
  const loadingTitle = document.querySelector('.load-title')?.firstChild;
  if (loadingTitle) loadingTitle.nodeValue = t('menu.title1');
  setLines(document.querySelector('.logo-main'), [t('menu.title1'), t('menu.title2')]);
  // The translation marks its line breaks with a tag. Splitting there lets the pieces go in as
  // plain text, not as parsed markup.
  setLines(document.querySelector('.menu-foot'), t('menu.foot').split('<br>'));
  nameIconButtons();
  поставитьВерсию();
}

/** A version mark is only shown by copies that update themselves. */
export function поставитьВерсию(): void {
  const update = globalThis.ОБНОВЛЕНИЕ;
  const parts = [`${t('menu.version')} ${ВЕРСИЯ_ИГРЫ}`, датаВерсии()];
  // The global object may be absent. The mark needs both the switch and a version, of which the
  // first six characters are shown.
  if (update?.включено && update.версия) parts.push(`${t('menu.updated')} ${update.версия.slice(0, 6)}`);
  setText(byId('menu-version'), parts.join(' · '));
}

/**
 * Puts a break before each line but the first: two lines become text, br, text. The old children
 * are replaced, so repeated calls don't pile up.
 */
function setLines(element: Element | null, lines: readonly string[]): void {
  if (!element) return;
  element.replaceChildren(...lines.flatMap((line, i) => (i ? [document.createElement('br'), line] : [line])));
}

/** What icon buttons are called, for screen readers and the pointer's hints. */
function nameIconButtons(): void {
  for (const button of document.querySelectorAll<HTMLElement>('[data-label]')) {
    const name = t(button.dataset.label ?? '');
    button.setAttribute('aria-label', name);
    // A button without a hint stays without one.
    if (button.title) button.title = name;
  }
}
