/** What lies under the crust of a free world, and what its nature is good or bad for. */
import { html, type Markup, msg, NO_MARKUP, t } from '../../lang';
import { resourceById, SURVEY_YEARS_SHIP, starResource, traitById } from '../../rules/content';
import { type Star, shipsAt, моёМесто } from '../../rules/state';
import { infoLine } from './info-line';

/**
 * A star whose visual has no kind gets no lines at all. A trait marked hidden stays out until
 * star.traitKnown is set, while any other trait shows beside the crust line from the start.
 */
export function crustAndTrait(star: Star): Markup {
  if (!star.visual?.kind) return NO_MARKUP;
  const trait = traitById(star.visual.trait);
  return html`${crustLine(star)}${trait && (!trait.hidden || star.traitKnown) && traitLine(star)}`;
}

/**
 * Reads visual without a check and ignores the hidden mark, so the caller settles both first, as
 * crustAndTrait and exactFigures do.
 */
export function traitLine({ visual }: Star): Markup {
  const trait = traitById(visual.trait);
  if (!trait) return NO_MARKUP;
  const verdict = trait.good
    ? html`<span class="green">${t('star.traitGood')}</span>`
    : html`<span class="red">${t('star.traitBad')}</span>`;
  return infoLine(`${trait.icon} ${trait.name}`, verdict);
}

/**
 * One of four lines: the ore found, an empty crust, a survey under way, or a crust nobody is
 * looking at.
 */
function crustLine(star: Star): Markup {
  if (star.traitKnown) {
    const ore = resourceById(starResource(star));
    if (!ore) return infoLine(t('star.crust'), t('star.crustEmpty'), 'faint');
    return infoLine(
      `${ore.icon} ${t('star.richIn')}`,
      html`<span style="color:${ore.color}">${ore.name}</span>`,
    );
  }
  // Only the player's own ships count, and a colonizer does not: with nothing but a colonizer
  // there, the line still asks to leave a ship.
  const isSurveying = shipsAt(star.id).some((ship) => ship.ownerId === моёМесто() && !ship.colonizer);
  if (!isSurveying) return infoLine(t('star.crustUnknown'), t('star.leaveShip'), 'faint');
  const years = msg('star.surveyYears', { n: star.surveyProgress ?? 0, всего: SURVEY_YEARS_SHIP });
  return infoLine(t('star.surveying'), years, 'blue');
}
