/** The home system a power starts with: its star, first colony and ships, and its race's own start. */
import {
  FOOD_STORE_FACTOR,
  PRACTICAL_POOL,
  raceById,
  researchItemKey,
  SPACE_BASE,
  type StartingSet,
} from '../content';
import { colonyGrowthThreshold } from '../economy';
import { type Blueprint, makeShip, type Ship } from '../fleet';
import { dist, makeColony, стартовоеРасселение } from '../state';
import type { Colony, Player, Star } from '../state/party-records';

/**
 * The capital's first inhabitants, before the race's own bonus is added.
 */
const CAPITAL_PEOPLE = 12;
const SCOUTS = 2;
const SCOUT_HULL = 0;
const SCOUTED_AROUND = 420;
const FIRST_STORE = 0.8;

/** Settles the power at its capital and returns its first ships. */
export function foundHome(star: Star, player: Player, stars: readonly Star[]): Ship[] {
  // Must come first: the starting set and the food store below both work on this colony.
  const colony = makeCapital(star, player);
  const { blueprints } = player;
  const scout =
    blueprints.find(({ hullId, colonizer }) => hullId === SCOUT_HULL && !colonizer) ?? blueprints[0];
  const settler = blueprints.find(({ colonizer }) => colonizer);
  // The scouts share one design object; makeShip copies it into each ship's snapshot, so refitting
  // one leaves the other alone.
  const designs: Blueprint[] = Array.from({ length: SCOUTS }, () => scout);
  if (settler) designs.push(settler);
  const start = player.race ? raceById(player.race).start : undefined;
  if (start) {
    designs.push(...startingDesigns(start, blueprints));
    giveStartingSet(start, player, star, colony, stars);
  }
  // Reckoned after the starting set, so the growth threshold is taken from the colony with its
  // bonus people and buildings.
  colony.foodStock = Math.round(colonyGrowthThreshold(colony) * FOOD_STORE_FACTOR * FIRST_STORE);
  return designs.map((design) => makeShip(player.id, design, star.id));
}

/**
 * Takes the star over and clears its artefact, anomaly and barren crust, so a capital begins
 * without them whatever the star held before.
 */
function makeCapital(star: Star, player: Player): Colony {
  star.ownerId = player.id;
  star.explored[player.id] = true;
  star.artefact = null;
  star.anomaly = null;
  star.traitKnown = true;
  star.barrenCrust = false;
  const colony = makeColony(star, player.id);
  star.colony = colony;
  colony.pop = CAPITAL_PEOPLE;
  // Keeps the limit from lying below the first inhabitants: a popMax of 9 becomes 12, while 15
  // stays 15.
  colony.popMax = Math.max(CAPITAL_PEOPLE, colony.popMax);
  colony.morale = 65;
  colony.tax = 30;
  colony.alloc = стартовоеРасселение(star, colony.pop);
  colony.buildings.push(SPACE_BASE);
  return colony;
}

/**
 * Repeats each listed design n times; an id that the power lacks falls back to its first design.
 */
function startingDesigns(start: StartingSet, blueprints: readonly Blueprint[]): Blueprint[] {
  return (start.ships ?? []).flatMap(({ bp, n }) => {
    const design = blueprints.find(({ id }) => id === bp) ?? blueprints[0];
    return Array.from({ length: n }, () => design);
  });
}

function giveStartingSet(
  start: StartingSet,
  player: Player,
  home: Star,
  colony: Colony,
  stars: readonly Star[],
): void {
  player.money += start.money ?? 0;
  if (start.pop) {
    colony.pop += start.pop;
    // The earlier allocation was made for 12 people; with a bonus of 3 it has to be made anew for
    // 15.
    colony.alloc = стартовоеРасселение(home, colony.pop);
  }
  // A building the capital already has, such as the space base, is not added twice.
  for (const id of start.buildings ?? []) if (!colony.buildings.includes(id)) colony.buildings.push(id);
  if (start.research) {
    // The pool stands in the order of theory levels and prices.
    const earliest = PRACTICAL_POOL.slice(0, start.research);
    player.sciCompleted.push(...earliest.map(({ type, id }) => researchItemKey(type, id)));
  }
  if (start.scout) {
    // The home star, at distance 0, is included; a star exactly 420 away is not.
    for (const star of stars) if (dist(star, home) < SCOUTED_AROUND) star.explored[player.id] = true;
  }
}
