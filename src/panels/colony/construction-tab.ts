/** Where the colony's money and industry go: the running job, what waits behind it, what else can be built. */
import { действия } from '../../client/actions';
import { UI } from '../../client/interface-state';
import { isLinkLost } from '../../client/lost-link';
import { neighbours } from '../../client/rooms';
import { queueIcon } from '../../hud/icon-choice';
import { html, type Markup, msg, NO_MARKUP, t } from '../../lang';
import {
  type BuildJob,
  constructionYearsLeftV2,
  isSameProject,
  popUnit,
  yearWord,
  летПоСрокуСтройки,
  ценаУскорения,
} from '../../rules/economy';
import { type Colony, playerColonies, type StarId, моёМесто } from '../../rules/state';
import { wirePresses } from '../controls';
import { meter } from '../panel-parts';
import { closePanel, redrawPanel } from '../sliding-panel';
import { isStopped, whyStopped } from './affairs';
import { type BuildChoiceTab, openBuildPicker, значокРазделаСтройки } from './build-picker';
import { drawColony } from './colony-panel';
import { jobShare, queuedLabel, queueLabel } from './colony-summary';
import type { ColonyControls, ColonyView } from './own-colony';

/** A world is not to be lost by a press that was forgotten. */
const SURE_TO_LEAVE_WITHIN = 5000;

/** Runs while the button that gives the world up waits for its second press. */
let leaving: ReturnType<typeof setTimeout> | undefined;

export function constructionTab(view: ColonyView): Markup {
  return html`${jobCard(view)}${buildSections(view)}${abandonBlock(view)}`;
}

/**
 * The handle is also the flag that the button is armed. Clearing the timer alone would leave it
 * set, and the next press would give the world up at once.
 */
export function disarmAbandon(): void {
  clearTimeout(leaving);
  leaving = undefined;
}

function jobCard(view: ColonyView): Markup {
  const { colony } = view;
  // A colony may have no waiting list at all, which counts as an empty one. Each entry puts its
  // whole project on its remove button as JSON, so the press names the project and not a position.
  const waiting = colony.queued ?? [];
  return html`<h3 class="section-title">${t('col.construction')}</h3>
    <section class="job-card">
      <p class="job-name">${queueIcon(colony, 26)}<span>${queueLabel(colony)}</span></p>
      ${colony.queue && html`${meter(jobShare(colony) * 100, 'var(--gold)')}<p class="dim">${progress(view)}</p>`}
      ${
        waiting.length > 0 &&
        html`<ol class="waiting-list">${waiting.map(
          (project, i) => html`<li><span>${i + 1}. ${queuedLabel(colony, project)}</span>
            <button type="button" class="remove-button" data-unqueue="${JSON.stringify(project)}" data-once
              aria-label="${t('col.unqueue')}: ${queuedLabel(colony, project)}">✕</button></li>`,
        )}</ol>`
      }
      ${
        colony.queue &&
        html`<div class="job-actions">
          <button id="btn-cancel-build" data-cancel type="button" class="btn btn-small btn-quiet">${t('btn.cancel2')}</button>
          ${rushControl(view)}
        </div>`
      }
    </section>`;
}

function progress(view: ColonyView): string {
  const { colony } = view;
  // Comes first, because a job that stands still has a reason to tell and no useful term.
  if (isStopped(view)) return whyStopped(colony);
  // Zero years left is shown as 1, as the work still needs the coming year.
  const лет = Math.max(1, constructionYearsLeftV2(colony));
  return msg('col.stockLeft', {
    есть: Math.round(colony.stock),
    надо: colony.queue!.work ?? colony.queue!.cost,
    лет,
    годслово: yearWord(лет),
  });
}

function rushControl({ colony, owner }: ColonyView): Markup {
  const цена = ценаУскорения(colony);
  const лет = летПоСрокуСтройки(colony);
  // Without a price there is nothing to press: the chip tells the years to wait, or nothing
  // appears when there are none. With a price and years left, the label names both, since paying
  // doesn't spare the wait.
  if (!цена) return лет ? html`<span class="chip">${msg('col.rushWait', { лет })}</span>` : NO_MARKUP;
  // Money equal to the price is enough. When it falls short the button stays visible but disabled,
  // so the price can still be read.
  const canPay = owner.money >= цена;
  return html`<button id="btn-rush-build" data-rush type="button" class="btn btn-small ${canPay ? 'btn-gold' : 'btn-quiet'}"
    title="${t('col.rushSub')}" ${!canPay && html`disabled`}>${msg(лет ? 'col.rushAndWait' : 'col.rush', { цена, лет })}</button>`;
}

