/** How long the nearest of the player's ships would fly to a star. */
import { countedText, html, type Markup, msg, NO_MARKUP, t } from '../../lang';
import { enemyApproachMult, type Ship, yearsToReach } from '../../rules/fleet';
import { dist, getStar, playerShips, type Star, моёМесто } from '../../rules/state';

export function travelHintHtml(star: Star): Markup {
  const nearest = nearestShip(star);
  if (!nearest) return NO_MARKUP;
  const { ship, from } = nearest;
  const n = yearsToReach(ship, star);
  if (n === null) return html`<p class="st-line gold">${msg('star.outOfReach', { звезда: from.name })}</p>`;
  const flight = msg('star.flight', { звезда: from.name, n, лет: countedText('time.year', n) });
  return html`<p class="st-line blue">${flight}${enemyApproachMult(ship, star.id) < 1 && t('map.slowNote')}</p>`;
}

/** Of those parked at other stars; of equally near ones the first. */
function nearestShip(star: Star): { ship: Ship; from: Star } | null {
  let nearest = null;
  for (const ship of playerShips(моёМесто())) {
    const from = ship.travel ? undefined : getStar(ship.locationStarId);
    if (!from || from.id === star.id) continue;
    if (!nearest || dist(from, star) < dist(nearest.from, star)) nearest = { ship, from };
  }
  return nearest;
}
