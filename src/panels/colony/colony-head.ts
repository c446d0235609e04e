/** What stands above both pages of the colony panel: which world it is, how it looks, how it fares. */
import { colonyStarIcon } from '../../hud/world-icons';
import { html, type Markup, msg, NO_MARKUP, t, tk, tИмя } from '../../lang';
import { цветВоздуха } from '../../map/planet-decor';
import { colonyRank, traitById, ОПИСАНИЯ_БАЗ } from '../../rules/content';
import {
  colonyPopCap,
  colonySpecOf,
  moraleEfficiency,
  popUnit,
  RIOT_MORALE,
  yearWord,
} from '../../rules/economy';
import { colonyRepairRate, hasRepairYard, shipRepairHpPerPoint, shipsRepairingAt } from '../../rules/fleet';
import {
  PLANET_TYPE_LABEL,
  type Player,
  playerColonies,
  type Richness,
  type Star,
  spectralClass,
} from '../../rules/state';
import { itemCard } from '../cards';
import { figureTiles, type Tone } from '../panel-parts';
import { colonyWarnings, needsActionNow } from './colony-summary';
import type { ColonyView } from './own-colony';
import { ringedWorld } from './world-picture';

const WORLD_BOX = 72;
/**
 * With the next limit this makes three bands: below 25 is red, from 25 up to 50 gold, from 50 on
 * green. The unrounded morale is compared, so 49.6 reads as 50% and is still gold.
 */
const BAD_MORALE = 25;
const GOOD_MORALE = 50;

/**
 * The key names the text and the tone doubles as the CSS class of that line. Record makes the
 * compiler ask for an entry here when a new richness is added.
 */
const WEALTH: Readonly<Record<Richness, readonly [key: string, tone: Tone]>> = {
  БОГАТ: ['res.rich', 'green'],
  СТАНД: ['res.standard', 'dim'],
  БЕДНАЯ: ['res.poor', 'red'],
};

/** The colony before and the one after in the power's list, which is a ring. */
export function neighbourColonies(star: Star): { before: Star; after: Star; place: number; count: number } {
  // The star must have an owner and be the very object held in that list, since indexOf compares
  // by identity. A copy of the star would give place -1 and wrong neighbours.
  const all = playerColonies(star.ownerId!);
  const place = all.indexOf(star);
  // Adding the length keeps the remainder from going negative. With three colonies, the one before
  // place 0 is (-1 + 3) % 3 = 2, and the one after place 2 is (3 + 3) % 3 = 0. A single colony is
  // its own neighbour on both sides.
  const at = (index: number) => all[(index + all.length) % all.length];
  return { before: at(place - 1), after: at(place + 1), place, count: all.length };
}

/**
 * The order here is the order on screen. The switcher, the trait card and the repair notice can
 * each come back empty, so the portrait and the figures are the parts that stay.
 */
export function colonyHead(view: ColonyView): Markup {
  return html`${switcher(view.star)}${portrait(view)}${traitCard(view)}${statusFigures(view)}${repairNotice(view.star)}`;
}

function switcher(star: Star): Markup {
  const { before, after, place, count } = neighbourColonies(star);
  // A lone colony would only lead back to itself, so the row is left out.
  if (count < 2) return NO_MARKUP;
  // The mark appears for a red warning alone, so a player paging through learns which neighbour
  // can't wait.
  const name = (to: Star) => html`<span>${to.name}</span>${needsActionNow(colonyWarnings(to)) && ' ⚠'}`;
  return html`<nav class="colony-switch">
    <button id="btn-colony-before" type="button" data-go="${before.id}"><b>‹</b>${name(before)}</button>
    <span class="dim">${place + 1} / ${count}</span>
    <button id="btn-colony-after" type="button" data-go="${after.id}">${name(after)}<b>›</b></button>
  </nav>`;
}

function portrait({ star, colony, owner }: ColonyView): Markup {
  const spec = colonySpecOf(colony);
  // A richness that the table doesn't know gets a neutral dim line, where destructuring undefined
  // would throw.
  const [wealth, tone] = WEALTH[star.resource] ?? ['stat.star', 'dim'];
  // Nothing is painted here: the canvas carries the kind of world and the colour of its air as
  // data attributes for the code that draws it. Its 128 pixels are the drawing surface, not the
  // size of the box.
  const ball = html`<canvas class="colony-planet-cv" width="128" height="128"
    data-live-planet="${star.visual?.kind}" data-air="${цветВоздуха(star)}"></canvas>`;
  return html`<section class="colony-portrait">
    ${ringedWorld(star, WORLD_BOX, ball)}
    <div class="colony-facts">
      <p class="colony-rank">${tИмя(colonyRank(colony).name)}${
        spec && html` · <span class="gold">${spec.icon} ${spec.name}</span>`
      }</p>
      <p>${PLANET_TYPE_LABEL[star.visual?.kind] ?? t('col.unknownType')}</p>
      <p class="colony-sun dim">${colonyStarIcon(star, 16)}<span>${msg('col.starLine', {
        спектр: spectralClass(star),
        класс: star.lore.tempName,
      })}</span></p>
      <p class="${tone}">${t(wealth)}</p>
    </div>
    ${orbitalBase(star, owner)}
  </section>`;
}

