/** All ships of the player: where they are, what they can do, and the orders for them. */
import { UI } from '../../client/interface-state';
import { shipIcon } from '../../hud/model-icons';
import { countedText, html, type Markup, msg, msgHtml, NO_MARKUP, t, tИмя, tКомандир } from '../../lang';
import { admiralTrait } from '../../rules/content';
import { playerUpkeep } from '../../rules/economy';
import {
  type Blueprint,
  bestBlueprintOfRole,
  canModernize,
  EXP_VALUE,
  hasRepairYard,
  modernizeCost,
  type Ship,
  salvageOf,
  yearsToArrive,
} from '../../rules/fleet';
import {
  clamp,
  G,
  getStar,
  humanPlayer,
  type Player,
  playerShips,
  type Star,
  type StarId,
  моёМесто,
} from '../../rules/state';
import { cardFacts, emptyHint, itemCard } from '../cards';
import { wirePresses } from '../controls';
import { choiceRow, figureTiles, meter } from '../panel-parts';
import { openPanel } from '../sliding-panel';
import { modernizeStack, recallToRepair, sellStack, sendMarked } from './fleet-actions';
import {
  type FleetFilter,
  type FleetGroup,
  type FleetStack,
  groupFleet,
  hitShare,
  idsOf,
  isHurt,
} from './fleet-groups';
import { markShips, type ShipMarks } from './ship-marks';

const ICON_SIZE = 56;

/** What a stack may be refitted to, by the role of its ships: looked up once for the whole fleet. */
interface BestDesigns {
  readonly warship: Blueprint | null;
  readonly colonizer: Blueprint | null;
}

/** The drawing on screen. A year that draws the panel anew must not undo what the player has marked. */
let shown: Pick<FleetDrawing, 'marks' | 'from'> | undefined;

/**
 * Serves as the redraw too, so it hands on the star of the drawing on screen and its group stays
 * on top. When the panel wasn't open, an earlier star is forgotten.
 */
export function openFleetPanel(): void {
  openFleetPicker(UI.activePanel === 'fleet' ? shown?.from : undefined);
}

/** From a star, its own ships come first and are marked. */
export function openFleetPicker(from?: StarId): void {
  const ships = playerShips(моёМесто());
  if (!ships.length) {
    openPanel(t('panel.fleet'), emptyHint(t('fleet.noShips')), { key: 'fleet', redraw: openFleetPanel });
    return;
  }
  // Without a star to come from, the one selected on the map goes first, but its ships aren't
  // marked.
  const groups = groupFleet(ships, UI.fleetFilter, from ?? G.selectedStarId);
  // A stack goes by the id of its first ship. The cards carry the same id, which is how a press
  // finds its stack here.
  const stacks = new Map(groups.flatMap((group) => group.stacks.map((stack) => [stack.id, stack] as const)));
  // Taken before `openPanel` is called, so it tells whether this drawing replaces another one of
  // the fleet or opens afresh.
  const isOpen = UI.activePanel === 'fleet';
  // An empty set and null differ: the set means that the player had marked nothing, and it stays
  // so, while null lets the ships of `from` be marked. The ids are copied out now because `wire`
  // puts new marks into `shown`.
  const marked = isOpen && shown ? new Set(shown.marks.ids()) : null;
  openPanel(t('panel.fleet'), fleetBody(ships, groups), {
    key: 'fleet',
    redraw: openFleetPanel,
    wire(root, signal) {
      // These marks start empty. The loop below fills them, either from the earlier drawing or, on
      // a fresh opening, with whole stacks at `from`.
      const marks = markShips(root, stacks);
      wireFleet(root, signal, { marks, groups, from });
      shown = { marks, from };
      const here = groups.find(({ starId }) => from && starId === from);
      for (const { id, ships } of stacks.values()) {
        // Marked ships may have left since.
        if (ships[0].travel) continue;
        // Marks are kept as a count from the front of a stack. With `a` and `b` marked out of `a,
        // b, c`, once `a` is gone the count is 1, and that is `b`.
        if (marked) marks.add(id, idsOf(ships).filter((ship) => marked.has(ship)).length);
        else if (here?.stacks.some((stack) => stack.id === id)) marks.toggle(id);
      }
      // Only a fresh opening scrolls; a redraw while the panel is open must not move the list
      // under the player's hand.
      if (!isOpen && UI.sendTargetStarId) bringUpShips(root);
    },
  });
}

