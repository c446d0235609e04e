/** Every party opens with this flight: from the whole galaxy to the player's capital. */
import { UI } from '../client/interface-state';
import { byId } from '../client/page-elements';
import { neighbours } from '../client/rooms';
import { html, markupText, t } from '../lang';
import { clamp, G, getStar, PLANET_TYPE_LABEL, type Richness, type Star } from '../rules/state';
import { lookAt, startFlight } from './flights';
import { galaxyMiddle } from './galaxy-view';
import { gammaBurst } from './map-effects';
import { mapWrap } from './map-elements';
import { isStillOpen } from './open-party';
import { FOCUS_FLIGHT, focusOnStar, forgetFocus } from './star-focus';

const APPROACH = 1900;
const BURST_AFTER = FOCUS_FLIGHT + 60;
const CARD_AFTER = BURST_AFTER + 1050;
const CAPTION_AFTER = APPROACH * 0.55;
const CAPTION_FADES = 700;
const CAPTION_LIFE = 1400;

const WEALTH: Readonly<Record<Richness, string>> = {
  БОГАТ: 'res.rich',
  БЕДНАЯ: 'res.poor',
  СТАНД: 'res.standard',
};

/** The clock stands still on the way, so that no year and no event card comes between. */
export function introFlyTo(star: Star): void {
  neighbours.stopAutoPlay?.();
  const { w, h } = G.galaxy;
  const { clientWidth, clientHeight } = mapWrap;
  const whole = {
    ...galaxyMiddle(),
    scale: clamp(Math.min(clientWidth / w, clientHeight / h) * 0.92, 0.22, 2.6),
  };
  const cover = clamp(Math.max(clientWidth / w, clientHeight / h) * 1.05, 0.3, 2.5);
  const home = { x: star.x, y: star.y, scale: cover };
  lookAt(whole);
  startFlight({
    duration: APPROACH,
    from: whole,
    to: home,
    arrived: () => presentCapital(star),
  });
  later(CAPTION_AFTER, () => showCaption(star));
  // Also when the player has chosen another star on the way.
  later(APPROACH + CARD_AFTER, () => neighbours.startAutoPlay?.());
}

function presentCapital(star: Star): void {
  forgetFocus();
  focusOnStar(star, { pulse: false });
  UI.isArriving = true;
  later(BURST_AFTER, () => gammaBurst(star));
  later(CARD_AFTER, () => {
    UI.isArriving = false;
    G.selectedStarId = star.id;
    UI.tooltipOpen = true;
    neighbours.showStarTooltip?.(getStar(star.id) ?? star);
  });
}

/** Nothing of it may reach another party, which the player can have opened meanwhile, or the menu. */
function later(delay: number, work: () => void): void {
  const party = G;
  setTimeout(() => {
    if (isStillOpen(party) && neighbours.isInParty?.()) work();
  }, delay);
}

function showCaption({ name, visual, resource }: Star): void {
  const caption = document.createElement('div');
  caption.className = 'intro-caption';
  caption.innerHTML = markupText(html`
    <div class="ic-sub">${t('intro.capital')}</div>
    <div class="ic-name">${name}</div>
    <div class="ic-lore">${PLANET_TYPE_LABEL[visual.kind]} · ${t(WEALTH[resource])}</div>`);
  byId('screen-game')?.append(caption);
  setTimeout(() => caption.classList.add('out'), CAPTION_FADES);
  setTimeout(() => caption.remove(), CAPTION_LIFE);
}
