import { html, type Markup } from '../../lang';

/** A place for the ball of a world. */
export function worldBox(box: number, ball: Markup): Markup {
  return html`<div class="world-box" style="width:${box}px;height:${box}px">${ball}</div>`;
}
