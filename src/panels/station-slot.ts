import { значокСтанции } from '../hud/model-icons';
import { html, type Markup, type MarkupValue, markupText } from '../lang';

/** The place of an orbital base's picture. While its model loads, `запас` stands there; it is filled in later. */
export function слотСтанции(raceId: string | null, size: number, запас?: MarkupValue): Markup {
  const icon = значокСтанции(raceId, size);
  const isReady = markupText(icon) !== '';
  return html`<span class="station-slot" data-station-slot="${raceId}" data-size="${size}"
    ${isReady && html`data-ready="1"`}>${isReady ? icon : запас}</span>`;
}
