/** The player's ship designs as a colony can build them: price here, raw materials, time. */
import { shipIcon } from '../../hud/model-icons';
import { html, type Markup, msg, t, tИмя } from '../../lang';
import { colonyTraitEff, RESOURCES } from '../../rules/content';
import {
  colonySpecEff,
  economyDiscountV2,
  economyProjectV2,
  isResearched,
  type Resources,
  type SupplyEstimate,
  сметаСнабжения,
  стоимостьПроекта,
} from '../../rules/economy';
import { type Blueprint, measureBlueprint, shipResourceCost } from '../../rules/fleet';
import { hullOf, type Player } from '../../rules/state';
import { chip, chipRow, emptyHint, itemCard } from '../cards';
import { lockText } from '../lock-text';
import { buildEtaText, priceTag, timeChip } from './build-picker';
import type { ColonyView } from './own-colony';

/**
 * A share of the price, so a tenth of a percent. discountNote stays silent at or below it, and
 * also when the colony builds dearer.
 */
const NOTABLE_DISCOUNT = 0.001;

/** Designs whose hull is known, small ones first. */
export function sortedDesigns(owner: Player, colonizer: boolean): Blueprint[] {
  return designsOf(owner, colonizer).filter(({ hullId }) => isResearched(owner, 'hull', hullId));
}

export function shipCards(view: ColonyView, designs: readonly Blueprint[]): Markup {
  const { owner } = view;
  if (designs.length) return html`${discountNote(view)}${designs.map((design) => shipCard(view, design))}`;
  // The hint needs the player to own no warship design at all, so it asks designsOf again without
  // the research filter. With designs that all wait for their hull, nothing is drawn here.
  return html`${designsOf(owner, false).length === 0 && emptyHint(t('fleet.noWarships'))}`;
}

export function lockedDesigns(owner: Player): Markup {
  const locked = designsOf(owner, false).filter(({ hullId }) => !isResearched(owner, 'hull', hullId));
  return html`${locked.map((design) => {
    const hull = hullOf(design.hullId);
    return itemCard({
      icon: shipIcon(design.hullId, false, 22),
      title: tИмя(design.name),
      side: lockTag(owner, hull?.treq ?? 0),
      isDimmed: true,
      body: html`<p class="dim">${msg('yard.hullLocked', { что: hull?.name ?? '?' })}</p>`,
    });
  })}`;
}

export function lockTag(owner: Player, level: number): Markup {
  return html`<span class="tag">${lockText(owner, level)}</span>`;
}

/** They can always be pressed: the answer says what is missing. */
export function colonizerCards(view: ColonyView, designs: readonly Blueprint[]): Markup {
  if (!designs.length) return emptyHint(t('yard.noColonisers'));
  return html`${designs.map((design) => {
    const price = стоимостьПроекта(view.colony, 'colonizer', null, design.id);
    return itemCard({
      icon: inspectable(5, true),
      title: tИмя(design.name),
      side: priceTag(price, view.owner.money),
      press: html`data-colonizer="${design.id}"`,
      body: html`<p class="dim">${t('fleet.sendToEmpty')}</p>
        ${chipRow([chip(`💨 ${measureBlueprint(design)?.speed ?? 0}`), timeChip(view, economyProjectV2(view.colony, 'colonizer', null, design.id))])}`,
    });
  })}`;
}

function designsOf(owner: Player, colonizer: boolean): Blueprint[] {
  const size = ({ hullId }: Blueprint) => hullOf(hullId)?.size ?? 0;
  const cost = (design: Blueprint) => measureBlueprint(design)?.cost ?? 0;
  // filter returns a new array, so sorting in place leaves owner.blueprints as it was. Size
  // decides first: sizes 1 and 3 give -2. Equal sizes give 0, which is falsy, so cost decides: 80
  // against 50 gives 30 and the cheaper one goes first.
  return owner.blueprints
    .filter((design) => Boolean(design.colonizer) === colonizer)
    .sort((a, b) => size(a) - size(b) || cost(a) - cost(b));
}

