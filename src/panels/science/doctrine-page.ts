/** The doctrine page: a permanent choice at each tier that theory has opened. */
import { html, type Markup, type MarkupValue, msg, t, tИмя, коротСпец } from '../../lang';
import {
  allDoctrineOptions,
  type DevelopmentDirection,
  DOCTRINE_TIERS,
  type DoctrineOption,
  type DoctrineTier,
  doctrineOptionsFor,
  SPECS,
} from '../../rules/content';
import { type Player, pendingDoctrineTier } from '../../rules/state';
import { itemCard } from '../cards';

export function renderDoctrinePage(player: Player): Markup {
  // The player's spec must be a key of SPECS: the cast only quiets the type check, and the
  // direction's fields are read below without a test.
  const direction = SPECS[player.spec as keyof typeof SPECS];
  const pending = pendingDoctrineTier(player);
  // Only tiers strictly above the theory level are ahead: at level 4 a tier of level 4 is already
  // left out.
  const ahead = DOCTRINE_TIERS.filter(({ level }) => level > player.theoryLevel);
  return html`
    ${pending && choice(pending, direction)}
    ${adopted(player, direction)}
    ${
      ahead.length > 0 &&
      html`<h3 class="section-title">${t('sci.ahead')}</h3>${ahead.map((tier) => tierAhead(tier, player.spec))}`
    }
    <h3 class="section-title">${t('sci.leaning')}</h3>
    ${itemCard({
      title: html`<span style="color:${direction.color}">${direction.name}</span>`,
      side: html`<span class="tag">${t('sci.definesDoctrines')}</span>`,
      body: html`${direction.gain.map((text) => html`<p class="small green">▲ ${text}</p>`)}
        ${direction.cost.map((text) => html`<p class="small red">▼ ${text}</p>`)}`,
    })}`;
}

function choice(tier: DoctrineTier, direction: DevelopmentDirection): Markup {
  // A direction without options of its own at this tier gets an empty list, and the signature
  // section is then left out.
  const signature = tier.spec[direction.code] ?? [];
  // The card only carries the option's id in data-doctrine; no press is wired on this page. Common
  // options are drawn in gold, signature ones in the direction's colour and with its tag.
  const card = (option: DoctrineOption, colour: string, own?: MarkupValue) =>
    itemCard({
      title: html`<span style="color:${colour}">${option.name}</span>`,
      side: html`${own}<span class="tag gold">${t('ui.choose')}</span>`,
      edge: colour,
      body: bargain(option),
      press: html`data-doctrine="${option.id}"`,
    });
  return html`<h3 class="section-title">${msg('sci.choice', { что: tИмя(tier.name) })}</h3>
    <p class="panel-note dim">${t('sci.doctrinePrice')}</p>
    ${tier.common.map((option) => card(option, 'var(--gold)'))}
    ${
      signature.length > 0 &&
      html`<h3 class="section-title">${t('sci.signature')}</h3>
      <p class="panel-note dim">${t('sci.strongerPrice')}</p>
      ${signature.map((option) => card(option, direction.color, ownTag(direction)))}`
    }`;
}

function adopted({ doctrines = [] }: Player, direction: DevelopmentDirection): MarkupValue {
  const cards = DOCTRINE_TIERS.flatMap((tier) => {
    // At most one adopted option is shown per tier, the first match. A tier without one gives an
    // empty list, which flatMap drops, so the cards keep the order of the tiers.
    const option = allDoctrineOptions(tier).find(({ id }) => doctrines.includes(id));
    if (!option) return [];
    // The comparison is by object, not by id, so the options gathered for the tier must be the
    // very ones listed under its spec for the tag and colour to appear.
    const isOwn = tier.spec[direction.code]?.includes(option);
    return itemCard({
      title: html`<span style="color:${isOwn ? direction.color : 'var(--blue)'}">${option.name}</span>`,
      side: html`${isOwn && ownTag(direction)}<span class="tag">${msg('ui.lvlShort', { n: tier.level })}</span>`,
      tone: 'blue',
      body: bargain(option),
    });
  });
  // With nothing adopted the result is false, so the heading doesn't stand alone.
  return cards.length > 0 && html`<h3 class="section-title">${t('sci.adoptedDoctrines')}</h3>${cards}`;
}

/**
 * Names only those options that the player's own spec would be offered at this tier, dimmed and
 * without a press, as the tier can't be chosen from yet.
 */
function tierAhead(tier: DoctrineTier, spec: string): Markup {
  const names = doctrineOptionsFor(tier, spec).map(({ name }) => tИмя(name));
  return itemCard({
    title: tier.name,
    side: html`<span class="tag">${msg('sci.needsTheory', { n: tier.level })}</span>`,
    body: html`<p class="small dim">${names.join(' · ')}</p>`,
    isDimmed: true,
  });
}

function ownTag({ code, color }: DevelopmentDirection): Markup {
  return html`<span class="tag" style="color:${color}">${коротСпец(code)}</span>`;
}

function bargain({ gain, cost }: DoctrineOption): Markup {
  return html`<p class="small green">▲ ${gain}</p><p class="small red">▼ ${cost}</p>`;
}
