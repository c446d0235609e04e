/** The ball of a world with its rings: the far half behind it, the near one before it. */
import { html, type Markup } from '../../lang';
import { кольцаВЗначке } from '../../map/planet-rings';
import type { Star } from '../../rules/state';

export function ringedWorld({ visual }: Star, box: number, ball: Markup): Markup {
  const rings = visual?.hasRing ? кольцаВЗначке(visual, box) : null;
  return html`<div class="world-box ${rings && 'с-кольцами'}" style="width:${box}px;height:${box}px">${rings?.зад}${ball}${rings?.перед}</div>`;
}
