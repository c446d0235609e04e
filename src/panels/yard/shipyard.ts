/** The list of the player's ship designs. */
import { действия } from '../../client/actions';
import { UI } from '../../client/interface-state';
import { neighbours } from '../../client/rooms';
import { shipIcon } from '../../hud/model-icons';
import { html, type Markup, msg, t, tИмя } from '../../lang';
import { shipPrice } from '../../rules/ai';
import { type HullType, type WeaponClass, weaponClassOf } from '../../rules/content';
import { type Blueprint, outdatedParts } from '../../rules/fleet';
import {
  armorOf,
  engineOf,
  hullOf,
  humanPlayer,
  type Player,
  playerShips,
  uid,
  weaponOf,
  моёМесто,
} from '../../rules/state';
import { cardFacts, emptyHint, itemCard } from '../cards';
import { wirePresses } from '../controls';
import { openPanel } from '../sliding-panel';
import { openBlueprintEditor } from './blueprint-editor';
import { type DesignFilter, type DesignSort, type ListedDesign, listDesigns, roleKey } from './design-list';

const ICON_SIZE = 26;

/**
 * The keys become the option values that wireYard writes back to UI.bpSort, and their order here
 * is the order in the drop-down. The texts are message keys, translated in dropDown.
 */
const SORTS: Readonly<Record<DesignSort, string>> = {
  order: 'yard.sortBy',
  attack: 'yard.attack',
  hp: 'yard.hp',
  armor: 'yard.armor',
  speed: 'yard.speed',
  cost: 'trade.price',
};

interface WeaponClassWords {
  /** Key of its entry in the filter. */
  readonly filter: string;
  /** Key of the word a card adds for it; one class goes without. */
  readonly school: string | null;
}

/** In the order of the filter. */
const WEAPON_CLASSES = {
  laser: { filter: 'wf.beam', school: 'wf.beamAdj' },
  beam: { filter: 'wf.beamShort', school: null },
  missile: { filter: 'wf.missile', school: 'wf.missileAdj' },
  plasma: { filter: 'wf.plasma', school: 'wf.plasmaAdj' },
} satisfies Record<WeaponClass, WeaponClassWords>;

/**
 * Spreading after "all" keeps that entry at the head of the drop-down; the classes follow in the
 * order of WEAPON_CLASSES, each key paired with its filter word, such as laser with 'wf.beam'.
 */
const FILTERS = {
  all: 'wf.all',
  ...Object.fromEntries(Object.entries(WEAPON_CLASSES).map(([key, { filter }]) => [key, filter])),
};

/**
 * Builds the whole panel anew from the player and the choices kept in UI. It serves as its own
 * redraw callback and runs again after each change of a drop-down, so nothing shown has to be
 * patched in place.
 */
export function openShipyard(): void {
  const player = humanPlayer();
  // Must run before the cards are built: it also sets design.locked, which decides below between
  // lockedCard and openCard.
  const designs = listDesigns(player, UI.bpSort, UI.bpFilter);
  // Counted once for the whole list, so that each card only looks up its number.
  const inService = countShips();
  const body = html`
    <h3 class="section-title">${t('yard.blueprints')}</h3>
    <div class="yard-choice">
      ${dropDown('sort', t('yard.sortLabel'), SORTS, UI.bpSort)}
      ${dropDown('filter', t('yard.filterLabel'), FILTERS, UI.bpFilter)}
      <span class="dim small">${msg('yard.shown', { n: designs.length })}</span>
    </div>
    ${!designs.length && emptyHint(t('yard.noSuchWeapon'))}
    <div class="yard-list">${designs.map((listed) =>
      listed.design.locked
        ? lockedCard(listed, player)
        : openCard(listed, player, inService.get(listed.design.id) ?? 0),
    )}</div>
    <button type="button" class="btn btn-gold btn-wide" data-new>${t('yard.newBlueprint')}</button>`;
  openPanel(t('panel.yard'), body, { key: 'yard', wire: wireYard, redraw: openShipyard });
}

