/** Pirates: rare bands that plunder rich, weakly held colonies and withdraw. They never take one. */
import { msg } from '../../lang';
import {
  PIRATE_COOLDOWN_MAX,
  PIRATE_COOLDOWN_MIN,
  PIRATE_MAX_FLEETS,
  PIRATE_MAX_PER_TARGET,
  PIRATE_MAX_SHIPS,
  PIRATE_SPAWN_CHANCE,
  PIRATE_START_YEAR,
  SPACE_BASE,
  stockDesignName,
  ТУМАННОСТЬ_ПИРАТЫ_ВЕС,
} from '../content';
import { blueprintStats, groupShips, isIdle, makeShip, measureBlueprint, sendFleet } from '../fleet';
import type { Blueprint, Ship } from '../fleet/fleet-records';
import {
  addMessage,
  changeMorale,
  clamp,
  dist,
  G,
  getPlayer,
  getStar,
  hullOf,
  type Player,
  pick,
  playerShips,
  random,
  rndInt,
  type Star,
  trimAllocToPop,
  вестьИгроку,
  людскиеМеста,
  человекНаМесте,
} from '../state';
import { fleetReach, jumpReach, withinReach } from './jump-reach';
import { choosePrey, headingOf, type Prey, ruinName } from './outlaws';
import { выборПоВесу, звездаВЗоне } from './zones';

/** Light, middle and flagship. */
const PIRATE_HULLS = [1, 2, 3] as const;
/** Turn at which bands have grown to their heaviest. */
const MATURE_TURN = 260;
const LAIR_REACH = 0.9;
const LEAST_WORTH = -6;

export const LOOT_SHARE = 0.25;
const BURNING_CHANCE = 0.4;

/** The powers that count: neither pirates nor the swarm. Dead ones are included. */
export function realPlayers(): Player[] {
  return G.players.filter(({ isPirate }) => !isPirate);
}

export function pirateSide(): Player | null {
  return G.players.find(({ isPirate, isSwarm }) => isPirate && !isSwarm) ?? null;
}

export function pirateShipsAlive(): Ship[] {
  const pirates = pirateSide();
  return pirates ? playerShips(pirates.id) : [];
}

export function pirateRaidSize(): number {
  return clamp(1 + Math.floor(G.turn / 60), 1, 5);
}

/** May bring a new band to an empty star near some colony. */
export function spawnPirates(): void {
  const pirates = pirateSide();
  if (!pirates || G.turn < PIRATE_START_YEAR) return;
  const alive = pirateShipsAlive();
  if (alive.length >= PIRATE_MAX_SHIPS || new Set(alive.map(headingOf)).size >= PIRATE_MAX_FLEETS) return;
  if ((G.pirateCooldownUntil ?? 0) > G.turn || random() > PIRATE_SPAWN_CHANCE) return;

  const designs = PIRATE_HULLS.map((hullId) => pirateDesign(pirates, hullId));
  const lair = chooseLair(jumpReach(blueprintStats(designs[0]).speed, pirates.id));
  if (!lair) return;
  const size = Math.min(pirateRaidSize(), PIRATE_MAX_SHIPS - alive.length);
  for (let i = 0; i < size; i++) {
    const ship = makeShip(pirates.id, drawDesign(designs), lair.id);
    ship.exp = 2 + Math.floor(G.turn / 120);
    G.ships.push(ship);
  }
  G.pirateCooldownUntil = G.turn + rndInt(PIRATE_COOLDOWN_MIN, PIRATE_COOLDOWN_MAX);
  announceBand(lair);
}

/** Every idle band looks for prey. A band is never split. */
export function pirateTurn(): void {
  const idle = pirateShipsAlive().filter(isIdle);
  for (const [starId, band] of groupShips(idle, (ship) => ship.locationStarId)) {
    const from = getStar(starId);
    const prey = from && choosePrey(from, band[0], pirateShipsAlive(), PIRATE_MAX_PER_TARGET, worthToBand);
    if (prey && prey.worth > LEAST_WORTH) {
      sendFleet(
        band.map(({ id }) => id),
        prey.star.id,
      );
    }
  }
}

