/**
 * The strip under the top bar that says, for as long as it is so, that nothing ordered reaches the party. Where the
 * game has stopped trying by itself, a press tries again.
 */
import { onceReleased } from '../client/held-press';
import { byId } from '../client/page-elements';
import { neighbours } from '../client/rooms';
import { html, markupText, t } from '../lang';
import { G } from '../rules/state';
import { comeBack } from './session';

const WHAT_IT_MOVES = '#screen-game';

export function showLostLink(text: string, canReturn: boolean): void {
  onceReleased(WHAT_IT_MOVES, () => drawStrip(text, canReturn));
}

export function hideLostLink(): void {
  onceReleased(WHAT_IT_MOVES, () => stripElement()?.replaceChildren());
}

function drawStrip(text: string, canReturn: boolean): void {
  const strip = stripElement();
  if (!strip || !G?.сетеваяИгра || !neighbours.isInParty?.()) return;
  strip.innerHTML = markupText(
    html`<span>${text}</span>${canReturn && html`<button class="btn btn-small btn-primary" type="button">${t('net.comeBack')}</button>`}`,
  );
  strip.querySelector('button')?.addEventListener('click', () => void tryAgain());
}

async function tryAgain(): Promise<void> {
  showLostLink(t('net.connecting'), false);
  if (!(await comeBack())) showLostLink(t('net.noLink'), true);
}

function stripElement(): HTMLElement | null {
  return globalThis.document ? byId('lost-link') : null;
}
