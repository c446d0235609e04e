/** How far the victory is, how the powers have grown, and where each stands now. */
import { type InterfaceState, UI } from '../../client/interface-state';
import { countedText, html, type Markup, type MarkupValue, msg, msgHtml, t, tИмя } from '../../lang';
import { type VictoryMode, victoryModeById } from '../../rules/content';
import { yearsText } from '../../rules/economy';
import {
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
import { holdings, ranking, realPlayers, ПРЕДЕЛ_ЛЕТ } from '../../rules/threats';
import { itemCard } from '../cards';
import { wirePresses } from '../controls';
import { choiceRow } from '../panel-parts';
import { openPanel } from '../sliding-panel';
import { слотСтанции } from '../station-slot';
import { хроникаHtml } from './chronicle';
import { drawHistoryChart, historyChartHtml } from './history-chart';

type HistoryTab = InterfaceState['histMetric'];

/**
 * Typed over all of HistoryTab, so a tab added there without a label here doesn't compile. The
 * order of the keys is the order of the buttons.
 */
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

/**
 * Builds the whole panel from the state of the moment. The chosen tab lives in UI, not here, so it
 * outlasts both a redraw and closing the panel.
 */
export function openScorePanel(): void {
  const tab = UI.histMetric;
  // Compared by identity with the powers of the ranking to mark the player's own card; a copied
  // player object would lose the mark.
  const me = humanPlayer();
  const mode = victoryModeById(G.victory);
  const tabs = Object.entries(TABS).map(([key, label]) => ({ key: key as HistoryTab, label: t(label) }));
  const body = html`
    <h3 class="section-title">${t('score.goal')}</h3>
    ${itemCard({
      title: html`<span class="gold">${mode.icon} ${mode.name}</span>`,
      tone: 'gold',
      body: html`<p>${goalLine(me, mode)}</p>${yearLimit(mode)}`,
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
    // A pressed tab is stored first and the panel opened again, since the body reads the tab from
    // UI while it is built.
    wire(root, signal) {
      wirePresses(root, signal, {
        tab(key) {
          UI.histMetric = key as HistoryTab;
          openScorePanel();
        },
      });
      // The chart can be drawn only once its canvas is in root, hence here and not in the body.
      // The events tab has no canvas, and ruling it out narrows the tab to a HistoryMetric.
      if (tab !== 'events') drawHistoryChart(root, tab);
    },
  });
}

function goalLine(me: Player, mode: VictoryMode): Markup {
  const of = t('score.of');
  switch (mode.id) {
    case 'domination':
      return dominationLine(me, mode);
    case 'science':
      return html`${t('score.theory')} <b>${me.theoryLevel}</b> ${of} ${mode.theory}`;
    case 'economy':
      return html`${t('score.scoreLine')} <b>${Math.round(me.score)}</b> ${of} ${mode.score}`;
    case 'timed':
      // A mode without years ends in the start year, which leaves 0 years to go.
      return timedLines(me, GAME_START_YEAR + (mode.years ?? 0));
    case 'relics':
      return msgHtml('score.relics', {
        есть: реликвийУ(me.id),
        всего: реликвийВГалактике(),
        нужно: реликвийНужно(mode),
      });
    default: {
      // Counts the player too, so 1 means that no rival is left.
      const alive = realPlayers().filter((power) => power.alive).length;
      return html`${t('score.alive')} <b>${alive}</b> ${t('score.winWhenOne')}`;
    }
  }
}

function dominationLine(me: Player, mode: VictoryMode): Markup {
  // Without a share of its own the mode asks for every settled world.
  const { share = 1, hold } = mode;
  const of = t('score.of');
  const own = playerColonies(me.id).length;
  // Only stars with a colony count, so the goal moves as worlds are settled or lost.
  const есть = Math.max(1, G.galaxy.stars.filter(({ colony }) => colony).length);
  const years = me.domYears ?? 0;
  // The need is rounded up: of 11 settled worlds a share of 0.6 is 6.6, so 7 are asked for. The
  // years of holding appear from the first one on.
  return html`${t('score.yourWorlds')} <b>${own}</b> ${of} ${есть} ${t('score.need')} <b>${Math.ceil(есть * share)}</b>${
    years > 0 && html`${t('score.holding')} <b>${years}</b> ${of} ${hold} ${t('score.years')}`
  }`;
}

function timedLines(me: Player, end: number): Markup {
  // Only living powers can lead. With none alive the name becomes a dash and the best score 0.
  const [leader] = ranking(realPlayers().filter(({ alive }) => alive));
  const кто = !leader ? '—' : leader === me ? t('score.youWord') : tИмя(leader.name);
  const scores = { счёт: Math.round(me.score), кто, лучший: Math.round(leader?.score ?? 0) };
  // Stays at 0 once the end year has passed.
  const лет = Math.max(0, end - currentYear());
  return html`${msgHtml('score.timedLeft', { лет, годслово: countedText('score.year', лет), год: end })}<br>
    ${msgHtml('score.timedLeader', scores)}`;
}

/**
 * A timed game already names its end in the goal line, and a limit of zero or less means there is
 * none.
 */
function yearLimit(mode: VictoryMode): MarkupValue {
  if (mode.id === 'timed' || ПРЕДЕЛ_ЛЕТ <= 0) return null;
  // The start year counts as the first: a limit of 100 years from 2200 would make 2299 the last.
  const год = GAME_START_YEAR + ПРЕДЕЛ_ЛЕТ - 1;
  return html`<p class="faint small">${msg('score.limitYear', { год, лет: yearsText(Math.max(0, год - currentYear())) })}</p>`;
}

/**
 * The power's colour goes to the list item as a CSS variable, while the card's own tone marks the
 * player. Place counts from 1.
 */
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
