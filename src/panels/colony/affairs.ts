/** What a colony has built, how far it is developed, and what it is at. */
import { UI } from '../../client/interface-state';
import { fixedNumber, html, type Markup, msg, NO_MARKUP, shownNumber, t, tИмя } from '../../lang';
import { ARTEFACTS, BCAT, type BuildingCategory } from '../../rules/content';
import {
  buildingEff,
  type ColonyEffectKey,
  colonyDefBonus,
  colonyGrowthThreshold,
  constructionYearsLeftV2,
  yearsText,
  летПоСрокуСтройки,
} from '../../rules/economy';
import { buildingOf, type Colony } from '../../rules/state';
import { LEAST_INDUSTRY, queueLabel } from './colony-summary';
import { tradeGain } from './development-cards';
import type { ColonyView } from './own-colony';

/**
 * One kind of building effect as a line of the list: the key picks the sum, and the text is a
 * language key that takes it as n.
 */
interface EffectLine {
  readonly key: ColonyEffectKey;
  readonly icon: string;
  readonly text: string;
  /** What the line tells of the sum; the sum itself where absent. */
  readonly shown?: (sum: number, colony: Colony) => number | string;
}

/**
 * Turns a share into whole percent: 0.25 becomes 25.
 */
const percent = (sum: number) => Math.round(sum * 100);

/**
 * Lines appear in this order. An effect without an entry here is not shown at all, even if
 * buildings give it.
 */
const EFFECT_LINES: readonly EffectLine[] = [
  { key: 'farmBonus', icon: '🌾', text: 'col.farmersProd' },
  { key: 'flatFood', icon: '🌾', text: 'effect.flatFood' },
  { key: 'indBonus', icon: '⚙', text: 'col.workersProd' },
  { key: 'flatInd', icon: '⚙', text: 'effect.flatInd' },
  { key: 'sciBonus', icon: '🔬', text: 'col.scientistsRp' },
  { key: 'flatSci', icon: '🔬', text: 'col.flatSci' },
  { key: 'incomeMult', icon: '💰', text: 'effect.income', shown: percent },
  { key: 'tradeMult', icon: '💰', text: 'effect.trade', shown: percent },
  { key: 'flatMoney', icon: '💰', text: 'effect.flatMoney' },
  { key: 'moraleMult', icon: '🙂', text: 'effect.morale', shown: percent },
  { key: 'popCap', icon: '👥', text: 'effect.popCap' },
  { key: 'flatPop', icon: '👥', text: 'effect.flatPop' },
  {
    key: 'defBonus',
    icon: '🛡',
    text: 'effect.defence',
    // Shows the colony's whole defence bonus in place of the sum, but the sum still decides
    // whether the line appears.
    shown: (_, colony) => Math.round(colonyDefBonus(colony)),
  },
  { key: 'repairMult', icon: '🔧', text: 'col.repairHere' },
  { key: 'expBonus', icon: '🎖', text: 'col.crewsTrain' },
  { key: 'speedMult', icon: '🌀', text: 'effect.departure', shown: (sum) => fixedNumber(1 + sum) },
  { key: 'slowEnemy', icon: '⏳', text: 'col.slowEnemy' },
];

/**
 * Gathers one row for each thing that applies, so that the heading is left out when there are
 * none.
 */
export function developmentBlock({ star, colony, owner }: ColonyView): Markup {
  const rows: Markup[] = [];
  const row = (name: string, effect: string) =>
    rows.push(html`<li><span>${name}</span><span class="gold">${effect}</span></li>`);
  if (colony.housesLevel > 0) {
    row(
      msg('col.housesLine', { ур: colony.housesLevel }),
      msg('col.growsAt', { n: colonyGrowthThreshold(colony) }),
    );
  }
  if (colony.tradeLevel > 0) {
    // Takes the figure from the same function as the development cards, so both places tell the
    // same income.
    const n = shownNumber(tradeGain(colony.tradeLevel));
    row(msg('col.tradeLevelLine', { ур: colony.tradeLevel }), msg('col.incomePct', { n }));
  }
  // An artefact claimed by another power, or by nobody, gives no row here although the star
  // carries it.
  const relic = star.artefactClaimedBy === owner.id && ARTEFACTS.find(({ id }) => id === star.artefact);
  if (relic) row(msg('col.artefactLine', { что: tИмя(relic.name) }), tИмя(relic.desc));
  if (!rows.length) return NO_MARKUP;
  return html`<h3 class="section-title">${t('col.development')}</h3><ul class="fact-list">${rows}</ul>`;
}

