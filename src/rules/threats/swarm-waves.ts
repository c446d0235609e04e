/** Waves of the swarm, each sized against the fleet of an ordinary power. */
import { msg } from '../../lang';
import {
  РОЙ_ВОЛНА_МАКС,
  РОЙ_ДОЛЯ_ОТ_СИЛЫ,
  РОЙ_КОРАБЛЕЙ_ПРЕДЕЛ,
  РОЙ_МЕЖДУ_ВОЛНАМИ,
  РОЙ_ОПЫТ,
} from '../content';
import { makeShip } from '../fleet';
import type { Blueprint, Ship } from '../fleet/fleet-records';
import { G, playerShips, random, type Seat } from '../state';
import { realPlayers } from './pirates';
import { tellEveryone, звёздыРазлома } from './rift';
import { завестиРой, ройКорабли, чертежиРоя } from './swarm-designs';

/**
 * A product, so 4 shots, attack 5 and 30 hp make 600. A missing or zero factor counts as 1 and
 * can't wipe out the rest.
 */
export function силаКорабля({ stats, hp }: Ship): number {
  return (stats?.shots || 1) * (stats?.attack || 1) * (stats?.hp || hp || 1);
}

export function силаДержавы(seat: Seat): number {
  return playerShips(seat).reduce((sum, ship) => sum + (ship.colonizer ? 0 : силаКорабля(ship)), 0);
}

/** The strength a wave tops the swarm up to: a little more than the median power has. */
export function цельВолны(): number {
  const strengths = realPlayers()
    .filter(({ alive }) => alive)
    .map(({ id }) => силаДержавы(id))
    .sort((a, b) => a - b);
  // With an even number of powers this takes the upper of the middle two: 10, 20, 30, 40 gives 30.
  // With no living power the target is 0 and no ship comes.
  return (strengths[Math.floor(strengths.length / 2)] ?? 0) * РОЙ_ДОЛЯ_ОТ_СИЛЫ;
}

export function ройВолна(): void {
  if (!G.разломОткрыт || G.разломЗакрыт || G.turn < (G.ройСледующаяВолна ?? 0)) return;
  const stars = звёздыРазлома();
  if (!stars.length) return;
  const swarm = завестиРой();
  const designs = чертежиРоя(swarm);
  // Set before the wave is sized, so a year in which no ship is needed still starts the full wait.
  G.ройСледующаяВолна = G.turn + РОЙ_МЕЖДУ_ВОЛНАМИ;

  const target = цельВолны();
  // Can fall to zero or below when the swarm is at its limit; the loop then doesn't run.
  const room = Math.min(РОЙ_ВОЛНА_МАКС, РОЙ_КОРАБЛЕЙ_ПРЕДЕЛ - ройКорабли().length);
  let added = 0;
  // Strength is measured anew after every ship, which works only because each is pushed to G.ships
  // at once. The last one may overshoot the target.
  while (added < room && силаДержавы(swarm.id) < target) {
    // Ships are dealt round the rift's stars in turn, beginning again at the first.
    const ship = makeShip(swarm.id, drawDesign(designs), stars[added % stars.length].id);
    ship.exp = РОЙ_ОПЫТ;
    G.ships.push(ship);
    added++;
  }
  if (added) tellEveryone(msg('log.riftWave', { сколько: added }), 'battle', { starId: stars[0].id });
}

/**
 * Three designs come up with chances of 55, 30 and 15 percent. With two, the third share falls
 * back to the first, making it 70 to 30; with one, every draw gives that one.
 */
function drawDesign([first, second = first, third = first]: readonly Blueprint[]): Blueprint {
  const luck = random();
  if (luck < 0.15) return third;
  return luck < 0.45 ? second : first;
}
