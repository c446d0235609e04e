/** Where the player spends science: practice, theory, doctrines, and what was found. */
import { действия } from '../../client/actions';
import { type InterfaceState, UI } from '../../client/interface-state';
import { isLinkLost } from '../../client/lost-link';
import { onSwipe } from '../../hud/panel-swipe';
import { showToast } from '../../hud/toasts';
import { html, type Markup, markupText, msg, t, tИмя } from '../../lang';
import { hasResearchWork, очередьНауки } from '../../rules/economy';
import { host } from '../../rules/host';
import {
  addMessage,
  findDoctrineOption,
  humanPlayer,
  type Player,
  pendingDoctrineTier,
  type ResearchRef,
} from '../../rules/state';
import { wirePresses } from '../controls';
import { openPanel } from '../sliding-panel';
import { renderArtPage } from './artefact-page';
import { renderDoctrinePage } from './doctrine-page';
import { renderDevPage } from './practice-page';
import { renderTheoryPage, theoryFigures } from './theory-page';

/**
 * Draws the science window with its four tabs and turns presses, swipes and the theory slider into
 * orders. `UI.sciPage` holds the open page; `openSciencePanel` stores it, reads the human player
 * and hands the markup to the sliding panel, which calls `wireScience` after each drawing.
 * Research, queue and priority presses give an order and then open the panel again to show the
 * result. The slider works differently: while pulled it writes the share straight into the player
 * and updates parts of the page, and the order goes out on release.
 */
export type SciencePage = InterfaceState['sciPage'];

/**
 * The `Record` type demands an entry for each page, so a page added to the interface state doesn't
 * compile until it has a tab and a renderer.
 */
const PAGES: Readonly<
  Record<SciencePage, { readonly tab: string; readonly render: (player: Player) => Markup }>
> = {
  dev: { tab: 'sci.tabPractice', render: renderDevPage },
  theory: { tab: 'sci.tabTheory', render: renderTheoryPage },
  doct: { tab: 'sci.tabDoctrines', render: renderDoctrinePage },
  art: { tab: 'sci.tabArtefacts', render: renderArtPage },
};
/**
 * Object keys like these keep the order in which they are written, so `PAGES` sets the order of
 * the tabs and of the swipes.
 */
const ORDER = Object.keys(PAGES) as SciencePage[];

/** Pixels that a finger must travel to turn the page. */
const SWIPE = 50;

export function openSciencePanel(page: SciencePage = UI.sciPage): void {
  UI.sciPage = page;
  const player = humanPlayer();
  const waits = ждётВыбораНауки(player);
  const tab = (key: SciencePage) => {
    const isOpen = key === page;
    return html`<button type="button" data-page="${key}" aria-pressed="${String(isOpen)}"
      class="${waits[key] && 'ждёт-выбора'}">${t(PAGES[key].tab)}</button>`;
  };
  const body = html`
    <div class="panel-tabs">${ORDER.map(tab)}</div>
    ${PAGES[page].render(player)}`;
  // The panel calls `redraw` without arguments, so the default parameter brings back the page held
  // in `UI.sciPage`.
  openPanel(t('panel.science'), body, { key: 'science', wire: wireScience, redraw: openSciencePanel });
}

/** The pages on which something waits for the player's choice. */
export function ждётВыбораНауки(player: Player | null | undefined): Readonly<Record<SciencePage, boolean>> {
  // Practice waits only when nothing is under research and there is something to take up. Without
  // a player no page waits.
  return {
    dev: Boolean(player && !player.sciActive && hasResearchWork(player)),
    theory: false,
    doct: Boolean(player && pendingDoctrineTier(player)),
    art: false,
  };
}

/**
 * The panel aborts the signal before it draws anew, so listeners from one drawing don't pile up on
 * those of the next.
 */
