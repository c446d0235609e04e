/** Finds the colony a control was drawn for: meanwhile it may be lost, or stand in another record. */
import { type ColonyYear, yearAhead } from '../../rules/party';
import {
  type Colony,
  getPlayer,
  getStar,
  type Player,
  type Star,
  type StarId,
  моёМесто,
} from '../../rules/state';

export interface OwnColony {
  readonly star: Star;
  readonly colony: Colony;
  readonly owner: Player;
}

export function ownColonyAt(starId: StarId): OwnColony | null {
  const star = getStar(starId);
  const owner = getPlayer(моёМесто());
  return star?.colony && owner && star.ownerId === owner.id ? { star, colony: star.colony, owner } : null;
}

/** A colony as one drawing of its panel sees it. */
export interface ColonyView extends OwnColony {
  /** What the coming year brings it. */
  readonly year: ColonyYear;
}

export function colonyView(own: OwnColony): ColonyView {
  return { ...own, year: yearAhead(own.owner.id).get(own.star.id)! };
}

/** What the parts of the colony panel wire their controls with. */
export interface ColonyControls {
  readonly root: HTMLElement;
  readonly signal: AbortSignal;
  /** The colony as it stands now. */
  readonly own: () => OwnColony | null;
  /** Runs the change on the colony as it stands now, and shows it. */
  readonly change: (action: (own: OwnColony) => void) => void;
  readonly redraw: () => void;
}
