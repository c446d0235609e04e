/** The editor of one ship design: a part and a count of each kind, and whether the ship will fly. */
import { действия } from '../../client/actions';
import { shipIcon } from '../../hud/model-icons';
import { showToast } from '../../hud/toasts';
import { fixedNumber, html, type Markup, type MarkupValue, markupText, msg, t, tИмя } from '../../lang';
import { shipPrice } from '../../rules/ai';
import {
  ARMORS,
  type ArmorType,
  ENGINES,
  type EngineType,
  type HullType,
  type WeaponType,
  корпусаДержавы,
  описаниеПриёма,
  оружиеДержавы,
} from '../../rules/content';
import { isResearched } from '../../rules/economy';
import { type Blueprint, type BlueprintStats, blueprintStats, MOST_PARTS } from '../../rules/fleet';
import { humanPlayer, KEPT_DESIGNS, type Player, type ResearchRef, uid } from '../../rules/state';
import { wirePresses } from '../controls';
import { lockText } from '../lock-text';
import { figureTiles, meter } from '../panel-parts';
import { openPanel } from '../sliding-panel';
import { loadBars } from './load-bars';
import { openShipyard } from './shipyard';

/**
 * Edits one ship design on a copy of its own, then has it kept, copied or deleted through
 * `действия`. `editDesign` draws the copy and hands the same object to `wireEditor`, so the
 * handlers and later redraws see each change. Choosing a part draws the whole editor anew, while
 * changing a count updates only its number and the figures. Both also report the design through
 * `changeDesign`. Saving and copying go through `keepDesign`, and if it declines, the editor stays
 * as it is.
 */
const PREVIEW_SIZE = 84;
const CHIP_ICON_SIZE = 22;
const LONGEST_NAME = 18;
const LONGEST_COPY_NAME = 22;

/** One sheet behind another. */
const COPY_SIGN = html`<svg class="line-sign" viewBox="0 0 24 24"><path d="M9 9h11v11H9zM5 15H4V4h11v1"/></svg>`;

/**
 * These names travel in the `data-part` attribute and come back as text, to be used as keys of the
 * design.
 */
type PartField = 'hullId' | 'engineId' | 'armorId' | 'weaponId';
type CountField = 'engineCount' | 'armorCount' | 'weaponCount';

interface PartChoice {
  /**
   * A translation key, turned into text only when the choice is drawn.
   */
  readonly title: string;
  readonly field: PartField;
  /**
   * The kind under which `isResearched` looks up the rows of this list.
   */
  readonly type: ResearchRef['type'];
  readonly rows: readonly (HullType | EngineType | ArmorType | WeaponType)[];
  /**
   * A parameter of type `never` lets a note written for engines, armour or weapons fit this one
   * field. The price is a cast where it is called.
   */
  readonly note?: (row: never) => string;
  /**
   * Left out for the hull, which is chosen but not counted.
   */
  readonly count?: { readonly field: CountField; readonly label: string };
}

export function openBlueprintEditor(designId: string): void {
  const design = humanPlayer().blueprints.find(({ id }) => id === designId);
  // The id may name a design that the player no longer has; the shipyard then opens instead.
  if (!design) {
    openShipyard();
    return;
  }
  // A shallow copy is enough, because edits replace whole fields and never reach inside them.
  editDesign({ ...design });
  // Comes after the drawing because it measures the chips on the page. Later redraws don't call
  // it, so they don't pull the lists back to the chosen part.
  showChosenParts();
}

/** On a phone the later parts lie beyond the edge of their lists. */
function showChosenParts(): void {
  for (const chosen of document.querySelectorAll('#panel-body .pick-list .sel')) {
    const list = chosen.parentElement!;
    const { left, width } = chosen.getBoundingClientRect();
    // Brings the chosen chip to the middle of its list. A chip 80 wide that stands 300 from the
    // left edge of a list 200 wide moves it by 300 − 60 = 240, and the browser stops at the ends
    // of the list.
    list.scrollLeft += left - list.getBoundingClientRect().left - (list.clientWidth - width) / 2;
  }
}

