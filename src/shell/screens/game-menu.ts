/** The menu inside a party. */

import { askPlayer } from '../../client/overlay-card';
import { byId } from '../../client/page-elements';
import { путьКартинки } from '../../client/picture-path';
import { neighbours, openRoom } from '../../client/rooms';
import { html, type Markup, t } from '../../lang';
import { saveFailureText, saveGame } from '../../rules/party';
import { G, humanPlayer } from '../../rules/state';
import { tellOnceStored } from '../record-copies';
import { openSettingsScreen } from '../settings/settings-page';
import { showScreen } from './screens';

/**
 * Each entry is the data for one button. Its id is used twice: entryButton writes it into the
 * markup, and openGameMenu looks the button up by it to attach the action, so an id must be unique
 * in the page.
 */
interface MenuEntry {
  readonly id: string;
  readonly label: string;
  /** A picture below `icons/`, or a sign. */
  readonly icon: string;
  /** What stands behind the label. */
  readonly extra?: () => Markup | null;
  readonly action: (event: Event) => void;
  readonly danger?: boolean;
}

/**
 * The arrow functions read `neighbours` at the press, not while this module loads, so a panel
 * function that is put there later is still found.
 */
const GAME_ENTRIES: readonly MenuEntry[] = [
  { id: 'm-map', label: 'gmenu.map', icon: 'm_map.png', action: toggleMinimap },
  {
    id: 'm-score',
    label: 'gmenu.score',
    icon: 'm_score.png',
    extra: ownScore,
    action: () => openRoom(neighbours.openScorePanel),
  },
  { id: 'm-trade', label: 'gmenu.trade', icon: '📦', action: () => openRoom(neighbours.openTradePanel) },
  {
    id: 'm-diplo',
    label: 'gmenu.diplo',
    icon: '🕊',
    extra: waitingOffers,
    action: () => openRoom(neighbours.openDiploPanel),
  },
  { id: 'm-tax', label: 'gmenu.economy', icon: 'm_tax.png', action: () => openRoom(neighbours.openTaxPanel) },
  { id: 'm-log', label: 'gmenu.log', icon: 'm_log.png', action: () => openRoom(neighbours.openLogPanel) },
];

/**
 * leaveFor runs while the module loads and returns the handler for the press. The exit goes
 * without it, because a refused question keeps the player in the party; when he does leave,
 * showScreen closes the panel.
 */
const SYSTEM_ENTRIES: readonly MenuEntry[] = [
  { id: 'm-settings', label: 'gmenu.settings', icon: 'm_settings.png', action: leaveFor(openSettingsPage) },
  { id: 'm-save', label: 'gmenu.save', icon: 'm_save.png', action: leaveFor(storeParty) },
  { id: 'm-help', label: 'gmenu.help', icon: 'm_help.png', action: leaveFor(openHelp) },
  { id: 'm-exit', label: 'gmenu.exit', icon: 'm_exit.png', action: exitToMenu, danger: true },
];

/**
 * Passes itself as `redraw`, so labels, score and waiting offers are worked out anew whenever the
 * panel is drawn again.
 */
export function openGameMenu(): void {
  const body = html`
    <h3 class="section-title">${t('gmenu.game')}</h3>
    <div class="gmenu">${GAME_ENTRIES.map(entryButton)}</div>
    <h3 class="section-title">${t('gmenu.system')}</h3>
    <div class="gmenu">${SYSTEM_ENTRIES.map(entryButton)}</div>`;
  neighbours.openPanel?.(t('gmenu.title'), body, {
    key: 'menu',
    redraw: openGameMenu,
    wire(_, signal) {
      // The buttons carry no handlers in the markup, so they are found by id once it stands in the
      // page. Aborting the signal removes all these listeners together.
      for (const { id, action } of [...GAME_ENTRIES, ...SYSTEM_ENTRIES]) {
        byId(id)?.addEventListener('click', action, { signal });
      }
    },
  });
}

function entryButton({ id, label, icon, extra, danger }: MenuEntry): Markup {
  // The ending decides: 'm_map.png' becomes an image at icons/m_map.png, while '📦' is set as text.
  const picture = icon.endsWith('.png')
    ? html`<img src="${путьКартинки(`icons/${icon}`)}" alt="" draggable="false">`
    : html`<span>${icon}</span>`;
  return html`<button id="${id}" class="gmenu-entry ${danger && 'danger'}" type="button">
    <span class="gmenu-icon">${picture}</span><span>${t(label)}${extra?.()}</span>
  </button>`;
}

function ownScore(): Markup | null {
  const me = humanPlayer();
  // Without a human player the label stands alone. A score of 41.6 is shown as 42, a missing one
  // as 0.
  return me && html`<span class="dim"> · ${Math.round(me.score ?? 0)}</span>`;
}

function waitingOffers(): Markup | null {
  // A missing neighbour counts as no offers, and zero draws no mark at all.
  const mine = neighbours.offersToMe?.().length ?? 0;
  return mine > 0 ? html`<span class="gold"> • ${mine}</span>` : null;
}

/** The press must not reach the page-wide rule that closes the minimap again at once. */
function toggleMinimap(event: Event): void {
  event.stopPropagation();
  neighbours.closePanel?.();
  neighbours.toggleMinimapOverlay?.();
}

/**
 * The panel is closed before `next` runs; in the other order a panel that `next` opens, such as
 * the help, would be closed at once.
 */
function leaveFor(next: () => void): () => void {
  return () => {
    neighbours.closePanel?.();
    next();
  };
}

/**
 * The import is read only at the press. Handed to leaveFor directly, it would be read while the
 * modules are still loading.
 */
function openSettingsPage(): void {
  openSettingsScreen();
}

function openHelp(): void {
  openRoom(neighbours.openHelpPanel);
}

/** A network party lives on the server: written here, it would replace the player's own party. */
function storeParty(): void {
  // In the other branch the arguments run from left to right, so the save has been tried before
  // the failure text for the second argument is fetched.
  if (G.сетеваяИгра) neighbours.showToast?.(t('toast.networkNotSaved'));
  else void tellOnceStored(t(saveGame() ? 'toast.saved' : saveFailureText()), t(saveFailureText()));
}

async function exitToMenu(): Promise<void> {
  // A network party is left without saving. Otherwise the save comes first, and the question is
  // asked only if it fails; answering no ends here with the party still on screen.
  if (G.сетеваяИгра) leaveNetworkParty();
  else if (!saveGame() && !(await leavesUnsaved())) return;
  showScreen('menu');
}

function leavesUnsaved(): Promise<boolean> {
  return askPlayer({
    title: t('exit.unsavedTitle'),
    text: t(saveFailureText()),
    yes: t('exit.anyway'),
    no: t('exit.stay'),
  });
}

/** While the room is connected, its states would go on replacing whatever party is opened next. */
export function leaveNetworkParty(): void {
  // `G` may be absent, because the saves page also calls this from the main menu, before a party
  // has been loaded.
  if (G?.сетеваяИгра) neighbours.сетьВыйти?.();
}
