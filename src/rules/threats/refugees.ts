/** People who leave a troubled colony for its nearest neighbours, and partly return when it is over. */
import { listTexts, msg } from '../../lang';
import { colonyPopCap, estimateColonyOutputs } from '../economy';
import {
  addMessage,
  type Colony,
  changeMorale,
  dist,
  G,
  getStar,
  pick,
  type Star,
  trimAllocToPop,
  вестьИгроку,
  людскиеМеста,
  человекНаМесте,
} from '../state';
import type { EventBirth } from './galactic-events';
import type { RefugeeWave } from './threat-records';

/**
 * Upper bound on the receiving stars; a wave keeps fewer when fewer colonies have room.
 */
const MOST_TARGETS = 3;
/** Years between two columns of people. */
const COLUMN_YEARS = 3;
/**
 * Food each target gets on every call of flowRefugees, not only in the years when a column leaves.
 */
const FOOD_AID = 2;
/**
 * Morale each target loses on every such call, whether or not it has taken anyone in.
 */
const CROWDING = 0.4;
/**
 * Share of a colony's guests who go home at the end. With DYING it splits the count: of 20 guests
 * 9 return, 4 die and the remaining 7 settle.
 */
export const RETURNING = 0.45;
export const DYING = 0.2;

type Settled = Star & { colony: Colony };

/**
 * Gives null, with nothing announced, when fewer than two stars are settled, no colony is
 * troubled, or no other colony is below its population cap. The record holds star ids and the
 * source's owner at this moment, so endRefugees can tell whether the home has since changed hands.
 */
export function placeRefugees(birth: EventBirth): RefugeeWave | null {
  const settled = G.galaxy.stars.filter(isSettled);
  if (settled.length < 2) return null;
  const source = mostTroubled(settled);
  if (!source) return null;
  const targets = settled
    .filter((star) => star !== source && star.colony.pop < colonyPopCap(star.colony))
    .sort((a, b) => dist(source, a) - dist(source, b))
    .slice(0, MOST_TARGETS);
  if (!targets.length) return null;
  announce(source, targets, birth.total);
  const targetIds = targets.map(({ id }) => id);
  const { x, y, id: srcId, ownerId: srcOwner } = source;
  return { kind: 'refugees', ...birth, x, y, srcId, srcOwner, targetIds };
}

/**
 * Looks the stars up again on each call, because colonies can vanish while the wave lasts. Without
 * the source no more columns leave, but the targets still get food and crowding.
 */
export function flowRefugees(wave: RefugeeWave): void {
  const targets = settledTargets(wave);
  const source = getStar(wave.srcId)?.colony;
  // The rhythm follows the party's turn, not the start of the wave: one born on turn 10 sends its
  // first column on turn 12. The last inhabitant never leaves.
  if (G.turn % COLUMN_YEARS === 0 && source && source.pop > 1) {
    source.pop--;
    trimAllocToPop(source);
    changeMorale(source, -1);
    // With no target colony left, the person still leaves the source and arrives nowhere.
    if (targets.length) {
      const { colony } = pick(targets);
      colony.pop++;
      // Guests are already part of pop; this separate count only lets endRefugees work out who
      // returns and who dies.
      colony.refugees = (colony.refugees ?? 0) + 1;
    }
  }
  for (const { colony } of targets) {
    colony.foodStock = (colony.foodStock || 0) + FOOD_AID;
    changeMorale(colony, -CROWDING);
  }
}

export function endRefugees(wave: RefugeeWave): void {
  const source = getStar(wave.srcId);
  // Nobody returns to a colony that is gone or has a new owner. The returning share then stays: of
  // 20 guests 4 die and 16 settle.
  const home = source?.colony && source.ownerId === wave.srcOwner ? source.colony : null;
  let домой = 0;
  let осели = 0;
  let погибли = 0;
  for (const { colony } of settledTargets(wave)) {
    const guests = colony.refugees ?? 0;
    if (guests <= 0) continue;
    const back = home ? Math.round(guests * RETURNING) : 0;
    const dead = Math.round(guests * DYING);
    colony.pop = Math.max(1, colony.pop - back - dead);
    trimAllocToPop(colony);
    // Cleared so that a later wave doesn't settle the same guests again.
    colony.refugees = 0;
    if (home) home.pop += back;
    домой += back;
    погибли += dead;
    осели += Math.max(0, guests - back - dead);
  }

  const places = [wave.srcId, ...wave.targetIds].map((id) => getStar(id));
  const concernsHumans = places.some((star) => star && человекНаМесте(star.ownerId));
  // Three endings: the old owner still holds the source, another owner has it, or its colony is
  // gone.
  const text = home
    ? msg('log.refugeesOver', { домой, осели, погибли })
    : msg(source?.colony ? 'log.refugeesOverTaken' : 'log.refugeesOverGone', { осели, погибли });
  addMessage(text, concernsHumans ? null : { starId: wave.srcId });
  for (const seat of людскиеМеста()) {
    const receives = wave.targetIds.some((id) => getStar(id)?.ownerId === seat);
    if (receives) вестьИгроку(seat, msg('log.refugeesSettled', { сколько: осели }), 'pop_up');
  }
}

/**
 * Accepts undefined so that it can filter the results of getStar directly.
 */
function isSettled(star: Star | undefined): star is Settled {
  return Boolean(star?.colony);
}

/**
 * Drops targets that have lost their colony since the wave began and keeps the nearest-first order
 * of the rest.
 */
function settledTargets({ targetIds }: RefugeeWave): Settled[] {
  return targetIds.map((id) => getStar(id)).filter(isSettled);
}

/** The unhappiest of the troubled colonies; a poor star makes it worse. */
function mostTroubled(settled: readonly Settled[]): Settled | null {
  // Lower is worse. Morale 50 at a poor star counts as 30 and so outranks morale 35 elsewhere; on
  // a tie the earlier star stays.
  const misery = ({ colony, resource }: Settled) => colony.morale - (resource === 'БЕДНАЯ' ? 20 : 0);
  const troubled = settled.filter(isTroubled);
  return troubled.length
    ? troubled.reduce((worst, star) => (misery(star) < misery(worst) ? star : worst))
    : null;
}

/**
 * One condition is enough. Morale 50 is trouble at a poor star but not elsewhere. The output
 * estimate comes last, so it is made only for a colony whose food stock is empty and which passed
 * the other tests.
 */
function isTroubled({ colony, resource }: Settled): boolean {
  return (
    (colony.occupied ?? 0) > 0 ||
    colony.morale < 40 ||
    colony.pop > colonyPopCap(colony) ||
    (resource === 'БЕДНАЯ' && colony.morale < 55) ||
    ((colony.foodStock || 0) <= 0 && estimateColonyOutputs(colony).foodNet < 0)
  );
}

/**
 * Needs at least one target, the nearest first, which placeRefugees ensures before the call.
 */
function announce(source: Star, targets: readonly Star[], years: number): void {
  const откуда = source.name;
  const куда = listTexts(targets.map(({ name }) => name));
  addMessage(msg('log.migration', { откуда, куда, лет: years }), { starId: source.id });
  const [nearest] = targets;
  for (const seat of людскиеМеста()) {
    // A seat gets the news if it has explored either end of the route.
    if (!source.explored[seat] && !nearest.explored[seat]) continue;
    вестьИгроку(seat, msg('log.refugees', { откуда, куда: nearest.name }), 'pop_up');
  }
}
