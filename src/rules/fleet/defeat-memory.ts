/** What a power remembers of its failed attacks, by world. Computer players choose targets and size fleets by it. */
import { ЗАБЫВАЮТ_ПОРАЖЕНИЕ_ЗА } from '../content';
import { G } from '../state';
import type { Player, Star, StarId } from '../state/party-records';

/** Failed attacks at a star that the power still remembers: one fades with every `ЗАБЫВАЮТ_ПОРАЖЕНИЕ_ЗА` years. */
export function провалыУМира(player: Player | null | undefined, starId: StarId): number {
  const count = player?.failedAttacks?.[starId] ?? 0;
  if (count <= 0) return 0;
  const years = Math.max(0, G.turn - (player?.failedAtYear?.[starId] ?? 0));
  return Math.max(0, count - Math.floor(years / ЗАБЫВАЮТ_ПОРАЖЕНИЕ_ЗА));
}

export function rememberDefeat(player: Player | null | undefined, star: Star): void {
  if (!player || player.isPirate) return;
  const remembered = провалыУМира(player, star.id);
  player.failedAttacks ??= {};
  player.failedAttacks[star.id] = remembered + 1;
  player.failedAtYear ??= {};
  player.failedAtYear[star.id] = G.turn;
  player.defeats = (player.defeats ?? 0) + 1;
  player.lastDefeatTurn = G.turn;
}

export function forgetDefeat(player: Player | null | undefined, star: Star): void {
  delete player?.failedAttacks?.[star.id];
  delete player?.failedAtYear?.[star.id];
}
