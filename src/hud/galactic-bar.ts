/** The column of chips at the corner of the map: events that are running, waiting news, the network party. */
import { neighbours } from '../client/rooms';
import { notePlaces } from '../client/seen-places';
import { countedText, html, type Markup, markupText, msgHtml, t, ЯЗЫК } from '../lang';
import { galacticEventDef } from '../rules/content';
import { G, getStar, type StarId, saveSettings, settings, withoutHeaps } from '../rules/state';
import type { GalacticEvent } from '../rules/threats';
import { showEventCard } from './news-card';
import { showToast } from './toasts';

/** Strokes in the chip's colour, in a square of 24 units. */
const ЗНАЧКИ_ПОЛОСЫ: Readonly<Record<string, string>> = {
  supernova:
    'M12 9.2a2.8 2.8 0 1 0 0 5.6 2.8 2.8 0 0 0 0-5.6M12 2.8v3M12 18.2v3M2.8 12h3M18.2 12h3M5.5 5.5l2.1 2.1M16.4 16.4l2.1 2.1M5.5 18.5l2.1-2.1M16.4 7.6l2.1-2.1',
  ionstorm: 'M7 14.5a4 4 0 0 1-.3-8 5.4 5.4 0 0 1 10.2 1.2 3.5 3.5 0 0 1 .4 6.8M12.8 10.8l-2.8 5h4l-2.8 5',
  refugees:
    'M14.5 4a1.7 1.7 0 1 0 0 3.4 1.7 1.7 0 0 0 0-3.4M14 9.2l-2 5 3 2.4 1 4.2M12 14.2l-3.2 6.4M14 9.2l3.6 2.9M3 11h1.6M6.4 11H8M3 15h1.2M6 15h1',
  news: 'M3.5 6h17v12.4h-17zM3.8 6.6l8.2 6.6 8.2-6.6',
};

const NEWS = 'news';
const NETWORK = 'net';
const AT_ONCE = 12;

const galBarOpen: Record<string, boolean> = {};
let galBarSign: string | null = null;

/**
 * Asked for on every frame of the map. The chips are made anew only when they have changed: a finger needs a tenth
 * of a second from touch to release, and would lose a chip that is replaced meanwhile.
 */
export function renderGalacticBar(): void {
  const signature = galBarSignature();
  if (signature === galBarSign) return;
  galBarSign = signature;
  renderGalacticBarInner();
}

function galBarSignature(): string {
  const events = G.galacticEvents.map((event) =>
    [event.kind, starIdOf(event) ?? '', yearsLeft(event), Number(isOpen(keyOf(event)))].join(':'),
  );
  return [
    ЯЗЫК,
    events.join('|'),
    G.pendingEvents?.length ?? 0,
    Number(cardsOn()),
    Number(isOpen(NEWS)),
    Number(isRadarOpen()),
    neighbours.сетьПодписьЗначка?.() ?? '',
    Number(isOpen(NETWORK)),
  ].join('#');
}

function renderGalacticBarInner(): void {
  const bar = document.getElementById('galactic-bar');
  if (!bar) return;
  const waiting = G.pendingEvents?.length ?? 0;
  const network = neighbours.сетьЗначокПолосы?.(isOpen(NETWORK));
  notePlaces(bar);
  bar.innerHTML = markupText(
    html`${network}${(waiting > 0 || !cardsOn()) && newsChip(waiting)}${G.galacticEvents.map(eventChip)}`,
  );
  // Two windows in one corner would cover each other.
  bar.classList.toggle('hidden-by-map', isRadarOpen());
  neighbours.сетьПривязатьЗначок?.(bar);
  for (const chip of bar.querySelectorAll<HTMLElement>('[data-gal]')) {
    chip.addEventListener('click', (event) => {
      event.stopPropagation();
      press(chip.dataset.gal ?? '');
    });
  }
}

function press(key: string): void {
  if (key === NEWS) showWaitingNews();
  else galBarOpen[key] = !galBarOpen[key];
  renderGalacticBar();
}

function showWaitingNews(): void {
  G.pendingEvents = withoutHeaps(G.pendingEvents ?? [], AT_ONCE, ({ kind }) => kind);
  if (G.pendingEvents.length) {
    showEventCard(G.pendingEvents, true);
    return;
  }
  settings.notifications = true;
  saveSettings(settings);
  showToast(t('map.cardsBack'));
}

function eventChip(event: GalacticEvent): Markup {
  const { name, color, icon } = galacticEventDef(event.kind) ?? {};
  const key = keyOf(event);
  const star = getStar(starIdOf(event));
  const n = yearsLeft(event);
  const years = countedText('time.year', n);
  const term = msgHtml(event.kind === 'supernova' ? 'gal.blastIn' : 'gal.left', { n, лет: years });
  const title = star ? `${name} · ${star.name}` : name;
  const full = html`<span class="gal-full"><b class="gal-name">${title}</b> — <span class="dim">${term}</span></span>`;
  return html`<button class="gal-chip ${isOpen(key) && 'open'}" data-gal="${key}" type="button" style="--chip:${color}" aria-expanded="${String(isOpen(key))}" aria-label="${title}: ${n} ${years}"
    title="${title}: ${n} ${years}">
    ${chipIcon(event.kind, icon)}${isOpen(key) ? full : html`<span class="gal-num">${n}</span>`}
  </button>`;
}

function newsChip(waiting: number): Markup {
  return html`<button class="gal-chip" data-gal="${NEWS}" type="button" style="--chip:var(--gold)" aria-label="${t('gal.news')}: ${waiting}" title="${t('gal.news')}">
    ${chipIcon(NEWS)}<span class="gal-num">${waiting}</span>
  </button>`;
}

function chipIcon(kind: string, spare = ''): Markup {
  const drawing = ЗНАЧКИ_ПОЛОСЫ[kind];
  return drawing
    ? html`<svg class="gal-icon" viewBox="0 0 24 24" aria-hidden="true"><path d="${drawing}"/></svg>`
    : html`<span class="gal-icon">${spare}</span>`;
}

function keyOf(event: GalacticEvent): string {
  return `${event.kind}${starIdOf(event) ?? ''}`;
}

function starIdOf(event: GalacticEvent): StarId | undefined {
  return 'starId' in event ? event.starId : undefined;
}

function isOpen(key: string): boolean {
  return galBarOpen[key] === true;
}

function yearsLeft(event: GalacticEvent): number {
  return Math.max(0, Math.ceil(event.yearsLeft ?? 0));
}

function cardsOn(): boolean {
  return settings.notifications !== false;
}

function isRadarOpen(): boolean {
  return document.querySelector('#minimap-overlay.open') !== null;
}
