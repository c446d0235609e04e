/** Who does what in the colony, and what it is taxed: sliders, ready mixes, and the foreman's help. */
import { действия } from '../../client/actions';
import { byId, setText } from '../../client/page-elements';
import { neighbours } from '../../client/rooms';
import { fixedNumber, html, type Markup, markupText, msg, t } from '../../lang';
import { RESOURCES, starHasOre } from '../../rules/content';
import {
  assignWorkers,
  canMine,
  colonyMining,
  colonyMiningLocked,
  colonySurveyLeft,
  idlePeople,
  MIXES,
  type MixName,
  RIOT_MORALE,
  signed,
  TOP_TAX,
  yearsText,
  автонаймВключён,
} from '../../rules/economy';
import { type Alloc, type Colony, моёМесто } from '../../rules/state';
import type { Tone } from '../panel-parts';
import { type ColonyControls, type ColonyView, colonyView, type OwnColony } from './own-colony';

type Job = keyof Alloc;

/**
 * In people. A colony of 12 still gets a track of 30, so one person is a small step; above 30 the
 * track grows with the population.
 */
const SHORTEST_SLIDER = 30;
const TAX_STEP = 5;
const NOTABLE_YIELD = 0.05;

const MIX_LABELS: Readonly<Record<MixName, string>> = {
  ind: 'col.templInd',
  sci: 'col.templSci',
  farm: 'col.templAgro',
  mine: 'col.templMine',
};

interface JobOutput {
  readonly text: string;
  readonly tone?: Tone;
}

export function labourBlock(view: ColonyView): Markup {
  const { star, colony } = view;
  const locked = !canMine(colony);
  // The plain rock appears only once the survey is done and there is no ore. Until then the pick
  // stays, so a locked row does not reveal a bare crust.
  const minerIcon = colonyMiningLocked(colony) || starHasOre(star) ? '⛏' : '🪨';
  // A locked row shows 0 and a disabled slider, whatever the colony's record holds.
  const row = (job: Job, icon: string, label: string, isLocked = false) =>
    allocRow(
      colony,
      job,
      icon,
      t(label),
      isLocked ? 0 : colony.alloc[job] || 0,
      jobOutput(view, job),
      isLocked,
    );
  return html`<h3 class="section-title">${t('col.distribution')}</h3>
    <div class="labour">
      ${row('farm', '🌾', 'col.farmers')}
      ${row('ind', '⚙', 'col.workers')}
      ${row('sci', '🔬', 'col.scientists')}
      ${row('mine', minerIcon, 'col.miners', locked)}
    </div>
    ${idleLine(colony)}
    <div class="mix-row">
      ${(Object.keys(MIXES) as MixName[]).map(
        (mix) =>
          html`<button type="button" class="btn btn-small" data-mix="${mix}">${t(MIX_LABELS[mix])}</button>`,
      )}
      <button type="button" class="btn btn-small gold" data-mix="all">${t('col.toAllColonies')}</button>
    </div>
    ${autoStaffRow()}`;
}

export function taxBlock(view: ColonyView): Markup {
  const { colony } = view;
  // setTax finds the slider's neighbours by the ids tax-value and tax-forecast and rewrites them
  // in place, so these must stay.
  return html`<h3 class="section-title">${t('col.taxation')}</h3>
    <label class="tax-row">
      <span>${t('col.taxRate')}</span>
      <input id="tax-slider" class="slider" type="range" min="0" max="${TOP_TAX}" step="${TAX_STEP}"
        value="${colony.tax}" style="--share:${(colony.tax / TOP_TAX) * 100}%">
      <output id="tax-value">${colony.tax}%</output>
    </label>
    <p id="tax-forecast" class="panel-note">${taxForecastText(view)}</p>`;
}

