/** The figures over the map: what the player's power has, at a glance. Each opens the panel it speaks of. */

import { neighbours } from '../client/rooms';
import { translatedText } from '../client/translated-text';
import { html, type Markup, markupText, msg, t } from '../lang';
import { victoryModeById } from '../rules/content';
import {
  debtYearsLeft,
  empireMorale,
  sciPerTurn,
  администрацияДержавы,
  долиАдминистрации,
  прибыльЗаГод,
} from '../rules/economy';
import {
  currentYear,
  G,
  humanPlayer,
  type Player,
  playerColonies,
  playerShips,
  моёМесто,
} from '../rules/state';
import { idleColonies, обновитьМеткиДел, обновитьМеткуДипломатии } from './tab-badges';
import { switchTab } from './tabs';

/** Below this width, in layout pixels, figures go without their units and goals. */
const NARROW = 430;
/** A smaller yearly change is no news. */
const LEAST_PROFIT = 0.5;
/** From this share of the goal on, the score is gold. */
const NEAR_GOAL = 0.75;

const OPENS: Readonly<Record<string, () => void>> = {
  money: () => neighbours.openTaxPanel?.(),
  morale: () => switchTab('colonies'),
  research: () => switchTab('science'),
  colonies: () => switchTab('colonies'),
  fleet: () => switchTab('fleet'),
  score: () => neighbours.openScorePanel?.(),
};

let _шапкаНавешана = false;

export function updateTopbar(): void {
  const player = humanPlayer();
  if (!player) return;
  навеситьШапку();
  const narrow = (innerWidth || 0) < NARROW;
  showMoney(player);
  showMorale(player);
  const science = `+${Math.round(sciPerTurn(player))}`;
  setFigure('research', narrow ? science : `${science} ${t('tb.rpUnit')}`, t('tb.research.tip'));
  showColonies(player);
  setFigure('fleet', String(playerShips(моёМесто()).length), t('tb.fleet.tip'));
  showScore(player, narrow);
  обновитьМеткуДипломатии();
  обновитьМеткиДел();
  const year = document.getElementById('tb-turnnum');
  if (year) year.textContent = String(currentYear());
}

/** Once for the life of the page. */
function навеситьШапку(): void {
  if (_шапкаНавешана) return;
  _шапкаНавешана = true;
  // A phone turned upright has no room for the units.
  matchMedia(`(max-width: ${NARROW - 1}px)`).addEventListener('change', () => G && updateTopbar());
  for (const figure of document.querySelectorAll<HTMLElement>('#topbar [data-open]')) {
    figure.addEventListener('click', () => OPENS[figure.dataset.open ?? '']?.());
  }
}

function showMoney(player: Player): void {
  const debt = player.money < 0;
  const profit = yearlyProfit(player);
  const amount = Math.round(Math.abs(profit));
  const gain = profit >= 0;
  const mark =
    Math.abs(profit) >= LEAST_PROFIT &&
    html`<span class="tb-delta ${gain ? 'плюс' : 'минус'}">${gain ? '▲' : '▼'}${amount}</span>`;
  const term = debt ? debtTerm(player, profit) : '';
  const note =
    (term !== '' || mark !== false) &&
    html`<span class="tb-note">${term !== '' && html`<span class="tb-debt"> ${term} </span>`}${mark}</span>`;
  const money = `₡${Math.floor(player.money)}`;
  const tip = msg('tb.money.tip', { прибыль: `${gain ? '+' : '−'}${amount}` });
  setFigure('money', money, tip, debt ? 'red' : '', note);
}

/** How long the crews will go on without pay. */
function debtTerm(player: Player, profit: number): string {
  const years = debtYearsLeft(player, profit);
  if (!years) return '';
  return `(${years} ${t(years === 1 ? 'time.year1' : 'time.yearShort')})`;
}

function yearlyProfit(player: Player): number {
  try {
    return прибыльЗаГод(player);
  } catch {
    return 0;
  }
}

function showMorale(player: Player): void {
  if (!playerColonies(player.id).length) {
    setFigure('morale', '—', t('tb.morale.tip'));
    return;
  }
  const morale = Math.round(empireMorale(player));
  const colour = morale >= 70 ? 'green' : morale >= 45 ? '' : morale >= 25 ? 'gold' : 'red';
  setFigure('morale', `${morale}%`, t('tb.morale.tip'), colour);
  const face = document.querySelector('#tb-morale .tb-ico');
  face?.classList.toggle('так-себе', morale >= 45 && morale < 70);
  face?.classList.toggle('плохо', morale < 45);
}

/** What administration eats is never hidden: it is the price of every further colony. */
function showColonies(player: Player): void {
  const n = playerColonies(моёМесто()).length;
  const percent = Math.round(долиАдминистрации(player) * 100);
  const idle = idleColonies(player);
  const tip = [administrationLine(player), idle > 0 && msg('tb.idleColonies', { n: idle })].filter(Boolean);
  const administration =
    percent > 0 && html`<span class="tb-note">${translatedText(`упр. ${percent}%`)}</span>`;
  setFigure('colonies', String(n), tip.join(' '), '', administration);
}

function administrationLine(player: Player): string {
  const percent = Math.round(долиАдминистрации(player) * 100);
  const cost = Math.round(администрацияДержавы(player));
  const price =
    percent > 0
      ? `Управление державой съедает ${percent}% дохода (₡${cost} в год).`
      : 'Одна колония управляется даром.';
  return translatedText(`Колоний: ${playerColonies(player.id).length}. ${price}`);
}

/** Only one way to victory has a score for its goal. */
function showScore(player: Player, narrow: boolean): void {
  const goal = victoryModeById(G.victory).score;
  document.getElementById('tb-score')?.classList.toggle('hidden', !goal);
  if (!goal) return;
  const score = Math.round(player.score ?? 0);
  const tip = msg('tb.score.tip', { счёт: score, цель: goal });
  const near = score >= NEAR_GOAL * goal;
  const ofGoal = !narrow && html`<span class="tb-note"> / ${goal}</span>`;
  setFigure('score', String(score), tip, near ? 'gold' : '', ofGoal);
}

function setFigure(
  name: string,
  value: string,
  tip: string,
  colour = '',
  note: Markup | false = false,
): void {
  const figure = document.getElementById(`tb-${name}`);
  const text = figure?.querySelector('.tb-val');
  if (!figure || !text) return;
  text.innerHTML = markupText(html`<span class="tb-main">${value}</span>${note}`);
  text.className = `tb-val ${colour}`;
  figure.title = tip;
  figure.setAttribute('aria-label', `${value}. ${tip}`);
}
