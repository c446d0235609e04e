/**
 * Style sheets can't see that an area holds more than it shows. So each one of the class `scrolls` is marked while
 * there is more below; in its place its buttons of the class `stays`, where these lie over its lower edge.
 */

/** So much below the last line is empty. */
const MARGIN = 12;
/** The buttons may stand between two pixels. */
const NEAR_EDGE = 2;
/** As high as the style sheet lets an area fade. */
const FADE = 36;

const areas = () => document.getElementsByClassName('scrolls');

export function markWhatScrolls(): void {
  // It reports every area that it begins to watch, and only after the page was laid out: measuring then costs nothing.
  const sizes = new ResizeObserver((changed) => {
    for (const { target } of changed) mark(target);
  });
  const watchAll = () => {
    sizes.disconnect();
    for (const area of areas()) sizes.observe(area);
  };
  new MutationObserver(watchAll).observe(document.body, {
    subtree: true,
    childList: true,
    // A panel that is drawn anew takes the mark off its buttons.
    attributeFilter: ['class', 'data-below'],
  });
  const hearScroll = ({ target }: Event) => {
    if (target instanceof Element && target.classList.contains('scrolls')) mark(target);
  };
  addEventListener('scroll', hearScroll, { capture: true, passive: true });
  watchAll();
}

function mark(area: Element): void {
  const buttons = area.querySelector('.stays');
  const room = buttons ? roomBelow(buttons, area) : Number.POSITIVE_INFINITY;
  const areOver = room < NEAR_EDGE;
  const margin = areOver ? MARGIN : Math.max(MARGIN, Number.parseFloat(getComputedStyle(area).paddingBottom));
  const hasMore = area.scrollHeight - area.clientHeight - area.scrollTop > margin;
  // Where it fades, buttons would look as if they could not be pressed.
  area.toggleAttribute('data-below', hasMore && room > FADE);
  buttons?.toggleAttribute('data-below', hasMore && areOver);
}

/** Some also stay at the upper edge, once all above them has been read. */
function roomBelow(buttons: Element, area: Element): number {
  if (getComputedStyle(buttons).position !== 'sticky') return Number.POSITIVE_INFINITY;
  return area.getBoundingClientRect().bottom - buttons.getBoundingClientRect().bottom;
}
