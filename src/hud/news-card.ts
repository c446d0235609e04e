/**
 * The year's news: one card over the map, or a pile that waits under the galactic bar when the player has switched
 * cards off or plays with others, where no card may cover the screen. Headlines are never lost in the pile.
 */
import { естьКлавиатура } from '../client/device';
import { UI } from '../client/interface-state';
import { openOverlayCard } from '../client/overlay-card';
import { byId } from '../client/page-elements';
import { neighbours } from '../client/rooms';
import { html, type Markup, msg, t } from '../lang';
import { anomalyById } from '../rules/content';
import { G, gameYear, isHeadline, type NewsItem, saveSettings, settings, моёМесто } from '../rules/state';
import { notifyIcon } from './icon-choice';
import { type NewsLine, newsLines } from './news-lines';
import { releaseOverlayHistory, syncOverlayHistory } from './overlay-stack';
import { showToast } from './toasts';

const PILE_LIMIT = 40;
const TOASTS_OF_HEADLINES = 2;
const ICON_SIZE = 26;
const PLACES_NAMED = 6;

function вестьМоя({ data }: NewsItem): boolean {
  return data?.кому == null || Number(data.кому) === моёМесто();
}

/** Headlines go first. Where cards are not shown they still come as one, and the other news waits on the pile. */
export function flushEventToasts(): void {
  // A card would take the tap that is meant for the target. It comes once the ships are on their way.
  const isChoosing = Boolean(UI.pendingSendShips?.length) && areCardsShown();
  if (isChoosing && !G.forcedEvents?.length && !G.toastQueue?.some(isHeadline)) return;
  const headlines = (G.forcedEvents ?? []).filter(вестьМоя);
  const news = withoutHeadlines((G.toastQueue ?? []).filter(вестьМоя), headlines);
  G.forcedEvents = [];
  G.toastQueue = [];
  if (settings.notifications === false && !G.сетеваяИгра) {
    showEventCard(news);
    showEventCard(headlines, true);
    return;
  }
  showEventCard([...headlines, ...news]);
  if (!G.сетеваяИгра) return;
  for (const { text } of headlines.slice(-TOASTS_OF_HEADLINES)) showToast(text);
}

/** News from the pile, and headlines, are shown even where cards are not. */
export function showEventCard(events: readonly NewsItem[] | null | undefined, изКопилки = false): void {
  if (!events?.length) return;
  if (!изКопилки && !areCardsShown()) {
    addToPile(events);
    return;
  }
  const card = openOverlayCard(newsCard(events), {
    layer: 'stage-scrim',
    card: 'ev-card',
    onLeave: goOn,
    isForGame: isForPause,
    keysGoOn: true,
  });
  syncOverlayHistory();
  card.layer.addEventListener('click', (event) => {
    if (!card.layer.isConnected || !card.isSeen()) return;
    if (isForPause(event)) {
      neighbours.stopAutoPlay?.();
      return;
    }
    card.close();
    const link = (event.target as Element).closest<HTMLElement>('[data-cards]');
    if (link) switchCards(link.dataset.cards === 'on', events);
    goOn();
  });
}

function areCardsShown(): boolean {
  return !G.сетеваяИгра && settings.notifications !== false;
}

/** Fast years bring the card up before the finger has reached the button. */
function isForPause({ clientX, clientY }: MouseEvent): boolean {
  const button = byId('btn-autoplay');
  const pressed = document.elementsFromPoint(clientX, clientY);
  return UI.autoPlay && pressed.some((element) => button?.contains(element));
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
  neighbours.renderGalacticBar?.();
  showToast(t(on ? 'map.cardsBack' : 'map.newsCollapsed'));
}

function addToPile(events: readonly NewsItem[]): void {
  G.pendingEvents = [...(G.pendingEvents ?? []), ...events].slice(-PILE_LIMIT);
  neighbours.renderGalacticBar?.();
}

function withoutHeadlines(news: readonly NewsItem[], headlines: readonly NewsItem[]): NewsItem[] {
  if (!headlines.length) return [...news];
  const told = new Set(headlines.map(({ text }) => text));
  // The fall of a power is queued twice, in other words.
  const isTold = ({ kind, text }: NewsItem) => told.has(text) || (kind === 'elimination' && !G.сетеваяИгра);
  return news.filter((item) => !isTold(item));
}

function newsCard(events: readonly NewsItem[]): Markup {
  const year = Math.max(...events.map(yearOf));
  const areMixed = events.some((item) => yearOf(item) !== year);
  const lines = newsLines(
    events,
    G.galaxy.stars.map(({ name }) => name),
  );
  return html`<header class="ev-head">
      <h2 class="card-title">${t('news.title')}</h2>
      <span class="ev-year">${msg('news.year', { год: year })}</span>
      <span class="ev-count">${events.length}</span>
    </header>
    <ul class="ev-list">${lines.map((line) => newsLine(line, areMixed))}</ul>
    <footer class="ev-foot">
      <span>${t(естьКлавиатура() ? 'news.close.pc' : 'news.close')}</span>
      ${!G.сетеваяИгра && cardsLink()}
    </footer>`;
}

function cardsLink(): Markup {
  return settings.notifications === false
    ? html`<button class="text-button gold" data-cards="on" type="button">${t('news.cardsOn')}</button>`
    : html`<button class="text-button" data-cards="off" type="button">${t('news.hide')}</button>`;
}

/** Those of an old save tell none: they are from the year that has just passed. */
function yearOf({ turn }: NewsItem): number {
  return gameYear(turn ?? G.turn - 1);
}

/** Where the card spans some years, each line tells its own. */
function newsLine({ item, tone, elsewhere }: NewsLine, showsYear: boolean): Markup {
  const { kind, data, text } = item;
  const find = anomalyById(data?.anomaly as string | undefined);
  const shown = elsewhere.slice(0, PLACES_NAMED);
  const more = elsewhere.length - shown.length;
  return html`<li class="ev-line ${tone}">${notifyIcon(kind, data, ICON_SIZE)}<span>${
    showsYear && html`<b>${yearOf(item)}</b> `
  }${text}${find && html`<small>${find.text}</small>`}${
    shown.length > 0 &&
    html`<small>${msg('news.elsewhere', { где: shown.join(', ') })}${more > 0 && ` +${more}`}</small>`
  }</span></li>`;
}
