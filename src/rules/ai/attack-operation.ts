/**
 * A computer power attacks an enemy colony with one wave. The plan is kept in the party by ids: a target, a staging
 * star, the ships it waits for, and the wave in flight.
 */
import { ПОЯС_ОЦЕНКА_ИИ } from '../content';
import {
  atWar,
  groupShips,
  isIdle,
  type Ship,
  type ShipId,
  sendFleet,
  дальностьПрыжка,
  провалыУМира,
  прыжокВозможен,
  срокПрибытия,
} from '../fleet';
import { dist, G, getDifficulty, getStar, playerColonies, playerShips, человекНаМесте } from '../state';
import type { Player, Star } from '../state/party-records';
import { headingOf, зонаВТочке } from '../threats';
import { ииПрогнозШтурма } from './assault-forecast';
import type { AttackPlan } from './attack-records';
import { type GatherRoute, type RouteMemory, ииПутьСбора } from './gather-route';
import { graceTurn } from './relations-review';
import { aiFleetPower, aiStarDefence, isWarship, пометитьЗачем } from './strength';

/** Share of its hit points below which a ship is left out of attacks. */
const HEALTHY = 0.45;
const TARGET_KEPT_YEARS = 80;
const MOST_WEAK_CHECKS = 30;
const WORST_LOSSES = 0.55;

/** What one fleet pass knows; ships only move at its end, so routes can be remembered. */
interface Operation {
  readonly player: Player;
  readonly colonies: readonly Star[];
  readonly ships: readonly Ship[];
  /** Whatever any ship reaches, this one reaches. */
  readonly farthestJumper: Ship;
  readonly routes: RouteMemory;
}

/** An available ship and its way to the staging star. */
interface Gathering {
  readonly ship: Ship;
  readonly route: GatherRoute;
}

export function isHealthy(ship: Ship): boolean {
  return ship.hp >= HEALTHY * ship.maxHp;
}

/** Drops a plan that has lost its sense, and ends the attack once all ships of the wave have arrived or turned away. */
export function checkAttackPlan(player: Player): void {
  const plan = player.aiПлан;
  if (!plan) return;
  if (!isPlanAlive(plan, player)) {
    player.aiПлан = null;
    return;
  }
  if (plan.phase !== 'attack') return;
  const wave = strikeWave(player);
  const isUnderway = G.ships.some(
    (ship) => wave.has(ship.id) && (ship.isYetToArrive || ship.travel?.toId === plan.targetId),
  );
  if (!isUnderway) Object.assign(plan, { phase: 'gather', turn: G.turn, shipIds: [], attackIds: [] });
}

/** The ships of a launched wave, which no other mission may touch. */
export function strikeWave(player: Player): ReadonlySet<ShipId> {
  const plan = player.aiПлан;
  return new Set(plan?.phase === 'attack' ? plan.attackIds : []);
}

/** Chooses a target and a staging star, gathers the ships there and launches them together. */
export function runAttackOperation(player: Player): void {
  const ships = playerShips(player.id).filter((ship) => isWarship(ship) && isHealthy(ship));
  const operation = ships.length ? prepare(player, ships) : null;
  const target = operation && chooseTarget(operation);
  const staging = target && chooseStaging(operation, player.aiПлан!, target);
  if (!staging) {
    player.aiПлан = null;
    return;
  }

  const plan = player.aiПлан!;
  plan.phase ??= 'gather';
  const available = availableShips(operation, staging, target);
  const isAvailable = new Set(available.map(({ ship }) => ship.id));
  plan.shipIds = (plan.shipIds ?? []).filter((id) => isAvailable.has(id));
  if (!plan.shipIds.length && plan.phase === 'gather') {
    plan.shipIds = [...isAvailable];
    plan.turn = G.turn;
  }
  gather(available, staging);

  const ready = available.map(({ ship }) => ship).filter((ship) => isParkedAt(ship, staging));
  if (!ready.length || plan.phase !== 'gather') return;
  plan.почему = reasonToWait(player, plan, available, ready, target);
  if (plan.почему === null) launch(operation, plan, ready, staging, target);
  else if ((plan.топчемся ?? 0) > MOST_WEAK_CHECKS) player.aiПлан = null;
}