function buildSections({ star }: ColonyView): Markup {
  const choice = openBuildPicker(star.id);
  if (!choice) return NO_MARKUP;
  // The tab the player picked wins; until there is one, the picker's default opens.
  const chosen = UI.buildTab ?? choice.поумолчанию;
  const tile = ({ key, label, count }: BuildChoiceTab) =>
    html`<button type="button" class="${key === chosen && 'sel'}" data-v="${key}"
      aria-pressed="${String(key === chosen)}">${значокРазделаСтройки(key)}<b>${label}</b>
      <small>${count > 0 && msg('tile.avail', { n: count })}</small></button>`;
  return html`<h3 class="section-title">${t('col.pickBuilding')}</h3>
    <div id="build-tabs" class="build-tabs">${choice.вкладки.map(tile)}</div>
    <div id="build-tab-body">${choice.тело(chosen)}</div>`;
}

function abandonBlock({ star, colony }: ColonyView): Markup {
  // The last colony can't be given up, so the whole block is missing until there are two.
  if (playerColonies(моёМесто()).length < 2) return NO_MARKUP;
  // The same button carries both steps: the running timer switches it to the question with the
  // number of people at stake.
  const label = leaving
    ? msg('col.sureToLeave', { n: colony.pop, млн: popUnit() })
    : msg('col.leaveWorld', { где: star.name });
  return html`<h3 class="section-title">${t('col.abandon')}</h3>
    <p class="panel-note dim">${t('col.abandonLong')}</p>
    <button id="btn-abandon" data-abandon ${leaving && 'data-sure'} type="button" class="btn btn-danger btn-wide">${label}</button>`;
}

/**
 * Gets the colony as it was drawn, and copies its job, so that years that pass before the press
 * can't alter what the press is compared with.
 */
export function wireConstruction(controls: ColonyControls, drawn: Colony): void {
  const { root, signal, change } = controls;
  // What was drawn, not its place: a year may have moved the list on since.
  const job = drawn.queue && { ...drawn.queue };
  // Cancelling and rushing act on the job the player saw. If another one has taken its place,
  // nothing is done to it and the panel is merely drawn again.
  const changeJob = (action: (colony: Colony) => void) =>
    change(({ colony }) => {
      if (isStill(job, colony.queue)) action(colony);
    });
  wirePresses(root, signal, {
    cancel: () => changeJob(действия.cancelJob),
    rush: () => changeJob(действия.ускоритьПостройку),
    // The project is read back from the button and handed over whole, so a list that has moved on
    // doesn't make the press hit its neighbour.
    unqueue: (project) => change(({ colony }) => действия.cancelWaiting(colony, JSON.parse(project))),
    // The first press arms, a second one within the time acts.
    abandon: () => (leaving ? abandon(controls) : armAbandon(drawn.starId)),
  });
  openBuildPicker(drawn.starId)?.обработчики(controls);
}

/** Of two jobs alike, the second has run for less time. */
function isStill(drawn: BuildJob | null, job: BuildJob | null): boolean {
  // Drawn at 3 years, a job now at 4 is the same one. One now at 0 is a later order of the same
  // kind and is left alone.
  return drawn !== null && job !== null && isSameProject(drawn, job) && drawn.elapsed <= job.elapsed;
}

/**
 * The timer is set before the drawing, which needs it for the label. It calls drawColony because
 * openColonyDetail would disarm the button straight away.
 */
function armAbandon(starId: StarId): void {
  leaving = setTimeout(() => {
    // Once the time is up the flag goes first, so that the redraw shows the harmless label again.
    disarmAbandon();
    redrawPanel();
  }, SURE_TO_LEAVE_WITHIN);
  drawColony(starId);
}

function abandon({ own, redraw }: ColonyControls): void {
  // Stops the timer before anything else, or it would redraw a panel that may be closed by then.
  disarmAbandon();
  // With the link lost the world is kept, and the redraw brings the button back to its first step.
  if (isLinkLost()) {
    redraw();
    return;
  }
  const found = own();
  // Stays empty when the colony is already gone or the action yields nothing. The panel closes and
  // the map is drawn in either case, but the message with the proceeds appears only after a real
  // departure.
  const left = found && действия.abandonColony(found.star);
  closePanel();
  neighbours.renderMap?.();
  if (left) {
    neighbours.showToast?.(msg('toast.colonyLeft', { где: found.star.name, сколько: left.выручка }));
  }
}