/** Where the fleet's figures fill a small window, the ships that are asked for come up in their place. */
function bringUpShips(root: HTMLElement): void {
  const call = root.querySelector<HTMLElement>('.ships-asked');
  const stack = root.querySelector<HTMLElement>('.stack');
  if (!call || !stack) return;
  // Compares bottom edges before any scrolling. With the root at 50 and 400 high, its edge is 450;
  // a stack at 420 that is 90 high ends at 510, so it isn't wholly seen.
  const isSeen = stack.offsetTop + stack.offsetHeight <= root.offsetTop + root.clientHeight;
  // Brings up the whole section with its title, not just the card, and leaves the height of the
  // call row free above it. A section at 380, a root at 50 and a row of 40 give 290.
  if (!isSeen) root.scrollTop = stack.parentElement!.offsetTop - root.offsetTop - call.offsetHeight;
}

/**
 * The marks and the groups must come from the same grouping, or the stack ids in one would mean
 * nothing to the other.
 */
interface FleetDrawing {
  readonly marks: ShipMarks;
  readonly groups: readonly FleetGroup[];
  readonly from?: StarId;
}

/**
 * Ties the `data-` marks printed by the markup below to their orders. Marking changes the cards in
 * place, while a filter, a sale or a refit draws the panel anew.
 */
function wireFleet(root: HTMLElement, signal: AbortSignal, drawing: FleetDrawing): void {
  const { marks, groups, from } = drawing;
  // Keeps the star this drawing came from, so its group stays first after an order.
  const redraw = () => openFleetPicker(from);
  wirePresses(root, signal, {
    filter(key) {
      // The choice is kept in `UI`, so it outlives the drawing. Ships that the new filter hides
      // lose their marks, since only the stacks drawn can be marked again.
      UI.fleetFilter = key as FleetFilter;
      redraw();
    },
    mark: marks.toggle,
    more: (stack) => marks.add(stack, 1),
    fewer: (stack) => marks.add(stack, -1),
    // `add` cuts any change down to the size of the stack, so infinity means all of it.
    whole: (stack) => marks.add(stack, Number.POSITIVE_INFINITY),
    group(starId) {
      const group = groups.find((each) => each.starId === starId);
      // Adds rather than toggles: a stack that is already marked in full stays so.
      for (const { id } of group?.stacks ?? []) marks.add(id, Number.POSITIVE_INFINITY);
    },
    // Needs no redraw, as `sendMarked` closes the panel itself once there are ships to send.
    send: () => sendMarked(marks.ids()),
    recall() {
      if (recallToRepair()) redraw();
    },
    sell(ids) {
      // The ids were joined by commas in `stackActions`, so a ship's id must not hold one.
      sellStack(ids.split(','));
      redraw();
    },
    upgrade(ids) {
      modernizeStack(ids.split(','));
      redraw();
    },
  });
}

/**
 * The figures and the damaged count take all ships, while the cards below take only the groups
 * that passed the filter. The bar with the total is drawn hidden and empty; `markShips` fills it
 * and shows it once something is marked.
 */
function fleetBody(ships: readonly Ship[], groups: readonly FleetGroup[]): Markup {
  const player = humanPlayer();
  const target = getStar(UI.sendTargetStarId);
  const best = { warship: bestBlueprintOfRole(player, false), colonizer: bestBlueprintOfRole(player, true) };
  return html`
    <div class="marked-bar" hidden>
      <p>${target && html`➤ <b>${target.name}</b><br>`}<b class="gold" data-marked></b> <span data-marked-words></span></p>
      <button type="button" class="btn btn-small btn-gold" data-send>${t('fleet.send')}</button>
    </div>
    ${target && html`<div class="call-row ships-asked"><p>${msgHtml('star.pickShips', { звезда: target.name })}</p></div>`}
    ${fleetFigures(player, ships)}
    ${damagedCard(ships)}
    <div class="fleet-filters">${choiceRow('filter', t('panel.fleet'), filters(), UI.fleetFilter)}</div>
    ${groups.length ? groups.map((group) => groupMarkup(group, player, best)) : emptyHint(t('fleet.noneSuch'))}`;
}