/** The parts of a design in one line; what it has none of goes unnamed. */
export function составЧертежа(design: Blueprint): string {
  const { hullId, engineId, engineCount, armorId, armorCount, weaponId, weaponCount, colonizer } = design;
  // A count of zero gives false, which the filter below removes. The no-break space keeps the
  // count on the same line as the name.
  const part = (count: number, name: string | undefined) => count > 0 && `${count}×\u00a0${name}`;
  // An armed design lists its weapons, an unarmed one says that it has none, and an unarmed
  // colonizer says nothing about weapons.
  return [
    hullOf(hullId)?.name,
    part(engineCount, engineOf(engineId)?.name),
    part(armorCount, armorOf(armorId)?.name),
    part(weaponCount, weaponOf(weaponId)?.name) || (!colonizer && t('yard.noWeapons')),
  ]
    .filter(Boolean)
    .join(' · ');
}

/**
 * The handler names match the data-edit, data-inspect and data-new attributes in the markup, so
 * renaming one side means renaming the other. The change listener goes when the signal aborts.
 */
function wireYard(root: HTMLElement, signal: AbortSignal): void {
  wirePresses(root, signal, {
    edit: openBlueprintEditor,
    // The design is looked up by id at the time of the press. If it is no longer there, or no
    // neighbour offers the inspection, nothing happens.
    inspect(id) {
      const design = humanPlayer().blueprints.find((each) => each.id === id);
      if (design) neighbours.открытьОсмотр?.(design);
    },
    new: createDesign,
  });
  // Change events bubble, so one listener on the root serves both drop-downs and tells them apart
  // by name. The choice is stored in UI first, because openShipyard reads it from there.
  root.addEventListener(
    'change',
    ({ target }) => {
      const { name, value } = target as HTMLSelectElement;
      if (name === 'sort') UI.bpSort = value as DesignSort;
      if (name === 'filter') UI.bpFilter = value as DesignFilter;
      openShipyard();
    },
    { signal },
  );
}

/** The first part of every kind, in the smallest hull. */
function createDesign(): void {
  const design: Blueprint = {
    id: uid('bp'),
    name: 'НОВЫЙ ПРОЕКТ',
    hullId: 0,
    engineId: 0,
    engineCount: 1,
    armorId: 0,
    armorCount: 0,
    weaponId: 0,
    weaponCount: 1,
    colonizer: false,
  };
  // The editor receives only the id, so the design has to be kept first; if keepDesign turns it
  // down, no editor opens.
  if (действия.keepDesign(humanPlayer(), design)) openBlueprintEditor(design.id);
}

/**
 * Ships are counted by the id in the blueprint snapshot they carry. Two ships of design "a" and
 * one of "b" give a → 2 and b → 1; a design without ships has no entry, hence the fallback to 0 in
 * openShipyard.
 */
function countShips(): Map<string, number> {
  const counts = new Map<string, number>();
  for (const { blueprintSnapshot } of playerShips(моёМесто())) {
    counts.set(blueprintSnapshot.id, (counts.get(blueprintSnapshot.id) ?? 0) + 1);
  }
  return counts;
}

/**
 * The name is also what wireYard recognises the drop-down by, and the keys of the options are the
 * values it stores. The option whose key equals the current choice is marked as selected.
 */
function dropDown(
  name: string,
  label: string,
  options: Readonly<Record<string, string>>,
  now: string,
): Markup {
  return html`<label class="drop-down"><span>${label}</span>
    <select name="${name}" id="yard-${name}">${Object.entries(options).map(
      ([key, text]) => html`<option value="${key}" ${key === now && html`selected`}>${t(text)}</option>`,
    )}</select>
  </label>`;
}

