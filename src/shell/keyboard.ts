/** The keys of the game screen, and the taking of a new key on the settings page. */

import { UI } from '../client/interface-state';
import { isTyping, pressesControl, pressOncePerKey, watchKeyWalks } from '../client/keys';
import { byId, isShown } from '../client/page-elements';
import { neighbours } from '../client/rooms';
import { isGameOutOfReach } from '../client/windows';
import { t } from '../lang';
import { приблизитьОтСередины } from '../map/input/zoom-input';
import { G, type KeyAction, saveSettings, settings } from '../rules/state';
import { toggleAutoPlay } from './party/year-clock';
import { performEndTurn } from './party/year-tail';
import { openSettingsScreen } from './settings/settings-page';

const KEY_ZOOM = 1.35;
/** One press of the closing key releases the focus on a ship or closes a window, never both. */
const ONE_PRESS = 80;

const MODIFIER = /^(Control|Alt|Meta)/;

const KEY_SIGNS: Readonly<Record<string, string>> = {
  Escape: 'ESC',
  Equal: '+',
  Minus: '−',
  ArrowUp: '↑',
  ArrowDown: '↓',
  ArrowLeft: '←',
  ArrowRight: '→',
  Tab: 'TAB',
};

/** Where two actions share a key the earlier one acts. */
const ACTIONS: readonly (readonly [KeyAction, () => void])[] = [
  ['endTurn', passYear],
  ['pause', toggleAutoPlay],
  ['menu', closeTopWindow],
  ['zoomIn', () => приблизитьОтСередины(KEY_ZOOM)],
  ['zoomOut', () => приблизитьОтСередины(1 / KEY_ZOOM)],
  ['science', () => pressTab('science')],
  ['yard', () => pressTab('yard')],
  ['fleet', () => pressTab('fleet')],
  ['colonies', () => pressTab('colonies')],
  ['map', () => pressTab('map')],
];

/** These work also while a battle, a viewer or a card lies over the game. */
const ALWAYS_AT_HAND: ReadonlySet<KeyAction> = new Set(['endTurn', 'pause', 'menu']);

/** Held down, their keys go on. Those of the others would close one window after the other, or open and close one. */
const GOING_ON: ReadonlySet<KeyAction> = new Set(['endTurn', 'zoomIn', 'zoomOut']);

/** The action whose new key is awaited. */
export let ждёмКлавишу: KeyAction | null = null;
let __фокусСнятВ = Number.NEGATIVE_INFINITY;

export function wireKeyboard(): void {
  watchKeyWalks();
  pressOncePerKey();
  document.addEventListener('keydown', (event) => {
    // The wait ends with the button that shows it, however the player has left the page.
    if (!document.querySelector('#screen-page:not(.hidden) .key-button.wait')) ждёмКлавишу = null;
    if (ждёмКлавишу) takeKey(event, ждёмКлавишу);
    else if (!isTyping(event) && isShown('screen-game')) runShortcut(event);
  });
}

export function awaitKeyFor(action: KeyAction | null): void {
  ждёмКлавишу = action;
}

/** The battle screen and the fleet view tell when they let go of a ship. */
export function noteLostFocus(): void {
  __фокусСнятВ = performance.now();
}

/** A key as the settings page names it, from its place on the keyboard. */
export function имяКлавиши(code: string | undefined): string {
  if (!code) return '—';
  if (code === 'Space') return t('key.space');
  if (code === 'Enter') return t('key.enter');
  return KEY_SIGNS[code] ?? code.replace(/^(Key|Digit)/, '');
}

/** Escape leaves the binding as it was. */
function takeKey(event: KeyboardEvent, action: KeyAction): void {
  event.preventDefault();
  // The key that has pressed the button is still down.
  if (event.repeat) return;
  if (event.code !== 'Escape') {
    settings.keys = { ...settings.keys, [action]: event.code };
    saveSettings(settings);
  }
  ждёмКлавишу = null;
  openSettingsScreen();
}

function runShortcut(event: KeyboardEvent): void {
  // These belong to the browser: copying must not open the colonies. Alone such a key can be bound like any other.
  if ((event.ctrlKey || event.metaKey || event.altKey) && !MODIFIER.test(event.code)) return;
  const bound = ACTIONS.find(([action]) => settings.keys?.[action] === event.code);
  if (!bound || pressesControl(event)) return;
  event.preventDefault();
  if (event.repeat && !GOING_ON.has(bound[0])) return;
  if (!isGameOutOfReach() || ALWAYS_AT_HAND.has(bound[0])) bound[1]();
}

/** The years of a network party are counted by its server. */
function passYear(): void {
  if (G && !G.сетеваяИгра) performEndTurn();
}

/** With no window open it leaves the choice of a target for the fleet. */
function closeTopWindow(): void {
  if (performance.now() - __фокусСнятВ < ONE_PRESS || neighbours.closeTopOverlay?.() || isGameOutOfReach())
    return;
  if (UI.pendingSendShips || UI.sendTargetStarId) neighbours.cancelSendMode?.();
}

function pressTab(panel: string): void {
  byId('bottomnav')?.querySelector<HTMLElement>(`.nav-btn[data-panel="${panel}"]`)?.click();
}
