/** What the star card says of a system, from a bare point in the fog to the player's own colony. */
import { html, type Markup, msg, t, tИмя } from '../../lang';
import { raceById } from '../../rules/content';
import { yearWord } from '../../rules/economy';
import {
  getPlayer,
  PLANET_TYPE_LABEL,
  type Richness,
  type Star,
  spectralClass,
  моёМесто,
} from '../../rules/state';
import { звездаВЗоне } from '../../rules/threats';
import { crustAndTrait } from './crust';
import { fleetIntel } from './fleet-intel';
import { colonyFigures } from './settled-system';
import { travelHintHtml } from './travel-hint';

/**
 * The first part stands in the card's header under the star's name, the second in the part that
 * scrolls.
 */
export interface StarContent {
  readonly underName: Markup;
  readonly body: Markup;
}

/**
 * For a star that has no colour of its own.
 */
const STAR_GLOW = '#ffd97a';

/**
 * Translation key and tone of the chip. A resource that is not listed here gets no chip.
 */
const WEALTH: Readonly<Record<Richness, readonly [key: string, tone: string]>> = {
  БОГАТ: ['star.resRich', 'green'],
  БЕДНАЯ: ['star.resPoor', 'red'],
  СТАНД: ['star.resStd', 'dim'],
};

/**
 * Tells only what needs no visit: the sun, the distance, the zones and the way there. Owner,
 * colony and fleets are left out.
 */
export function unknownSystem(star: Star, lightYears: number | null): StarContent {
  return {
    underName: html`<span class="faint">${t('star.unexplored')}</span>${lightYears ? distance(lightYears) : false}`,
    body: html`${starHeroHtml(star, false)}
      <p class="st-note">${t('map.noData')}</p>
      ${зонаЗвездыHtml(star)}${travelHintHtml(star)}`,
  };
}

/**
 * A colony's figures take the place of the crust and trait lines. The description is drawn folded
 * each time; showStarTooltip carries its open state over when it patches the card. The span must
 * stay the button's first child, as its height decides whether the text counts as cut.
 */
export function knownSystem(star: Star, lightYears: number | null): StarContent {
  return {
    underName: html`${ownerLine(star)}${lightYears !== null && distance(lightYears)}`,
    body: html`${starHeroHtml(star, true)}
      <button id="st-desc" class="st-desc" type="button" aria-expanded="false"><span>${star.lore?.description}</span></button>
      ${star.colony ? colonyFigures(star, star.colony) : crustAndTrait(star)}
      ${fleetIntel(star)}
      ${relicLine(star)}
      ${зонаЗвездыHtml(star)}${travelHintHtml(star)}`,
  };
}

/** The fog hides a system, but not its sun. */
function starHeroHtml(star: Star, known: boolean): Markup {
  const { id, visual, resource } = star;
  const colour = visual?.tempColor ?? STAR_GLOW;
  // An empty name falls back to the general label too, not just a missing one. Lore is read only
  // for a known system.
  const title = known ? star.lore.tempName || t('star.unknownTemp') : t('star.unknownClass');
  const wealth = WEALTH[resource];
  const chips = known
    ? html`<span class="st-chip">${spectralClass(star)}</span>
        <span class="st-chip">${msg('star.radius', { r: visual?.radius ?? '—' })}</span>
        ${wealth && html`<span class="st-chip ${wealth[1]}">${t(wealth[0])}</span>`}`
    : html`<span class="st-chip">${t('star.noData')}</span>`;
  const world = PLANET_TYPE_LABEL[visual?.kind] ?? t('star.unknownWorld');
  // The card looks for the id made of sthero- and the star's id to learn whether it already shows
  // this star. If so it patches the drawing, otherwise it replaces it, so a changed id here would
  // cost the player the scroll position and focus on each redraw.
  return html`<div class="st-hero" style="--star:${colour}">
    <div id="sthero-${id}" class="st-hero-star3d" data-star="${id}"><canvas width="128" height="128"></canvas></div>
    <div class="st-hero-text">
      <p class="st-hero-name">${title}</p>
      <div class="st-chips">${chips}</div>
      ${known && html`<p class="st-world"><canvas id="sthw-${id}" class="sthw-dot" width="64" height="64"></canvas>${msg('star.mainWorld', { мир: world })}</p>`}
    </div>
  </div>`;
}

/**
 * Compared with null because 0 is a proper value for both: artefact 0 exists, and seat 0 can have
 * claimed it. The loose comparison takes undefined as null.
 */
function relicLine({ artefact, artefactClaimedBy }: Star): Markup | false {
  const isUnclaimed = artefact != null && artefactClaimedBy == null;
  return isUnclaimed && html`<p class="st-line gold">${t('map.artefact')}</p>`;
}

/**
 * The two zones are asked about separately, so a star that lies in both gets both lines.
 */
function зонаЗвездыHtml(star: Star): Markup {
  return html`${звездаВЗоне(star, 'nebula') && html`<p class="st-line st-nebula">${t('star.inNebula')}</p>`}
    ${звездаВЗоне(star, 'ionbelt') && html`<p class="st-line st-belt">${t('star.inBelt')}</p>`}`;
}

/**
 * A star whose owner is no known player reads as unsettled. The player's own name carries an extra
 * mark.
 */
function ownerLine({ ownerId }: Star): Markup {
  const owner = getPlayer(ownerId);
  if (!owner) return html`<span class="dim">${t('star.unsettled')}</span>`;
  const you = owner.id === моёМесто() ? ` ${t('score.you')}` : '';
  return html`<span style="color:${owner.color}"><span class="emblem">${raceById(owner.race).emblem}</span> ${tИмя(owner.name)}${you}</span>`;
}

/**
 * The number is passed twice, once to be shown and once to choose the form of the word that goes
 * with it.
 */
function distance(lightYears: number): Markup {
  return html`<span class="dim"> · ${msg('star.ly', { n: lightYears, лет: yearWord(lightYears) })}</span>`;
}
