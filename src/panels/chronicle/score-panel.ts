/** How far the victory is, how the powers have grown, and where each stands now. */
import { type InterfaceState, UI } from '../../client/interface-state';
import { html, type Markup, type MarkupValue, msg, msgHtml, t, tИмя } from '../../lang';
import { type VictoryMode, victoryModeById } from '../../rules/content';
import { yearsText } from '../../rules/economy';
import {
  areRelicsFew,
  currentYear,
  G,
  GAME_START_YEAR,
  humanPlayer,
  type Player,
  playerColonies,
  реликвийВГалактике,
  реликвийНужно,
  реликвийУ,
} from '../../rules/state';
import {
  coloniesForDomination,
  holdings,
  ranking,
  realPlayers,
  supremacyRule,
  ПРЕВОСХОДСТВО_ЛЕТ,
  ПРЕДЕЛ_ЛЕТ,
} from '../../rules/threats';
import { itemCard } from '../cards';
import { wirePresses } from '../controls';
import { choiceRow } from '../panel-parts';
import { openPanel } from '../sliding-panel';
import { слотСтанции } from '../station-slot';
import { хроникаHtml } from './chronicle';
import { drawHistoryChart, historyChartHtml } from './history-chart';

type HistoryTab = InterfaceState['histMetric'];

const TABS: Readonly<Record<HistoryTab, string>> = {
  score: 'score.tabScore',
  colonies: 'score.tabColonies',
  pop: 'score.tabPop',
  ships: 'score.tabShips',
  sci: 'score.tabScience',
  events: 'score.events',
};
const CHRONICLE_LENGTH = 60;
const ICON_SIZE = 18;

export function openScorePanel(): void {
  const tab = UI.histMetric;
  const me = humanPlayer();
  const mode = victoryModeById(G.victory);
  const tabs = Object.entries(TABS).map(([key, label]) => ({ key: key as HistoryTab, label: t(label) }));
  const body = html`
    <h3 class="section-title">${t('score.goal')}</h3>
    ${itemCard({
      title: html`<span class="gold">${mode.icon} ${mode.name}</span>`,
      tone: 'gold',
      body: html`<p>${goalLine(me, mode)}</p>${rivalHold(me, mode)}${yearLimit(mode)}`,
    })}
    ${itemCard({
      title: t('victory.supremacy'),
      body: html`<p class="small dim">${supremacyRule()}</p>${supremacyHold(me)}`,
    })}
    <h3 class="section-title">${t('score.chronicleTitle')}</h3>
    ${choiceRow('tab', t('score.chronicleTitle'), tabs, tab)}
    <div class="history">${
      tab === 'events'
        ? хроникаHtml(CHRONICLE_LENGTH)
        : html`${historyChartHtml(t(TABS[tab]))}<p class="faint small">${t('score.chartNote')}</p>`
    }</div>
    <h3 class="section-title">${msg('score.ratingYear', { год: currentYear() })}</h3>
    <ol class="ranking">${ranking().map((power, place) => rankCard(power, place + 1, power === me))}</ol>`;
  openPanel(t('panel.score'), body, {
    key: 'score',
    redraw: openScorePanel,
    wire(root, signal) {
      wirePresses(root, signal, {
        tab(key) {
          UI.histMetric = key as HistoryTab;
          openScorePanel();
        },
      });
      if (tab !== 'events') drawHistoryChart(root, tab);
    },
  });
}

function goalLine(me: Player, mode: VictoryMode): Markup {
  const of = t('score.of');
  switch (mode.id) {
    case 'domination':
      return dominationLines(me, mode);
    case 'science':
      return html`${t('score.theory')} <b>${me.theoryLevel}</b> ${of} ${mode.theory}${aheadOf(me, ({ theoryLevel }) => theoryLevel)}`;
    case 'economy':
      return html`${t('score.scoreLine')} <b>${Math.round(me.score)}</b> ${of} ${mode.score}${aheadOf(me, ({ score }) => score)}`;
    case 'timed':
      return timedLines(me, GAME_START_YEAR + (mode.years ?? 0));
    case 'relics':
      return html`${msgHtml('score.relics', {
        есть: реликвийУ(me.id),
        всего: реликвийВГалактике(),
        нужно: реликвийНужно(mode),
      })}${
        areRelicsFew(реликвийВГалактике(), mode) &&
        html`<br><span class="small dim">${t('score.relicsFew')}</span>`
      }${aheadOf(me, ({ id }) => реликвийУ(id))}`;
    default: {
      const alive = realPlayers().filter((power) => power.alive).length;
      return html`${t('score.alive')} <b>${alive}</b> ${t('score.winWhenOne')}`;
    }
  }
}

