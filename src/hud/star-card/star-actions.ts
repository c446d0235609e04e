/** What the player can do with the system in view. The buttons keep its id: after a year every record may be new. */
import { действия } from '../../client/actions';
import { UI } from '../../client/interface-state';
import { byId } from '../../client/page-elements';
import { neighbours } from '../../client/rooms';
import { html, type Markup, msgHtml, NO_MARKUP, t } from '../../lang';
import type { Ship } from '../../rules/fleet';
import {
  getStar,
  humanPlayer,
  playerShips,
  type Star,
  type StarId,
  shipsAt,
  моёМесто,
} from '../../rules/state';
import { showModeBar } from '../tabs';
import { updateTopbar } from '../top-bar';

/**
 * The id is that of the page element, under which wireStarActions finds the button again, so both
 * places must use the same text. The label is a translation key.
 */
type ActionButton = readonly [id: string, label: string];

/** The most important one stands out. */
export function starActions(star: Star): Markup {
  // An unexplored star offers none of the actions on the spot, but ships may still be called to
  // it.
  const buttons = star.explored[моёМесто()] ? actionsHere(star) : [];
  if (canSendHere(star)) buttons.push(['tip-sendhere', 'star.sendHere']);
  if (!buttons.length) return NO_MARKUP;
  return html`<footer class="st-actions">${buttons.map(
    ([id, label], i) =>
      html`<button id="${id}" class="btn btn-small ${i ? 'btn-quiet' : 'btn-primary'}" type="button">${t(label)}</button>`,
  )}</footer>`;
}

/** `hideCard` leaves the camera on the star, for the panel that opens in the card's place. */
export function wireStarActions(starId: StarId, hideCard: () => void, signal: AbortSignal): void {
  // Wires every action, whether its button was drawn or not: byId then finds nothing and the call
  // is skipped. The signal takes the listeners off when the card is drawn anew, so one click does
  // not act twice.
  const wire = (id: string, action: () => void) => byId(id)?.addEventListener('click', action, { signal });
  wire('tip-opencolony', () => {
    hideCard();
    neighbours.openColonyDetail?.(starId);
  });
  wire('tip-sendfrom', () => {
    hideCard();
    neighbours.openFleetPicker?.(starId);
  });
  wire('tip-sendhere', () => callFleet(starId));
  wire('tip-colonize', () => colonise(starId));
}

/**
 * The order of the pushes matters, because starActions gives the first button the primary look:
 * managing a colony comes before sending its ships, and so does colonising.
 */
function actionsHere(star: Star): ActionButton[] {
  const buttons: ActionButton[] = [];
  if (star.colony && star.ownerId === моёМесто()) buttons.push(['tip-opencolony', 'star.manage']);
  if (star.ownerId === null && colonizerAt(star.id)) buttons.push(['tip-colonize', 'star.colonize']);
  if (ownShipsAt(star.id).length) buttons.push(['tip-sendfrom', 'star.sendFleet']);
  return buttons;
}

/**
 * Needs at least one ship that is not in flight, and none of those at this very star. With one
 * ship here and three elsewhere the button is missing, and sending from here is offered instead.
 */
function canSendHere({ id }: Star): boolean {
  const parked = playerShips(моёМесто()).filter(({ travel }) => !travel);
  return parked.length > 0 && !parked.some(({ locationStarId }) => locationStarId === id);
}

/** The ships that the player picks next fly here at once. */
function callFleet(starId: StarId): void {
  const star = getStar(starId);
  if (!star) return;
  // The target is set before the fleet panel opens, so it is already in place for whatever the
  // player picks there.
  UI.sendTargetStarId = starId;
  neighbours.closeStarTooltip?.();
  neighbours.openFleetPanel?.();
  showModeBar(msgHtml('star.pickShips', { звезда: star.name }));
}

/**
 * The colonizer is looked up again at the click, as it may have left since the card was drawn;
 * then nothing happens. Otherwise the top bar, the map and the card are drawn anew whatever
 * tryColonize has done.
 */
function colonise(starId: StarId): void {
  const star = getStar(starId);
  const ship = colonizerAt(starId);
  if (!star || !ship) return;
  действия.tryColonize(ship, star, humanPlayer());
  updateTopbar();
  neighbours.renderMap?.();
  neighbours.showStarTooltip?.(star);
}

/**
 * The first colonizer found, by the same search for offering the button and for acting on it, so
 * the two agree.
 */
function colonizerAt(starId: StarId): Ship | undefined {
  return ownShipsAt(starId).find(({ colonizer }) => colonizer);
}

function ownShipsAt(starId: StarId): Ship[] {
  return shipsAt(starId).filter(({ ownerId }) => ownerId === моёМесто());
}
