/** Every third year a computer power moves a few rested warships from quiet stars to those that need them. */
import { type Ship, sendFleet, прыжокВозможен } from '../fleet';
import { G, playerColonies, shipsAt } from '../state';
import type { Player, Star } from '../state/party-records';
import { isWarship, needStrength, ииНуждаЗвезды, пометитьЗачем } from './strength';

export const ПЕРЕТОК_РАЗ_В = 3;
export const ПЕРЕТОК_ОТДЫХ = 8;
/**
 * Limit for a whole pass of one power, not for each needy star.
 */
export const ПЕРЕТОК_ЗА_РАЗ = 2;
export const ПЕРЕТОК_ПОРОГ = 12;

interface StarNeed {
  star: Star;
  need: number;
}

/**
 * The player id shifts the rhythm, so powers with neighbouring ids act in different years: power 1
 * moves on turn 5, as 5 + 1 divides by 3. Needs are measured once, before any ship leaves.
 */
export function ииПереток(player: Player): void {
  const colonies = playerColonies(player.id);
  if (colonies.length < 2 || (G.turn + player.id) % ПЕРЕТОК_РАЗ_В !== 0) return;
  const ranked = colonies
    .map((star): StarNeed => ({ star, need: ииНуждаЗвезды(star, player) }))
    .sort((a, b) => b.need - a.need);
  const needy = ranked.filter(({ need }) => need > ПЕРЕТОК_ПОРОГ);
  // Reversing the order puts the largest surplus first.
  const rears = ranked.filter(({ need }) => need <= 0).reverse();

  let moved = 0;
  for (const { star, need } of needy) {
    let remaining = need;
    for (const rear of rears) {
      if (remaining <= 0) break;
      const picked = pickShips(player, rear, star, remaining, ПЕРЕТОК_ЗА_РАЗ - moved);
      if (!picked.length) continue;
      for (const ship of picked) {
        remaining -= needStrength(ship);
        // The stamp starts the rest period: a ship moved on turn 5 is free again on turn 13.
        ship.перевезёнВ = G.turn;
      }
      moved += picked.length;
      const order = picked.map(({ id }) => id);
      пометитьЗачем(sendFleet(order, star.id), 'переток');
      if (moved >= ПЕРЕТОК_ЗА_РАЗ) return;
    }
  }
}

/** Ships the rear can spare. Its first one goes even when it is stronger than the surplus. */
function pickShips(player: Player, rear: StarNeed, to: Star, need: number, most: number): Ship[] {
  const picked: Ship[] = [];
  let strength = 0;
  for (const ship of shipsAt(rear.star.id)) {
    if (ship.ownerId !== player.id || !isWarship(ship) || !isRested(ship)) continue;
    if (!прыжокВозможен(rear.star, to, ship, player)) continue;
    const next = strength + needStrength(ship);
    // With a surplus of 20 and ships of strength 14, the first goes; a second would make 28, so
    // picking stops. The break also ends the search for a weaker ship further on.
    if (picked.length >= most || (picked.length > 0 && next > -rear.need)) break;
    picked.push(ship);
    strength = next;
    if (strength >= need) break;
  }
  return picked;
}

function isRested(ship: Ship): boolean {
  return ship.перевезёнВ === undefined || G.turn - ship.перевезёнВ >= ПЕРЕТОК_ОТДЫХ;
}
