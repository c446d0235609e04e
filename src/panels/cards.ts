/** The cards that panels list things on, and the small marks on them. */
import { html, type Markup, type MarkupValue, NO_MARKUP } from '../lang';
import type { Tone } from './panel-parts';

/** Says in one sentence why there is nothing here, and what would change that. */
export function emptyHint(text: MarkupValue): Markup {
  return html`<p class="empty-hint">${text}</p>`;
}

export function chip(text: MarkupValue, tone?: Tone): Markup {
  return html`<span class="chip ${tone && `tone-${tone}`}">${text}</span>`;
}

export function chipRow(chips: readonly MarkupValue[]): Markup {
  return chips.some(Boolean) ? html`<div class="chip-row">${chips}</div>` : NO_MARKUP;
}

/** Small figures in a line, without the weight of chips. */
export function cardFacts(facts: readonly MarkupValue[]): Markup {
  return html`<p class="card-facts">${facts.map((each) => html`<span>${each}</span>`)}</p>`;
}

export interface ItemCard {
  readonly icon?: MarkupValue;
  readonly title: MarkupValue;
  /** Right of the title: a price, a tag, a state. */
  readonly side?: MarkupValue;
  readonly body?: MarkupValue;
  /** Colours the edge. */
  readonly tone?: Tone | false;
  /** Colours the edge in a colour of the party's own. */
  readonly edge?: string;
  /** The mark by which the whole card is pressed, such as `data-build="7"`. Without one it is no control. */
  readonly press?: Markup | false;
  /** Shown, but out of reach for now. */
  readonly isDimmed?: boolean;
}

/** The title is the button and reaches over the whole card, so that an icon on it can be a button of its own. */
export function itemCard({ icon, title, side, body, tone, edge, press, isDimmed }: ItemCard): Markup {
  const name = press ? html`<button class="card-press" type="button" ${press}>${title}</button>` : title;
  return html`<article class="item-card ${tone && `tone-${tone}`} ${isDimmed && 'out-of-reach'}"
    ${edge && html`style="--tone:${edge}"`}>
    ${icon && html`<div class="card-icon">${icon}</div>`}
    <div class="card-main">
      <header class="card-head"><h4>${name}</h4>${side}</header>
      ${body}
    </div>
  </article>`;
}