function discountNote({ colony, owner }: ColonyView): Markup | false {
  // Only decides whether the note names the yard as a source; the percentage comes whole from
  // economyDiscountV2.
  const ofColony = colonySpecEff(colony, 'shipCost') + colonyTraitEff(colony, 'shipCost');
  // The rule returns a price factor: 0.85 leaves a discount of 0.15, shown as 15.
  const discount = 1 - economyDiscountV2(owner, colony);
  if (discount <= NOTABLE_DISCOUNT) return false;
  const n = Math.round(discount * 100);
  return html`<p class="panel-note green">${msg('build.cheaperShips', { n })}${ofColony !== 0 && ` ${t('col.yardSpec')}`}.</p>`;
}

function shipCard(view: ColonyView, design: Blueprint): Markup {
  const stats = measureBlueprint(design);
  const price = стоимостьПроекта(view.colony, 'ship', null, design.id);
  const { money } = view.owner;
  const need = shipResourceCost(design);
  const supply = сметаСнабжения(view.colony, need);
  // Behind a running job a ship takes its materials only when its turn comes.
  const isLater = view.colony.queue !== null;
  // With nothing in the queue the purchase is due along with the price: at price 100 and purchase
  // 30, 110 money is not enough. Behind a running job the same 110 will do, since only the price
  // is asked now.
  const canSupply = isLater || money >= price + supply.цена;
  // A design that cannot be measured has no stats, and an overloaded one is not valid; either way
  // the card is dimmed and carries no data-ship to press.
  const canBuild = stats?.valid === true && money >= price && canSupply;
  return itemCard({
    icon: inspectable(design.hullId, false),
    title: tИмя(design.name),
    side: stats?.valid ? priceTag(price, money) : html`<span class="tag red">${t('build.overloaded')}</span>`,
    press: canBuild && html`data-ship="${design.id}"`,
    isDimmed: !canBuild,
    body:
      stats &&
      html`
      <p class="ship-figures"><span>${msg('chip.attack', { n: stats.attack })}</span>
        <span>${msg('chip.hp', { n: stats.hp })}</span><span>${msg('chip.speed', { n: stats.speed })}</span></p>
      ${stats.valid && chipRow([...materialChips(need, supply), ...purchase(supply, isLater, canSupply)])}
      <p class="card-facts"><span>⏳ ${buildEtaText(view, economyProjectV2(view.colony, 'ship', null, design.id))}</span><span>${msg('chip.upkeepFull', { n: stats.upkeep })}</span>
        <span>${msg('build.salvo', { n: stats.shots, урон: stats.shotDamage })}</span></p>`,
  });
}

/**
 * Materials with no need are left out. One in short supply gets a cross and red instead of its own
 * colour; the number stays the whole need, not the missing part.
 */
function materialChips(need: Resources, { нехватка }: SupplyEstimate): Markup[] {
  return RESOURCES.filter(({ id }) => need[id] > 0).map(({ id, icon, color }) =>
    нехватка[id]
      ? chip(`${icon} ${need[id]} ✗`, 'red')
      : html`<span class="chip" style="color:${color}">${icon} ${need[id]}</span>`,
  );
}

/**
 * canPay is the caller's canSupply, which is true for any later purchase, so red appears only for
 * one due now. No purchase gives an empty list, which adds nothing to the chip row.
 */
function purchase({ цена }: SupplyEstimate, isLater: boolean, canPay: boolean): Markup[] {
  if (!цена) return [];
  return [
    chip(msg(isLater ? 'build.purchaseLater' : 'build.purchase', { n: цена }), canPay ? 'gold' : 'red'),
  ];
}

/** A press on the picture opens the hull in the viewer. */
function inspectable(hullId: number, colonizer: boolean): Markup {
  // Hull id, a bar, then 1 for a colonizer: hull 3 as a warship gives 3|0.
  const look = `${hullId}|${colonizer ? 1 : 0}`;
  return html`<button type="button" class="look-button" data-look="${look}" aria-label="${t('yard.inspect')}">${shipIcon(
    hullId,
    colonizer,
    26,
  )}</button>`;
}
