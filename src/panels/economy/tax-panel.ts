/** Money matters of the whole realm: one tax for all colonies, and the convoys that feed the hungry ones. */
import { действия } from '../../client/actions';
import { neighbours } from '../../client/rooms';
import { значокГрузовика } from '../../hud/model-icons';
import { значокПланетыХолст } from '../../hud/world-icons';
import { html, type Markup, msg, t } from '../../lang';
import { areConvoysOn, TOP_TAX, пределКонвоев, ценаСнабжения } from '../../rules/economy';
import { G, humanPlayer, playerColonies, type Star, моёМесто } from '../../rules/state';
import { chip, chipRow, emptyHint, itemCard } from '../cards';
import { wirePresses } from '../controls';
import { openPanel } from '../sliding-panel';

/**
 * Each rate is both the button's label and its `data-rate`, which `wire` turns back into a number.
 * The last step comes from the rules, so a change of `TOP_TAX` moves the end of the row with it.
 */
const RATES = [0, 10, 20, 30, 40, 50, TOP_TAX];
/** 0 is no limit. */
const CONVOY_LIMITS = [1, 2, 3, 5, 0];

/**
 * Draws everything anew from the game's state. The orders below call it again after a change, so
 * no figure or button is patched in place.
 */
export function openTaxPanel(): void {
  const colonies = playerColonies(моёМесто());
  // Leaving here also keeps `taxes` from dividing by zero colonies.
  if (!colonies.length) {
    openPanel(t('panel.tax'), emptyHint(t('panel.noColonies')), { key: 'globaltax', redraw: openTaxPanel });
    return;
  }
  openPanel(t('panel.economy'), html`${taxes(colonies)}${convoys(colonies)}`, {
    key: 'globaltax',
    wire,
    redraw: openTaxPanel,
  });
}

function taxes(colonies: readonly Star[]): Markup {
  // A plain mean over the colonies, whatever their size: rates of 10, 20 and 20 add up to 50, and
  // 50 / 3 is shown as 17%.
  const average = Math.round(colonies.reduce((sum, { colony }) => sum + colony!.tax, 0) / colonies.length);
  return html`
    <div class="average-tax"><span>${t('tax.avgRate')}</span><strong class="gold">${average}%</strong></div>
    <h3 class="section-title">${t('tax.setAll')}</h3>
    <div class="segment rate-row">
      ${RATES.map((rate) => html`<button type="button" data-rate="${rate}">${rate}%</button>`)}
    </div>
    <p class="panel-note dim">${t('tax.note')}</p>
    <h3 class="section-title">${t('tax.byColony')}</h3>
    <ul class="rate-list">
      ${colonies.map(
        (star) =>
          html`<li>${значокПланетыХолст(star, 18)}<span>${star.name}</span><b>${star.colony!.tax}%</b></li>`,
      )}
    </ul>`;
}

function convoys(colonies: readonly Star[]): Markup {
  const me = humanPlayer()!;
  const isOn = areConvoysOn(моёМесто());
  // A stock of exactly 0 doesn't count as starving, only one below it.
  const starving = colonies.filter(({ colony }) => colony!.foodStock < 0).length;
  // The list may be absent, which counts as none flying.
  const flying = (G.convoyShips ?? []).filter(({ ownerId }) => ownerId === me.id).length;
  return html`<h3 class="section-title">${t('tax.convoys')}</h3>
    ${itemCard({
      icon: значокГрузовика(undefined, 40),
      title: t('tax.feeding'),
      side: html`<button id="btn-convoys" type="button" class="btn btn-small ${isOn && 'btn-primary'}" data-convoys="${isOn ? 'off' : 'on'}"
        aria-label="${t('tax.feeding')}" aria-pressed="${String(isOn)}">${t(isOn ? 'btn.on' : 'btn.off')}</button>`,
      body: html`<p class="dim">${t('tax.convoyNote')}</p>
        ${chipRow([
          chip(msg('tax.starvingN', { n: starving }), starving > 0 ? 'red' : undefined),
          chip(msg('tax.inTransitN', { n: flying })),
          chip(msg('tax.lastYear', { n: ценаСнабжения(me) })),
        ])}
        ${isOn ? limitRow() : html`<p class="red">${t('tax.stopWarn')}</p>`}`,
    })}`;
}

function limitRow(): Markup {
  // A limit that isn't among `CONVOY_LIMITS` leaves every button unpressed. The 0 is falsy, so its
  // button shows the words for no limit while `data-limit` still carries 0.
  const chosen = пределКонвоев(моёМесто());
  return html`<p class="limit-label faint">${t('tax.inTransit')}</p>
    <div class="segment limit-row">
      ${CONVOY_LIMITS.map(
        (limit) => html`<button type="button" class="${limit === chosen && 'sel'}" data-limit="${limit}"
          aria-pressed="${String(limit === chosen)}">${limit || t('tax.noLimit')}</button>`,
      )}
    </div>`;
}

function wire(root: HTMLElement, signal: AbortSignal): void {
  wirePresses(root, signal, {
    rate: (rate) => setTaxEverywhere(Number(rate)),
    // The button carries the state to switch to, not the present one: while convoys are on, it
    // says `off`. A refused order ends without a toast or a new drawing.
    convoys(state) {
      if (!действия.setConvoys(state === 'on')) return;
      neighbours.showToast?.(t(state === 'on' ? 'tax.running' : 'tax.stopped'));
      openTaxPanel();
    },
    limit(limit) {
      действия.setConvoyLimit(Number(limit));
      openTaxPanel();
    },
  });
}

/**
 * A false answer from the order leaves the panel as it was. Otherwise the new drawing brings the
 * average and the rates by colony up to date.
 */
function setTaxEverywhere(ставка: number): void {
  if (!действия.taxEverywhere(ставка)) return;
  neighbours.showToast?.(msg('tax.isSet', { ставка, n: playerColonies(моёМесто()).length }));
  openTaxPanel();
}