function dominationLines(me: Player, mode: VictoryMode): Markup {
  const { share = 1, hold } = mode;
  const of = t('score.of');
  const own = playerColonies(me.id).length;
  const есть = Math.max(1, G.galaxy.stars.filter(({ colony }) => colony).length);
  const years = me.domYears ?? 0;
  const нужно = coloniesForDomination(mode);
  // Each new colony raises the number of all as well.
  const toFound = Math.ceil((есть * share - own) / (1 - share));
  const notes = [
    toFound > 0 && toFound <= G.galaxy.stars.length - есть && msg('score.toFound', { n: toFound }),
    есть < нужно && msg('score.notYet', { нужно, есть }),
  ];
  return html`${t('score.yourWorlds')} <b>${own}</b> ${of} ${есть} ${t('score.need')} <b>${Math.ceil(есть * share)}</b>${
    years > 0 && html`${t('score.holding')} <b>${years}</b> ${of} ${hold} ${t('score.years')}`
  }${notes.map((note) => note && html`<br><span class="small dim">${note}</span>`)}`;
}

/** The rival who may reach the goal first. */
function aheadOf(me: Player, figureOf: (power: Player) => number): MarkupValue {
  const rivals = realPlayers().filter((power) => power.alive && power !== me);
  const [first] = rivals.sort((a, b) => figureOf(b) - figureOf(a));
  if (!first || figureOf(first) <= figureOf(me)) return null;
  const line = { кто: tИмя(first.name), n: Math.round(figureOf(first)) };
  return html`<br><span class="small red">${msg('score.ahead', line)}</span>`;
}

/** A rival's years count as much as the player's own, which the goal tells. */
function rivalHold(me: Player, { id, hold = 0 }: VictoryMode): MarkupValue {
  if (id !== 'domination') return null;
  return holdLine(
    me,
    ({ domYears }) => domYears,
    hold,
    (power) => power !== me,
  );
}

function supremacyHold(me: Player): MarkupValue {
  return holdLine(me, ({ летПревосходства }) => летПревосходства, ПРЕВОСХОДСТВО_ЛЕТ);
}

function holdLine(
  me: Player,
  yearsOf: (power: Player) => number | undefined,
  всего: number,
  counts: (power: Player) => boolean = () => true,
): MarkupValue {
  const holder = realPlayers().find((power) => power.alive && counts(power) && (yearsOf(power) ?? 0) > 0);
  if (!holder) return null;
  const кто = holder === me ? t('score.youWord') : tИмя(holder.name);
  const line = msgHtml('score.held', { есть: yearsOf(holder), всего: yearsText(всего), кто });
  return html`<p class="${holder === me ? 'green' : 'red'}">${line}</p>`;
}

function timedLines(me: Player, end: number): Markup {
  const [leader] = ranking(realPlayers().filter(({ alive }) => alive));
  const кто = !leader ? '—' : leader === me ? t('score.youWord') : tИмя(leader.name);
  const scores = { счёт: Math.round(me.score), кто, лучший: Math.round(leader?.score ?? 0) };
  return html`${msgHtml('score.timedLeft', { лет: yearsText(Math.max(0, end - currentYear())), год: end })}<br>
    ${msgHtml('score.timedLeader', scores)}`;
}

function yearLimit(mode: VictoryMode): MarkupValue {
  if (mode.id === 'timed' || ПРЕДЕЛ_ЛЕТ <= 0) return null;
  const год = GAME_START_YEAR + ПРЕДЕЛ_ЛЕТ - 1;
  return html`<p class="faint small">${msg('score.limitYear', { год, лет: yearsText(Math.max(0, год - currentYear())) })}</p>`;
}

function rankCard(power: Player, place: number, isMe: boolean): Markup {
  const { name, color, race, alive, score } = power;
  return html`<li class="${!alive && 'fallen'}" style="--power:${color}">${itemCard({
    icon: html`<b class="rank-place">${place}</b><span class="rank-icon">${слотСтанции(race, ICON_SIZE, html`<i class="dot"></i>`)}</span>`,
    title: html`${tИмя(name)} ${isMe && html`<span class="blue">${t('score.you')}</span>`}
      ${!alive && html`<span class="red">${t('score.destroyed')}</span>`}`,
    side: html`<b class="gold">${Math.round(score)}</b>`,
    tone: isMe && 'blue',
    body: html`<p class="small dim">${holdings(power)}</p>`,
  })}</li>`;
}
