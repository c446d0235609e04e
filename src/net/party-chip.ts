/** The window on the room during a party: a chip over the map, with the players and the shared pause. */
import { html, type Markup, msg, NO_MARKUP, t } from '../lang';
import { G } from '../rules/state';
import type { RoomPlayer } from './messages';
import { playerColour } from './player-colour';
import { сетьИдёт } from './session';
import { СЕТЬ } from './session-record';
import { сетьПоставитьПаузу } from './shared-pause';

const LINK_MARKS: Readonly<Record<string, string>> = { плохая: ' ?', нет: ' ✕' };

/** Changes with all that the chip shows. */
export function сетьПодписьЗначка(): string {
  if (!hasChip()) return '';
  const players = roomPlayers().map(({ имя, связь, ведущий }) => `${имя}:${связь ?? ''}:${Number(ведущий)}`);
  const pause = СЕТЬ.пауза ? `${СЕТЬ.пауза.кто}:${pauseSeconds()}` : '';
  return [players.join('|'), pause, СЕТЬ.отсчёт ?? '', СЕТЬ.код ?? ''].join('#');
}

export function сетьЗначокПолосы(открыт: boolean): Markup {
  if (!hasChip()) return NO_MARKUP;
  const { пауза, отсчёт, код } = СЕТЬ;
  const colour = пауза ? 'gold' : отсчёт !== null ? 'green' : 'blue';
  const number = пауза ? pauseSeconds() : roomPlayers().length;
  const title = `${t('net.room')} ${код ?? ''}`;
  return html`<div class="gal-chip net-chip ${открыт && 'open'}" data-gal="net" style="--chip:var(--${colour})">
    <button class="net-chip-head" type="button" aria-expanded="${String(открыт)}" aria-label="${title}: ${number}">
      <span class="net-chip-sign" aria-hidden="true">⇄</span><span class="gal-num">${number}</span>
    </button>
    ${открыт && html`<div class="net-chip-room"><b>${title}</b>${roomPlayers().map(playerLine)}${timeLine()}</div>`}
  </div>`;
}

/** A press on the button must not fold the chip. */
export function сетьПривязатьЗначок(bar: Element): void {
  const button = bar.querySelector<HTMLButtonElement>('[data-net-pause]');
  button?.addEventListener('click', (event) => {
    event.stopPropagation();
    сетьПоставитьПаузу(false);
    // Until the chip is made anew.
    if (button.dataset.netPause === 'ask') button.disabled = true;
  });
}

function playerLine({ имя, цвет, ведущий, связь }: RoomPlayer): Markup {
  const isAway = связь !== undefined && связь !== 'есть';
  return html`<span class="${isAway && 'away'}" style="color:${playerColour(цвет)}">${ведущий && '★ '}${имя}${LINK_MARKS[связь]}</span>`;
}

function timeLine(): Markup | null {
  const { пауза, отсчёт, я } = СЕТЬ;
  if (отсчёт !== null)
    return html`<span class="dim">${msg('net.resumeIn', { сек: Math.max(1, отсчёт) })}</span>`;
  if (!пауза) return null;
  const isOwn = пауза.кто === я;
  const line = msg(isOwn ? 'net.yourPause' : 'net.theirPause', { кто: пауза.имя, сек: pauseSeconds() });
  return html`<span class="dim">${line}</span>
    <button class="btn btn-small" data-net-pause="${isOwn ? 'resume' : 'ask'}" type="button">${t(isOwn ? 'net.resume' : 'net.ask')}</button>`;
}

function hasChip(): boolean {
  return Boolean(G?.сетеваяИгра) && сетьИдёт();
}

function roomPlayers(): readonly RoomPlayer[] {
  return СЕТЬ.комната?.игроки ?? [];
}

function pauseSeconds(): number {
  return Math.ceil((СЕТЬ.пауза?.осталось ?? 0) / 1000);
}