/** Sliders change only what stands beside them: a new drawing would take the knob from under the finger. */
export function wireLabour({ root, signal, own, change }: ColonyControls): void {
  // The tax slider has no data-job, so an undefined job is what marks it in both handlers.
  for (const slider of root.querySelectorAll<HTMLInputElement>('[data-job], #tax-slider')) {
    const job = slider.dataset.job as Job | undefined;
    let before: Pick<Colony, 'alloc' | 'tax'> | undefined;
    const pull = () => {
      // Looked up on every pull, for the colony may be gone in the middle of a drag.
      const found = own();
      if (!found) return;
      const { alloc, tax } = found.colony;
      // Only the first pull fills this, so it is taken before the drag changes anything and not at
      // its last step.
      before ??= { alloc, tax };
      if (job) assign(found, job, slider);
      else setTax(found, slider);
    };
    // The drag has changed the colony directly; on release the result goes out as one order. It
    // carries the count the colony holds, not the slider's wish, and only for this job, or the tax
    // alone.
    const letGo = () =>
      change(({ colony }) => {
        const wish = job ? { workers: { [job]: colony.alloc[job] } } : { налог: colony.tax };
        // A refusal assigns the remembered values back. If no pull came first, before is undefined
        // and Object.assign leaves the colony alone.
        if (!действия.keepHouse(colony, wish)) Object.assign(colony, before);
      });
    slider.addEventListener('input', pull, { signal });
    slider.addEventListener('change', letGo, { signal });
  }
}

/** A ready mix for this colony, or this colony's sharing and tax for all others. */
export function applyMix({ colony }: OwnColony, name: string): void {
  // The button for all colonies shares data-mix with the ready mixes, so its name must be caught
  // before the cast to MixName.
  if (name !== 'all') действия.keepHouse(colony, { mix: name as MixName });
  else if (действия.keepHouse(colony, { isExample: true })) neighbours.showToast?.(t('col.spread'));
}

export function assignIdle({ colony }: OwnColony): void {
  действия.keepHouse(colony, { placeIdle: true });
}

export function toggleAutoStaff({ colony }: OwnColony): void {
  // The switch is read for the player's seat, not from this colony. The toast waits until the
  // action is accepted.
  const isOn = !автонаймВключён(моёМесто());
  if (действия.setAutoStaff(isOn, colony)) neighbours.showToast?.(t(isOn ? 'col.autoOn' : 'col.autoOff'));
}

function taxForecastText({ colony, year }: ColonyView): Markup {
  const { знак, n } = signed(year.morale);
  // At the bottom it falls no further.
  const isWell = знак === '+' && colony.morale + year.morale > 0;
  // A plus is green only if it leaves morale above 0: with morale 0 and a change of 0 the figure
  // is red. The unrest warning goes by today's morale, not by the forecast.
  return html`${msg('col.taxMorale', { ставка: colony.tax })} <b class="${isWell ? 'green' : 'red'}">${знак}${n}</b>${
    colony.morale < RIOT_MORALE && html` · <b class="red">${t('col.unrestRisk')}</b>`
  }`;
}

function allocRow(
  colony: Colony,
  job: Job,
  icon: string,
  label: string,
  number: number,
  output: JobOutput,
  isLocked: boolean,
): Markup {
  // assign rewrites alloc-out and alloc-num by these ids while the knob moves, so the ids here and
  // there must agree.
  return html`<label class="alloc-row ${isLocked && 'out-of-reach'}">
    <span class="alloc-icon">${icon}</span>
    <span class="alloc-name">${label}</span>
    <span id="alloc-out-${job}" class="alloc-output ${output.tone}">${output.text}</span>
    <input id="alloc-${job}" class="slider" type="range" min="0" max="${sliderLength(colony)}" step="1" value="${number}"
      data-job="${job}" style="--share:${sliderShare(number, colony)}%" ${isLocked && html`disabled`}>
    <output id="alloc-num-${job}">${number}</output>
  </label>`;
}

function sliderLength({ pop }: Colony): number {
  return Math.max(SHORTEST_SLIDER, pop);
}

function sliderShare(number: number, colony: Colony): number {
  // 12 people on a track of 30 fill 40 percent.
  return (number / sliderLength(colony)) * 100;
}