function filters(): { key: FleetFilter; label: string }[] {
  return [
    { key: 'all', label: t('fleet.all') },
    { key: 'combat', label: t('fleet.combat') },
    { key: 'hurt', label: t('fleet.damaged') },
    { key: 'idle', label: t('fleet.inOrbit') },
  ];
}

function fleetFigures(player: Player, ships: readonly Ship[]): Markup {
  const flying = ships.filter(({ travel }) => travel).length;
  // A ship without experience counts with its bare attack. The sum is rounded only when shown, so
  // small bonuses of many ships aren't lost one by one.
  const attack = ships.reduce((sum, { stats, exp }) => sum + stats.attack * (1 + EXP_VALUE * (exp || 0)), 0);
  // On a line of its own it needs no dot before it.
  const enRoute = msg('fleet.enRouteN', { n: flying }).replace('· ', '');
  return figureTiles([
    {
      label: t('fleet.ships'),
      value: html`${ships.length}${flying > 0 && html`<small class="en-route">${enRoute}</small>`}`,
    },
    { label: t('fleet.totalAttack'), value: Math.round(attack), tone: 'red' },
    { label: t('fleet.upkeep'), value: exactSum(playerUpkeep(player)), tone: 'gold' },
  ]);
}

function damagedCard(ships: readonly Ship[]): Markup {
  // Counts ships in flight and those already at a yard too, which `recallToRepair` passes over, so
  // fewer may be sent than are named here.
  const hurt = ships.filter(isHurt).length;
  if (!hurt) return NO_MARKUP;
  return html`<div class="call-row"><p>${msg('fleet.damagedN', { сколько: hurt })}</p>
    <button type="button" class="btn btn-small" data-recall>${t('fleet.toRepair')}</button>
  </div>`;
}

function groupMarkup(group: FleetGroup, player: Player, best: BestDesigns): Markup {
  // A group in flight has null for its star, so the lookup finds none. That absence picks the
  // title here and takes the controls off its cards.
  const star = getStar(group.starId);
  return html`<section class="fleet-group">
    ${star ? parkedTitle(star) : flightTitle(group)}
    ${group.stacks.map((stack) => stackCard(stack, star, player, best))}
  </section>`;
}

function parkedTitle(star: Star): Markup {
  return html`<h3 class="section-title"><span>${t('fleet.atStarLabel')}${star.name}</span>
    <button type="button" class="text-button" data-group="${star.id}">${t('fleet.takeAll')}</button>
  </h3>`;
}

/** The way done is the first ship's, the years are those of the last to arrive. */
function flightTitle({ ships }: FleetGroup): Markup {
  const [{ travel }] = ships;
  // Ships on one route may fly at different speeds, so their years differ.
  const years = Math.max(...ships.map(yearsToArrive));
  // The share of the way is kept within 0 and 100: 30 done of 120 gives 25. A missing or zero
  // distance is taken as 1, which avoids a division by zero.
  const title = msg('fleet.routeLine', {
    откуда: getStar(travel?.fromId)?.name ?? '?',
    куда: getStar(travel?.toId)?.name ?? '?',
    доля: Math.round(clamp((travel?.progress ?? 0) / (travel?.dist || 1), 0, 1) * 100),
    лет: years,
    годслово: countedText('time.year', years),
  });
  return html`<h3 class="section-title">${title}</h3>`;
}

/**
 * The name, attack and speed are the first ship's, which will do for ships built alike. Health and
 * experience are reckoned over the whole stack, and upkeep is the first ship's times the count.
 * Without a star the card can't be pressed, inspected or given orders.
 */
