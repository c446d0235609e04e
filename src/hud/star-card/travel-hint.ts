/** How long the nearest of the player's ships would fly to a star. */
import { countedText, html, type Markup, msg, NO_MARKUP, t, tИмя } from '../../lang';
import { enemyApproachMult, type Ship, yearsToReach } from '../../rules/fleet';
import { dist, getStar, playerShips, type Star, моёМесто } from '../../rules/state';

export function travelHintHtml(star: Star): Markup {
  const ships = nearestShips(star);
  const from = getStar(ships[0]?.locationStarId);
  if (!from) return NO_MARKUP;
  const flights = ships.flatMap((ship) => {
    const n = yearsToReach(ship, star);
    return n === null ? [] : { ship, n };
  });
  // Whoever has a ship here needs no way to this star.
  const isHere = playerShips(моёМесто()).some(
    ({ travel, locationStarId }) => !travel && locationStarId === star.id,
  );
  if (!flights.length && isHere) return NO_MARKUP;
  if (!flights.length)
    return html`<p class="st-line gold">${msg('star.outOfReach', { звезда: from.name })}</p>`;
  const { ship, n } = flights.reduce((best, each) => (each.n < best.n ? each : best));
  const isSlowed = enemyApproachMult(ship, star.id) < 1;
  const years = countedText('time.year', n);
  const flight = { звезда: from.name, n, лет: years, корабль: tИмя(ship.name) };
  return html`<p class="st-line blue">${msg('star.flight', flight)}${isSlowed && t('map.slowNote')}</p>`;
}

/** All that stand at the star nearest to this one, for only some of them may fly so far. */
function nearestShips(star: Star): Ship[] {
  const parked = playerShips(моёМесто()).filter(
    ({ travel, locationStarId }) => !travel && getStar(locationStarId) && locationStarId !== star.id,
  );
  const way = ({ locationStarId }: Ship) => dist(getStar(locationStarId)!, star);
  const shortest = Math.min(...parked.map(way));
  return parked.filter((ship) => way(ship) === shortest);
}
