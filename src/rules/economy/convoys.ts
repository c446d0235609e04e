/** Transports on their way between stars: relief food, construction supply and bought goods. */
import { msg, small } from '../../lang';
import { ENGINES, type ResourceId, resourceById } from '../content';
import type { Colony, Player, Star } from '../state';
import { addMessage, G, getStar, человекНаМесте } from '../state';
import type { Convoy } from './colony-records';
import { colonyResCap } from './shown-figures';

const SPEED_PER_ENGINE_POWER = 12;
const SLOWEST = 60;

/** Every power's transports fly at the pace of a middling engine. */
export function convoySpeedFor(_player?: Player | null): number {
  const powers = ENGINES.map(({ power }) => power).sort((a, b) => a - b);
  return Math.max(SLOWEST, Math.round(powers[Math.floor(powers.length / 2)] * SPEED_PER_ENGINE_POWER));
}

/** The year of every transport. */
export function moveConvoys(): void {
  G.convoyShips = (G.convoyShips ?? []).filter(moveConvoy);
}

/** What the power's last food relief cost. */
export function ценаСнабжения(player: Player): number {
  if (!G) return 0;
  return G.convoyCostПоМестам?.[player.id] ?? (человекНаМесте(player.id) ? (G.convoyCost ?? 0) : 0);
}

/** Adds raw material to a colony's store; what is over its capacity goes at its next year. */
export function addToStore(colony: Colony, resId: ResourceId, amount: number): void {
  colony.res ??= { metal: 0, crystal: 0, gas: 0 };
  colony.res[resId] = (colony.res[resId] || 0) + amount;
}

/** False once the transport is gone. */
function moveConvoy(convoy: Convoy): boolean {
  const target = getStar(convoy.toId);
  const start = convoy.fromId == null ? undefined : getStar(convoy.fromId);
  if (!target || !(start || convoy.fromPoint)) return false;
  convoy.progress += convoy.speed;
  if (convoy.progress < convoy.dist) return true;
  if (convoy.phase === 'back') return false;
  unload(convoy, target);
  if (!start) return false;
  convoy.phase = 'back';
  convoy.progress = 0;
  convoy.cargo = 0;
  return true;
}

/**
 * Whoever owns the colony by now gets the cargo, and only the buyer is told of it. Construction supply was in its
 * store before it left.
 */
function unload(convoy: Convoy, target: Star): void {
  const { colony } = target;
  const context = { pid: convoy.ownerId, starId: target.id };
  const isHuman = человекНаМесте(convoy.ownerId);
  if (!convoy.resId) {
    if (colony) colony.foodStock = (colony.foodStock || 0) + convoy.cargo;
    else if (isHuman) addMessage(msg('log.convoy.lost', { где: target.name }), context);
    return;
  }
  if (!convoy.trade || !colony) return;
  const amount = convoy.resAmount ?? 0;
  // Its mines may have filled the store meanwhile.
  const room = Math.max(0, Math.floor(colonyResCap(colony) - (colony.res?.[convoy.resId] ?? 0)));
  addToStore(colony, convoy.resId, amount);
  const resource = resourceById(convoy.resId);
  if (!isHuman || !resource || colony.ownerId !== convoy.ownerId) return;
  const сколько = room < amount ? `${room}/${amount}` : amount;
  const slots = { знак: resource.icon, где: target.name, сколько, что: small(resource.name) };
  addMessage(msg('log.cargoDelivered', slots), context);
}
