/**
 * The fleet pass of a computer power: settle, explore, repair, defend, close the rift, attack. Each mission takes ships
 * away from the next.
 */
import { РОЙ_ЗАКРЫТЬ_КОРАБЛЕЙ } from '../content';
import {
  atWar,
  hasRepairYard,
  isIdle,
  type Ship,
  sellShips,
  sendFleet,
  tryColonize,
  прыжокВозможен,
} from '../fleet';
import { dist, G, getStar, playerColonies, playerShips } from '../state';
import type { Player, Star, StarId } from '../state/party-records';
import { ройКорабли } from '../threats';
import { checkAttackPlan, isHealthy, runAttackOperation, strikeWave } from './attack-operation';
import { aiFleetPower, isScoutShip, type Purpose, пометитьЗачем } from './strength';

/**
 * Counts ships already flying on a scouting order; at this number explore sends no more.
 */
export const РАЗВЕДЧИКОВ_В_ПУТИ = 2;
/** Passes without a destination after which a colony ship may be sold. */
const IDLE_PASSES = 15;
/**
 * The most ships one call sends. The least is РОЙ_ЗАКРЫТЬ_КОРАБЛЕЙ, checked separately.
 */
const RIFT_SQUAD = 3;
const RIFT_MARGIN = 1.5;

export function aiConsiderFleetMoves(player: Player): void {
  const colonies = playerColonies(player.id);
  if (!colonies.length) return;
  // The plan is checked before the wave is read from it, and ships of that wave are then kept out
  // of all the missions below.
  checkAttackPlan(player);
  const wave = strikeWave(player);
  const parked = playerShips(player.id).filter(isIdle);
  const idle = parked.filter((ship) => !ship.colonizer && !wave.has(ship.id));
  const scouts = idle.filter(isScoutShip);
  const warships = idle.filter((ship) => !isScoutShip(ship));

  settleWith(
    player,
    parked.filter(({ colonizer }) => colonizer),
  );
  explore(player, scouts, warships);
  sendToRepair(player, colonies, warships);
  // Scouting and repair may have sent some of these ships off, so they are filtered once more
  // before the remaining missions share them.
  const ready = warships.filter((ship) => !ship.travel);
  // The chain stops at the first mission that sends ships. The attack gets its turn only when
  // neither defence nor the rift needed any.
  if (!ready.length || defend(player, colonies, ready) || closeRift(player, colonies, ready)) return;
  runAttackOperation(player);
}

function settleWith(player: Player, colonizers: readonly Ship[]): void {
  // Holds the destinations of colony ships of all powers, so a star that somebody is already
  // flying to isn't chosen again.
  const claimed = new Set<StarId>();
  for (const { colonizer, travel } of G.ships) if (colonizer && travel) claimed.add(travel.toId);
  const isFree = (star: Star) => star.ownerId === null && Boolean(star.explored[player.id]);
  for (const ship of colonizers) {
    const home = getStar(ship.locationStarId);
    if (!home) continue;
    const canJump = (star: Star) => прыжокВозможен(home, star, ship, player);
    // Built anew for each ship, because the ship before it may have claimed or settled a star.
    const open = G.galaxy.stars.filter((star) => isFree(star) && !claimed.has(star.id));
    const target =
      nearest(home, open.filter(canJump)) ?? stepTowards(player, home, nearest(home, open), canJump);
    if (target) {
      claimed.add(target.id);
      ship.простой = 0;
      // A ship already standing at a free star can find that very star as its target. It then
      // settles on the spot instead of flying.
      if (target !== home) send([ship], target, 'колонизация');
      else tryColonize(ship, home, player);
      continue;
    }
    // Counts passes in a row without a target; finding one resets it to 0. From the 15th on the
    // ship is sold, but only if no explored free star exists at all. One that is merely out of
    // reach or claimed keeps the ship waiting.
    ship.простой = (ship.простой ?? 0) + 1;
    if (ship.простой >= IDLE_PASSES && !G.galaxy.stars.some(isFree)) sellShips(player, [ship.id]);
  }
}

/** The own colony within reach that lies nearest to a free star out of reach. */
function stepTowards(
  player: Player,
  home: Star,
  free: Star | null,
  canJump: (star: Star) => boolean,
): Star | null {
  // Without a free star there is nothing to move closer to. The ship's present star is left out
  // below, since staying is no step.
  if (!free) return null;
  return nearest(
    free,
    playerColonies(player.id).filter((star) => star !== home && canJump(star)),
  );
}

