/** The manual on screen, with a search that filters it at every letter. */
import { neighbours } from '../client/rooms';
import { HELP_TEXT, type HelpSection, html, type Markup, msg, ownHtml, searchable, t, tOwn } from '../lang';

interface HelpGroup {
  readonly name: string;
  readonly items: Markup[];
}

const NO_GROUP = 'ИГРА';

export function openHelpPanel(): void {
  neighbours.openPage?.('help', html`${searchBlock()}${helpGroups().map(groupMarkup)}${legalBlock()}`);
  wireHelp();
}

/** Groups keep together by the Russian word, also while some of their sections wait for a translation. */
function helpGroups(): HelpGroup[] {
  const groups = new Map<string, HelpGroup>();
  for (const [n, section] of HELP_TEXT.entries()) {
    const key = section.g || NO_GROUP;
    const group = groups.get(key) ?? { name: tOwn(`help.${n}.group`) || key, items: [] };
    groups.set(key, group);
    group.items.push(itemMarkup(section, n));
  }
  return [...groups.values()];
}

function itemMarkup({ t: title, b: body }: HelpSection, n: number): Markup {
  const key = `help.${n}.body`;
  return html`<section class="help-item">
    <button class="help-q" type="button" aria-expanded="false" aria-controls="help-${n}"><span>${tOwn(`help.${n}.title`) || title}</span><span class="chev" aria-hidden="true">▶</span></button>
    <div id="help-${n}" class="help-a">${ownHtml(tOwn(key) ? key : '', body)}</div>
  </section>`;
}

function groupMarkup({ name, items }: HelpGroup): Markup {
  return html`<div class="help-group"><h2 class="section-title">${name}</h2>${items}</div>`;
}

function searchBlock(): Markup {
  const hint = t('map.searchHelp');
  return html`<div class="help-search-block">
    <input id="help-search" class="text-input" type="search" placeholder="${hint}" aria-label="${hint}" autocomplete="off" enterkeyhint="search">
    <p id="help-found" class="help-found" role="status"></p>
  </div>`;
}

function legalBlock(): Markup {
  const address = rulesAddress();
  const link = (label: string) =>
    html`<a class="help-link" href="${address}" target="_blank" rel="noopener noreferrer">${t(label)} ↗</a>`;
  return html`<h2 class="section-title">${t('help.legalTitle')}</h2>
    <div class="help-legal">
      ${link('help.privacy')}${link('help.terms')}
      <p class="faint">${t('help.legalNote')}</p>
    </div>`;
}

/** The rules of use lie beside the updates; without an update server, beside the game itself. */
function rulesAddress(): string {
  const server = document
    .querySelector<HTMLMetaElement>('meta[name=game-server]')
    ?.content.replace(/\/$/, '');
  return server ? `${server}/pravila/` : 'pravila/';
}

function wireHelp(): void {
  const items = [...document.querySelectorAll<HTMLElement>('.help-item')];
  const search = document.getElementById('help-search') as HTMLInputElement | null;
  for (const item of items) {
    item
      .querySelector('.help-q')
      ?.addEventListener('click', () => open(item, !item.classList.contains('open')));
  }
  search?.addEventListener('input', () => filter(items, search.value.trim()));
  filter(items, '');
}

function filter(items: readonly HTMLElement[], query: string): void {
  const wanted = searchable(query);
  const hits = items.map((item) => searchable(item.textContent).includes(wanted));
  for (const [n, item] of items.entries()) {
    item.hidden = !hits[n];
    open(item, query ? hits[n] : n === 0);
  }
  const found = hits.filter(Boolean).length;
  for (const group of document.querySelectorAll<HTMLElement>('.help-group')) {
    group.hidden = !group.querySelector('.help-item:not([hidden])');
  }
  const line = document.getElementById('help-found');
  if (!line) return;
  if (!query) line.textContent = '';
  else line.textContent = found ? msg('map.foundSections', { сколько: found }) : t('map.nothingFound');
}

function open(item: HTMLElement, isOpen: boolean): void {
  item.classList.toggle('open', isOpen);
  item.querySelector('.help-q')?.setAttribute('aria-expanded', String(isOpen));
}
