/**
 * The year's news: one card over the map, or a pile that waits under the galactic bar when the player has switched
 * cards off or plays with others, where no card may cover the screen. Headlines are never lost in the pile.
 */
import { естьКлавиатура } from '../client/device';
import { openOverlayCard } from '../client/overlay-card';
import { neighbours } from '../client/rooms';
import { html, type Markup, msg, t } from '../lang';
import { G, gameYear, type NewsItem, type NewsKind, saveSettings, settings, моёМесто } from '../rules/state';
import { renderGalacticBar } from './galactic-bar';
import { notifyIcon } from './icon-choice';
import { releaseOverlayHistory, syncOverlayHistory } from './overlay-stack';
import { showToast } from './toasts';

const PILE_LIMIT = 40;
const TOASTS_OF_HEADLINES = 2;
const ICON_SIZE = 26;

const BAD: readonly NewsKind[] = ['battle', 'capture_loss', 'mutiny', 'elimination', 'war'];
const GOOD: readonly NewsKind[] = [
  'research',
  'artifact',
  'level_up',
  'ship',
  'capture_win',
  'peace',
  'contact',
];

function вестьМоя({ data }: NewsItem): boolean {
  return data?.кому == null || Number(data.кому) === моёМесто();
}

/** Headlines go first and alone; the rest of the news then waits for the next year. */
export function flushEventToasts(): void {
  const news = (G.toastQueue ?? []).filter(вестьМоя);
  const headlines = (G.forcedEvents ?? []).filter(вестьМоя);
  G.forcedEvents = [];
  G.toastQueue = headlines.length ? withoutHeadlines(news, headlines) : [];
  if (!headlines.length) showEventCard(news);
  else if (!G.сетеваяИгра) showEventCard(headlines, true);
  else {
    addToPile(headlines);
    for (const { text } of headlines.slice(-TOASTS_OF_HEADLINES)) showToast(text);
  }
}

/** News from the pile, and headlines, are shown even where cards are not. */
export function showEventCard(events: readonly NewsItem[] | null | undefined, изКопилки = false): void {
  if (!events?.length) return;
  if (!изКопилки && (G.сетеваяИгра || settings.notifications === false)) {
    addToPile(events);
    return;
  }
  const card = openOverlayCard(newsCard(events, изКопилки), {
    layer: 'stage-scrim',
    card: 'ev-card',
    onLeave: goOn,
    keysGoOn: true,
  });
  syncOverlayHistory();
  card.layer.addEventListener('click', (event) => {
    if (!card.layer.isConnected) return;
    card.close();
    const link = (event.target as Element).closest<HTMLElement>('[data-cards]');
    if (link) switchCards(link.dataset.cards === 'on', events);
    goOn();
  });
}

/** Small battles and the end of a party wait until the news is read. */
function goOn(): void {
  releaseOverlayHistory();
  neighbours.playBattleQueue?.();
}

function switchCards(on: boolean, shown: readonly NewsItem[]): void {
  settings.notifications = on;
  saveSettings(settings);
  // Not trimmed: what the player has just put aside must all be there.
  if (!on) G.pendingEvents = [...(G.pendingEvents ?? []), ...shown];
  renderGalacticBar();
  showToast(t(on ? 'map.cardsBack' : 'map.newsCollapsed'));
}

function addToPile(events: readonly NewsItem[]): void {
  G.pendingEvents = [...(G.pendingEvents ?? []), ...events].slice(-PILE_LIMIT);
  renderGalacticBar();
}

function withoutHeadlines(news: readonly NewsItem[], headlines: readonly NewsItem[]): NewsItem[] {
  const told = new Set(headlines.map(({ text }) => text));
  // The fall of a power is queued twice, in other words.
  const isTold = ({ kind, text }: NewsItem) => told.has(text) || (kind === 'elimination' && !G.сетеваяИгра);
  return news.filter((item) => !isTold(item));
}

function newsCard(events: readonly NewsItem[], fromPile: boolean): Markup {
  const year = Math.max(...events.map(yearOf));
  return html`<header class="ev-head">
      <h2 class="card-title">${t('news.title')}</h2>
      <span class="ev-year">${msg('news.year', { год: year })}</span>
      <span class="ev-count">${events.length}</span>
    </header>
    <ul class="ev-list">${events.map((item) => newsLine(item, year))}</ul>
    <footer class="ev-foot">
      <span>${t(естьКлавиатура() ? 'news.close.pc' : 'news.close')}</span>
      ${
        fromPile
          ? html`<button class="text-button gold" data-cards="on" type="button">${t('news.cardsOn')}</button>`
          : html`<button class="text-button" data-cards="off" type="button">${t('news.hide')}</button>`
      }
    </footer>`;
}

/** Those of an old save tell none: they are from the year that has just passed. */
function yearOf({ turn }: NewsItem): number {
  return gameYear(turn ?? G.turn - 1);
}

/** News that has waited tells its own year. */
function newsLine(item: NewsItem, cardYear: number): Markup {
  const { kind, data, text } = item;
  const year = yearOf(item);
  const tone = BAD.includes(kind) ? 'bad' : GOOD.includes(kind) ? 'good' : '';
  return html`<li class="ev-line ${tone}">${notifyIcon(kind, data, ICON_SIZE)}<span>${year !== cardYear && html`<b>${year}</b> `}${text}</span></li>`;
}
