/** How long the nearest of the player's ships would fly to a star. */
import { countedText, html, type Markup, msg, NO_MARKUP, t } from '../../lang';
import { enemyApproachMult, yearsToReach } from '../../rules/fleet';
import { dist, getStar, playerShips, type Star, моёМесто } from '../../rules/state';

export function travelHintHtml(star: Star): Markup {
  const nearest = nearestShip(star);
  if (!nearest) return NO_MARKUP;
  const { ship, from } = nearest;
  const n = yearsToReach(ship, star);
  if (n === null) return html`<p class="st-line gold">${msg('star.outOfReach', { звезда: from.name })}</p>`;
  const isSlowed = enemyApproachMult(ship, star.id) < 1;
  const years = countedText('time.year', n);
  return html`<p class="st-line blue">${msg('star.flight', { звезда: from.name, n, лет: years })}${isSlowed && t('map.slowNote')}</p>`;
}

function nearestShip(star: Star) {
  let nearest = null;
  for (const ship of playerShips(моёМесто())) {
    const from = ship.travel ? undefined : getStar(ship.locationStarId);
    if (!from || from.id === star.id) continue;
    const way = dist(from, star);
    if (!nearest || way < nearest.way) nearest = { ship, from, way };
  }
  return nearest;
}
