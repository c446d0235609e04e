/** In which situation a computer power stands. Most of its spending follows from it. */
import { atWar } from '../fleet';
import { dist, G, getStar, playerColonies } from '../state';
import type { Player, Star } from '../state/party-records';
import { чистыйДоходДержавы } from './income';
import { warshipsCurrent } from './strength';

const NEAR = 260;
const CAMPAIGN_WARSHIPS = 4;
const CAMPAIGN_INCOME = 12;

export interface AiSituation {
  вид: 'мир' | 'угроза' | 'оборона' | 'поход';
  /** The own star that a hostile ship is flying at, under "оборона". */
  угроза: Star | null;
  /** Hostile ships flying at own stars. */
  летит: number;
}

export function ииПоложение(player: Player): AiSituation {
  const calm = (вид: AiSituation['вид']): AiSituation => ({ вид, угроза: null, летит: 0 });
  const colonies = playerColonies(player.id);
  if (!colonies.length) return calm('мир');
  const attacked = attackedStars(player);
  if (attacked.length) return { вид: 'оборона', угроза: attacked[0], летит: attacked.length };
  if (warshipsCurrent(player) >= CAMPAIGN_WARSHIPS && чистыйДоходДержавы(player) > CAMPAIGN_INCOME) {
    return calm('поход');
  }
  return calm(hasHostileNeighbour(player, colonies) ? 'угроза' : 'мир');
}

/** Destinations of the hostile warships flying at the power's stars, one for each ship. */
function attackedStars(player: Player): Star[] {
  const targets: Star[] = [];
  for (const { travel, ownerId, colonizer } of G.ships) {
    if (!travel || colonizer || ownerId === player.id) continue;
    const target = getStar(travel.toId);
    if (target?.ownerId === player.id && atWar(player.id, ownerId)) targets.push(target);
  }
  return targets;
}

function hasHostileNeighbour(player: Player, colonies: readonly Star[]): boolean {
  return G.galaxy.stars.some(
    (star) =>
      star.ownerId !== null &&
      star.ownerId !== player.id &&
      atWar(player.id, star.ownerId) &&
      colonies.some((own) => dist(own, star) < NEAR),
  );
}
