/** One colony of the player: how it fares, who works at what, what it builds. */
import { UI } from '../../client/interface-state';
import { byId } from '../../client/page-elements';
import { neighbours } from '../../client/rooms';
import { bcatIcon } from '../../hud/drawn-icons';
import { onSwipe } from '../../hud/panel-swipe';
import { значокПланетыХолст } from '../../hud/world-icons';
import { html, type Markup, t } from '../../lang';
import { G, getStar, type StarId } from '../../rules/state';
import { wirePresses } from '../controls';
import { openPanel } from '../sliding-panel';
import { affairsBlock, developmentBlock } from './affairs';
import { openColoniesList } from './colonies-list';
import { colonyHead, neighbourColonies } from './colony-head';
import { constructionTab, disarmAbandon, wireConstruction } from './construction-tab';
import { applyMix, assignIdle, labourBlock, taxBlock, toggleAutoStaff, wireLabour } from './labour';
import { type ColonyControls, type ColonyView, colonyView, ownColonyAt } from './own-colony';
import { chooseSpecialisation, specialisationBlock, toggleChoice } from './specialisation';
import { stockCards } from './stocks';

const LEAST_SWIPE = 60;
/**
 * Pixels left free above the row of tabs after scrolling to a page.
 */
const PAGE_GAP = 8;

/** Whatever else the player does takes back a first press to give the world up; a passing year doesn't. */
export function openColonyDetail(starId: StarId): void {
  // Must come before the drawing, because the abandon button picks its label by whether the timer
  // is still running.
  disarmAbandon();
  drawColony(starId);
}

/** Where the colony is lost meanwhile, the list of those that are left opens. */
export function drawColony(starId: StarId): void {
  // The colony is looked up on every drawing and not kept from the last one, since it can change
  // hands or vanish between two redraws.
  const own = ownColonyAt(starId);
  if (!own) {
    openColoniesList();
    return;
  }
  const view = colonyView(own);
  // The redraw goes through drawColony and not openColonyDetail, so a redraw by the panel leaves
  // an armed abandon button armed.
  openPanel(view.star.name, colonyBody(view), {
    key: 'colonydetail',
    wire: (root, signal) => wireColony(root, signal, view),
    redraw: () => drawColony(starId),
  });
  // Tells on the panel element itself which world is drawn.
  byId('panel')!.dataset.star = starId;
}

/**
 * The head stands above both pages, so turning a tab changes only what is below it.
 */
function colonyBody(view: ColonyView): Markup {
  const isBuilding = UI.colonyTab === 'стройка';
  return html`<div class="colony-head">${colonyHead(view)}${stockCards(view)}</div>
    ${tabs(view)}
    <div class="tab-page">${isBuilding ? constructionTab(view) : worldTab(view)}</div>`;
}

function worldTab(view: ColonyView): Markup {
  return html`${specialisationBlock(view)}${stockCards(view)}${developmentBlock(view)}${labourBlock(view)}${taxBlock(
    view,
  )}${affairsBlock(view)}`;
}

/** A dot tells where something runs, or waits for a choice. */
function tabs({ star, colony }: ColonyView): Markup {
  const isBuilding = UI.colonyTab === 'стройка';
  // A tab is pressed when both sides agree: for 'обзор' while the world page is open, false ===
  // false gives true.
  const tab = (key: string, icon: Markup, label: string, hasDot: boolean) =>
    html`<button type="button" data-tab="${key}" aria-pressed="${String((key === 'стройка') === isBuilding)}">${icon}<span>${t(
      label,
    )}</span>${hasDot && html`<i class="tab-dot"></i>`}</button>`;
  return html`<div class="panel-tabs stays">
    ${tab('обзор', значокПланетыХолст(star, 26), 'col.tabWorld', !colony.spec)}
    ${tab('стройка', bcatIcon('IND', 26), 'col.build', colony.queue !== null)}
  </div>`;
}

/**
 * The view serves for wiring what was drawn. The actions don't trust it and ask for the colony
 * again at the moment of the press.
 */
function wireColony(root: HTMLElement, signal: AbortSignal, { star, colony }: ColonyView): void {
  const redraw = () => openColonyDetail(star.id);
  const own = () => ownColonyAt(star.id);
  // If the colony is gone by then, the action is skipped and the redraw leads to the list of
  // colonies. Otherwise the action runs first, so that the redraw already shows its result.
  const change: ColonyControls['change'] = (action) => {
    const found = own();
    if (found) action(found);
    redraw();
  };
  const controls: ColonyControls = { root, signal, own, change, redraw };
  // The names match the data attributes in the markup: data-go calls go, data-tab calls tab.
  wirePresses(root, signal, {
    go: visitColony,
    tab(key) {
      // Whatever isn't the construction key falls back to the world page, so the stored tab has
      // one of two values.
      UI.colonyTab = key === 'стройка' ? 'стройка' : 'обзор';
      redraw();
      showFromItsTop(root);
    },
    spec: (id) => change((found) => chooseSpecialisation(found, id)),
    fold: (_, button) => toggleChoice(button, star.id),
    mix: (name) => change((found) => applyMix(found, name)),
    buildings() {
      // Kept in the shared interface state, because the redraw that follows builds the page anew
      // and would forget it.
      UI.buildingsShown = !UI.buildingsShown;
      redraw();
    },
    idle: () => change(assignIdle),
    autostaff: () => change(toggleAutoStaff),
  });
  // The neighbours are taken from the list as it stands at the swipe. A positive step goes to the
  // next colony, another to the one before, and with a single colony nothing happens.
  onSwipe(signal, LEAST_SWIPE, (step) => {
    const found = own();
    if (!found) return redraw();
    const { before, after, count } = neighbourColonies(found.star);
    if (count > 1) openColonyDetail((step > 0 ? after : before).id);
  });
  wireLabour(controls);
  // The construction controls exist only on their own page, so they are wired only there.
  if (UI.colonyTab === 'стройка') wireConstruction(controls, colony);
}

/** A page just turned to is read from its first line on, with the tabs in sight. It comes up where little of it shows. */
function showFromItsTop(root: HTMLElement): void {
  const page = root.querySelector<HTMLElement>('.tab-page');
  const tabRow = page?.previousElementSibling as HTMLElement | null;
  if (!page || !tabRow) return;
  const start = page.offsetTop - root.offsetTop;
  // The page counts as seen when it starts in the upper half of the view, or above it. Take a
  // start of 600, tabs 40 high and a view of 500, so top is 552: scrolled to 400 it stays, at 700
  // it goes back to 552, and at 100 it jumps forward to 552.
  const isSeen = start - root.scrollTop < root.clientHeight / 2;
  const top = start - tabRow.offsetHeight - PAGE_GAP;
  root.scrollTop = isSeen ? Math.min(root.scrollTop, top) : top;
}

/** The map goes along. */
function visitColony(starId: StarId): void {
  // An id without a star leaves map and panel as they are. Otherwise the star is selected before
  // the map moves, and the panel is drawn last.
  const star = getStar(starId);
  if (!star) return;
  G.selectedStarId = starId;
  neighbours.focusOnStar?.(star, { fast: true });
  openColonyDetail(starId);
}
