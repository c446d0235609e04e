/** The open games, drawn anew with every list that the server sends. */
import { onceReleased } from '../../client/held-press';
import { byId, setText } from '../../client/page-elements';
import { drawingOf, patchDrawing } from '../../client/patch-drawing';
import { html, type Markup, markupText, msg, plural, t, tИмя } from '../../lang';
import { RACES, VICTORY_MODES } from '../../rules/content';
import { GAME_START_YEAR, gameYear, SIZE_ORDER } from '../../rules/state';
import { type RoomListEntry, USUAL_SEATS } from '../messages';

/** Nothing in place of a list: the server can't be reached. */
export function нарисоватьСписокКомнат(rooms: readonly RoomListEntry[] | null): void {
  // Going through onceReleased keeps a new list from replacing the rows while one of them is being
  // pressed.
  onceReleased('.net-lobby', () => drawRooms(rooms));
}

/** A list that came under the finger no longer takes its place. */
export function showListNote(text: string, tone = ''): void {
  onceReleased('.net-lobby', () => show(html`<p class="field-note ${tone}">${text}</p>`));
}

/**
 * A null list and an empty one differ: null turns the link mark red and shows the server note,
 * while an empty array means a working link with no games to join. Both leave the count blank.
 */
function drawRooms(rooms: readonly RoomListEntry[] | null): void {
  const link = byId('net-link');
  setText(link, t(rooms ? 'net.linkOk' : 'net.linkNo'));
  if (link) link.className = rooms ? 'green' : 'red';
  setText(byId('net-count'), rooms?.length ? roomCount(rooms) : '');
  if (!rooms) showListNote(t('net.noServer'), 'red');
  else show(rooms.length ? html`${rooms.map(roomRow)}` : emptyList());
}

/**
 * A size that SIZE_ORDER doesn't hold is shown as it came, since there is no known name to look up
 * for it.
 */
function размерИменем(size: string): string {
  return SIZE_ORDER.some((known) => known === size) ? t(`sizeName.${size}`) : size;
}

function show(content: Markup): void {
  const area = byId('net-rooms');
  if (area) patchDrawing(area, drawingOf(markupText(content)));
}

function roomCount(rooms: readonly RoomListEntry[]): string {
  const people = rooms.reduce((sum, { игроков }) => sum + (игроков || 0), 0);
  return msg('net.roomsCount', {
    игр: rooms.length,
    слИгр: wordFor(rooms.length, 'net.wordGames'),
    людей: people,
    слЛюдей: wordFor(people, 'net.wordPlayers'),
  });
}

/** The key holds three forms of one word. */
function wordFor(n: number, key: string): string {
  // A missing form borrows the one before it: "game|games" gives "games" for both few and many,
  // and a single word serves for all three.
  const [one, few = one, many = few] = t(key).split('|');
  return plural(n, one, few, many);
}

function emptyList(): Markup {
  return html`<div class="net-empty">
    <span aria-hidden="true">✦</span><strong>${t('net.noRooms')}</strong><p class="field-note">${t('net.noRoomsSub')}</p>
  </div>`;
}

/**
 * Settings may be absent, so seats fall back to USUAL_SEATS. With 6 seats, 2 people and 2 listed
 * bots the row says that 2 are free, and an overfull room says 0 rather than a negative number. A
 * game under way shows its year instead and can't be pressed.
 */
function roomRow({ код, ведущий, игроков, началась, год, настройки, расы }: RoomListEntry): Markup {
  const { мест = USUAL_SEATS, боты } = настройки ?? {};
  const computers = Array.isArray(боты) ? боты.length : 0;
  const state = началась
    ? msg('net.roomPlaying', { год: год ? gameYear(год) : GAME_START_YEAR })
    : msg('net.roomWaiting', { мест: Math.max(0, мест - игроков - computers) });
  return html`<button class="net-room-row" data-do="join" data-value="${код}" type="button" ${началась && html`disabled`}>
    <b class="net-room-code">${код}</b>
    <span class="net-who"><strong>${ведущий || '—'}</strong><small>${makeUp(настройки ?? {})}</small>
      <span class="net-emblems">${(расы ?? []).map(emblem)}</span></span>
    <span class="net-room-state"><b>${игроков}${!началась && `/${мест}`}</b><small>${state}</small></span>
  </button>`;
}

/**
 * An unknown or absent size or goal simply drops out. When neither is left, the general text
 * stands in, so the line isn't blank.
 */
function makeUp({ size, victory }: RoomListEntry['настройки']): string {
  const mode = VICTORY_MODES.find(({ id }) => id === victory);
  const parts = [size && размерИменем(size), mode && tИмя(mode.name)];
  return parts.filter(Boolean).join(' · ') || t('net.roomAny');
}

function emblem(raceId: string): Markup | null {
  // An id that RACES doesn't hold yields null, so no emblem is made for it.
  const race = RACES.find(({ id }) => id === raceId);
  return race ? html`<span class="emblem" style="color:${race.color}">${race.emblem || '✦'}</span>` : null;
}
