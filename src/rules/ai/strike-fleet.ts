/** Free warships: a computer power at war or under threat gets one now and then, while its fleet is small. */
import { type Blueprint, makeShip, measureBlueprint } from '../fleet';
import { G, gameYear, playerColonies, сложностьИгрока } from '../state';
import type { Difficulty, Player, Star } from '../state/party-records';
import { stagingPoint } from './attack-operation';
import { bestBlueprintFor } from './fleet-size';
import { ииПоложение } from './situation';
import { warshipsCurrent } from './strength';

export const КУЛАК_ШАГ_ЛЕТ = 3;
/** Warship count below which free ships are granted. */
export const КУЛАК_ПО_СЛОЖНОСТИ: Readonly<Record<Difficulty, number>> = { easy: 0, normal: 4, hard: 8 };

/**
 * Grants at most one ship a call, and only in the situations "поход" and "угроза". Under direct
 * attack or in peace nothing comes.
 */
export function ииКулак(player: Player | null | undefined): void {
  if (!player?.isAI) return;
  const situation = ииПоложение(player).вид;
  const colonies = playerColonies(player.id);
  if ((situation !== 'поход' && situation !== 'угроза') || !colonies.length) return;
  // The year -99 lies so far back that the first grant need not wait.
  player.кулак ??= { выдано: 0, год: -99 };
  if (gameYear(G.turn) - player.кулак.год < КУЛАК_ШАГ_ЛЕТ) return;
  const limit = КУЛАК_ПО_СЛОЖНОСТИ[сложностьИгрока(player)] ?? КУЛАК_ПО_СЛОЖНОСТИ.normal;
  // On easy the limit is 0, which any count reaches, so no ship is granted there.
  if (warshipsCurrent(player) >= limit) return;
  const design = strikeDesign(player);
  // This also stops a missing design. The year is not yet noted, so the next call may try again.
  if (!measureBlueprint(design)?.valid) return;

  // Without a plan, or when it yields no staging point, the most populous colony receives the
  // ship.
  const place = (player.aiПлан && stagingPoint(player.aiПлан, player)) ?? mostPopulous(colonies);
  const ship = makeShip(player.id, design!, place.id);
  ship.кулак = true;
  ship.paidCredits = 0;
  G.ships.push(ship);
  player.кулак.выдано++;
  player.кулак.год = gameYear(G.turn);
}

function strikeDesign(player: Player): Blueprint | undefined {
  return bestBlueprintFor(player, false) ?? player.blueprints.find(({ colonizer }) => !colonizer);
}

/**
 * On a tie the earlier colony wins. The list must not be empty, which the caller has checked.
 */
function mostPopulous(colonies: readonly Star[]): Star {
  return colonies.reduce((best, star) => (star.colony!.pop > best.colony!.pop ? star : best));
}
