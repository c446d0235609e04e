/** How a decent player draws his ships and where he sends them. Nothing here changes the party. */
import {
  ARMORS,
  aiFleetPower,
  aiStarDefence,
  atWar,
  type Blueprint,
  type BlueprintParts,
  type BlueprintStats,
  colonyRepairRate,
  dist,
  ENGINES,
  G,
  getStar,
  HULLS,
  haveMet,
  isResearched,
  measureBlueprint,
  type Player,
  playerColonies,
  playerShips,
  realPlayers,
  type Ship,
  type Star,
  звездаВЗоне,
  оружиеДержавы,
  прыжокВозможен,
} from '../../src/rules';

export interface FleetOrder {
  readonly ships: readonly Ship[];
  readonly from: Star;
  readonly to: Star;
  /** The colony that is to be taken in the end. */
  readonly prey?: Star;
}

const SCOUT_ATTACK = 5;
const COLONISER_HULL = HULLS.find(({ colonizer }) => colonizer)!.id;
const SCOUT_HULL = 0;
const MOST_ENGINES = 8;
const PLATES = [0, 2, 4, 8];
const GUN_SHARES = [1, 0.7, 0.5];
const BETTER = 1.15;

const FIST = 2;
const SURE_TO_WIN = 1.7;
/** He grows bolder with the years. */
const LEAST_ODDS = 1.15;
const FIT_TO_FIGHT = 0.6;
/** Against the people of a world. */
const WITH_YARD = 100;
const IN_BELT = 1000;
/** In map units of way that a settler would rather fly. */
const POOR_WORLD = 150;
const UNKNOWN_DANGER = 100;

export function isFighter({ colonizer, stats }: Ship): boolean {
  return !colonizer && stats.attack > SCOUT_ATTACK;
}

/** What a design gives for its price and its yearly cost. */
export function designWorth({ attack, hp, speed, cost, upkeep }: BlueprintStats): number {
  const strength = attack ? Math.sqrt(attack * hp) : 1;
  return (strength * Math.sqrt(speed)) / (cost + 40 * upkeep);
}

/** A design of the best known parts, when it is clearly better than those at hand. */
export function betterDesign(player: Player, colonizer: boolean): BlueprintParts | null {
  const worthOf = (design: BlueprintParts) => {
    const stats = measureBlueprint(design);
    return stats?.valid ? designWorth(stats) : 0;
  };
  const best = (designs: readonly BlueprintParts[]) =>
    designs.reduce<[BlueprintParts | null, number]>(
      (top, design) => {
        const worth = worthOf(design);
        return worth > top[1] ? [design, worth] : top;
      },
      [null, 0],
    );
  const known = player.blueprints.filter(
    (design) => isOfRole(design, colonizer) && knowsParts(player, design),
  );
  const [design, worth] = best(colonizer ? colonisers(player) : warships(player));
  return worth > BETTER * best(known)[1] ? design : null;
}

/** A colony ship at a free star founds; others fly to the nearest world that nobody has or heads for. */
export function settling(player: Player): FleetOrder[] {
  const ships = playerShips(player.id).filter(({ colonizer }) => colonizer);
  const taken = new Set(ships.map(({ travel }) => travel?.toId));
  const orders: FleetOrder[] = [];
  for (const ship of ships) {
    const from = getStar(ship.locationStarId);
    if (!from) continue;
    const far = (star: Star) =>
      dist(from, star) +
      (star.resource === 'БЕДНАЯ' ? POOR_WORLD : 0) +
      (star.explored[player.id] ? 0 : UNKNOWN_DANGER);
    const [to] = G.galaxy.stars
      .filter((star) => star.ownerId === null && !taken.has(star.id))
      .filter((star) => star === from || прыжокВозможен(from, star, ship, player))
      .sort((a, b) => far(a) - far(b));
    if (!to) continue;
    taken.add(to.id);
    orders.push({ ships: [ship], from, to });
  }
  return orders;
}

/** Scouts look into every system that they can reach. */
export function scouting(player: Player): FleetOrder[] {
  const goals = new Set<Star>();
  const orders: FleetOrder[] = [];
  for (const ship of playerShips(player.id)) {
    const from = getStar(ship.locationStarId);
    if (!from || ship.colonizer || isFighter(ship)) continue;
    const ways = waysFrom(ship, from, player);
    const [goal] = [...ways]
      .filter(([star]) => !star.explored[player.id] && !goals.has(star))
      .sort(([, a], [, b]) => a.length - b.length);
    if (!goal) continue;
    goals.add(goal[0]);
    orders.push({ ships: [ship], from, to: goal[1].hop });
  }
  return orders;
}

/** Warships gather where they are mended, and from there take the nearest colony that they are sure to beat. */
export function campaigns(player: Player): FleetOrder[] {
  const fleets = new Map<string, { from: Star; ships: Ship[] }>();
  for (const ship of playerShips(player.id).filter(isFighter)) {
    const from = getStar(ship.locationStarId);
    if (!from) continue;
    // Nobody waits for the worn ones.
    const key = `${from.id} ${isFit(ship)}`;
    fleets.set(key, { from, ships: [...(fleets.get(key)?.ships ?? []), ship] });
  }
  const rally = harbour(player);
  const orders: FleetOrder[] = [];
  for (const { from, ships } of fleets.values()) {
    const slowest = ships.reduce((a, b) => (a.stats.speed <= b.stats.speed ? a : b));
    const ways = waysFrom(slowest, from, player);
    const worth = (star: Star) => (star.colony!.pop + 3) / (ways.get(star)!.length + 150);
    const [prey] = preyOf(ships, player)
      .filter((star) => ways.has(star))
      .sort((a, b) => worth(b) - worth(a));
    const to = ways.get(prey ?? rally)?.hop;
    if (to) orders.push({ ships, from, to, prey });
  }
  return orders;
}