function jobOutput({ colony, year }: ColonyView, job: Job): JobOutput {
  if (job === 'mine') return minersOutput(colony);
  const { food, ind, sci } = year;
  if (job === 'ind') return { text: msg('col.indTurn', { сколько: fixedNumber(ind) }) };
  if (job === 'sci') return { text: msg('col.sciTurn', { сколько: fixedNumber(sci) }) };
  const { знак, n } = signed(food);
  return { text: msg('col.foodTurn', { знак, сколько: n }), tone: food < 0 ? 'red' : undefined };
}

function minersOutput(colony: Colony): JobOutput {
  // Asked before canMine, so an unfinished survey is told as such and not as a bare crust.
  if (colonyMiningLocked(colony)) {
    return { text: msg('col.oreUnknownPlain', { срок: yearsText(colonySurveyLeft(colony)) }), tone: 'dim' };
  }
  if (!canMine(colony)) return { text: t('col.crustBare'), tone: 'dim' };
  const mined = colonyMining(colony);
  // Yields of 0.05 or less are dropped. If that leaves nothing, the text is empty and the row says
  // that nobody mines.
  const haul = RESOURCES.filter(({ id }) => mined[id] > NOTABLE_YIELD);
  const text = haul.map(({ id, icon }) => icon + fixedNumber(mined[id])).join(' ');
  return { text: text || t('col.nobodyMines') };
}

function idleLine(colony: Colony): Markup {
  const idle = idlePeople(colony);
  // As high as the other, so that no slider moves away under the finger.
  if (idle <= 0) return html`<p class="idle-line dim">${t('col.allBusy')}</p>`;
  return html`<div class="idle-line">
    <p class="gold">${msg('col.idle', { n: idle })}</p>
    <button id="btn-alloc-rest" data-idle type="button" class="btn btn-primary btn-small">${t('col.assign')}</button>
  </div>`;
}

function autoStaffRow(): Markup {
  const isOn = автонаймВключён(моёМесто());
  return html`<div class="switch-row">
    <span id="autostaff-name">${t('col.autostaff')}</span>
    <button id="btn-autostaff" data-autostaff type="button" class="btn btn-small ${isOn && 'btn-primary'}" aria-pressed="${String(isOn)}"
      aria-labelledby="autostaff-name">${t(isOn ? 'btn.on' : 'btn.off')}</button>
  </div>`;
}

/** Never more than there are people: the knob stops where the colony does. */
function assign(own: OwnColony, job: Job, slider: HTMLInputElement): void {
  const { colony } = own;
  assignWorkers(colony, job, Math.trunc(Number(slider.value)));
  // Read back because assignWorkers has the last word: pulled to 30 in a colony of 12, the knob
  // returns to the number really held.
  const number = colony.alloc[job];
  slider.value = String(number);
  slider.style.setProperty('--share', `${sliderShare(number, colony)}%`);
  setText(byId(`alloc-num-${job}`), String(number));
  // Made after the change, so that all four outputs come from the new sharing. The year ahead is
  // asked for again on each step of the drag.
  const view = colonyView(own);
  for (const each of ['farm', 'ind', 'sci', 'mine'] as const) {
    const { text, tone } = jobOutput(view, each);
    const place = byId(`alloc-out-${each}`);
    setText(place, text);
    // Replaces the whole class, which drops the tone of the previous step.
    if (place) place.className = `alloc-output ${tone ?? ''}`;
  }
}

function setTax(own: OwnColony, slider: HTMLInputElement): void {
  const { colony } = own;
  // Set first: the filled track, the percentage and the forecast below all read colony.tax.
  colony.tax = Math.trunc(Number(slider.value));
  slider.style.setProperty('--share', `${(colony.tax / TOP_TAX) * 100}%`);
  setText(byId('tax-value'), `${colony.tax}%`);
  const forecast = byId('tax-forecast');
  if (forecast) forecast.innerHTML = markupText(taxForecastText(colonyView(own)));
}
