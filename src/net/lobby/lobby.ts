/** The lobby: who I am, whether the server answers, and three ways into a game: make one, type its code, or tap it. */
import { keptText } from '../../client/device-texts';
import { neighbours } from '../../client/rooms';
import { gameServerAddress } from '../../client/server-address';
import { WINDOWS } from '../../client/windows';
import { html, type Markup, msg, t } from '../../lang';
import { settings } from '../../rules/state';
import { lastGathering, lastRooms, rememberGathering } from '../kept/last-room';
import { roomLeftForUpdate } from '../kept/update-return';
import type { RoomSettings } from '../messages';
import { сетьСообщение } from '../notices';
import { сетьВыйти, сетьИдёт, сетьПодключиться } from '../session';
import { СЕТЬ } from '../session-record';
import { показатьВводКода, показатьНастройкиСвязи } from './lobby-dialogs';
import { openNetworkPage } from './network-page';
import { showListNote, нарисоватьСписокКомнат } from './room-list';
import { показатьКомнату } from './room-screen';
import { сетьЗакрытьСписок, сетьСмотретьСписок } from './room-watcher';

const ADDRESS_KEY = 'zvd_net_addr';
export const NAME_KEY = 'zvd_net_name';

interface Lobby {
  /** An address for this run that comes before all others. */
  адрес: string | null;
  имя: string | null;
  /** What this client last announced as a host. A room that it hosts later starts from there, on another map. */
  настройки: RoomSettings | null;
}

export const ЛОББИ: Lobby = { адрес: null, имя: null, настройки: null };

/** Nothing for an installed copy whose build names no server. */
function лоббиАдрес(): string | null {
  return ЛОББИ.адрес || keptText(ADDRESS_KEY) || gameServerAddress();
}

export function лоббиИмя(): string {
  return (ЛОББИ.имя || keptText(NAME_KEY) || settings.lastCorpName || t('net.nameless')).toUpperCase();
}

/** Dialogs above the lobby stay. */
export function лоббиЗакрыть(): void {
  сетьЗакрытьСписок();
  for (const page of document.querySelectorAll('.scrim.net-lobby, .scrim.net-room')) page.remove();
}

export function открытьСетевоеЛобби(): void {
  // A dialog would lie hidden beneath it.
  WINDOWS.lobbyDialog.close();
  лоббиЗакрыть();
  openNetworkPage('net-lobby', lobbyMarkup(), {
    leave() {
      сетьВыйти();
      лоббиЗакрыть();
      neighbours.releaseOverlayHistory?.();
    },
    rename: показатьНастройкиСвязи,
    create: () => void войтиВКомнату(null),
    code: показатьВводКода,
    join: (code) => void войтиВКомнату(code),
  });
  watchRooms();
}

function watchRooms(): void {
  const address = лоббиАдрес();
  if (address) сетьСмотретьСписок(address, нарисоватьСписокКомнат);
  else нарисоватьСписокКомнат(null);
}

/** Without a code a new room is made. */
export async function войтиВКомнату(code: string | null): Promise<void> {
  const address = лоббиАдрес();
  showListNote(t('net.connecting'));
  // Browsers open one link to a server after the other: on a slow line the room's would wait too long for the list's.
  сетьЗакрытьСписок();
  try {
    if (!address) throw new Error('No server is known');
    if (!(await сетьПодключиться(address, лоббиИмя(), code))) return;
    await roomTold();
  } catch {
    watchRooms();
    showListNote(t('net.noServer'), 'red');
    // The list, which asks less of the server, may be back at once.
    сетьСообщение(t('net.noServer'));
    return;
  }
  // What its player has turned to meanwhile would lie hidden beneath the room, and over its party.
  WINDOWS.lobbyDialog.close();
  лоббиЗакрыть();
  показатьКомнату();
}

/** A server that has lost its database still takes links, and closes them before it has let anybody in. */
function roomTold(): Promise<void> {
  return new Promise((isThere, isLost) => {
    СЕТЬ.наОбновление = (room) => {
      if (room) isThere();
      else if (!сетьИдёт()) isLost(new Error('The link led into no room'));
    };
  });
}

/** For a page that has been loaded anew for an update: what leads to where it was. */
export function wayBackAfterUpdate(): (() => void) | null {
  const code = roomLeftForUpdate();
  if (code === null) return null;
  return () => {
    // Should the line fail now, the way is still there to be pressed.
    if (code && !lastRooms().includes(code)) rememberGathering(code);
    открытьСетевоеЛобби();
    if (code) void войтиВКомнату(code);
  };
}

function lobbyMarkup(): Markup {
  const name = лоббиИмя();
  return html`
    <div class="setup-scroll scrolls">
      <header class="setup-banner">
        <h1 class="banner-title">${t('net.title')}</h1>
        <p class="banner-sub">${t('net.sub')}</p>
      </header>
      <div class="setup-plate">
        <div class="setup-column">
          <section class="field">
            <h2 class="field-label">${t('net.youAre')}</h2>
            <div class="net-line">
              <span class="net-avatar" aria-hidden="true">${[...name][0] ?? '?'}</span>
              <span class="net-who"><strong>${name}</strong><small>${t('net.yourNameSub')}</small></span>
              <button class="btn btn-small btn-quiet" data-do="rename" type="button">${t('net.rename')}</button>
            </div>
            <div class="net-line">
              <span class="net-avatar" aria-hidden="true">🛰</span>
              <span class="net-who"><strong>${t('net.serverCommon')}</strong><small id="net-link" role="status">${t('net.checking')}</small></span>
            </div>
          </section>
          ${returnButton(lastGathering(), 'net.returnToRoom')} ${waysToParties(lastRooms())}
          <div class="net-ways">
            ${way('create', '✦', 'net.create', 'net.createSub')} ${way('code', '⇥', 'net.join', 'net.joinSub')}
          </div>
        </div>
        <section class="field">
          <div class="field-head">
            <h2 class="field-label">${t('net.rooms')}</h2>
            <span id="net-count" class="field-value net-count"></span>
          </div>
          <div id="net-rooms" class="net-rooms"><p class="field-note">${t('net.looking')}</p></div>
        </section>
      </div>
    </div>
    <footer class="screen-actions mouse-only">
      <button class="btn btn-quiet" data-do="leave" type="button">${t('net.back')}</button>
    </footer>`;
}

function way(action: string, sign: string, title: string, note: string): Markup {
  return html`<button class="net-way" data-do="${action}" type="button">
    <span class="net-way-sign" aria-hidden="true">${sign}</span><strong>${t(title)}</strong><small>${t(note)}</small>
  </button>`;
}

/** Several take no more room than one, or they would push all else off a phone's screen. */
function waysToParties(codes: readonly string[]): Markup | null {
  if (codes.length < 2) return returnButton(codes[0], 'net.return');
  const wayTo = (code: string) =>
    html`<button class="btn btn-small" data-do="join" data-value="${code}" type="button">${code}</button>`;
  return html`<div class="net-way net-return" role="group" aria-label="${t('net.return')}">
    <span class="net-way-sign" aria-hidden="true">⟲</span><strong>${t('net.return')}</strong>
    <span class="net-codes">${codes.map(wayTo)}</span>
  </div>`;
}

/** The way back for whoever has closed or reloaded the page. */
function returnButton(код: string | undefined, title: string): Markup | null {
  if (!код) return null;
  return html`<button class="net-way net-return" data-do="join" data-value="${код}" type="button">
    <span class="net-way-sign" aria-hidden="true">⟲</span><strong>${t(title)}</strong><small>${msg('net.returnSub', { код })}</small>
  </button>`;
}