/** Whom to ask for peace: every enemy that no fleet of ours is on its way to, and none is ready to. */
export function peaceWanted(player: Player): Player[] {
  const fighters = playerShips(player.id).filter(isFighter);
  const isAttacking = fighters.some(({ travel }) => travel) || campaigns(player).some(({ prey }) => prey);
  if (isAttacking) return [];
  return realPlayers().filter(({ id, alive }) => alive && id !== player.id && atWar(player.id, id));
}

function isFit({ hp, maxHp }: Ship): boolean {
  return hp >= FIT_TO_FIGHT * maxHp;
}

/** The greatest world with a repair yard, but none where an ion belt wears the ships down meanwhile. */
function harbour(player: Player): Star {
  const rank = (star: Star) =>
    star.colony!.pop +
    (colonyRepairRate(star.colony!) > 0 ? WITH_YARD : 0) -
    (звездаВЗоне(star, 'ionbelt') ? IN_BELT : 0);
  return playerColonies(player.id).reduce((best, star) => (rank(star) > rank(best) ? star : best));
}

function preyOf(ships: readonly Ship[], player: Player): Star[] {
  if (ships.length < FIST || !ships.every(isFit)) return [];
  const power = aiFleetPower(ships);
  const boldness = Math.max(LEAST_ODDS, SURE_TO_WIN - G.turn / 250);
  return G.galaxy.stars.filter(
    (star) =>
      star.ownerId !== null &&
      star.ownerId !== player.id &&
      haveMet(player.id, star.ownerId) &&
      power > boldness * aiStarDefence(star),
  );
}

interface Way {
  /** The first stop. */
  readonly hop: Star;
  readonly length: number;
}

/** The shortest ways to every star in reach, over stars where nobody hinders. */
function waysFrom(ship: Ship, from: Star, player: Player): Map<Star, Way> {
  const ways = new Map<Star, Way>();
  const open = new Map<Star, Way>([[from, { hop: from, length: 0 }]]);
  while (open.size) {
    const [here, way] = [...open].reduce((a, b) => (a[1].length <= b[1].length ? a : b));
    open.delete(here);
    ways.set(here, way);
    if (here !== from && here.ownerId !== null && here.ownerId !== player.id) continue;
    for (const next of G.galaxy.stars) {
      if (ways.has(next) || !прыжокВозможен(here, next, ship, player)) continue;
      const length = way.length + dist(here, next);
      if (length < (open.get(next)?.length ?? Number.POSITIVE_INFINITY)) {
        open.set(next, { hop: here === from ? next : way.hop, length });
      }
    }
  }
  ways.delete(from);
  return ways;
}

function isOfRole({ colonizer, hullId }: Blueprint, wanted: boolean): boolean {
  return Boolean(colonizer) === wanted && hullId !== SCOUT_HULL;
}

function knowsParts(player: Player, { hullId, engineId, armorId, weaponId }: BlueprintParts): boolean {
  return (
    isResearched(player, 'hull', hullId) &&
    isResearched(player, 'engine', engineId) &&
    isResearched(player, 'armor', armorId) &&
    isResearched(player, 'weapon', weaponId)
  );
}

function colonisers(player: Player): BlueprintParts[] {
  const engineId = bestEngine(player).id;
  const bare = { hullId: COLONISER_HULL, engineId, armorId: 0, armorCount: 0, weaponId: 0, weaponCount: 0 };
  return Array.from({ length: MOST_ENGINES }, (_, i) => ({ ...bare, engineCount: i + 1 }));
}

function warships(player: Player): BlueprintParts[] {
  const engine = bestEngine(player);
  const designs: BlueprintParts[] = [];
  const hulls = HULLS.filter(({ id, colonizer }) => !colonizer && id !== SCOUT_HULL);
  for (const hull of hulls.filter(({ id }) => isResearched(player, 'hull', id))) {
    for (const weapon of оружиеДержавы(player).filter(({ id }) => isResearched(player, 'weapon', id))) {
      for (const armor of ARMORS.filter(({ id }) => isResearched(player, 'armor', id))) {
        for (let engineCount = 1; engineCount <= MOST_ENGINES; engineCount++) {
          for (const armorCount of PLATES) {
            const taken = engineCount * engine.size + armorCount * armor.size;
            const most = Math.floor((hull.size * (1 + engine.простор) - taken) / weapon.size);
            const parts = { engineId: engine.id, engineCount, armorId: armor.id, armorCount };
            for (const share of GUN_SHARES) {
              const weaponCount = Math.floor(most * share);
              if (weaponCount < 1) continue;
              designs.push({ hullId: hull.id, ...parts, weaponId: weapon.id, weaponCount });
            }
          }
        }
      }
    }
  }
  return designs;
}

function bestEngine(player: Player): (typeof ENGINES)[number] {
  return ENGINES.findLast(({ id }) => isResearched(player, 'engine', id))!;
}
