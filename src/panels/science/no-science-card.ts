/** Why a power makes no science, which leaves both its halves standing. */
import { html, type Markup, t } from '../../lang';
import { sciPerTurn } from '../../rules/economy';
import { type Player, playerColonies } from '../../rules/state';
import { itemCard } from '../cards';

/**
 * Explains a science output at or below this threshold, with a reason that depends on whether the
 * power has colonies.
 */
const NO_SCIENCE = 0.05;

/**
 * Above the threshold the answer is null and not empty markup, so the practice page can fall
 * through to its idle card with `??`.
 */
export function noScienceCard(player: Player): Markup | null {
  if (sciPerTurn(player) > NO_SCIENCE) return null;
  const reason = playerColonies(player.id).length ? 'sci.zeroNoScientists' : 'sci.zeroNoColonies';
  const title = html`<span class="gold">${t('sci.zeroTitle')}</span>`;
  return itemCard({ title, tone: 'gold', body: html`<p class="small">${t(reason)}</p>` });
}