/** Sends at most one scout; without any, the weakest warship that nobody waits for. */
function explore(player: Player, scouts: readonly Ship[], warships: readonly Ship[]): void {
  const isScouting = (ship: Ship) => ship.travel && ship.зачем === 'разведка';
  if (playerShips(player.id).filter(isScouting).length >= РАЗВЕДЧИКОВ_В_ПУТИ) return;
  // A lone warship is not given up for scouting; at least two must be idle.
  if (!scouts.length && warships.length < 2) return;
  // Ships gathered for the attack plan are spared, as sending one away would thin out the cohort.
  const cohort = player.aiПлан?.shipIds ?? [];
  const healthyScouts = scouts.filter(isHealthy);
  const candidates = healthyScouts.length
    ? healthyScouts
    : warships.filter((ship) => isHealthy(ship) && !cohort.includes(ship.id));
  const unknown = G.galaxy.stars.filter((star) => !star.explored[player.id]);
  if (!candidates.length || !unknown.length) return;

  // Weakest by attack; on a tie the earlier ship stays chosen.
  const scout = candidates.reduce((best, ship) => (ship.stats.attack < best.stats.attack ? ship : best));
  const here = getStar(scout.locationStarId);
  if (!here) return;
  const isInReach = (star: Star) => star !== here && прыжокВозможен(here, star, scout, player);
  // Used only for stepping stones: a star owned by an enemy is no place to stop over. An
  // unexplored star within reach is taken without this test.
  const isPassable = (star: Star) =>
    isInReach(star) && !(star.ownerId !== null && atWar(player.id, star.ownerId));
  // If no unexplored star can be reached, the scout goes to the reachable star closest to the
  // nearest unexplored one. The list of unexplored stars was checked above, so that inner search
  // can't come back empty.
  const target =
    nearest(here, unknown.filter(isInReach)) ??
    nearest(nearest(here, unknown)!, G.galaxy.stars.filter(isPassable));
  if (target) send([scout], target, 'разведка');
}

/** Damaged ships abroad go to the busiest yard that is not too far. */
function sendToRepair(player: Player, colonies: readonly Star[], warships: readonly Ship[]): void {
  // Damaged ships standing at a star of their own power are not moved.
  const damaged = warships.filter(
    (ship) => !ship.travel && !isHealthy(ship) && getStar(ship.locationStarId)?.ownerId !== player.id,
  );
  const yards = colonies.filter(({ colony }) => hasRepairYard(colony!));
  if (!damaged.length || !yards.length) return;
  // Distance is measured from the first damaged ship alone, yet the whole group goes to the same
  // yard.
  const from = getStar(damaged[0].locationStarId);
  // Industry 30 at distance 1000 scores 30 - 20 = 10 and loses to industry 15 at distance 100,
  // which scores 13.
  const score = (yard: Star) => (yard.colony!.lastInd ?? 0) - (from ? 0.02 * dist(yard, from) : 0);
  const best = yards.reduce((a, b) => (score(b) > score(a) ? b : a));
  send(damaged, best, 'починка');
}

/** Pulls all ready ships to the first colony that hostile ships are flying at; true when there were any to pull. */
function defend(player: Player, colonies: readonly Star[], ready: readonly Ship[]): boolean {
  const isHostile = ({ ownerId }: Ship) => ownerId !== player.id && atWar(player.id, ownerId);
  const attacked = new Set(
    G.ships.filter((ship) => ship.travel && isHostile(ship)).map((ship) => ship.travel!.toId),
  );
  // The order of the colonies decides when several are attacked; the others wait for a later pass.
  const threatened = colonies.find(({ id }) => attacked.has(id));
  const helpers = ready.filter((ship) => threatened && ship.locationStarId !== threatened.id);
  // When all ready ships already stand at the threatened colony nothing is sent, and the later
  // missions may still use them.
  if (!threatened || !helpers.length) return false;
  send(helpers, threatened, 'оборона');
  // The helpers may belong to the plan's cohort, so the plan is dropped, except in its attack
  // phase.
  if (player.aiПлан?.phase !== 'attack') player.aiПлан = null;
  return true;
}

/** Sends a squad to the nest once the swarm is gone or weak enough; true when one was sent. */
function closeRift(player: Player, colonies: readonly Star[], ready: readonly Ship[]): boolean {
  if (!G.разломОткрыт) return false;
  const swarmShips = ройКорабли();
  // A swarm of power 100 calls for at least 150. With no swarm left the comparison is skipped.
  if (swarmShips.length && aiFleetPower(ready) < RIFT_MARGIN * aiFleetPower(swarmShips)) return false;
  const nest = G.galaxy.stars.find(({ гнездо }) => гнездо) ?? G.galaxy.stars.find(({ разлом }) => разлом);
  // Enough own ships at the nest already: false lets the remaining ships go on to the attack.
  if (!nest || ready.filter((ship) => ship.locationStarId === nest.id).length >= РОЙ_ЗАКРЫТЬ_КОРАБЛЕЙ)
    return false;

  // Reach is tested with the first ready ship standing for all of them, and only own colonies
  // serve as starting points.
  const sources = new Set(
    colonies.filter((star) => прыжокВозможен(star, nest, ready[0], player)).map(({ id }) => id),
  );
  const squad = ready.filter((ship) => sources.has(ship.locationStarId!)).slice(0, RIFT_SQUAD);
  // A squad too small to close the rift stays at home rather than leaving in part.
  if (squad.length < РОЙ_ЗАКРЫТЬ_КОРАБЛЕЙ) return false;
  send(squad, nest, 'логово');
  return true;
}

/**
 * The purpose is attached to what sendFleet returns, not to the ships asked for. explore later
 * reads it to count the scouts under way.
 */
function send(ships: readonly Ship[], target: Star, purpose: Purpose): void {
  const order = ships.map(({ id }) => id);
  пометитьЗачем(sendFleet(order, target.id), purpose);
}

/** The first of the nearest stars of the list. */
function nearest(from: Star, stars: readonly Star[]): Star | null {
  // An empty list gives null. At equal distance the earlier star is kept, which makes the choice
  // repeatable.
  let best: Star | null = null;
  for (const star of stars) if (!best || dist(from, star) < dist(from, best)) best = star;
  return best;
}