/** Plunders a colony that the raiders have beaten or found open. */
export function pirateRaid(star: Star, raiders: readonly Ship[]): void {
  const { colony } = star;
  if (!colony) return;
  const context = { pid: star.ownerId, starId: star.id };
  const loot = takeLoot(getPlayer(star.ownerId));
  changeMorale(colony, -12);
  colony.pop = Math.max(1, colony.pop - 1);
  trimAllocToPop(colony);

  const burnt = random() < BURNING_CHANCE ? burnBuilding(colony.buildings) : null;
  if (burnt !== null) {
    addMessage(msg('log.pirateBurned', { где: star.name, что: ruinName(burnt) ?? '?' }), context);
  }
  const сумма = Math.round(loot);
  // The text speaks of the treasury: any other reader would take it for his own.
  addMessage(msg('log.pirateRaid', { где: star.name, сумма }), { ...context, internal: true });
  вестьИгроку(star.ownerId, msg('log.piratesLoot', { где: star.name, сколько: сумма }), 'capture_loss');
  withdraw(star, raiders);
}

/** The pirates' own design for the hull; one is made when their list has none. */
function pirateDesign(pirates: Player, hullId: number): Blueprint {
  // A newer version may have armed them with what this one lacks.
  const known = pirates.blueprints.find((design) => design.hullId === hullId && measureBlueprint(design));
  if (known) return known;
  const hull = hullOf(hullId)!;
  const design: Blueprint = {
    id: `pir${hullId}`,
    name: stockDesignName('pirate', hull),
    hullId,
    weaponId: 0,
    weaponCount: Math.max(1, Math.floor(hull.size / 110)),
    armorId: 0,
    armorCount: Math.max(1, Math.floor(hull.size / 140)),
    engineId: 0,
    engineCount: Math.max(1, Math.floor(hull.size / 200)),
    colonizer: false,
  };
  pirates.blueprints.push(design);
  return design;
}

function chooseLair(reach: number): Star | null {
  const colonies = G.galaxy.stars.filter(({ colony }) => colony);
  const lairs = G.galaxy.stars.filter(
    (star) => !star.colony && colonies.some((colony) => withinReach(star, colony, LAIR_REACH * reach)),
  );
  if (!lairs.length) return null;
  const weights = lairs.map((star) => (звездаВЗоне(star, 'nebula') ? ТУМАННОСТЬ_ПИРАТЫ_ВЕС : 1));
  return выборПоВесу(lairs, weights);
}

/** The older the party, the heavier the ships. */
function drawDesign([light, middle, flagship]: readonly Blueprint[]): Blueprint {
  const maturity = Math.min(1, G.turn / MATURE_TURN);
  const luck = random();
  if (luck < 0.06 + 0.24 * maturity) return flagship;
  return luck < 0.25 + 0.35 * maturity ? middle : light;
}

function announceBand(lair: Star): void {
  addMessage(msg('log.piratesSeen', { где: lair.name }), { starId: lair.id });
  for (const seat of людскиеМеста()) {
    if (lair.explored[seat])
      вестьИгроку(seat, msg('log.pirates', { где: lair.name }), 'battle', { sign: 'raid' });
  }
}

/** The most that one raid carries off. It grows with the years. */
export function lootLimit(): number {
  return 40 + G.turn / 4;
}

/** The richer the owner the more is lost, up to the limit. Nobody receives it. */
function takeLoot(owner: Player | null): number {
  if (!owner) return 0;
  const loot = Math.min(Math.max(0, Math.round(owner.money * LOOT_SHARE)), lootLimit());
  owner.money -= loot;
  return loot;
}

function burnBuilding(buildings: number[]): number | null {
  const places = buildings.flatMap((id, place) => (id === SPACE_BASE ? [] : [place]));
  return places.length ? buildings.splice(pick(places), 1)[0] : null;
}

/** The survivors leave for the farthest empty star in reach, or vanish when there is none. */
function withdraw(star: Star, raiders: readonly Ship[]): void {
  const alive = raiders.filter((ship) => ship.hp > 0 && G.ships.includes(ship));
  if (!alive.length) return;
  const reach = fleetReach(alive[0]);
  let refuge: Star | null = null;
  for (const other of G.galaxy.stars) {
    if (other.colony || other === star || !withinReach(star, other, reach)) continue;
    if (!refuge || dist(star, other) > dist(star, refuge)) refuge = other;
  }
  if (!refuge) {
    G.ships = G.ships.filter((ship) => !alive.includes(ship));
    return;
  }
  sendFleet(
    alive.map(({ id }) => id),
    refuge.id,
  );
  if (человекНаМесте(star.ownerId)) {
    const text = msg('log.pirateMove', { откуда: star.name, куда: refuge.name });
    addMessage(text, { pid: star.ownerId, starId: star.id });
  }
}

function worthToBand({ colony, guards, defence, distance }: Prey): number {
  return 2 * colony.pop - 6 * guards - 0.12 * defence - 0.01 * distance;
}
