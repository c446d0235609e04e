/** How long the nearest of the player's ships would fly to a star. */
import { html, type Markup, msg, NO_MARKUP, plural, t } from '../../lang';
import { MAX_JUMP_TURNS_COLONIZER, MAX_JUMP_TURNS_COMBAT } from '../../rules/content';
import { enemyApproachMult, fleetSpeedMult, естьТрасса } from '../../rules/fleet';
import { dist, getStar, humanPlayer, playerShips, type Star, моёМесто } from '../../rules/state';

export function travelHintHtml(star: Star): Markup {
  const nearest = nearestShip(star);
  if (!nearest) return NO_MARKUP;
  const { ship, from, way } = nearest;
  const speed = Math.max(1, ship.stats.speed * fleetSpeedMult(humanPlayer()));
  const range = speed * (ship.colonizer ? MAX_JUMP_TURNS_COLONIZER : MAX_JUMP_TURNS_COMBAT);
  if (way > range && !естьТрасса(from.id, star.id)) {
    return html`<p class="st-line gold">${msg('star.outOfReach', { звезда: from.name })}</p>`;
  }
  const slow = enemyApproachMult(ship, star.id);
  const n = Math.max(1, Math.ceil(way / (speed * slow)));
  const years = plural(n, t('time.year1'), t('time.year2'), t('time.year5'));
  return html`<p class="st-line blue">${msg('star.flight', { звезда: from.name, n, лет: years })}${slow < 1 && t('map.slowNote')}</p>`;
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
