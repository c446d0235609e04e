/** The card that opens a new party with the story of the player's race. The years wait under it. */
import { neighbours } from '../../client/rooms';
import { html, markupText, msg, storedHtml, t, tk } from '../../lang';
import { raceById, SPEC_ADJ, type SpecCode } from '../../rules/content';
import { GAME_START_YEAR, humanPlayer, type Player } from '../../rules/state';

/** Ends when the card is closed, or at once when there is nothing to tell. */
export function показатьПрологРасы(): Promise<void> {
  const player = humanPlayer();
  if (!player || !raceById(player.race).prologue) return Promise.resolve();
  const overlay = document.createElement('div');
  overlay.className = 'scrim race-prologue';
  // A press beside the button would give the keys to the game below.
  overlay.tabIndex = -1;
  overlay.innerHTML = markupText(prologueMarkup(player));
  overlay.querySelector<HTMLElement>('.prologue-card')!.style.setProperty('--раса', player.color);
  document.getElementById('app')!.append(overlay);
  const button = overlay.querySelector<HTMLElement>('#pr-go')!;
  button.focus({ preventScroll: true });
  overlay.addEventListener('focus', () => button.focus({ preventScroll: true }));
  neighbours.syncOverlayHistory?.();
  return new Promise((done) => {
    const close = () => {
      overlay.remove();
      neighbours.releaseOverlayHistory?.();
      done();
    };
    button.addEventListener('click', close);
    overlay.addEventListener('keydown', (event) => {
      // Keys pressed over the story are no orders to the game below it.
      event.stopPropagation();
      if (event.key === 'Escape') close();
    });
  });
}

function prologueMarkup(player: Player) {
  const race = raceById(player.race);
  const russian = SPEC_ADJ[player.spec as SpecCode];
  const goalTitle = msg('prologue.goalTitle', { год: GAME_START_YEAR });
  return html`
    <div class="overlay-card prologue-card" role="dialog" aria-modal="true" aria-labelledby="pr-name">
      <header class="pr-head">
        <div class="pr-emblem" aria-hidden="true">${race.emblem || '✦'}</div>
        <h2 id="pr-name" class="pr-name">${player.name}</h2>
        <p class="pr-spec">${russian && tk(`specadj.${player.spec}`, russian)}</p>
      </header>
      <div class="pr-story scrolls">
        ${storedHtml(race.prologue)}
        ${race.goal && html`<p class="pr-goal"><b>${goalTitle}</b> ${race.goal}</p>`}
      </div>
      <button id="pr-go" class="btn btn-primary" type="button">${t('prologue.begin')}</button>
    </div>`;
}
