/** The card of one star system: what the player's power knows of it, and what can be done there. */
import { onceReleased } from '../../client/held-press';
import { UI } from '../../client/interface-state';
import { byId, isShown, show } from '../../client/page-elements';
import { drawingOf, patchDrawing, replaceDrawing } from '../../client/patch-drawing';
import { neighbours } from '../../client/rooms';
import { html, markupText, t } from '../../lang';
import { dist, G, getStar, playerColonies, type Star, моёМесто } from '../../rules/state';
import { animateHeroPlanet, animateHeroStar, stopHeroPlanet, stopHeroStar } from '../live-worlds';
import { releaseOverlayHistory, syncOverlayHistory } from '../overlay-stack';
import { starActions, wireStarActions } from './star-actions';
import { knownSystem, unknownSystem } from './star-content';

const LIGHT_YEAR = 9;

/** Ends the listeners of what is drawn now. */
let drawing: AbortController | undefined;

/** Opens the card, or draws an open one anew: what the player reads, scrolls or has in use then stays as it is. */
export function showStarTooltip(star: Star): void {
  const card = byId('star-tooltip');
  if (!card) return;
  // The opening flight brings the card up without a tap, and it must close like any other.
  UI.tooltipOpen = true;
  const content = star.explored[моёМесто()] ? knownSystem : unknownSystem;
  const { underName, body } = content(star, distanceFromHome(star));
  const inUse = card.contains(document.activeElement) ? document.activeElement?.id : '';
  const markup = html`<header class="st-head">
      <h2 id="st-name" class="st-name">${star.name}</h2>
      <p class="st-under">${underName}</p>
      <button id="tip-close" class="panel-close" type="button" aria-label="${t('label.close')}">×</button>
    </header>
    <div class="st-body scrolls">${body}</div>
    ${starActions(star)}`;
  const drawn = drawingOf(markupText(markup));
  if (isShown('star-tooltip') && byId(`sthero-${star.id}`)) {
    keepStarDesc(drawn);
    patchDrawing(card, drawn);
  } else replaceDrawing(card, drawn);
  show(card, true);
  if (inUse) byId(inUse)?.focus({ preventScroll: true });
  drawing?.abort();
  drawing = new AbortController();
  const { signal } = drawing;
  bindStarDesc(signal);
  animateHeroStar(star);
  animateHeroPlanet(star);
  syncOverlayHistory();
  byId('tip-close')?.addEventListener('click', closeStarTooltip, { signal });
  wireStarActions(star.id, hideStarCard, signal);
}

/** For whoever changes the party, or brings the game screen back: hidden, the card's pictures have stopped. */
export function refreshStarCard(): void {
  onceReleased('#star-tooltip', () => {
    const star = UI.tooltipOpen && getStar(G.selectedStarId);
    if (star) showStarTooltip(star);
  });
}

/** Answers whether the card was open. */
export function closeStarTooltip(): boolean {
  const wasOpen = hideStarCard();
  if (!wasOpen) return false;
  neighbours.unfocusCamera?.();
  releaseOverlayHistory();
  return true;
}

/** For a panel that takes the card's place: the camera stays on the star. */
function hideStarCard(): boolean {
  stopHeroStar();
  stopHeroPlanet();
  if (!UI.tooltipOpen) return false;
  show(byId('star-tooltip'), false);
  UI.tooltipOpen = false;
  return true;
}

/** Light years from the player's first colony; none at that star itself, or without a colony. */
function distanceFromHome(star: Star): number | null {
  const [home] = playerColonies(моёМесто());
  return home && home.id !== star.id ? Math.round(dist(home, star) / LIGHT_YEAR) : null;
}

/** A year that passes must not fold what is being read. */
function keepStarDesc(drawn: DocumentFragment): void {
  const read = byId('st-desc');
  const next = drawn.querySelector('#st-desc');
  for (const name of ['class', 'aria-expanded']) {
    if (read) next?.setAttribute(name, read.getAttribute(name)!);
  }
}

function bindStarDesc(signal: AbortSignal): void {
  const description = byId('st-desc');
  const lines = description?.firstElementChild;
  if (!description || !lines) return;
  if (!description.matches('.open'))
    description.classList.toggle('cut', lines.scrollHeight > lines.clientHeight);
  description.addEventListener(
    'click',
    (event) => {
      event.stopPropagation();
      description.setAttribute('aria-expanded', String(description.classList.toggle('open')));
    },
    { signal },
  );
}
