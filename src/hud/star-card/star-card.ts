/** The card of one star system: what the player's power knows of it, and what can be done there. */
import { UI } from '../../client/interface-state';
import { byId, show } from '../../client/page-elements';
import { neighbours } from '../../client/rooms';
import { html, markupText, t } from '../../lang';
import { dist, G, getStar, playerColonies, type Star, моёМесто } from '../../rules/state';
import { animateHeroPlanet, animateHeroStar, stopHeroPlanet, stopHeroStar } from '../live-worlds';
import { releaseOverlayHistory, syncOverlayHistory } from '../overlay-stack';
import { starActions, wireStarActions } from './star-actions';
import { knownSystem, unknownSystem } from './star-content';

const LIGHT_YEAR = 9;

/** Opens the card, or draws an open one anew. */
export function showStarTooltip(star: Star): void {
  const card = byId('star-tooltip');
  if (!card) return;
  // The opening flight brings the card up without a tap, and it must close like any other.
  UI.tooltipOpen = true;
  const content = star.explored[моёМесто()] ? knownSystem : unknownSystem;
  const { underName, body } = content(star, distanceFromHome(star));
  const inUse = card.contains(document.activeElement) ? document.activeElement?.id : '';
  // A year that passes must not fold what is being read.
  const isSame = byId('st-name')?.textContent === star.name;
  const isRead = isSame && card.querySelector('#st-desc.open') !== null;
  card.innerHTML = markupText(html`<header class="st-head">
      <h2 id="st-name" class="st-name">${star.name}</h2>
      <p class="st-under">${underName}</p>
      <button id="tip-close" class="panel-close" type="button" aria-label="${t('label.close')}">×</button>
    </header>
    <div class="st-body">${body}</div>
    ${starActions(star)}`);
  show(card, true);
  if (inUse) byId(inUse)?.focus({ preventScroll: true });
  bindStarDesc(isRead);
  animateHeroStar(star);
  animateHeroPlanet(star);
  syncOverlayHistory();
  byId('tip-close')?.addEventListener('click', closeStarTooltip);
  wireStarActions(star.id, hideStarCard);
}

/** For whoever changes the party, or brings the game screen back: hidden, the card's pictures have stopped. */
export function refreshStarCard(): void {
  const star = UI.tooltipOpen && getStar(G.selectedStarId);
  if (star) showStarTooltip(star);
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

function bindStarDesc(isRead: boolean): void {
  const description = byId('st-desc');
  const lines = description?.firstElementChild;
  if (!description || !lines) return;
  const unfold = (isOpen: boolean) => {
    description.classList.toggle('open', isOpen);
    description.setAttribute('aria-expanded', String(isOpen));
  };
  description.classList.toggle('cut', lines.scrollHeight > lines.clientHeight);
  unfold(isRead);
  description.addEventListener('click', (event) => {
    event.stopPropagation();
    unfold(!description.classList.contains('open'));
  });
}