/** Draws from its own copy: in a room nothing else knows of the changes before they are saved. */
function editDesign(design: Blueprint): void {
  const player = humanPlayer();
  // `data-look` joins the hull and the colonizer flag as a digit, so a colonizer on hull 3 gives
  // `3|1`. Designs in `KEPT_DESIGNS` get no delete button.
  const body = html`
    <div class="editor-top">
      <button type="button" class="editor-ship" data-look="${design.hullId}|${Number(design.colonizer)}"
        title="${t('yard.inspect')}" aria-label="${t('yard.inspect')}">${preview(design)}</button>
      <input class="text-input" id="design-name" maxlength="${LONGEST_NAME}" value="${tИмя(design.name)}"
        aria-label="${t('yard.name')}" autocomplete="off" spellcheck="false">
    </div>
    ${partChoices(player, design).map((choice) => choiceMarkup(choice, design, player))}
    <h3 class="section-title">${t('yard.figures')}</h3>
    <div data-figures>${figures(design)}</div>
    <div class="editor-actions stays">
      <button type="button" class="btn btn-primary" data-save>${t('yard.save')}</button>
      <button type="button" class="btn" data-copy data-once title="${t('yard.copy')}" aria-label="${t('yard.copy')}">${COPY_SIGN}</button>
      ${
        !KEPT_DESIGNS.includes(design.id) &&
        html`<button type="button" class="btn btn-danger" data-delete title="${t('yard.delete')}" aria-label="${t('yard.delete')}">✕</button>`
      }
    </div>`;
  openPanel(t('panel.bpEdit'), body, {
    key: 'bpEdit',
    // Runs once the markup is in the page, which the fades need: they compare widths as laid out.
    wire(root, signal) {
      wireEditor(root, signal, design);
      syncPickListFades();
    },
    // Holds the copy itself and not its id, so a redraw in the middle of editing shows the parts
    // and counts not yet saved.
    redraw: () => editDesign(design),
  });
}

/** A list of parts that all show needs no sign of more at its edge. */
export function syncPickListFades(): void {
  for (const list of document.querySelectorAll<HTMLElement>('#panel-body .pick-list')) {
    // Both widths are rounded to whole pixels, so a difference of up to two still counts as
    // showing everything.
    list.classList.toggle('no-fade', list.scrollWidth <= list.clientWidth + 2);
  }
}

function wireEditor(root: HTMLElement, signal: AbortSignal, design: Blueprint): void {
  const keep = (field: string, value: number) => {
    // `Object.assign` changes the copy in place and returns it. A new object here would leave
    // save, copy and redraw with the old parts.
    действия.changeDesign(humanPlayer(), Object.assign(design, { [field]: value }));
  };
  const change = (field: string, step: number) => {
    const count = design[field as CountField] + step;
    // A step out of range is dropped before anything changes: at 0, "fewer" leaves both the count
    // and the page alone and sends nothing.
    if (count < 0 || count > MOST_PARTS) return;
    keep(field, count);
    // The number and the figures are what a count changes on the page, so they are renewed in
    // place. The figures must come after `keep`, since they are computed from the design.
    root.querySelector(`[data-count="${field}"]`)!.textContent = String(count);
    root.querySelector('[data-figures]')!.innerHTML = markupText(figures(design));
  };
  wirePresses(root, signal, {
    part(choice) {
      // `engineId:2` gives the field and the id, which is text until `Number` turns it back. A new
      // part also moves the chosen mark and may change the preview, hence the full drawing.
      const [field, id] = choice.split(':');
      keep(field, Number(id));
      editDesign(design);
    },
    fewer: (field) => change(field, -1),
    more: (field) => change(field, 1),
    save: () => saveDesign(root, design),
    copy: () => copyDesign(design),
    delete() {
      действия.dropDesign(humanPlayer(), design.id);
      openShipyard();
    },
  });
}

