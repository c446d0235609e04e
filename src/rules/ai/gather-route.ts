/** The quickest way for one ship to a far star, in jumps over own colonies and known free stars. */

import { MAX_JUMP_TURNS_COMBAT } from '../content';
import { type Ship, дальностьПрыжка, естьТрасса } from '../fleet';
import { dist, G, playerColonies } from '../state';
import type { Player, Star } from '../state/party-records';

export interface GatherRoute {
  /** First stop after the start. */
  readonly следующий: Star;
  readonly лет: number;
}

interface Node {
  readonly star: Star;
  years: number;
  firstStop: Star | null;
  isSettled: boolean;
}

/** Routes found so far, while nothing moves. */
export type RouteMemory = Map<string, GatherRoute | null>;

/** The memory spares repeated searches within one fleet pass: all that counts of a ship is how far it jumps. */
export function ииПутьСбора(
  from: Star | null | undefined,
  to: Star | null | undefined,
  ship: Ship,
  player: Player,
  memory?: RouteMemory,
): GatherRoute | null {
  if (!from || !to) return null;
  if (from === to) return { следующий: to, лет: 0 };
  const range = дальностьПрыжка(ship, player);
  const key = `${from.id}>${to.id}@${range}`;
  const known = memory?.get(key);
  if (known !== undefined) return known;
  const route = search(from, to, range, player);
  memory?.set(key, route);
  return route;
}

function search(from: Star, to: Star, range: number, player: Player): GatherRoute | null {
  const speed = range / MAX_JUMP_TURNS_COMBAT;
  const nodes = searchStars(from, to, player).map(
    (star): Node => ({ star, years: Number.POSITIVE_INFINITY, firstStop: null, isSettled: false }),
  );
  nodes[0].years = 0;
  for (;;) {
    const node = nearestOpen(nodes);
    if (!node) return null;
    if (node.star === to) return { следующий: node.firstStop!, лет: node.years };
    node.isSettled = true;
    for (const next of nodes) {
      if (next.isSettled) continue;
      const distance = dist(node.star, next.star);
      if (distance > range && !естьТрасса(node.star.id, next.star.id)) continue;
      const years = node.years + Math.max(1, Math.ceil(distance / speed));
      if (years >= next.years) continue;
      next.years = years;
      next.firstStop = node.firstStop ?? next.star;
    }
  }
}

function nearestOpen(nodes: readonly Node[]): Node | null {
  let nearest: Node | null = null;
  for (const node of nodes) {
    if (!node.isSettled && node.years < (nearest?.years ?? Number.POSITIVE_INFINITY)) nearest = node;
  }
  return nearest;
}

function searchStars(from: Star, to: Star, player: Player): Star[] {
  const isEnd = (star: Star) => star === from || star === to;
  const colonies = playerColonies(player.id).filter((star) => !isEnd(star));
  const stopovers = G.galaxy.stars.filter(
    (star) => star.ownerId === null && !isEnd(star) && star.explored[player.id] && isBetween(star, from, to),
  );
  return [from, ...colonies, ...stopovers, to];
}

/** Inside a corridor along the straight line between the two. */
function isBetween(star: Star, from: Star, to: Star): boolean {
  const length = Math.max(1, dist(from, to));
  const [dx, dy] = [to.x - from.x, to.y - from.y];
  const along = ((star.x - from.x) * dx + (star.y - from.y) * dy) / length ** 2;
  if (along < -0.15 || along > 1.15) return false;
  return dist(star, { x: from.x + dx * along, y: from.y + dy * along }) < 0.55 * length + 60;
}
