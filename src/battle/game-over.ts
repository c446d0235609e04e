/** The card at the end of a party. */

import { openOverlayCard } from '../client/overlay-card';
import { neighbours } from '../client/rooms';
import { html, type Markup, msg, msgHtml, t, tk } from '../lang';
import { raceById, victoryModeById } from '../rules/content';
import { deleteSave } from '../rules/party';
import { currentYear, G, getPlayer, humanPlayer, type WinReason, моёМесто } from '../rules/state';
import type { AchievementRow } from '../rules/threats';
import { safeColour } from './summary';

/**
 * Translation keys for one way a party can end. `own` and `other` are filled with the winner's
 * name as `кто`, while `nobody` is looked up without values, so its text cannot contain a name.
 */
interface Headline {
  readonly own: string;
  readonly other: string;
  readonly nobody: string;
}

/**
 * The record type demands a row for each `WinReason`. Only `eliminated` uses one key for both
 * `own` and `other`, so that headline reads the same whoever won.
 */
const HEADLINES: Readonly<Record<WinReason, Headline>> = {
  conquest: { own: 'end.conquered', other: 'end.conqueredBy', nobody: 'battle.draw' },
  eliminated: { own: 'end.playerFell', other: 'end.playerFell', nobody: 'end.playerFellDraw' },
  domination: { own: 'end.mostWorlds', other: 'end.mostWorldsBy', nobody: 'battle.draw' },
  science: { own: 'end.scienceLead', other: 'end.scienceBy', nobody: 'battle.draw' },
  economy: { own: 'end.hegemon', other: 'end.hegemonBy', nobody: 'battle.draw' },
  timed: { own: 'end.timed', other: 'end.timedBy', nobody: 'battle.draw' },
  relics: { own: 'end.relics', other: 'end.relicsBy', nobody: 'battle.draw' },
  supremacy: { own: 'end.supremacy', other: 'end.supremacyBy', nobody: 'battle.draw' },
  timeup: { own: 'end.timeup', other: 'end.timeupBy', nobody: 'battle.draw' },
};
const CHRONICLE_LINES = 8;

export function showGameOverOverlay(): void {
  // With no winner the headline comes from `nobody`, yet the top line still takes the `lost` style
  // and the `end.gameOver` text, as in a defeat.
  const winner = getPlayer(G.winnerId);
  const isOwnVictory = winner?.id === моёМесто();
  // A missing reason and one without a row both fall back to conquest. For `science`, a rival's
  // win gives `end.scienceBy` and a party without a winner gives `battle.draw`.
  const { own, other, nobody } = HEADLINES[G.winReason ?? 'conquest'] ?? HEADLINES.conquest;
  const mode = victoryModeById(G.victory);
  // The score is the human player's own, even when somebody else has won.
  const line = msg('end.line', { год: currentYear(), счёт: humanPlayer()?.score ?? 0 });
  const body = html`
      <div class="end-top ${isOwnVictory ? 'won' : 'lost'}">${t(isOwnVictory ? 'battle.victory' : 'end.gameOver')}</div>
      <h2 class="end-headline">${winner ? msgHtml(isOwnVictory ? own : other, { кто: winner.name }) : t(nobody)}</h2>
      <p class="end-line">${mode.icon} ${mode.name} · ${line}</p>
      ${chronicle()}
      ${achievements(G.новыеДостижения ?? [])}
      <div class="card-actions stays">
        <button class="btn btn-primary" id="btn-goto-menu" type="button">${t('end.toMenu')}</button>
      </div>`;
  const card = openOverlayCard(body, {
    layer: 'party-end',
    card: 'end-card',
    mustAnswer: true,
    opensByItself: true,
  });
  card.layer.id = 'gameover-overlay';
  card.layer.querySelector('#btn-goto-menu')?.addEventListener('click', () => {
    // The save is deleted on this click, not when the card opens. Hooks in `neighbours` that are
    // not set are skipped, and the card closes all the same.
    deleteSave();
    if (G.сетеваяИгра) neighbours.leaveEndedParty?.();
    card.close();
    neighbours.showScreen?.('menu');
  });
}

function chronicle(): Markup | false | undefined {
  // An empty chronicle gives false and an unset hook gives undefined; either one leaves out the
  // whole section, title included.
  const lines = G.хроника?.length ? neighbours.хроникаHtml?.(CHRONICLE_LINES, true) : false;
  return (
    lines &&
    html`<div class="end-chron scrolls"><div class="section-title">${t('end.chronicle')}</div>${lines}</div>`
  );
}

function achievements(opened: readonly AchievementRow[]): Markup | false {
  // Without this a title would stand above an empty list.
  if (!opened.length) return false;
  return html`
    <div class="end-chron scrolls">
      <div class="section-title">${t('ach.unlockedTitle')}</div>
      ${opened.map(achievementCard)}
    </div>`;
}

function achievementCard({ id, имя, что, раса }: AchievementRow): Markup {
  // An achievement tied to a race gets that race's tag, and its second line names the race instead
  // of telling what was done.
  const race = раса && raceById(раса);
  const tag =
    race &&
    html`<span class="tag" style="color:${safeColour(race.color)}">${race.emblem} ${race.name}</span>`;
  return html`
    <div class="card end-feat">
      <div class="card-top"><span class="card-name">✓ ${tk(`ach.${id}.name`, имя)}</span>${tag}</div>
      <div class="card-sub">${race ? msg('ach.raceOpened', { раса: race.name }) : tk(`ach.${id}.what`, что)}</div>
    </div>`;
}
