/** The practice page: what is under research, what waits, and what could be next. */
import { researchIcon } from '../../hud/icon-choice';
import { fixedNumber, html, type Markup, msg, NO_MARKUP, t } from '../../lang';
import {
  findPracticalItem,
  PRACTICAL_POOL,
  type ResearchItem,
  ОЧЕРЕДЬ_НАУКИ,
  оружиеДоступно,
} from '../../rules/content';
import {
  isPracticalUnlocked,
  isResearched,
  researchAhead,
  researchYearsLeftV2,
  sciPerTurn,
  yearsText,
  очередьНауки,
} from '../../rules/economy';
import { clamp, type Player, type ResearchRef, researchCostFor } from '../../rules/state';
import { emptyHint, itemCard } from '../cards';
import { figureTiles, meter } from '../panel-parts';
import { neglectCard } from './neglect-card';
import { noScienceCard } from './no-science-card';

/**
 * Sorts the practical items open to a power into known, available and still locked, and draws them
 * around the item under research and its queue. The groups are worked out from the player at each
 * drawing, and nothing here changes the player. What can be pressed carries a `type:id` pair in a
 * data attribute, which the science panel reads back when it handles the press.
 */
const ICON_SIZE = 26;
const SOON_ICON_SIZE = 20;
const SOON_SHOWN = 6;

export function renderDevPage(player: Player): Markup {
  const { practice } = researchAhead(player);
  // Null when nothing is under research. The queue is drawn along with this item, so without it no
  // queue rows appear either.
  const active = player.sciActive && findPracticalItem(player.sciActive.type, player.sciActive.id);
  // Weapons are narrowed by race first, so the total in the studied count is of this power's own
  // items and not of the whole pool.
  const own = PRACTICAL_POOL.filter((item) => item.type !== 'weapon' || оружиеДоступно(item.id, player.race));
  const known = own.filter(({ type, id }) => isResearched(player, type, id));
  const unlocked = own.filter(({ type, id }) => isPracticalUnlocked(player, type, id));
  // `includes` compares by identity, which works because both lists are filtered from `own`. The
  // item under research is only a reference with a type and an id, so it needs `isSame`.
  const available = unlocked.filter((item) => !known.includes(item) && !isSame(player.sciActive, item));
  // The first locked items in pool order; they are not sorted by level here.
  const soon = own.filter((item) => !unlocked.includes(item)).slice(0, SOON_SHOWN);
  return html`
    ${figureTiles([
      { label: t('sci.rpYear'), value: `+${Math.round(sciPerTurn(player))}`, tone: 'green' },
      { label: t('sci.toPractice'), value: `+${fixedNumber(practice)}`, tone: 'gold' },
      { label: t('sci.theoryLevel'), value: player.theoryLevel, tone: 'blue' },
    ])}
    ${neglectCard(player)}
    ${noScienceCard(player) ?? (player.sciIdle && idleCard())}
    ${active && [activeCard(player, active, practice), queueRows(player)]}
    ${available.length > 0 && availableItems(player, available)}
    ${
      soon.length > 0 &&
      html`<h3 class="section-title">${t('sci.soonLevel')}</h3><div class="card-grid">${soon.map(soonCard)}</div>`
    }
    <h3 class="section-title">${msg('sci.studiedN', { есть: known.length, всего: own.length })}</h3>
    ${!available.length && !active && !soon.length && emptyHint(t('sci.allDone'))}`;
}

/**
 * Reached only when `noScienceCard` gave null: a power that makes no science is told that instead.
 */
function idleCard(): Markup {
  const title = html`<span class="gold">${t('sci.nothingToResearch')}</span>`;
  return itemCard({ title, tone: 'gold', body: html`<p class="small">${t('sci.noneUnlocked')}</p>` });
}

function activeCard(player: Player, item: ResearchItem, practice: number): Markup {
  const cost = researchCostFor(player, item);
  // 30 points of 120 give 25. The clamp keeps the meter within its ends when progress runs past
  // the cost.
  const percent = clamp((player.sciProgress / cost) * 100, 0, 100);
  // Less than a year still reads as one. An infinite estimate passes through `Math.max` unchanged,
  // and the line below then leaves the years out.
  const years = Math.max(1, researchYearsLeftV2(player, item, practice));
  const card = itemCard({
    icon: researchIcon(item, ICON_SIZE),
    title: item.name,
    side: html`<span class="tag blue">${Math.round(percent)}%</span>`,
    tone: 'blue',
    body: html`<p class="dim small">${item.desc}</p>
      ${meter(percent, 'var(--blue)')}
      <p class="small faint">${Math.floor(player.sciProgress)} / ${msg('sci.points', { n: cost })}${
        Number.isFinite(years) && ` · ~${yearsText(years)}`
      }</p>`,
  });
  return html`<h3 class="section-title">${t('sci.now')}</h3>${card}`;
}

function queueRows(player: Player): Markup {
  const queue = очередьНауки(player);
  if (!queue.length) return NO_MARKUP;
  // Places count from 1 for the reader, but the button carries type and id, so a press doesn't
  // depend on the place drawn here.
  return html`<ol class="queue-rows">${queue.map(({ type, id }, place) => {
    const name = findPracticalItem(type, id)?.name ?? '?';
    return html`<li><span>${place + 1}. ${name}</span>
      <button type="button" class="cross" data-unqueue="${type}:${id}" data-once
        aria-label="${t('sci.unqueue')}: ${name}">✕</button></li>`;
  })}</ol>`;
}

function availableItems(player: Player, items: readonly ResearchItem[]): Markup {
  const queue = очередьНауки(player);
  // With nothing under research a choice is open whatever the queue holds. Otherwise the item
  // under research takes one of the places: a limit of 5 lets four wait, and the fourth is still
  // accepted because 5 − 1 − 3 is 1.
  const isFree = !player.sciActive || ОЧЕРЕДЬ_НАУКИ - 1 - queue.length > 0;
  return html`
    <h3 class="section-title">${t(player.sciActive ? 'sci.availableNext' : 'sci.availablePick')}</h3>
    <div class="card-grid">${items.map((item) => {
      const isQueued = queue.some((waiting) => isSame(waiting, item));
      return availableCard(player, item, isQueued, isFree && !isQueued);
    })}</div>`;
}

/**
 * `isOpen` rules both the press and the dimming. An item already queued, or one met by a full
 * queue, can still be read but carries no `data-research`.
 */
function availableCard(player: Player, item: ResearchItem, isQueued: boolean, isOpen: boolean): Markup {
  return itemCard({
    icon: researchIcon(item, ICON_SIZE),
    title: item.name,
    side: html`${isQueued && html`<span class="tag gold">${t('sci.inQueue')}</span>`}
      <span class="tag">${msg('sci.points', { n: researchCostFor(player, item) })}</span>`,
    body: html`<p class="dim small">${item.desc}</p>`,
    press: isOpen && html`data-research="${item.type}:${item.id}"`,
    isDimmed: !isOpen,
  });
}

function soonCard(item: ResearchItem): Markup {
  return itemCard({
    icon: researchIcon(item, SOON_ICON_SIZE),
    title: item.name,
    side: html`<span class="tag">${msg('sci.techLock', { n: item.treq })}</span>`,
    body: html`<p class="dim small">${item.desc}</p>`,
    isDimmed: true,
  });
}

/**
 * A null reference matches nothing: its type reads as undefined, which equals no item's type, so
 * the id is never read from null.
 */
function isSame(one: ResearchRef | null, { type, id }: ResearchItem): boolean {
  return one?.type === type && one.id === id;
}
