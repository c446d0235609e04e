/** The list of the fleet's ships, and the card of the chosen one beside it. */
import { byId, onDataClick, show } from '../client/page-elements';
import { html, type Markup, markupText, t, tИмя } from '../lang';
import type { Ship } from '../rules/fleet';
import { fleetView } from './fleet-state';

const CARD_WIDTH = 180;
const UNDER_HEAD = 60;

let shownCard = '';

export function wireFleetList(): void {
  onDataClick(byId('fv-list'), 'fv', (index) => {
    fleetView.флотВыбран = Number(index);
    нарисоватьСписокФлота();
    показатьКарточкуФлота(fleetView.флотВыбран);
  });
}

export function нарисоватьСписокФлота(): void {
  const list = byId('fv-list');
  if (!list) return;
  const top = list.scrollTop;
  list.innerHTML = markupText(html`${fleetView.флотКорабли.map(row)}`);
  list.scrollTop = top;
}

export function обновитьВидСписка(): void {
  show(byId('fv-list'), fleetView.флотСписокВиден);
  const toggle = byId('fv-toggle');
  toggle?.classList.toggle('on', fleetView.флотСписокВиден);
  toggle?.setAttribute('aria-pressed', String(fleetView.флотСписокВиден));
}

/** Beside the ship as last drawn, or at the side while that ship fills the view. −1 hides it. */
export function показатьКарточкуФлота(номер: number): void {
  const card = byId('fv-card');
  if (!card) return;
  const ship = fleetView.флотКорабли[номер];
  const place = fleetView.флотМеста.find((each) => each.номер === номер);
  show(card, Boolean(ship && place));
  if (!ship || !place) return;
  const text = markupText(cardOf(ship));
  if (text !== shownCard) {
    card.innerHTML = text;
    shownCard = text;
  }
  card.classList.toggle('focus', fleetView.флотФокус !== null);
  const { clientWidth } = byId('fv-canvas')!;
  const left = Math.min(clientWidth - CARD_WIDTH, place.x + place.радиус + 10);
  card.style.translate = fleetView.флотФокус ? '' : `${left}px ${Math.max(UNDER_HEAD, place.y - 30)}px`;
}

function row(ship: Ship, index: number): Markup {
  const share = hullShare(ship);
  const state = share > 66 ? 'good' : share > 33 ? 'worn' : 'bad';
  const isChosen = index === fleetView.флотВыбран;
  return html`<button type="button" class="fv-item${isChosen && ' sel'}" data-fv="${index}" aria-pressed="${String(isChosen)}">
    <span class="fv-nm">${tИмя(ship.name)}</span><span class="fv-hp ${state}">${share}%</span></button>`;
}

function cardOf(ship: Ship): Markup {
  const { stats, hp, maxHp } = ship;
  return html`<b>${tИмя(ship.name)}</b>
    ${
      stats &&
      html`<div>${t('fv.attack')} ${Math.round(stats.attack)}</div>
      <div>${t('fv.hp')} ${Math.round(hp)}/${Math.round(maxHp)} (${hullShare(ship)}%)</div>
      <div>${t('fv.speed')} ${Math.round(stats.speed)}</div>
      ${Boolean(stats.armorRating) && html`<div>${t('fv.armor')} ${Math.round(stats.armorRating)}</div>`}`
    }
    ${fleetView.флотФокус && html`<small>${t('fv.focusHint')}</small>`}`;
}

function hullShare({ hp, maxHp }: Ship): number {
  return Math.round((100 * hp) / Math.max(1, maxHp));
}
