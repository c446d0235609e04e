/** What it brings and costs to leave one half of science to itself. */

import { html, type Markup, msg, NO_MARKUP, t } from '../../lang';
import { neglectAfterYear, sciNeglectWarning, sciPerTurn, yearsText } from '../../rules/economy';
import { type Player, sciFocusBonus, sciStagnationMult } from '../../rules/state';
import { itemCard } from '../cards';

/**
 * Builds a card that tells the player what neglecting one half of science gains and what it costs,
 * or gives empty markup when no warning applies. The kind of the warning picks the texts, and
 * their `gains` entry names the opposite half, whose focus bonus is shown. While the neglect is
 * not yet active the card is gold and says how long is left; once active it turns red, counts the
 * years and adds the loss.
 */
export function neglectCard(player: Player): Markup {
  const warning = sciNeglectWarning(player);
  // The slider may have ended it since the last year.
  if (!warning || !neglectAfterYear(player, sciPerTurn(player))[warning.kind]) return NO_MARKUP;
  const { kind, years, left, active } = warning;
  const texts = TEXTS[kind];
  // The bonus is a fraction shown in whole percents: 0.25 reads as +25%.
  const gain = Math.round(sciFocusBonus(player, texts.gains) * 100);
  // The multiplier is the part of the output that remains, so 0.8 reads as a loss of 20%.
  const loss = Math.round((1 - sciStagnationMult(player)) * 100);
  return itemCard({
    title: html`<span class="gold">${t(texts.title)}</span>`,
    side: active
      ? html`<span class="tag red">${yearsText(years)}</span>`
      : html`<span class="tag">${msg('sci.priceIn', { лет: yearsText(left) })}</span>`,
    tone: active ? 'red' : 'gold',
    body: html`<p class="small">${t(texts.effort)} <b class="green">+${gain}%</b> ${t(texts.pace)}</p>
      <p class="small ${!active && 'faint'}">${t(texts.price)} ${active && msg('sci.outputLoss', { n: loss })}</p>
      ${active && html`<p class="small faint">${t('sci.restoreBalance')}</p>`}`,
  });
}

/** By the half that is neglected. */
const TEXTS = {
  theory: {
    gains: 'practice',
    title: 'sci.mobilizeApplied',
    effort: 'sci.allToPractice',
    pace: 'sci.paceOfPractice',
    price: 'sci.priceTheory',
  },
  practice: {
    gains: 'theory',
    title: 'sci.breakthrough',
    effort: 'sci.allToTheory',
    pace: 'sci.paceOfTheory',
    price: 'sci.pricePractice',
  },
} as const;
