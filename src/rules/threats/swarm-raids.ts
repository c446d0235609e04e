/** Where the swarm flies and what it eats. It takes no colony and no money. */
import { msg } from '../../lang';
import { РОЙ_НА_ОДНУ_ДЕРЖАВУ } from '../content';
import { groupShips, isIdle, sendFleet } from '../fleet';
import type { Ship } from '../fleet/fleet-records';
import { addMessage, changeMorale, getStar, random, rndInt, type Star, trimAllocToPop } from '../state';
import { choosePrey, type Prey, ruinName } from './outlaws';
import { ройКорабли } from './swarm-designs';

/**
 * Chance that a raid also destroys one building.
 */
const RUIN_CHANCE = 0.6;

/** Every idle pack eats the colony it stands at, or flies at the best one in reach. */
export function ройХод(): void {
  // Ships are grouped by the star they stand at, so each group acts as one pack. A pack that stays
  // idle at an owned colony raids it again on the next call.
  const idle = ройКорабли().filter(isIdle);
  for (const [starId, pack] of groupShips(idle, (ship) => ship.locationStarId)) {
    const star = getStar(starId);
    if (!star) continue;
    if (star.colony && star.ownerId !== null) {
      ройНабег(star, pack);
      continue;
    }
    const prey = choosePrey(star, pack[0], ройКорабли(), РОЙ_НА_ОДНУ_ДЕРЖАВУ, worthToPack);
    if (prey) {
      sendFleet(
        pack.map(({ id }) => id),
        prey.star.id,
      );
    }
  }
}

/**
 * Packs of 1 or 2 ships eat one unit of population, 3 to 5 eat two, 6 or more eat three. One unit
 * is always left, so a raid never empties a colony.
 */
export function ройНабег(star: Star, raiders: readonly Ship[]): void {
  const { colony } = star;
  if (!colony) return;
  const eaten = Math.min(3, 1 + Math.floor(Math.max(1, raiders.length) / 3));
  colony.pop = Math.max(1, colony.pop - eaten);
  trimAllocToPop(colony);
  changeMorale(colony, -18);

  // The length is tested first, so a colony without buildings uses up no random number.
  const { buildings } = colony;
  const ruined =
    buildings.length && random() < RUIN_CHANCE
      ? buildings.splice(rndInt(0, buildings.length - 1), 1)[0]
      : null;
  const что = ruined === null ? null : ruinName(ruined);
  const text = что ? msg('log.riftAte', { где: star.name, что }) : msg('log.riftRaid', { где: star.name });
  addMessage(text, { pid: star.ownerId, starId: star.id });
}

/**
 * Population attracts; guards, defence and distance repel. Population 10 with 2 guards, defence
 * 100 and distance 1000 gives 25 - 8 - 8 - 8 = 1. The result can be negative.
 */
function worthToPack({ colony, guards, defence, distance }: Prey): number {
  return colony.pop * 2.5 - guards * 4 - defence * 0.08 - distance * 0.008;
}