function wireScience(root: HTMLElement, signal: AbortSignal): void {
  wirePresses(root, signal, {
    page: (key) => turnTo(root, key as SciencePage),
    research(item) {
      const [type, id] = item.split(':');
      pickResearch(type as ResearchRef['type'], Number(id));
    },
    unqueue(item) {
      const player = humanPlayer();
      // The order wants a place in the queue, so the place is looked up at the moment of the press
      // from the `type:id` pair on the button.
      const place = очередьНауки(player).findIndex(({ type, id }) => `${type}:${id}` === item);
      действия.dropResearch(player, place);
      openSciencePanel('dev');
    },
    field: (field) => turnPriority(Number(field)),
    doctrine: adoptDoctrine,
  });
  // Only the theory page has the slider; elsewhere this is null and the optional calls below do
  // nothing.
  const slider = root.querySelector<HTMLInputElement>('#theory-split');
  let before: number | undefined;
  const pull = () => {
    // Set by the first pull only, since `showSplit` then overwrites the player's share. Pulled
    // from 40 through 45 to 60, it stays 40.
    before ??= humanPlayer().theorySplit;
    showSplit(root, slider!);
  };
  const letGo = () => {
    const player = humanPlayer();
    const { theorySplit } = player;
    // A refused order puts back the share from before the pull. If no pull came first, the current
    // share stands.
    if (!действия.directResearch(player, { theorySplit })) player.theorySplit = before ?? theorySplit;
    openSciencePanel('theory');
  };
  slider?.addEventListener('input', pull, { signal });
  slider?.addEventListener('change', letGo, { signal });
  onSwipe(signal, SWIPE, (step) => {
    // Beyond either end the index finds nothing, so a swipe back from the first page or on from
    // the last is ignored.
    const next = ORDER[ORDER.indexOf(UI.sciPage) + step];
    if (next) turnTo(root, next);
  });
}

/** A page just turned to is read from its first line on. */
function turnTo(root: HTMLElement, page: SciencePage): void {
  openSciencePanel(page);
  root.scrollTop = 0;
}

/** Never takes the place of what is under research. */
function pickResearch(type: ResearchRef['type'], id: number): void {
  if (isLinkLost()) return;
  const player = humanPlayer();
  // The first choice starts at once and later ones join the queue. A choice that the queue doesn't
  // take is answered with a toast.
  if (!player.sciActive) действия.setActiveResearch(player, type, id);
  else if (действия.queueResearch(player, type, id)) showToast(t('msg.addedToQueue'));
  else {
    showToast(t('err.queueFull'));
    host.звук?.('denied');
  }
  openSciencePanel('dev');
}

function showSplit(root: HTMLElement, slider: HTMLInputElement): void {
  const share = Number(slider.value);
  // Must come first: `theoryFigures` below works out its numbers from the share in the player.
  humanPlayer().theorySplit = share;
  slider.style.setProperty('--share', `${share}%`);
  root.querySelector('[data-split]')!.textContent = `${share}%`;
  root.querySelector('.tiles')!.outerHTML = markupText(theoryFigures(humanPlayer()));
}

/** Off, once, twice, and off again. */
function turnPriority(field: number): void {
  const player = humanPlayer();
  // The change is made on a copy and reaches the player only by way of the order.
  const catAlloc = [...player.catAlloc];
  const now = catAlloc[field] ?? 0;
  // A field without a value counts as off. From 0 the presses give 1, 2 and 0 again, and anything
  // else above zero also goes to 0.
  catAlloc[field] = now <= 0 ? 1 : now === 1 ? 2 : 0;
  действия.directResearch(player, { catAlloc });
  openSciencePanel('theory');
}

/**
 * A refused choice ends here, with no toast, no log entry and no new drawing. When the option has
 * no name, the log falls back on its id.
 */
function adoptDoctrine(id: string): void {
  if (!действия.chooseDoctrine(humanPlayer(), id)) return;
  const name = tИмя(findDoctrineOption(id)?.name);
  showToast(t('toast.doctrineTaken') + (name ?? ''));
  addMessage(msg('log.doctrine', { что: name ?? id }));
  openSciencePanel('doct');
}
