/** The small pieces that panels are put together from. */
import { html, type Markup, type MarkupValue } from '../lang';

export type Tone = 'blue' | 'gold' | 'green' | 'red' | 'dim';

export interface Figure {
  readonly label: string;
  readonly value: MarkupValue;
  readonly tone?: Tone;
}

/** The two to four figures at the top of a panel. */
export function figureTiles(figures: readonly Figure[]): Markup {
  return html`<dl class="tiles">${figures.map(
    ({ label, value, tone }) =>
      html`<div class="tile"><dt>${label}</dt><dd class="${tone}">${value}</dd></div>`,
  )}</dl>`;
}

/** A filled bar. What it says must also stand beside it in words. */
export function meter(percent: number, colour: string): Markup {
  const filled = Math.max(0, Math.min(100, percent));
  return html`<span class="meter" style="--fill:${filled.toFixed(1)}%;--tone:${colour}"></span>`;
}

export interface Choice<Key extends string> {
  readonly key: Key;
  readonly label: string;
}

/** A row of choices of which one holds. Each carries its key under the mark by which it is pressed. */
export function choiceRow<Key extends string>(
  mark: string,
  label: string,
  choices: readonly Choice<Key>[],
  chosen: Key,
): Markup {
  return html`<div class="segment" role="group" aria-label="${label}">${choices.map(
    ({ key, label: text }) =>
      html`<button type="button" class="${key === chosen && 'sel'}" data-${mark}="${key}"
        aria-pressed="${String(key === chosen)}">${text}</button>`,
  )}</div>`;
}
