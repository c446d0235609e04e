/** The window on the room during a party: a chip over the map, with the players and what holds the years. */
import { setText } from '../../client/page-elements';
import { neighbours } from '../../client/rooms';
import { html, type Markup, msg, NO_MARKUP, t } from '../../lang';
import { G, humanPlayer } from '../../rules/state';
import { сетьИдёт, сетьОтправить } from '../link';
import type { RoomPlayer } from '../messages';
import { playerColour } from '../player-colour';
import { СЕТЬ } from '../session-record';

const LINK_MARKS: Readonly<Record<string, string>> = { плохая: ' ?', нет: ' ✕' };

const REDRAW_EVERY = 1000;
/** Seven long ones would cover half of a small phone. */
const MOST_NAMES = 3;

let drawnBar: Element | undefined;

export function keepChipDrawn(): void {
  stopChip();
  СЕТЬ.полосаТаймер = setInterval(сетьНарисоватьПолосу, REDRAW_EVERY);
  сетьНарисоватьПолосу();
}

export function stopChip(): void {
  clearInterval(СЕТЬ.полосаТаймер);
}

/** Costs one comparison of texts when nothing has changed. */
export function сетьНарисоватьПолосу(): void {
  if (!G) return;
  neighbours.renderGalacticBar?.();
  showChipSeconds();
}

/** Changes with all that the chip shows but the seconds: a button made anew every second would miss presses. */
export function сетьПодписьЗначка(): string {
  if (!hasChip()) return '';
  const players = roomPlayers().map(({ имя, связь, ведущий }) => `${имя}:${связь ?? ''}:${Number(ведущий)}`);
  const pause = СЕТЬ.пауза ? `${СЕТЬ.пауза.кто}:${Number(isAsked())}` : '';
  return [players.join('|'), pause, Number(СЕТЬ.отсчёт !== null), СЕТЬ.код ?? '', awaitedNames()].join('#');
}

export function сетьЗначокПолосы(открыт: boolean): Markup {
  if (!hasChip()) return NO_MARKUP;
  const { пауза, отсчёт, код } = СЕТЬ;
  const colour = пауза ? 'gold' : отсчёт !== null ? 'green' : 'blue';
  const title = `${t('net.room')} ${код ?? ''}`;
  return html`<div class="gal-chip net-chip ${открыт && 'open'}" data-gal="net" style="--chip:var(--${colour})">
    <button class="net-chip-head" type="button" aria-expanded="${String(открыт)}" aria-label="${title}">
      <span class="net-chip-sign" aria-hidden="true">⇄</span><span class="gal-num" data-net-number>${chipNumber()}</span>
    </button>
    ${открыт && html`<div class="net-chip-room"><b>${title}</b>${roomPlayers().map(playerLine)}${timeLine()}</div>`}
  </div>`;
}

/** A press on the button must not fold the chip. */
export function сетьПривязатьЗначок(bar: Element): void {
  drawnBar = bar;
  const button = bar.querySelector<HTMLButtonElement>('[data-net-pause]');
  button?.addEventListener('click', (event) => {
    event.stopPropagation();
    button.disabled = true;
    сетьОтправить({ вид: 'пауза', надо: false });
  });
}

/** What holds the years also stands at the year's button, since a star's card may lie over the chip. */
function showChipSeconds(): void {
  setText(
    drawnBar?.ownerDocument.getElementById('year-note') ?? null,
    hasChip() ? timeText() || fallenNote() : '',
  );
  setText(drawnBar?.querySelector('[data-net-number]') ?? null, String(chipNumber()));
  setText(drawnBar?.querySelector('[data-net-time]') ?? null, timeText());
}

function playerLine({ имя, цвет, ведущий, связь }: RoomPlayer): Markup {
  const isAway = связь !== undefined && связь !== 'есть';
  return html`<span class="${isAway && 'away'}" style="color:${playerColour(цвет)}">${ведущий && '★ '}${имя}${LINK_MARKS[связь]}</span>`;
}

function timeLine(): Markup | null {
  const { пауза, отсчёт, я } = СЕТЬ;
  if (!timeText()) return null;
  const key = пауза?.кто === я ? 'net.resume' : 'net.ask';
  return html`<span class="dim" data-net-time>${timeText()}</span>
    ${пауза?.кто && отсчёт === null && html`<button class="btn btn-small" data-net-pause type="button" ${isAsked() && html`disabled`}>${t(key)}</button>`}`;
}

function timeText(): string {
  const { пауза, отсчёт, я } = СЕТЬ;
  if (отсчёт !== null) return msg('net.resumeIn', { сек: Math.max(1, отсчёт) });
  const seconds = pauseSeconds();
  if (!пауза || seconds === null) return awaitedNames() && msg('net.waitingFor', { кто: awaitedNames() });
  return msg(пауза.кто === я ? 'net.yourPause' : 'net.theirPause', { кто: пауза.имя, сек: seconds });
}

/** The party goes on without a power that has fallen, and its player may watch. */
function fallenNote(): string {
  return humanPlayer()?.alive === false ? t('end.playerFellDraw') : '';
}

function awaitedNames(): string {
  const names = roomPlayers().flatMap(({ isAwaited, id, имя }) => (isAwaited && id !== СЕТЬ.я ? [имя] : []));
  const more = names.length - MOST_NAMES;
  return names.slice(0, MOST_NAMES).join(', ') + (more > 0 ? ` +${more}` : '');
}

function chipNumber(): number {
  return pauseSeconds() ?? roomPlayers().length;
}

/** Somebody has asked to go on already. The holder can still end the pause at once. */
function isAsked(): boolean {
  const { пауза, я } = СЕТЬ;
  return пауза !== null && пауза.кто !== я && пауза.просьбаОсталось != null;
}

function hasChip(): boolean {
  return Boolean(G?.сетеваяИгра) && сетьИдёт();
}

function roomPlayers(): readonly RoomPlayer[] {
  return СЕТЬ.комната?.игроки ?? [];
}

/** Somebody's wish to go on ends the pause before its time. Nothing when only the return of friends does. */
function pauseSeconds(): number | null {
  const { осталось, просьбаОсталось } = СЕТЬ.пауза ?? {};
  const left = Math.min(осталось ?? Infinity, просьбаОсталось ?? Infinity);
  return left === Infinity ? null : Math.ceil(left / 1000);
}