function openCard(listed: ListedDesign, player: Player, inService: number): Markup {
  const { design, stats } = listed;
  // An overloaded design shows a warning in place of its price; it also turns red and loses the
  // outdated hint and the weapon word, but can still be pressed for editing.
  const tag = stats.valid
    ? html`<span class="tag gold">💰 ${shipPrice(stats.cost)}</span>`
    : html`<span class="tag red">${t('yard.overloaded')}</span>`;
  // The icon is a button of its own for inspection, while the card itself carries the attribute
  // that opens the editor.
  return itemCard({
    icon: html`<button type="button" class="ship-icon" data-inspect="${design.id}"
      title="${t('sv.hint')}" aria-label="${t('yard.inspect')}">${shipIcon(design.hullId, design.colonizer, ICON_SIZE)}</button>`,
    title: tИмя(design.name),
    side: tag,
    tone: !stats.valid && 'red',
    press: html`data-edit="${design.id}"`,
    body: html`<p class="faint small">${roleLine(listed, inService)}</p>
      ${stats.valid && outdatedHint(player, design)}
      <p class="dim small">${составЧертежа(design)}</p>
      ${cardFacts([
        msg('chip.attack', { n: stats.attack }),
        msg('chip.hp', { n: stats.hp }),
        msg('chip.speed', { n: stats.speed }),
        msg('yard.armourChip', { n: Math.round(stats.armorRating) }),
        msg('chip.upkeep', { n: stats.upkeep }),
      ])}`,
  });
}

/**
 * Unlike openCard, this passes no press, so a locked design does not lead to the editor. Its icon
 * carries the hull and the colonizer flag instead of a design id, for example "4|0".
 */
function lockedCard({ design, stats }: ListedDesign, player: Player): Markup {
  // The hull must be in the table: hullLock takes its name and theory level from it.
  const hull = hullOf(design.hullId)!;
  return html`<div class="bp-locked">${itemCard({
    icon: html`<button type="button" class="ship-icon" data-look="${design.hullId}|${Number(design.colonizer)}"
      aria-label="${t('yard.inspect')}">${shipIcon(design.hullId, design.colonizer, ICON_SIZE)}</button>`,
    title: `🔒 ${tИмя(design.name)}`,
    side: html`<span class="tag faint">💰 ${shipPrice(stats.cost)}</span>`,
    body: html`<p class="gold small">${hullLock(player, hull)}</p>
      <p class="dim small">${составЧертежа(design)}</p>
      ${cardFacts([
        msg('chip.attack', { n: stats.attack }),
        msg('chip.hp', { n: stats.hp }),
        msg('chip.speed', { n: stats.speed }),
        `🛡 ${Math.round(stats.armorRating)}`,
        msg('chip.upkeep', { n: stats.upkeep }),
      ])}`,
  })}</div>`;
}

/** Whoever has reached its theory level has yet to develop the hull. */
function hullLock({ theoryLevel }: Player, { name, treq }: HullType): string {
  // With treq 5, a player at level 4 is told the hull and the level 5; from level 5 on, only the
  // hull is named.
  return theoryLevel < treq
    ? msg('yard.needHull', { корпус: name, теория: treq })
    : msg('yard.hullLocked', { что: name });
}

function roleLine(listed: ListedDesign, inService: number): string {
  const { design, stats } = listed;
  // Ends up false for an overloaded design or a colonizer and null for the beam class. Either way
  // the word is left out below, and t is never called without a key.
  const school = stats.valid && !design.colonizer && WEAPON_CLASSES[weaponClassOf(design.weaponId)].school;
  return [
    t(roleKey(listed)),
    inService > 0 && msg('yard.inService', { сколько: inService }),
    school && t(school),
  ]
    .filter(Boolean)
    .join(' · ');
}

/**
 * Gives false when nothing is outdated, so the caller can place the result straight into its
 * markup. Any part other than 'weapon' is worded as armour.
 */
function outdatedHint(player: Player, design: Blueprint): Markup | false {
  const parts = outdatedParts(player, design);
  const what = parts.map((part) => t(part === 'weapon' ? 'yard.outWeapon' : 'yard.outArmour'));
  return (
    parts.length > 0 && html`<p class="gold small">${msg('yard.outdated', { что: what.join(' & ') })}</p>`
  );
}