function orbitalBase(star: Star, { race }: Player): Markup {
  // The cast only quiets the compiler. A race without a description gives undefined, and then the
  // note is dropped while the button with the station stays.
  const base = ОПИСАНИЯ_БАЗ[race as keyof typeof ОПИСАНИЯ_БАЗ];
  return html`<button type="button" class="colony-base" title="${t('col.viewStation')}" aria-label="${t('col.viewStation')}"
      data-view-station="${star.id}"><canvas width="240" height="240" data-live-station="${race}"></canvas></button>
    ${base && html`<p class="colony-base-note">${tk(`station.${race}.desc`, base)}</p>`}`;
}

/** What lies under the crust stays unknown until the survey is over. */
function traitCard({ colony }: ColonyView): Markup {
  const trait = traitById(colony.trait);
  // A trait that isn't hidden shows at once, whatever traitKnown says; a colony without a trait
  // gets no card.
  if (!trait || (trait.hidden && !colony.traitKnown)) return NO_MARKUP;
  const tone = trait.good ? 'green' : 'red';
  return itemCard({
    icon: trait.icon,
    title: html`<span class="${tone}">${trait.name}</span>`,
    tone,
    body: html`<p class="dim">${trait.desc}</p>`,
  });
}

function statusFigures({ colony, year }: ColonyView): Markup {
  const cap = colonyPopCap(colony);
  // Overcrowding begins above the cap, not at it: 10 of 10 gives 0 and no note, 12 of 10 gives 2,
  // which turns the figure red and adds the line about food.
  const excess = colony.pop - cap;
  const { morale } = colony;
  const moraleTone = morale < BAD_MORALE ? 'red' : morale < GOOD_MORALE ? 'gold' : 'green';
  // The efficiency is a factor, shown in percent: 0.85 becomes 85.
  const efficiency = msg('col.prodEff', { n: Math.round(moraleEfficiency(morale) * 100) });
  return html`
    ${figureTiles([
      {
        label: t('stat.population'),
        value: html`${colony.pop}/${cap} <small>${popUnit()}</small>`,
        tone: excess > 0 ? 'red' : undefined,
      },
      { label: t('stat.morale'), value: `${Math.round(morale)}%`, tone: moraleTone },
      { label: t('stat.income'), value: `₡${Math.round(year.money)}`, tone: 'gold' },
    ])}
    ${excess > 0 && html`<p class="panel-note red">⚠ ${msg('col.overcrowded', { n: excess })} · ${t('col.eatMore')}</p>`}
    <p class="panel-note ${morale < GOOD_MORALE ? 'gold' : 'dim'}">${efficiency}${
      morale < RIOT_MORALE && html` · ${t('col.unrest')}`
    }</p>`;
}

/**
 * Three outcomes: nothing when no ship is under repair here, a gold card when the ships are
 * damaged but the colony has no yard, a blue one with rate and remaining time when it has.
 */
function repairNotice(star: Star): Markup {
  const damaged = shipsRepairingAt(star);
  if (!damaged.length) return NO_MARKUP;
  const colony = star.colony!;
  if (!hasRepairYard(colony)) {
    return itemCard({
      icon: '🔧',
      title: t('col.noRepair'),
      side: html`<span class="tag gold">${t('col.needsBase')}</span>`,
      tone: 'gold',
      body: html`<p class="dim">${msg('fleet.damagedNoBase', { сколько: damaged.length })}</p>`,
    });
  }
  const rate = colonyRepairRate(colony);
  // Missing hit points are turned into repair points ship by ship, as the worth of a point depends
  // on the ship. One that lacks 60 at 5 per point adds 12.
  const points = damaged.reduce((sum, ship) => sum + (ship.maxHp - ship.hp) / shipRepairHpPerPoint(ship), 0);
  // A year begun counts as a whole one: 12 points at a rate of 5 are 2.4 years, shown as 3. A rate
  // of 0 makes this Infinity, which is why the next line leaves the term out unless the rate is
  // positive.
  const лет = Math.max(1, Math.ceil(points / rate));
  const tail = rate > 0 ? msg('col.repairTail', { лет, годслово: yearWord(лет) }) : '';
  return itemCard({
    icon: '🔧',
    title: t('col.repairHdr'),
    side: html`<span class="tag blue">${msg('col.perYear', { знак: '+', n: Math.round(rate) })}</span>`,
    tone: 'blue',
    body: html`<p class="dim">${msg('col.repairLeft', { сколько: damaged.length, хвост: tail })}</p>`,
  });
}