/**
 * The current job and the waiting ones are kept apart: queue holds the one being built, queued
 * those after it, and the number shown leaves out the current one.
 */
export function affairsBlock(view: ColonyView): Markup {
  const { colony } = view;
  const waiting = colony.queued?.length ?? 0;
  return html`<h3 class="section-title">${t('col.affairsHdr')}</h3>
    <ul class="fact-list">
      ${
        colony.queue
          ? html`<li><span>🔨 ${queueLabel(colony)}</span><span class="gold">${jobTerm(view)}</span></li>
            ${waiting > 0 && html`<li><span>${t('col.thenQueued')}</span><b>${waiting}</b></li>`}`
          : html`<li><span>${t('col.nothingBuilding')}</span>
            <button type="button" class="text-button gold" data-tab="стройка">${t('col.build')}</button></li>`
      }
    </ul>
    <h4 class="fold-title">${msg('col.buildingsN', { сколько: colony.buildings.length })}</h4>
    ${colony.buildings.length ? buildings(colony) : html`<p class="panel-note dim">${t('col.noBuildings')}</p>`}`;
}

/** Nobody works at it, and waiting alone will not finish it. */
export function isStopped({ colony, year }: ColonyView): boolean {
  // Too little industry alone is not a stop: while the job's term still has years to run, time
  // itself moves it on.
  const isIdle = year.ind < LEAST_INDUSTRY && летПоСрокуСтройки(colony) === 0;
  // An estimate without end counts as a stop too, whatever the industry is.
  return isIdle || !Number.isFinite(constructionYearsLeftV2(colony));
}

/** What a job waits for that doesn't get on. */
export function whyStopped({ strikeYears }: Colony): string {
  // A strike is named before anything else, as it explains the standstill better than the general
  // line.
  return t(strikeYears > 0 ? 'col.onStrike' : 'col.prodStopped');
}

/**
 * The stop is tested first because the estimate may be infinite and must not reach the years text.
 * A job about to finish still shows one year.
 */
function jobTerm(view: ColonyView): string {
  if (isStopped(view)) return whyStopped(view.colony);
  return `~${yearsText(Math.max(1, constructionYearsLeftV2(view.colony)))}`;
}

/**
 * The building list is in the markup even while folded, marked hidden; the toggle button points to
 * it by its id, so the two must keep the same name.
 */
function buildings(colony: Colony): Markup {
  const lines = EFFECT_LINES.flatMap(({ key, icon, text, shown }) => {
    const sum = buildingEff(colony, key);
    // The empty array makes flatMap drop the line, so effects that add up to zero take no place.
    if (!sum) return [];
    return html`<li><i>${icon}</i>${msg(text, { n: shown ? shown(sum, colony) : shownNumber(sum, 2) })}</li>`;
  });
  return html`${lines.length > 0 && html`<ul class="effect-list">${lines}</ul>`}
    <div id="bld-list" ${!UI.buildingsShown && html`hidden`}>${(Object.keys(BCAT) as BuildingCategory[]).map((cat) => category(colony, cat))}</div>
    <button id="btn-bld-toggle" data-buildings type="button" class="btn btn-small btn-quiet btn-wide" aria-expanded="${String(UI.buildingsShown)}"
      aria-controls="bld-list">${t(UI.buildingsShown ? 'col.hideBuildings' : 'col.showBuildings')}</button>`;
}

function category(colony: Colony, cat: BuildingCategory): Markup {
  // An id that buildingOf doesn't know gives no category and drops out here, which is what lets
  // the chips below rely on b being there.
  const standing = colony.buildings.map(buildingOf).filter((building) => building?.cat === cat);
  if (!standing.length) return NO_MARKUP;
  const { label, color } = BCAT[cat];
  return html`<h5 style="color:${color}">${label}</h5>
    <div class="chip-row">${standing.map((b) => html`<span class="chip" title="${b!.desc}">${b!.name}</span>`)}</div>`;
}
