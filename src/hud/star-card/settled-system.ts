/** The figures of a settled system: exact with the player's own eyes there, rough from afar. */
import { neighbours } from '../../client/rooms';
import { html, type Markup, type MarkupValue, msg, t } from '../../lang';
import { traitById } from '../../rules/content';
import { colonyDefBonus, colonyFoodInfo, colonyPopCap, popUnit, signed } from '../../rules/economy';
import { type Colony, playerShips, type Star, shipsAt, моёМесто } from '../../rules/state';
import { traitLine } from './crust';
import { infoLine } from './info-line';

/**
 * The step to which a figure is rounded when seen from afar.
 */
const ROUGHLY = 5;

/**
 * Owning the star or having a single ship there is enough for exact figures; otherwise the card
 * shows only rough population and defence.
 */
export function colonyFigures(star: Star, colony: Colony): Markup {
  const me = моёМесто();
  const isSeen = star.ownerId === me || shipsAt(star.id).some(({ ownerId }) => ownerId === me);
  return isSeen ? exactFigures(star, colony) : estimate(star, colony);
}

function exactFigures(star: Star, colony: Colony): Markup {
  const cap = colonyPopCap(colony);
  const { net } = colonyFoodInfo(colony);
  const isHungry = net < 0;
  const morale = Math.round(colony.morale);
  // Negative while there is room. With 13 people and a cap of 10 it is 3, which turns the tile red
  // and adds the line on overcrowding.
  const homeless = colony.pop - cap;
  const trait = traitById(star.visual?.trait);
  // For a settled star the colony's own traitKnown decides, not the star's, which crustAndTrait
  // goes by.
  const isHidden = trait?.hidden && !colony.traitKnown;
  // The sign before the food figure comes from net itself and not from its rounded text, so −0.04
  // reads as a red −0.0 and not as a green zero. Morale is rounded before its tone is chosen: 69.5
  // becomes 70 and is green, 45 to 69 is gold, and anything lower is red.
  return html`${isHidden ? infoLine(t('star.crustUnknown'), t('star.needSurvey'), 'faint') : trait && traitLine(star)}
    <div class="st-tiles">
      ${tile('stat.pop', `${colony.pop}/${cap}`, homeless > 0 ? 'red' : '')}
      ${tile('stat.morale', `${morale}%`, morale >= 70 ? 'green' : morale >= 45 ? 'gold' : 'red')}
      ${tile('stat.food', (isHungry ? '−' : '+') + signed(net).n, isHungry ? 'red' : 'green')}
      ${tile('stat.defense', Math.round(colonyDefBonus(colony)))}
    </div>
    ${homeless > 0 && html`<p class="st-line red">${msg('star.overcrowded', { n: homeless, ед: popUnit() })}</p>`}
    ${colony.queue && html`<p class="st-line">🔨 ${neighbours.queueLabel?.(colony)}</p>`}
    ${infoLine(t('star.buildingsCount'), colony.buildings.length)}`;
}

/**
 * The note below the tiles differs when one of the player's ships is already on its way here.
 */
function estimate(star: Star, colony: Colony): Markup {
  const isAwaited = playerShips(моёМесто()).some(({ travel }) => travel?.toId === star.id);
  return html`<div class="st-tiles">
      ${tile('stat.pop', rough(colony.pop))}
      ${tile('stat.defense', rough(colonyDefBonus(colony)))}
    </div>
    <p class="st-note faint">${t(isAwaited ? 'star.estimateAfar' : 'map.estimate')}</p>`;
}

/**
 * 13 / 5 is 2.6, rounds to 3 and gives ~15. A value of 2 would round to 0, so the floor of 1 makes
 * it ~1, and a true 0 reads the same.
 */
function rough(value: number): string {
  return `~${Math.max(1, Math.round(value / ROUGHLY) * ROUGHLY)}`;
}

/**
 * The label is a translation key, while the figure is shown as it is given.
 */
function tile(label: string, figure: MarkupValue, tone = ''): Markup {
  return html`<div class="st-tile"><span>${t(label)}</span><b class="${tone}">${figure}</b></div>`;
}
