/** The four projects of a colony that go level by level. Price, limit and forecast count what is ordered already. */
import { bcatIcon } from '../../hud/drawn-icons';
import { значокПланетыХолст } from '../../hud/world-icons';
import { html, type Markup, msg, NO_MARKUP, shownNumber, t } from '../../lang';
import { ECONOMY_V2 } from '../../rules/content';
import {
  canClone,
  canTerraform,
  cloneBlockReason,
  colonyPopCap,
  type DevelopmentKind,
  developmentLevel,
  economyProjectV2,
  orderedOfKind,
  terraformBlockReason,
  можноЕщёРазвитие,
  пределРазвития,
  прогнозТерраформа,
  ценаЗакладки,
} from '../../rules/economy';
import type { Colony } from '../../rules/state';
import { chipRow, itemCard } from '../cards';
import { priceTag, timeChip } from './build-picker';
import type { ColonyView } from './own-colony';

/** Percent that so many levels of trade add to a colony's income. */
export function tradeGain(levels: number): number {
  // Rounds to a tenth of a percent: at 0.025 a level, 3 levels make 0.075, then 75, then 7.5.
  return Math.round(levels * ECONOMY_V2.tradePerLevel * 1000) / 10;
}

/** How many of the four can be ordered now, whether or not they can be paid. */
export function openDevelopments(colony: Colony): number {
  const isOpen = (kind: DevelopmentKind) => можноЕщёРазвитие(colony, kind);
  // Houses and trade depend on their level limit alone. Terraforming and cloning also need the
  // world to allow them, as their cards do.
  const open = [
    isOpen('houses'),
    isOpen('trade'),
    isOpen('terra') && canTerraform(colony),
    isOpen('clone') && canClone(colony),
  ];
  return open.filter(Boolean).length;
}

export function developmentCards(view: ColonyView): Markup {
  return html`<h3 class="section-title green">${t('dev.title')}</h3>
    ${housesCard(view)}${tradeCard(view)}${terraformCard(view)}${cloneCard(view)}`;
}

function housesCard(view: ColonyView): Markup {
  const { colony } = view;
  const ordered = orderedOfKind(colony, 'houses');
  // The level the colony reaches with this order: built, already ordered, plus this one, so level
  // 2 with 1 ordered gives 4. The cap is asked of a copy, which leaves the real colony untouched.
  // The before figure is today's, hence the added note when orders lie in between.
  const housesLevel = developmentLevel(colony, 'houses') + ordered + 1;
  const slots = { до: colonyPopCap(colony), после: colonyPopCap({ ...colony, housesLevel }) };
  const together = ordered ? ` ${msg('dev.withOrdered', { n: ordered })}` : '';
  return levelCard(view, 'houses', 'FARM', (isFull) =>
    isFull ? t('col.housesMaxHint') : msg('dev.housesGain', slots) + together,
  );
}

function tradeCard(view: ColonyView): Markup {
  // Only built levels enter the gain shown; шаг is what a single further level adds.
  const slots = {
    n: shownNumber(tradeGain(developmentLevel(view.colony, 'trade'))),
    шаг: shownNumber(tradeGain(1)),
  };
  return levelCard(view, 'trade', 'ECON', (isFull) => msg(isFull ? 'dev.tradeFull' : 'dev.tradeGain', slots));
}

function cloneCard(view: ColonyView): Markup {
  const reason = cloneBlockReason(view.colony);
  // The block comes before the level check, so a colony that may not clone gives its reason even
  // at the limit.
  if (reason)
    return lockedCard(bcatIcon('SCI', 24), t('job.clone'), msg('dev.cloneLocked', { почему: reason }));
  return levelCard(view, 'clone', 'SCI', (isFull) => t(isFull ? 'dev.cloneFull' : 'dev.cloneGain'));
}

function terraformCard(view: ColonyView): Markup {
  const { star, colony } = view;
  const picture = значокПланетыХолст(star, 28);
  if (!canTerraform(colony) || !можноЕщёРазвитие(colony, 'terra')) {
    // Two things close this card. If the world can be terraformed, the limit is what stops it;
    // otherwise the rules give the reason, and without one no card is drawn.
    const reason = canTerraform(colony) ? t('col.terraQueued') : terraformBlockReason(colony);
    if (!reason) return NO_MARKUP;
    return lockedCard(picture, t('job.terra'), msg('dev.terraLocked', { почему: reason }));
  }
  const ordered = orderedOfKind(colony, 'terra');
  // Counts the orders ahead of this one. A poor world with nothing ordered becomes standard; with
  // one ordered it is taken as standard by then, so this order makes it rich.
  const next = star.resource === 'БЕДНАЯ' && !ordered ? 'СТАНД' : 'БОГАТ';
  return projectCard(view, 'terra', {
    icon: picture,
    title: msg('col.terraLevel', { n: developmentLevel(colony, 'terra'), max: пределРазвития('terra') }),
    line: msg(star.resource === 'БОГАТ' ? 'col.terraHabitat' : 'col.terraUpgrade', {
      before: colonyPopCap(colony),
      after: прогнозТерраформа(colony, ordered + 1),
      next: t(next === 'БОГАТ' ? 'star.resRich' : 'star.resStd'),
    }),
  });
}

/**
 * Chooses between a card for the next level and one at its limit; lineFor gets that answer so that
 * each kind can word both cases.
 */
function levelCard(
  view: ColonyView,
  kind: DevelopmentKind,
  category: string,
  lineFor: (isFull: boolean) => string,
): Markup {
  const { colony } = view;
  const isFull = !можноЕщёРазвитие(colony, kind);
  const slots = { ур: developmentLevel(colony, kind), max: пределРазвития(kind) };
  const parts = {
    icon: bcatIcon(category, 24),
    title: msg(`dev.${kind}`, slots),
    line: lineFor(isFull),
  };
  return isFull ? fullCard(parts) : projectCard(view, kind, parts);
}

interface ProjectParts {
  readonly icon: Markup;
  readonly title: string;
  readonly line: string;
}

function projectCard(view: ColonyView, kind: DevelopmentKind, { icon, title, line }: ProjectParts): Markup {
  const ordered = orderedOfKind(view.colony, kind);
  // The ordered count goes into both price and project, so the card speaks of the level the next
  // press adds. The price is taken as present: callers come here only after можноЕщёРазвитие has
  // allowed another level.
  const price = ценаЗакладки(view.colony, kind, ordered)!;
  const canPay = view.owner.money >= price;
  const project = economyProjectV2(view.colony, kind, null, null, ordered);
  // The kind becomes the name of the press attribute, as in data-houses, and the attribute is left
  // off when money is short.
  return itemCard({
    icon,
    title,
    side: priceTag(price, view.owner.money),
    press: canPay && html`data-${kind}`,
    isDimmed: !canPay,
    body: html`<p class="dim">${line}</p>${chipRow([timeChip(view, project)])}`,
  });
}

function fullCard({ icon, title, line }: ProjectParts): Markup {
  const side = html`<span class="tag">${t('dev.limit')}</span>`;
  return itemCard({ icon, title, side, isDimmed: true, body: html`<p class="dim">${line}</p>` });
}

function lockedCard(icon: Markup, title: string, line: string): Markup {
  const side = html`<span class="tag">${t('dev.locked')}</span>`;
  return itemCard({ icon, title, side, isDimmed: true, body: html`<p class="dim">${line}</p>` });
}
