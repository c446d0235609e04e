/** The theory page: the split of science, the next theory level, and the five fields it rests on. */

import {
  fixedNumber,
  html,
  type Markup,
  type MarkupValue,
  msg,
  msgHtml,
  shownNumber,
  t,
  tk,
  имяОбласти,
  коротСпец,
} from '../../lang';
import {
  raceById,
  SPECS,
  TECH_CAT_EFFECT,
  TECH_CATS,
  TECH_LEVELS,
  TECH_PACE_SCALE,
  type TheoryLevel,
} from '../../rules/content';
import { researchAhead, yearsText } from '../../rules/economy';
import {
  catLevelFromPoints,
  catLevelProgress,
  type Player,
  theoryUnlockYear,
  theoryYearsLeft,
} from '../../rules/state';
import { emptyHint, itemCard } from '../cards';
import { figureTiles, meter } from '../panel-parts';
import { neglectCard } from './neglect-card';
import { noScienceCard } from './no-science-card';

/**
 * Lays out the theory page from the player and the next entry of `TECH_LEVELS`. When there is no
 * next entry, a hint takes the place of the level card and the fields count as meeting all
 * demands. `meets` decides both which fields the level card lists as missing and which field cards
 * turn red, so the two agree. The page only reads the player; the science panel finds the slider
 * and the field buttons by their id and data attributes and acts on them. `theoryFigures` is
 * separate so that the panel can renew those tiles alone while the slider moves.
 */
const LAST_LEVEL = 63;

export function renderTheoryPage(player: Player): Markup {
  // At level 4 this reads entry 5. Past the end of the table it is undefined, which the cards
  // below take to mean that theory is complete.
  const next = TECH_LEVELS[player.theoryLevel + 1];
  return html`
    ${theoryFigures(player)}
    ${raceCard(player)}
    ${noScienceCard(player)}
    ${neglectCard(player)}
    ${splitCard(player)}
    ${next ? nextLevel(player, next) : emptyHint(t('sci.theoryDone'))}
    ${fields(player, next)}`;
}

/** They follow the slider. */
export function theoryFigures(player: Player): Markup {
  const { theory, practice } = researchAhead(player);
  return figureTiles([
    {
      label: t('sci.theoryLevel'),
      value: html`${player.theoryLevel}<small class="faint">/${LAST_LEVEL}</small>`,
      tone: 'blue',
    },
    { label: t('sci.toTheory'), value: `+${fixedNumber(theory)}`, tone: 'green' },
    { label: t('sci.toPractice'), value: `+${fixedNumber(practice)}`, tone: 'gold' },
  ]);
}

function raceCard({ race, spec }: Player): Markup {
  const { color, emblem, name, gain, cost } = raceById(race);
  // A spec without a row gives undefined here, hence the optional reads that follow.
  const direction = SPECS[spec as keyof typeof SPECS];
  // The default steps in when the row or its multiplier is absent, so a school that changes
  // nothing is shown as 1.
  const times = (multiplier = 1) => shownNumber(multiplier, 2);
  const school = { инд: times(direction?.ind), наука: times(direction?.sci), бой: times(direction?.combat) };
  const card = itemCard({
    title: html`<span style="color:${color}"><span class="emblem">${emblem}</span> ${name}</span>`,
    side: html`<span class="tag" style="color:${direction?.color}">${коротСпец(spec)}</span>`,
    body: html`<p class="small green">▲ ${gain}</p>
      <p class="small red">▼ ${cost}</p>
      <p class="small dim">${msg('sci.schoolLine', school)}</p>`,
  });
  return html`<h3 class="section-title">${t('sci.raceTrait')}</h3>
    <div class="race-edge" style="--power:${color}">${card}</div>`;
}

/**
 * The science panel looks up `#theory-split` and `data-split` by these names, and moves `--share`
 * as the slider is pulled. Renaming one of them here needs the same change there.
 */
function splitCard({ theorySplit }: Player): Markup {
  return html`<h3 class="section-title">${t('sci.ratio')}</h3>
    ${itemCard({
      title: html`<label for="theory-split">${t('sci.theoryShare')}</label>`,
      side: html`<b class="blue" data-split>${theorySplit}%</b>`,
      body: html`<input class="slider" type="range" id="theory-split" min="0" max="100" step="5" value="${theorySplit}"
          style="--share:${theorySplit}%">
        <p class="panel-note dim">${t('sci.bothNeeded')}</p>`,
    })}`;
}

