import { html, type Markup, type MarkupValue } from '../../lang';

/** A line of the star card: what, and at the right how it stands. */
export function infoLine(label: MarkupValue, value: MarkupValue, tone = ''): Markup {
  return html`<p class="st-line ${tone}"><span>${label}</span><b>${value}</b></p>`;
}