/** An overloaded design is kept as it is; the shipyard marks it. */
function saveDesign(root: HTMLElement, design: Blueprint): void {
  const typed = root.querySelector<HTMLInputElement>('#design-name')?.value.trim();
  // The field was filled with the name as `tИмя` gives it. Writing it back unchanged could replace
  // the stored name with its shown form, so only a different text is taken, and an empty field
  // keeps the old name.
  if (typed && typed !== tИмя(design.name)) design.name = typed;
  // Over a lost link the player is told so, and goes on from here once it is back.
  if (!действия.keepDesign(humanPlayer(), design)) return;
  // Validity only chooses the wording here; the design has been kept by now either way.
  showToast(t(blueprintStats(design).valid ? 'toast.bpSaved' : 'yard.savedOverloaded'));
  openShipyard();
}

function copyDesign(design: Blueprint): void {
  // A name of 18 characters, the most the field accepts, becomes 21 with the suffix and fits. A
  // longer one is cut at the end, suffix first.
  const name = `${tИмя(design.name)} II`.slice(0, LONGEST_COPY_NAME);
  // Takes the parts and counts as they stand in the editor, saved or not. The fresh id makes it a
  // design apart from the first.
  const copy = { ...design, id: uid('bp'), name };
  if (!действия.keepDesign(humanPlayer(), copy)) return;
  showToast(t('msg.blueprintCopied'));
  // Finds the copy among the player's designs by its id, so this works only after `keepDesign` has
  // accepted it.
  openBlueprintEditor(copy.id);
}

function preview({ hullId, colonizer }: Blueprint): Markup {
  return shipIcon(hullId, colonizer, PREVIEW_SIZE);
}

function partChoices(player: Player, { colonizer }: Blueprint): PartChoice[] {
  // Only hulls of the design's own kind are offered, so choosing a hull can't turn a warship into
  // a colonizer or back.
  const hulls = корпусаДержавы(player).filter((hull) => hull.colonizer === colonizer);
  const choices: PartChoice[] = [
    { title: 'yard.partHull', field: 'hullId', type: 'hull', rows: hulls },
    {
      title: 'yard.partEngine',
      field: 'engineId',
      type: 'engine',
      rows: ENGINES,
      note: engineNote,
      count: { field: 'engineCount', label: 'yard.cntEngines' },
    },
    {
      title: 'yard.partArmour',
      field: 'armorId',
      type: 'armor',
      rows: ARMORS,
      note: ({ protect }: ArmorType) => msg('yard.protects', { n: protect }),
      count: { field: 'armorCount', label: 'yard.cntArmor' },
    },
  ];
  // A colonizer is offered no weapons, so neither the list nor its counter is drawn.
  if (!colonizer) {
    choices.push({
      title: 'yard.partWeapon',
      field: 'weaponId',
      type: 'weapon',
      rows: оружиеДержавы(player),
      note: weaponNote,
      count: { field: 'weaponCount', label: 'yard.cntWeapons' },
    });
  }
  return choices;
}

function choiceMarkup(choice: PartChoice, design: Blueprint, player: Player): Markup {
  const { title, rows, count } = choice;
  return html`<h3 class="section-title">${t(title)}</h3>
    <div class="pick-list" role="group" aria-label="${t(title)}">
      ${rows.map((row) => partChip(choice, row, design, player))}
    </div>
    ${count && counter(count.field, t(count.label), design[count.field])}`;
}

