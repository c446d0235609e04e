/** What a world lives by: chosen once, from the population it needs. */
import { действия } from '../../client/actions';
import { UI } from '../../client/interface-state';
import { neighbours } from '../../client/rooms';
import { html, type Markup, msg, small, t } from '../../lang';
import { COLONY_SPECS, type ColonySpecialisation, SPEC_FROM_POP, starHasOre } from '../../rules/content';
import { colonySpecAvailable, colonySpecOf, planetAffinity, popUnit } from '../../rules/economy';
import { addMessage, type Colony, type StarId } from '../../rules/state';
import { itemCard } from '../cards';
import type { ColonyView, OwnColony } from './own-colony';

export function specialisationBlock(view: ColonyView): Markup {
  const { colony } = view;
  const chosen = colonySpecOf(colony);
  // The foldable choice appears only while nothing is chosen and the population suffices.
  // Otherwise the block shows either the chosen trade, now fixed, or the population it takes to
  // choose.
  if (!chosen && colony.pop >= SPEC_FROM_POP) return choice(view);
  return html`<h3 class="section-title">${t('col.specTitle')}</h3>
    ${
      chosen
        ? itemCard({
            icon: chosen.icon,
            title: html`<span class="gold">${chosen.name}</span>`,
            side: html`<span class="tag gold">${t('col.forever')}</span>`,
            tone: 'gold',
            body: gainAndCost(chosen, colony),
          })
        : html`<p class="panel-note dim">${msg('col.specLater', {
            from: SPEC_FROM_POP,
            сейчас: colony.pop,
            млн: popUnit(),
          })}</p>`
    }`;
}

/** The press may come from a drawing older than the colony's last change. */
export function chooseSpecialisation({ star, colony, owner }: OwnColony, id: string): void {
  const spec = COLONY_SPECS.find((each) => each.id === id);
  // Repeats what the drawing checked: the id must be known, nothing chosen yet, enough people
  // present, and the world willing. An old button for a second choice ends here without a word.
  if (!spec || colony.spec || colony.pop < SPEC_FROM_POP || !colonySpecAvailable(colony, id)) return;
  // The log line and the toast come only after the order is accepted, so a refused choice is not
  // announced.
  if (!действия.keepHouse(colony, { spec: id })) return;
  const line = msg('log.spec', { кто: owner.name, где: star.name, что: spec.name });
  addMessage(line, { pid: owner.id, starId: star.id, internal: true });
  neighbours.showToast?.(`${star.name} — ${spec.name}`);
}

export function toggleChoice(button: HTMLElement, starId: StarId): void {
  // One star id is kept for the whole interface, so opening this list forgets any other. choice
  // reads it on the next drawing, which keeps the list open; for now only the attribute is
  // switched.
  const isOpen = UI.colonySpecOpen !== starId;
  UI.colonySpecOpen = isOpen ? starId : null;
  button.setAttribute('aria-expanded', String(isOpen));
}

function choice({ star, colony }: ColonyView): Markup {
  const isOpen = UI.colonySpecOpen === star.id;
  // A standard world maps to null and gets no tail about its yield.
  const richness = { БОГАТ: 'col.richBonus', БЕДНАЯ: 'col.poorMalus', СТАНД: null }[star.resource];
  const tail = richness ? msg('col.specYield', { что: t(richness) }) : '';
  return html`<section class="colony-specialization">
    <button type="button" class="fold-button" data-fold aria-expanded="${String(isOpen)}">
      <span>${t('col.specTitle')}</span><b class="gold">${t('ui.choose')}</b>
    </button>
    <div class="folded">
      <h4 class="fold-title">${t('col.specPick')}</h4>
      <p class="panel-note dim">${msg('col.specForever', { хвост: tail })}</p>
      <div class="card-grid">${COLONY_SPECS.map((spec) => specCard(spec, { star, colony }))}</div>
    </div>
  </section>`;
}

function specCard(spec: ColonySpecialisation, { star, colony }: Pick<ColonyView, 'star' | 'colony'>): Markup {
  const { icon, name } = spec;
  if (!colonySpecAvailable(colony, spec.id)) {
    // Only mining on a world without ore is blamed on the crust; other refusals, and mining
    // refused where there is ore, name the world's nature.
    const isCrust = spec.id === 'mine' && !starHasOre(star);
    return itemCard({
      icon,
      title: name,
      side: html`<span class="tag">${t('col.impossible')}</span>`,
      isDimmed: true,
      body: html`<p>${isCrust ? t('col.crustEmpty') : msg('col.natureForbids', { что: small(name) })}</p>`,
    });
  }
  // The native trade is only marked out, in green; the other available ones can be pressed as
  // well.
  const isCalling = planetAffinity(colony).native === spec.id;
  return itemCard({
    icon,
    title: name,
    side: html`<span class="tag ${isCalling ? 'green' : 'gold'}">${t(isCalling ? 'col.calling' : 'ui.choose')}</span>`,
    tone: isCalling ? 'green' : 'gold',
    press: html`data-spec="${spec.id}"`,
    body: gainAndCost(spec, colony),
  });
}

/** The same before the choice and after it. */
function gainAndCost({ id, eff, gain, cost }: ColonySpecialisation, colony: Colony): Markup {
  // A world adds to what grows; it makes nothing cheaper still.
  const isRaised = planetAffinity(colony).native === id && Object.values(eff).some((value) => value > 0);
  // The bonus is noted for the native trade when some effect is above 0. Effects of 0.2 and -0.1
  // pass; a lone -0.1 does not.
  return html`<p class="green">▲ ${gain}${isRaised && html` <b>${t('col.nativeBonus')}</b>`}</p>
    <p class="red">▼ ${cost}</p>`;
}
