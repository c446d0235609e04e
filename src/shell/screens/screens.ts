/** One of four screens is shown at a time: the menu, the setup, a full page or the game. */

import { UI } from '../../client/interface-state';
import { byId, isShown, setText, show } from '../../client/page-elements';
import { путьКартинки } from '../../client/picture-path';
import { neighbours } from '../../client/rooms';
import type { PageKey, ScreenName } from '../../client/rooms/shell-room';
import { syncShellMetrics } from '../../client/shell-metrics';
import { translatedText } from '../../client/translated-text';
import { type Markup, markupText, t, tHtml, ЯЗЫК } from '../../lang';
import { isSlotEmpty, SAVE_SLOTS } from '../../rules/party';
import { humanPlayer } from '../../rules/state';
import { leaveOpenSlot } from '../party/open-elsewhere';
import { stopAutoPlay } from '../party/year-clock';
import { sizeStageDust } from './stage-dust';

export interface PageTheme {
  readonly bg: string;
  title: string;
  sub: string;
}

/** The texts are put into the player's language by the static texts; the phrases translate those of the saves page. */
export const PAGE_THEMES: Readonly<Record<PageKey, PageTheme>> = {
  saves: { bg: 'menu-bg.jpg', title: 'СОХРАНЕНИЯ', sub: 'Три партии живут независимо' },
  help: { bg: 'help-bg.jpg', title: 'СПРАВКА', sub: 'Как устроена галактика' },
  hall: { bg: 'hall-bg.jpg', title: 'ЗАЛ СЛАВЫ', sub: 'Летопись завершённых партий' },
  settings: { bg: 'settings-bg.jpg', title: 'НАСТРОЙКИ', sub: 'Звук, вид и управление' },
  about: { bg: 'hall-bg.jpg', title: 'ОБ ИГРЕ', sub: 'Что это, как сделано и кем' },
};

/** What the party tells and asks lies over every screen. */
const PARTY_CARDS = '#gameover-overlay, .stage-scrim, .vstrecha-scrim';

export let lastScreen: ScreenName = 'menu';
let pageReturnTo: ScreenName = 'menu';

export function showScreen(name: ScreenName): void {
  if (name === 'menu' || name === 'game') globalThis.ОБНОВЛЕНИЕ?.всёХорошо?.();
  // A page that is only drawn anew keeps what the years behind it have brought.
  if (name !== 'game' && name !== lastScreen) {
    for (const card of document.querySelectorAll(PARTY_CARDS)) card.remove();
  }
  neighbours.keepBattleOn?.(name);
  if (name !== 'game') neighbours.closeViewers?.();
  neighbours.closePanel?.();
  neighbours.применитьОбликРасы?.(name === 'game' ? humanPlayer().race : null);
  if (UI.pendingSendShips || UI.sendTargetStarId) neighbours.cancelSendMode?.();
  if (name === 'menu') animateReturn(lastScreen !== 'menu');
  if (name !== 'game' && lastScreen === 'game') neighbours.leaveMap?.();

  lastScreen = name;
  show(byId('screen-menu'), name === 'menu');
  show(byId('screen-setup'), name === 'setup');
  show(byId('screen-page'), name === 'page');
  show(byId('screen-game'), name === 'game');
  show(byId('starfield'), name === 'menu' || name === 'setup');

  if (name === 'menu') arriveAtMenu();
  if (name === 'setup') setTimeout(translateSetup);
  if (name === 'game') requestAnimationFrame(fitGameScreen);
  syncShellMetrics();
}

/** `html` is written in Russian; the phrases put it into the player's language. */
export function openPage(key: PageKey, html: Markup): void {
  neighbours.closePanel?.();
  const theme = PAGE_THEMES[key];
  if (!isShown('screen-page') && lastScreen !== 'page') pageReturnTo = lastScreen;
  const picture = `url("${путьКартинки(theme.bg)}")`;
  for (const id of ['screen-page', 'page-banner']) byId(id)?.style.setProperty('--picture', picture);
  setText(byId('page-title'), translatedText(theme.title));
  setText(byId('page-sub'), translatedText(theme.sub));
  const body = byId('page-body');
  if (body) body.innerHTML = tHtml(markupText(html));
  showScreen('page');
  // The dimming layer can outlive a closed panel.
  show(byId('panel-scrim'), false);
  byId('panel-wrap')?.style.removeProperty('z-index');
  byId('screen-page')?.querySelector('.setup-scroll')?.scrollTo(0, 0);
  neighbours.syncOverlayHistory?.();
}

/** The player is in the party, be it behind a page opened from its menu. */
export function isInParty(): boolean {
  return (lastScreen === 'page' ? pageReturnTo : lastScreen) === 'game';
}

export function leavePage(): void {
  showScreen(pageReturnTo);
}

/** The return animation starts again on every return, but not when the first screen opens. */
function animateReturn(returning: boolean): void {
  const menu = byId('screen-menu');
  if (!menu) return;
  menu.classList.remove('back-in');
  if (!returning) return;
  void menu.offsetWidth;
  menu.classList.add('back-in');
}

export function showWayToParties(): void {
  const button = byId('btn-continue');
  show(button, !SAVE_SLOTS.every(isSlotEmpty));
  setText(button, t('menu.loadGame'));
}

function arriveAtMenu(): void {
  // They would lie there unseen, and take a back press each to close.
  neighbours.closeStarTooltip?.();
  neighbours.closeMinimapOverlay?.();
  showWayToParties();
  neighbours.returnToTheme?.();
  stopAutoPlay();
  leaveOpenSlot();
}

/** The window, the language and the number of motes may have changed while another screen was up. */
function fitGameScreen(): void {
  neighbours.updateTopbar?.();
  neighbours.returnToMap?.();
  neighbours.renderMap?.();
  neighbours.refreshStarCard?.();
  sizeStageDust();
}

/** What stood in a piece of text before its translation, for the next change of language. */
const russianTexts = new WeakMap<Text, string>();

/** Only texts are written: new elements would have lost their handlers. */
function translateSetup(): void {
  const screen = byId('screen-setup');
  if (!screen) return;
  const texts = document.createTreeWalker(screen, NodeFilter.SHOW_TEXT);
  while (texts.nextNode()) {
    const node = texts.currentNode as Text;
    const russian = russianTexts.get(node) ?? node.data;
    if (!/[А-яЁё]/.test(russian)) continue;
    const translated = ЯЗЫК === 'ru' ? russian : translatedText(russian);
    if (translated === node.data) continue;
    node.data = translated;
    russianTexts.set(node, russian);
  }
}
