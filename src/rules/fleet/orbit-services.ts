/** What a year on orbit brings: repair at a yard, the survey of a star's depths, training at an academy. */
import { caps, countedText, msg, small } from '../../lang';
import { resourceById, SURVEY_YEARS_SHIP, starHasOre, starResource, traitById } from '../content';
import { buildingEff, tellOfCrust } from '../economy';
import { addMessage, G, вестьИгроку, человекНаМесте } from '../state';
import type { Seat, Star } from '../state/party-records';
import { датьОпыт } from './battle-damage';
import type { Ship } from './fleet-records';
import { groupShips } from './grouping';
import { colonyRepairRate, shipRepairHpPerPoint } from './repair';

const WHOLE_TOLERANCE = 0.01;
const EXP_PER_GAIN = 0.25;

/**
 * Repair yards mend the ships of their owner, the most damaged first. Those that the year has only scratched, given with
 * the hull they had left, were never out of service: their repair is no news.
 */
export function repairFleets(scratched: ReadonlyMap<Ship, number> = new Map()): void {
  const parked = parkedShips();
  for (const star of G.galaxy.stars) {
    if (!star.colony || star.ownerId === null) continue;
    let pool = colonyRepairRate(star.colony);
    if (pool <= 0) continue;
    const damaged = (parked.get(star.id) ?? [])
      .filter((ship) => ship.ownerId === star.ownerId && ship.hp < ship.maxHp)
      .sort((a, b) => a.hp / a.maxHp - b.hp / b.maxHp);
    let mended = 0;
    for (const ship of damaged) {
      if (pool <= 0) break;
      const isNews = scratched.get(ship) !== ship.hp;
      const hpPerPoint = shipRepairHpPerPoint(ship);
      const spent = Math.min(pool, (ship.maxHp - ship.hp) / hpPerPoint);
      ship.hp += spent * hpPerPoint;
      pool -= spent;
      if (ship.maxHp - ship.hp > WHOLE_TOLERANCE) continue;
      ship.hp = ship.maxHp;
      if (isNews) mended++;
    }
    if (mended) announceRepair(star, mended);
  }
}

/** Fleets of human seats that stay at a star for years find out what lies under its crust. */
export function surveyStarsByShips(): void {
  const parked = parkedShips();
  for (const star of G.galaxy.stars) {
    if (star.traitKnown) continue;
    const surveyor = parked.get(star.id)?.find((ship) => !ship.colonizer && человекНаМесте(ship.ownerId));
    star.surveyProgress = surveyor ? (star.surveyProgress ?? 0) + 1 : 0;
    if (surveyor && star.surveyProgress >= SURVEY_YEARS_SHIP) revealDepths(star, surveyor.ownerId);
  }
}

export function trainCrewsAtAcademies(): void {
  const parked = parkedShips();
  for (const star of G.galaxy.stars) {
    if (!star.colony || star.ownerId === null || !parked.has(star.id)) continue;
    const gain = buildingEff(star.colony, 'expBonus') * EXP_PER_GAIN;
    if (!gain) continue;
    датьОпыт(
      parked.get(star.id)!.filter(({ ownerId }) => ownerId === star.ownerId),
      gain,
    );
  }
}

function parkedShips(): Map<string, Ship[]> {
  return groupShips(G.ships, (ship) => (ship.travel ? null : ship.locationStarId));
}

function announceRepair(star: Star, count: number): void {
  const корабль = countedText('log.shipsBack', count);
  вестьИгроку(star.ownerId, msg('log.repaired2', { сколько: count, корабль, где: star.name }), 'ship');
}

function revealDepths(star: Star, seat: Seat): void {
  star.traitKnown = true;
  if (star.colony) star.colony.traitKnown = true;
  const trait = star.visual?.trait ? traitById(star.visual.trait) : null;
  const alsoSeen = trait?.hidden ? ` ${msg('log.alsoNoticed', { что: small(trait.name) })}` : '';
  const ore = starHasOre(star) ? resourceById(starResource(star)!) : undefined;
  const context = { pid: seat, starId: star.id };
  if (ore) {
    const line = { значок: ore.icon, где: star.name, что: small(ore.name) };
    addMessage(msg('log.survey.rich', line) + alsoSeen, context);
  } else addMessage(msg('log.surveyEmpty', { где: star.name }) + alsoSeen, context);
  tellOfCrust(seat, caps(star.name), ore);
}