function partChip(
  { field, type, note }: PartChoice,
  row: HullType | EngineType | ArmorType | WeaponType,
  design: Blueprint,
  player: Player,
): Markup {
  // A part that asks for no level is open from the start, and research is not consulted for it.
  const isLocked = row.treq > 0 && !isResearched(player, type, row.id);
  const isChosen = design[field] === row.id;
  // Not all kinds of part have `приём`, so its presence is tested before it is read. The row
  // itself is kept, for its colour and description.
  const habit = 'приём' in row && row.приём ? row : null;
  // A locked part shows what it waits for in place of its note. The cast answers the `never` in
  // `PartChoice`: each note meets only rows from its own list.
  const second = isLocked ? lockText(player, row.treq) : note?.(row as never);
  return html`<button type="button" class="pick-chip ${isChosen && 'sel'} ${habit && 'свой'}"
    ${habit && html`style="--свой:${habit.цвет}"`} data-part="${field}:${row.id}"
    aria-pressed="${String(isChosen)}" ${isLocked && html`disabled`}>
    ${type === 'hull' && shipIcon(row.id, design.colonizer, CHIP_ICON_SIZE)}
    <b>${row.name}</b>
    ${second && html`<small>${second}</small>`}
    ${habit && html`<small class="habit">${описаниеПриёма(habit)}</small>`}
  </button>`;
}

/**
 * The buttons carry only the name of the field. The limits are kept by the handler, which also
 * writes the new number into `data-count`.
 */
function counter(field: CountField, label: string, count: number): Markup {
  return html`<div class="count-row"><span class="dim">${label}</span>
    <span class="amount">
      <button type="button" data-fewer="${field}" aria-label="${label} −1">−</button>
      <output data-count="${field}">${count}</output>
      <button type="button" data-more="${field}" aria-label="${label} +1">+</button>
    </span>
  </div>`;
}

function engineNote({ подъём, простор }: EngineType): string {
  // `простор` is a fraction: 0.15 adds "+15%", while zero or less adds nothing.
  return msg('yard.engChip', { подъём, простор: простор > 0 ? ` · +${Math.round(простор * 100)}%` : '' });
}

/** A line's end never parts a number from its word. */
function weaponNote({ power, rate, size, mass }: WeaponType): string {
  // A weapon without a mass of its own is shown with its size as the mass.
  const note = msg('yard.weaponChip', { урон: power, rate, место: size, масса: mass ?? size });
  // Replaces each plain space before a digit or × with one that doesn't break. The lookahead
  // leaves the character itself untouched.
  return note.replace(/ (?=[\d×])/g, '\u00a0');
}

function figures(design: Blueprint): Markup {
  // Worked out anew from the design on each call, so the same function serves the first drawing
  // and the update after a count changes. A bar over its limit turns red whatever its own colour.
  const stats = blueprintStats(design);
  return html`
    ${Object.values(loadBars(stats)).map(
      ({ caption, percent, isOver, colour }) => html`<div class="load ${isOver && 'red'}">
        <span>${caption}</span>${meter(percent, isOver ? 'var(--red)' : colour)}</div>`,
    )}
    <p class="panel-note dim">${t('yard.liftNote')}</p>
    ${figureTiles([
      { label: t('yard.attack'), value: stats.attack, tone: 'red' },
      { label: t('yard.hp'), value: stats.hp, tone: 'green' },
      { label: t('yard.speed'), value: stats.speed, tone: 'blue' },
    ])}
    <dl class="fact-rows">
      ${row(t('yard.volley'), `${stats.shots}×${stats.shotDamage}`)}
      ${row(t('yard.armouring'), armouring(stats))}
    </dl>
    <p class="panel-note dim">${t('yard.armorNote')}</p>
    <dl class="fact-rows">
      ${row(t('col.buildCost'), `₡${shipPrice(stats.cost)}`)}
      ${row(t('yard.yearlyUpkeep'), `₡${stats.upkeep}`)}
    </dl>`;
}

function armouring({ armorRating }: BlueprintStats): string {
  // A rating of zero shows a dash and not a number.
  return armorRating ? fixedNumber(armorRating) : '—';
}

function row(label: string, value: MarkupValue): Markup {
  return html`<div><dt>${label}</dt><dd>${value}</dd></div>`;
}
