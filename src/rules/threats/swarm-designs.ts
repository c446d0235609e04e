/** The swarm as a side, and the ships it grows after the best that living powers fly. */
import { ARMORS, ENGINES, stockDesignName, WEAPONS } from '../content';
import type { ArmorType, HullType, WeaponType } from '../content/rows';
import { blueprintStats } from '../fleet';
import type { Blueprint, Ship } from '../fleet/fleet-records';
import { makePirates } from '../party';
import { armorOf, G, getPlayer, hullOf, type Player, playerShips, weaponOf } from '../state';

const BASE_HULL = 2;
const SWARM_HULLS = [2, 3, 7] as const;
/** The swarm grows hulls up to this many times the size of the powers' largest. */
const HULL_LEAD = 2.5;
const WEAPON_SHARE = 0.5;
const ARMOR_SHARE = 0.32;
const ENGINE_SHARE = 0.12;
const MOST_EXTRA_ENGINES = 60;

export interface EpochEquipment {
  оружие: WeaponType;
  броня: ArmorType;
  корпус: number;
}

/** Null until the rift has opened for the first time. */
export function ройСторона(): Player | null {
  return G?.players.find(({ isSwarm }) => isSwarm) ?? null;
}

export function ройКорабли(): Ship[] {
  const swarm = ройСторона();
  return swarm ? playerShips(swarm.id) : [];
}

/** The swarm, which joins the players when it first comes. */
export function завестиРой(): Player {
  const known = ройСторона();
  if (known) return known;
  const swarm: Player = {
    ...makePirates(G.players.length),
    isSwarm: true,
    name: 'РОЙ',
    color: '#b45cff',
    blueprints: [],
  };
  G.players.push(swarm);
  return swarm;
}

/** The strongest weapon and armour and the largest hull among the warships of living powers. */
export function снаряжениеЭпохи(): EpochEquipment {
  const best: EpochEquipment = { оружие: WEAPONS[0], броня: ARMORS[0], корпус: BASE_HULL };
  for (const ship of G.ships) {
    const owner = getPlayer(ship.ownerId);
    const design = ship.blueprintSnapshot;
    if (!owner?.alive || owner.isPirate || !design || ship.colonizer) continue;
    const weapon = weaponOf(design.weaponId);
    const armor = armorOf(design.armorId);
    const hull = hullOf(design.hullId);
    if (weapon && weapon.power > best.оружие.power) best.оружие = weapon;
    if (armor && armor.protect > best.броня.protect) best.броня = armor;
    if (hull && hull.size > sizeOf(best.корпус)) best.корпус = hull.id;
  }
  return best;
}

/** The swarm's designs, grown anew when the powers' equipment has moved on. */
export function чертежиРоя(swarm: Player): Blueprint[] {
  const epoch = снаряжениеЭпохи();
  const label = `${epoch.оружие.id}:${epoch.броня.id}:${epoch.корпус}`;
  if (swarm.blueprints.length && swarm.__эпоха === label) return swarm.blueprints;
  swarm.__эпоха = label;
  const limit = HULL_LEAD * sizeOf(epoch.корпус);
  const fitting = SWARM_HULLS.map((id) => hullOf(id)).filter(
    (hull) => hull !== undefined && hull.size <= limit,
  );
  const hulls = fitting.length ? fitting : [hullOf(BASE_HULL)];
  swarm.blueprints = hulls.map((hull) => growDesign(hull!, epoch));
  return swarm.blueprints;
}

/** These ships are spawned, never built, so the design keeps no limit of space, weight or lift. */
function growDesign(hull: HullType, { оружие, броня }: EpochEquipment): Blueprint {
  const engine = ENGINES[0];
  const fill = (share: number, size: number) => Math.max(1, Math.floor((hull.size * share) / size));
  const design: Blueprint = {
    id: `roy${hull.id}`,
    name: stockDesignName('swarm', hull),
    hullId: hull.id,
    weaponId: оружие.id,
    weaponCount: fill(WEAPON_SHARE, оружие.size),
    armorId: броня.id,
    armorCount: fill(ARMOR_SHARE, броня.size),
    engineId: engine.id,
    engineCount: fill(ENGINE_SHARE, engine.size),
    colonizer: false,
  };
  const pace = Math.max(
    1,
    Math.round((design.engineCount * engine.power * 14) / Math.max(1, hull.size / 90)),
  );
  matchPace(design, pace);
  return design;
}

/** Adds engines until the design keeps the pace, then takes one back if that comes as close. */
function matchPace(design: Blueprint, pace: number): void {
  const speedWith = (engineCount: number) => blueprintStats({ ...design, engineCount }).speed;
  let count = design.engineCount;
  for (let added = 0; added < MOST_EXTRA_ENGINES && speedWith(count) < pace; added++) count++;
  const missBy = (engines: number) => Math.abs(speedWith(engines) - pace);
  if (count > 1 && missBy(count - 1) <= missBy(count)) count--;
  design.engineCount = count;
}

function sizeOf(hullId: number): number {
  return (hullOf(hullId) ?? hullOf(BASE_HULL))!.size;
}
