/**
 * What network play tells its player: a toast in passing, and under the top bar a strip that says, for as long as it is
 * so, that nothing ordered reaches the party.
 */
import { onceReleased } from '../client/held-press';
import { byId } from '../client/page-elements';
import { neighbours } from '../client/rooms';
import { notePlaces } from '../client/seen-places';
import { html, markupText, t } from '../lang';
import { G } from '../rules/state';

const WHAT_IT_MOVES = '#screen-game';

export function сетьСообщение(text: string): void {
  neighbours.showToast?.(text);
}

/** Where the game has stopped trying by itself, a press `returns`. */
export function showLostLink(text: string, returns?: () => unknown): void {
  onceReleased(WHAT_IT_MOVES, () => drawStrip(text, returns));
}

export function hideLostLink(): void {
  onceReleased(WHAT_IT_MOVES, () => fill(stripElement(), ''));
}

function drawStrip(text: string, returns?: () => unknown): void {
  const strip = stripElement();
  if (!strip || !G?.сетеваяИгра || !neighbours.isInParty?.()) return;
  fill(
    strip,
    markupText(
      html`<span>${text}</span>${returns && html`<button class="btn btn-small btn-primary" type="button">${t('net.comeBack')}</button>`}`,
    ),
  );
  strip.querySelector('button')?.addEventListener('click', () => returns?.());
}

/** The card of a star lies below the strip; panels rise from the lower edge. */
function fill(strip: HTMLElement | null, markup: string): void {
  const card = strip && byId('star-tooltip');
  if (card) notePlaces(card);
  if (strip) strip.innerHTML = markup;
}

function stripElement(): HTMLElement | null {
  return globalThis.document ? byId('lost-link') : null;
}
