/**
 * The year's news: one card over the map, or a pile that waits under the galactic bar when the player has switched
 * cards off or plays with others, where no card may cover the screen. Headlines are never lost in the pile.
 */
import { openOverlayCard } from '../client/overlay-card';
import { neighbours } from '../client/rooms';
import { html, type Markup, msg, t } from '../lang';
import {
  G,
  gameYear,
  type NewsItem,
  type NewsKind,
  saveSettings,
  settings,
  withoutHeaps,
  моёМесто,
} from '../rules/state';
import { notifyIcon } from './icon-choice';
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

/** Headlines come alone; the other news of their year waits for the next one. */
export function flushEventToasts(): void {
  const headlines = (G.forcedEvents ?? []).filter(вестьМоя);
  const news = withoutHeadlines((G.toastQueue ?? []).filter(вестьМоя), headlines);
  // Lists of their own: what comes while the card is open does not stand on it.
  G.forcedEvents = [...headlines];
  G.toastQueue = [...news];
  if (G.сетеваяИгра) {
    // Nothing can wait in the queue here: the server's next state replaces it.
    showEventCard([...headlines, ...news]);
    for (const { text } of headlines.slice(-TOASTS_OF_HEADLINES)) showToast(text);
  } else if (headlines.length) showEventCard(headlines, true, true);
  else showEventCard(news, false, true);
}

/** News from the pile, and headlines, are shown even where cards are not. */
export function showEventCard(
  events: readonly NewsItem[] | null | undefined,
  изКопилки = false,
  opensByItself = false,
): void {
  if (!events?.length) return;
  if (!изКопилки && (G.сетеваяИгра || settings.notifications === false)) {
    addToPile(events);
    return;
  }
  const card = openOverlayCard(newsCard(events, изКопилки), {
    layer: 'stage-scrim',
    card: 'ev-card',
    onLeave: () => takeOff(events),
    keysGoOn: true,
    opensByItself,
  });
  card.layer.addEventListener('click', (event) => {
    if (!card.layer.isConnected) return;
    card.close();
    takeOff(events);
    if ((event.target as Element).closest('[data-cards]')) switchCards(изКопилки, events);
  });
}

/** Until it is read, news stays where it waits, for whoever loses the page or never saw the card. */
function takeOff(read: readonly NewsItem[]): void {
  for (const list of ['forcedEvents', 'toastQueue', 'pendingEvents'] as const) {
    G[list] = (G[list] ?? []).filter((item) => !read.includes(item));
  }
}

function switchCards(on: boolean, shown: readonly NewsItem[]): void {
  settings.notifications = on;
  saveSettings(settings);
  // Not trimmed: what the player has just put aside must all be there.
  if (!on) G.pendingEvents = [...(G.pendingEvents ?? []), ...shown];
  neighbours.renderGalacticBar?.();
  showToast(t(on ? 'map.cardsBack' : 'map.newsCollapsed'));
}

function addToPile(events: readonly NewsItem[]): void {
  takeOff(events);
  G.pendingEvents = withoutHeaps([...(G.pendingEvents ?? []), ...events], PILE_LIMIT, ({ kind }) => kind);
  neighbours.renderGalacticBar?.();
}

function withoutHeadlines(news: readonly NewsItem[], headlines: readonly NewsItem[]): NewsItem[] {
  if (!headlines.length) return [...news];
  const told = new Set(headlines.map(({ text }) => text));
  // The fall of a power is queued twice, in other words.
  const isTold = ({ kind, text }: NewsItem) => told.has(text) || (kind === 'elimination' && !G.сетеваяИгра);
  return news.filter((item) => !isTold(item));
}

function newsCard(events: readonly NewsItem[], изКопилки: boolean): Markup {
  return html`<header class="ev-head">
      <h2 class="card-title">${t('news.title')}</h2>
      <span class="ev-year">${msg('news.year', { год: gameYear(G.turn) })}</span>
      <span class="ev-count">${events.length}</span>
    </header>
    <ul class="ev-list scrolls">${events.map(newsLine)}</ul>
    <footer class="ev-foot">
      <span>${t('news.close')}</span>
      <button class="text-button ${изКопилки && 'gold'}" data-cards type="button">${t(изКопилки ? 'news.cardsOn' : 'news.hide')}</button>
    </footer>`;
}

function newsLine({ kind, data, text }: NewsItem): Markup {
  const tone = BAD.includes(kind) ? 'bad' : GOOD.includes(kind) && 'good';
  return html`<li class="ev-line ${tone}">${notifyIcon(kind, data, ICON_SIZE)}<span>${text}</span></li>`;
}
