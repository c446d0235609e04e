/** All colonies of the player, those in trouble first. */

import { queueIcon } from '../../hud/icon-choice';
import { значокПланетыХолст } from '../../hud/world-icons';
import { html, type Markup, msg, t, tИмя } from '../../lang';
import { colonyRank, raceById } from '../../rules/content';
import { colonyPopCap, colonySpecOf, popUnit } from '../../rules/economy';
import { yearAhead } from '../../rules/party';
import { type Colony, getPlayer, playerColonies, type Star, моёМесто } from '../../rules/state';
import { chip, chipRow, emptyHint, itemCard } from '../cards';
import { wirePresses } from '../controls';
import { figureTiles } from '../panel-parts';
import { openPanel } from '../sliding-panel';
import { openColonyDetail } from './colony-panel';
import { type ColonyWarning, colonyWarnings, needsActionNow, queueLabel } from './colony-summary';
import { ringedWorld } from './world-picture';

/**
 * Given both to the ring and to the canvas inside it, so the two sizes agree.
 */
const PICTURE = 34;

/**
 * The warnings are worked out once per opening and kept here, because the sort, the chips and the
 * red tone all read them and each working-out goes through the ships of the game.
 */
interface Row {
  readonly star: Star;
  readonly colony: Colony;
  readonly warnings: readonly ColonyWarning[];
}

/**
 * Reads the state afresh and is its own redraw, so a redraw can change the order of the cards as
 * well as their figures.
 */
export function openColoniesList(): void {
  const rows = playerColonies(моёМесто()).map((star) => ({
    star,
    colony: star.colony!,
    warnings: colonyWarnings(star),
  }));
  // The number of warnings decides, not their tone: two gold ones stand above a single red one.
  // Equal numbers fall back to population, so 1 warning with 9 people comes before 1 warning with
  // 4.
  rows.sort((a, b) => b.warnings.length - a.warnings.length || b.colony.pop - a.colony.pop);
  const body = rows.length
    ? html`${totals(rows)}<div class="colony-list">${rows.map(colonyCard)}</div>`
    : emptyHint(t('panel.noColonies'));
  openPanel(t('panel.colonies'), body, {
    key: 'colonies',
    wire: (root, signal) => wirePresses(root, signal, { colony: openColonyDetail }),
    redraw: openColoniesList,
  });
}

/**
 * Population is summed from the rows, while industry and money come from the forecast for the same
 * player. Fractions are added first and rounded at the end: 1.4 and 1.4 show as 3, not as 2.
 */
function totals(rows: readonly Row[]): Markup {
  const people = rows.reduce((sum, { colony }) => sum + colony.pop, 0);
  let industry = 0;
  let money = 0;
  for (const year of yearAhead(моёМесто()).values()) {
    industry += year.ind;
    money += year.money;
  }
  return figureTiles([
    { label: t('stat.population'), value: people },
    { label: t('list.outputYear'), value: Math.round(industry), tone: 'gold' },
    { label: t('stat.income'), value: `₡${Math.round(money)}`, tone: 'green' },
  ]);
}

/**
 * The card turns red only for a red warning; with gold or dim ones alone the tone is false and the
 * chips carry the news. An owner that isn't found leaves the colour undefined instead of throwing.
 */
function colonyCard({ star, colony, warnings }: Row): Markup {
  const owner = getPlayer(colony.ownerId);
  const spec = colonySpecOf(colony);
  const emblem = html`<span class="emblem" style="color:${owner?.color}">${raceById(owner?.race).emblem}</span>`;
  return itemCard({
    icon: ringedWorld(star, PICTURE, значокПланетыХолст(star, PICTURE, true)),
    title: html`${emblem} ${star.name}`,
    side: html`<span class="tag">${colony.pop}/${colonyPopCap(colony)} ${popUnit()}</span>`,
    tone: needsActionNow(warnings) && 'red',
    press: html`data-colony="${star.id}"`,
    body: html`
      <p class="dim">${tИмя(colonyRank(colony).name)}${spec && html` · ${spec.icon} ${spec.name}`}</p>
      ${colony.queue && html`<p class="job-line">${queueIcon(colony, 16)}<span>${queueLabel(colony)}</span></p>`}
      ${chipRow(warnings.map(({ icon, text, tone }) => chip(`${icon} ${text}`, tone)))}
      <p class="card-facts">
        <span>${msg('list.moraleN', { n: Math.round(colony.morale) })}</span>
        <span>${msg('list.buildingsN', { n: colony.buildings.length })}</span>
        <span>${msg('list.taxN', { n: colony.tax })}</span>
      </p>`,
  });
}