/** A stop on the way may be a free star: the wave camps there until it moves on or another power takes the star. */
function isPlanAlive(plan: AttackPlan, player: Player): boolean {
  const target = getStar(plan.targetId);
  if (!target?.colony || target.ownerId === null || !atWar(player.id, target.ownerId)) return false;
  return !plan.stagingId || stagingPoint(plan, player) !== undefined;
}

/** Where the wave gathers, unless another power has taken that star since. */
export function stagingPoint({ stagingId }: AttackPlan, player: Player): Star | undefined {
  const star = getStar(stagingId);
  return star?.ownerId === player.id || star?.ownerId === null ? star : undefined;
}

function prepare(player: Player, ships: readonly Ship[]): Operation {
  const range = (ship: Ship) => дальностьПрыжка(ship, player);
  return {
    player,
    ships,
    colonies: playerColonies(player.id),
    farthestJumper: ships.reduce((best, ship) => (range(ship) > range(best) ? ship : best)),
    routes: new Map(),
  };
}

function canReach({ player, routes }: Operation, from: Star, to: Star, ship: Ship): boolean {
  return прыжокВозможен(from, to, ship, player) || ииПутьСбора(from, to, ship, player, routes) !== null;
}

function chooseTarget(operation: Operation): Star | null {
  const { player, colonies, farthestJumper } = operation;
  const targets = G.galaxy.stars.filter(
    (star) =>
      isEnemyColony(star, player) && colonies.some((own) => canReach(operation, own, star, farthestJumper)),
  );
  if (!targets.length) return null;
  const plan = player.aiПлан;
  const kept = targets.find(({ id }) => id === plan?.targetId);
  if (plan && kept && (plan.phase === 'attack' || G.turn - plan.turn < TARGET_KEPT_YEARS)) return kept;

  const scored = targets.map((star) => ({ star, score: targetScore(star, operation) }));
  const best = scored.reduce((a, b) => (b.score > a.score ? b : a)).star;
  player.aiПлан = { targetId: best.id, turn: G.turn };
  return best;
}

function isEnemyColony(star: Star, player: Player): boolean {
  if (!star.colony || star.ownerId === null || !star.explored[player.id]) return false;
  if (!atWar(player.id, star.ownerId)) return false;
  return !человекНаМесте(star.ownerId) || G.turn >= graceTurn(player);
}

function targetScore(star: Star, { player, colonies }: Operation): number {
  const value = 3 * star.colony!.pop + 4 * star.colony!.buildings.length + 20;
  const distance = Math.min(...colonies.map((own) => dist(own, star)));
  const belt = зонаВТочке(star.x, star.y, 'ionbelt') ? ПОЯС_ОЦЕНКА_ИИ : 1;
  return (
    (value / (1 + 0.35 * aiStarDefence(star))) * belt - 0.02 * distance - 45 * провалыУМира(player, star.id)
  );
}

/** The present staging star while it serves, else the nearest colony that the target can be reached from. */
function chooseStaging(operation: Operation, plan: AttackPlan, target: Star): Star | null {
  const { colonies, farthestJumper } = operation;
  const serves = (star: Star) => canReach(operation, star, target, farthestJumper);
  const present = getStar(plan.stagingId);
  if (present && (colonies.includes(present) || isCamp(operation, plan, present)) && serves(present))
    return present;
  const nearestFirst = [...colonies].sort((a, b) => dist(a, target) - dist(b, target));
  const chosen = nearestFirst.find(serves);
  if (!chosen) return null;
  plan.stagingId = chosen.id;
  plan.shipIds = [];
  return chosen;
}