function nextLevel(player: Player, next: TheoryLevel): Markup {
  // The shown price, the meter and the test for complete points all use this rounded cost, so they
  // can't disagree by a fraction.
  const cost = Math.round(next.cost * TECH_PACE_SCALE);
  // Holds the categories themselves and not their indexes, because the text below names them.
  const missing = TECH_CATS.filter((_, field) => !meets(player, field, next));
  // Points are floored, so 99.7 of 100 doesn't read as complete. The divisor is at least 1, which
  // keeps the meter from dividing by zero.
  const card = itemCard({
    title: t('sci.progress'),
    side: html`<b>${msg('sci.rpN', { n: Math.floor(player.theoryProgress) })} / ${cost}</b>`,
    tone: !missing.length && 'blue',
    body: html`${meter((player.theoryProgress / Math.max(1, cost)) * 100, 'var(--blue)')}
      ${
        missing.length
          ? html`<p class="small red">${msg('sci.levelMissing', { что: missing.map(имяОбласти).join(', ') })}</p>`
          : html`<p class="small green">${t('sci.reqMet')}</p>`
      }
      ${earliestYear(player, next, player.theoryProgress >= cost)}`,
  });
  return html`<h3 class="section-title">${msg('sci.nextTheoryLevel', { n: next.i })}</h3>${card}`;
}

/** A level whose points are complete may still have to wait for its year. */
function earliestYear(player: Player, next: TheoryLevel, waitsOnlyForIt: boolean): MarkupValue {
  const years = theoryYearsLeft(player);
  // Once the year has come there is nothing left to tell, and the card ends with its requirements.
  if (years <= 0) return null;
  const line = msgHtml('sci.notBefore', {
    ур: next.i,
    год: theoryUnlockYear(next.i),
    срок: yearsText(years),
  });
  // The flag tells only that the points are complete. The line then turns gold and a second one
  // says where further points go; until then the date stays dim.
  return html`<p class="small ${waitsOnlyForIt ? 'gold' : 'dim'}">${line}</p>
    ${waitsOnlyForIt && html`<p class="small">${t('sci.pointsToPractice')}</p>`}`;
}

function fields(player: Player, next: TheoryLevel | undefined): Markup {
  // Priorities at zero or below count as off. One field switched on is enough to drop the red
  // note.
  const isAnyOn = player.catAlloc.some((priority) => priority > 0);
  return html`<h3 class="section-title">${t('sci.fields')}</h3>
    ${!isAnyOn && html`<p class="small red">${t('sci.allOff')}</p>`}
    ${TECH_CATS.map((_, field) => fieldCard(player, field, next))}`;
}

function fieldCard(player: Player, field: number, next: TheoryLevel | undefined): Markup {
  const points = player.catPoints[field] ?? 0;
  // The level is worked out from the points each time, here and in `meets`, so no stored level can
  // fall out of step with them.
  const level = catLevelFromPoints(points);
  // With no next level nothing is demanded, so no card turns red.
  const isMet = !next || meets(player, field, next);
  const priority = player.catAlloc[field] ?? 0;
  const name = имяОбласти(TECH_CATS[field]);
  const { key, per, label, fmt } = TECH_CAT_EFFECT[field];
  // The first level gives nothing: at 0.05 per level, level 3 gives 0.1. While the bonus is zero,
  // the card names what the field will bring from level 2 on.
  const bonus = (level - 1) * per;
  const promise = tk(`techcat.${key}.label`, label).toLowerCase();
  // Shows the three states that `turnPriority` steps through: off at zero or less, ×2 from two up,
  // and ×1 between them.
  const [sign, look] = priority <= 0 ? [t('sci.off'), 'dim'] : priority >= 2 ? ['×2', 'gold'] : ['×1', ''];
  return itemCard({
    title: html`${name} <small class="faint">${msg('ui.lvlShort', { n: level })}${
      next && next.i > 1 && msg('sci.needLvl', { n: next.req[field] })
    }</small>`,
    side: html`<button type="button" class="chip-button ${look}" data-field="${field}"
      aria-label="${name}: ${sign}">${sign}</button>`,
    tone: !isMet && 'red',
    body: html`<p class="small dim">${bonus > 0 ? fmt(bonus) : msg('sci.fromLevel2', { что: promise })}</p>
      ${meter(Math.round(catLevelProgress(points) * 100), isMet ? 'var(--blue)' : 'var(--red)')}`,
  });
}

/** The first level asks for nothing. */
function meets(player: Player, field: number, next: TheoryLevel): boolean {
  // A field without points counts as having zero. The same bound of 1 hides the needed level on
  // the field cards.
  return next.i <= 1 || catLevelFromPoints(player.catPoints[field] ?? 0) >= next.req[field];
}