function stackCard(
  { id, ships }: FleetStack,
  star: Star | undefined,
  player: Player,
  best: BestDesigns,
): Markup {
  const [first] = ships;
  const count = ships.length;
  const whole = hitShare(ships);
  // The bounds themselves fall to the worse colour: exactly 0.7 is gold and exactly 0.35 is red.
  const colour = whole > 0.7 ? 'green' : whole > 0.35 ? 'gold' : 'red';
  const { hullId } = first.blueprintSnapshot;
  // Packs the hull and the role into one attribute, the role as 1 for a colonizer and 0 for
  // others: hull 3 gives `3|0` or `3|1`.
  const looks = `${hullId}|${Number(first.colonizer)}`;
  const name = tИмя(first.name);
  // A mean over the ships, with a missing value taken as 0: 10 and 25 make 17.5, shown as 18.
  const exp = Math.round(ships.reduce((sum, ship) => sum + (ship.exp || 0), 0) / count);
  // Needs damage, a yard and a colony of the player's own; ships parked at another's yard show no
  // repair line.
  const repairing = whole < 1 && star?.colony?.ownerId === моёМесто() && hasRepairYard(star.colony);
  const picture = html`${shipIcon(hullId, first.colonizer, ICON_SIZE)}
    ${count > 1 && html`<b class="stack-count">×${count}</b>`}`;
  const card = itemCard({
    icon: star
      ? html`<button type="button" class="stack-icon" data-look="${looks}" aria-label="${t('yard.inspect')}">${picture}</button>`
      : html`<div class="stack-icon">${picture}</div>`,
    title: html`${name}${count > 1 && html` <span class="gold">×${count}</span>`}`,
    side: html`<span class="tag ${colour}">${Math.round(whole * 100)}%</span>${star && html`<i class="pick-mark"></i>`}`,
    press: star && html`data-mark="${id}" aria-pressed="false"`,
    body: html`${admiralLine(first)}
      ${meter(whole * 100, `var(--${colour})`)}
      ${cardFacts([
        msg('chip.attack', { n: first.stats.attack }),
        msg('fleet.speed', { n: first.stats.speed }),
        msg('chip.exp', { n: exp }),
        msg('chip.upkeep', { n: first.stats.upkeep * count }),
      ])}
      ${repairing && html`<p class="blue small">${t('fleet.repairingHere')}</p>`}
      ${star && stackActions(id, ships, player, best)}`,
  });
  return html`<div class="stack ${!star && 'in-flight'}" data-stack="${id}">${card}</div>`;
}

function admiralLine(ship: Ship): Markup {
  // An admiral whose trait isn't found still gets a line, with the name alone.
  const trait = admiralTrait(ship.admiral);
  if (!ship.admiral) return NO_MARKUP;
  return html`<p class="gold small">⭐ ${tКомандир(ship.admiral.name)}${
    trait && html` · <span class="green">${trait.icon} ${trait.desc}</span>`
  }</p>`;
}

function stackActions(id: string, ships: readonly Ship[], player: Player, best: BestDesigns): Markup {
  const count = ships.length;
  const price = { n: count, сумма: salvageOf(ships) };
  // The first ship's role stands for the stack. When the player has no design for that role this
  // is null, and no refit is offered.
  const target = ships[0].colonizer ? best.colonizer : best.warship;
  // Ships built alike may come from different designs, one of which is the best itself.
  const old = ships.filter((ship) => canModernize(ship, player, target)).length;
  // The price is for the ships that can be refitted, not for the stack: 2 of 5 at 40 each cost 80.
  const upgrade = target &&
    old > 0 && {
      что: tИмя(target.name),
      сколько: old,
      сумма: modernizeCost(player, target) * old,
    };
  // More of them may have come when the press does.
  const ids = idsOf(ships).join();
  return html`<div class="stack-actions">
    ${count > 1 && counter(id, count)}
    ${upgrade && html`<button type="button" class="chip-button green" data-upgrade="${ids}" data-once>${msg('fleet.upgradeTo', upgrade)}</button>`}
    <button type="button" class="chip-button red" data-sell="${ids}" data-once>${msg('chip.sell', price)}</button>
  </div>`;
}

/**
 * Starts at 0 even when marks are to be restored; `showStack` writes the true number after the
 * markup is in place.
 */
function counter(id: string, count: number): Markup {
  return html`<span class="take-row">
    <span class="dim small">${t('fleet.takeLabel')}</span>
    <span class="amount">
      <button type="button" data-fewer="${id}" aria-label="−1">−</button>
      <output data-taken="${id}">0</output>
      <button type="button" data-more="${id}" aria-label="+1">+</button>
    </span>
    <button type="button" class="chip-button" data-whole="${id}">${msg('chip.takeAll', { n: count })}</button>
  </span>`;
}

/** Thousandths count in the treasury, but not at a glance. */
function exactSum(sum: number): Markup {
  // The sum 12.345 becomes a full-sized 12 and a small .345. A whole sum has no second part, so
  // nothing small follows it.
  const [whole, rest] = String(sum).split('.');
  return html`₡${whole}${rest && html`<small>.${rest}</small>`}`;
}