function isCamp({ ships }: Operation, plan: AttackPlan, star: Star): boolean {
  if (star.ownerId !== null) return false;
  return ships.some((ship) => plan.shipIds?.includes(ship.id) && destination(ship) === star);
}

/** Where a ship is, or will be. */
function destination(ship: Ship): Star | undefined {
  return getStar(headingOf(ship));
}

function availableShips(operation: Operation, staging: Star, target: Star): Gathering[] {
  const { player, ships, routes } = operation;
  const wave = strikeWave(player);
  return ships.flatMap((ship) => {
    const from = destination(ship);
    const isLost = ship.travel && from !== staging && from?.ownerId !== player.id;
    if (wave.has(ship.id) || isLost || !canReach(operation, staging, target, ship)) return [];
    const route = ииПутьСбора(from, staging, ship, player, routes);
    return route ? [{ ship, route }] : [];
  });
}

function isParkedAt(ship: Ship, star: Star): boolean {
  return !ship.travel && ship.locationStarId === star.id;
}

function gather(available: readonly Gathering[], staging: Star): void {
  const nextStop = new Map(available.map(({ ship, route }) => [ship, route.следующий.id]));
  const away = [...nextStop.keys()].filter((ship) => isIdle(ship) && !isParkedAt(ship, staging));
  const groups = groupShips(away, (ship) => `${ship.locationStarId}>${nextStop.get(ship)}`);
  for (const group of groups.values()) {
    const order = group.map(({ id }) => id);
    пометитьЗачем(sendFleet(order, nextStop.get(group[0])!), 'сбор');
  }
}

function reasonToWait(
  player: Player,
  plan: AttackPlan,
  available: readonly Gathering[],
  ready: readonly Ship[],
  target: Star,
): Exclude<AttackPlan['почему'], undefined> {
  const cohort = available.filter(({ ship }) => plan.shipIds?.includes(ship.id));
  const strength = aiFleetPower(ready);
  if (strength < 0.75 * aiFleetPower(cohort.map(({ ship }) => ship))) return 'ещё собираются';
  const close = cohort.filter(({ ship, route }) => ship.travel && срокПрибытия(ship) + route.лет <= 9);
  const isWorthWaiting = aiFleetPower(close.map(({ ship }) => ship)) > 0.15 * strength;
  if (G.turn - plan.turn < 24 && isWorthWaiting) return 'ждут подходящих';
  if (strength < aiStarDefence(target) * margin(player, target)) {
    plan.топчемся = (plan.топчемся ?? 0) + 1;
    return 'слабее обороны цели';
  }
  plan.топчемся = 0;
  const forecast = ииПрогнозШтурма(ready, target, player);
  return forecast.победа && forecast.потери <= WORST_LOSSES ? null : 'прогноз плохой';
}

/** How much stronger than the defence the wave must be: bold powers ask for less, beaten ones for more. */
function margin(player: Player, target: Star): number {
  const { aggression } = getDifficulty(player);
  return Math.max(1.15, 1.6 - 0.3 * aggression) + 0.25 * провалыУМира(player, target.id);
}

function launch(
  { player, routes }: Operation,
  plan: AttackPlan,
  ready: readonly Ship[],
  staging: Star,
  target: Star,
): void {
  const isDirect = прыжокВозможен(staging, target, ready[0], player);
  const route = isDirect ? null : ииПутьСбора(staging, target, ready[0], player, routes);
  const step = route?.следующий ?? target;
  const order = ready.map(({ id }) => id);
  const sent = пометитьЗачем(sendFleet(order, step.id), 'поход').sent.map(({ id }) => id);
  if (!sent.length) return;
  if (step === target)
    Object.assign(plan, { phase: 'attack', attackIds: sent, shipIds: [], launchedTurn: G.turn });
  else Object.assign(plan, { stagingId: step.id, shipIds: sent });
}
