/** The picker of a computer power's race, over the room. */
import { neighbours } from '../../client/rooms';
import { html, t, tИмя } from '../../lang';
import { RACES, type Race } from '../../rules/content';
import type { BotSeat, RoomPlayer } from '../messages';
import { openNetworkPage } from './network-page';

/** People may share a race; a computer power takes one that nobody holds. */
export function выбратьРасуБота(
  place: number,
  bots: readonly BotSeat[],
  players: readonly Pick<RoomPlayer, 'раса'>[],
  done: (bots: BotSeat[]) => void,
): void {
  // The place being changed is left out, so that its present race stays open to choice.
  const others = bots.filter((_, i) => i !== place);
  // With bots of races A and B, a player of race C and `place` 1, A and C are disabled and B is
  // not. A null race in the set blocks no tile.
  const taken = new Set([...players, ...others].map(({ раса }) => раса));
  const own = bots[place]?.раса ?? null;
  const tile = ({
    id,
    emblem,
    color,
    name,
  }: Race) => html`<button class="race-cell ${id === own && 'sel'}" data-do="pick" data-value="${id}" type="button" style="--power:${color}" aria-pressed="${String(id === own)}" ${taken.has(id) && html`disabled`}>
    <span class="race-emblem emblem">${emblem || '✦'}</span><span class="race-name">${tИмя(name)}</span>
  </button>`;
  // Reads `page`, which gets its value only when `openNetworkPage` returns, so it must not run
  // earlier.
  const close = () => {
    page.remove();
    neighbours.releaseOverlayHistory?.();
  };
  const page = openNetworkPage(
    'net-room net-bot-race',
    html`<div class="setup-scroll scrolls">
        <div class="setup-plate net-narrow">
          <section class="field">
            <h2 class="field-label">${t('net.botRacePick')}</h2>
            <div class="race-grid">
              <button class="race-cell ${own === null && 'sel'}" data-do="pick" data-value="" type="button" aria-pressed="${String(own === null)}">
                <span class="race-emblem">🎲</span><span class="race-name">${t('net.botRandom')}</span>
              </button>
              ${RACES.map(tile)}
            </div>
          </section>
        </div>
      </div>
      <footer class="screen-actions"><button class="btn btn-quiet" data-do="close" type="button">${t('net.back')}</button></footer>`,
    {
      close,
      // The tile of the random race carries an empty value, which `id || null` turns back into
      // null.
      pick(id) {
        // The picker goes before `done` hears of the choice, so that nothing `done` shows lies
        // beneath it.
        close();
        // Builds a new list in which only the bot at `place` is replaced; the caller's list and
        // its bots stay unchanged.
        done(bots.map((bot, i) => (i === place ? { ...bot, раса: id || null } : bot)));
      },
    },
  );
}
