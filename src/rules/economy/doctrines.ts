/** Doctrines: permanent choices of a power, one in each tier that its theory has opened. */
import { doctrineOptionsFor } from '../content';
import type { Player } from '../state';
import { pendingDoctrineTier, pick } from '../state';

/** Adopts an option of the tier that waits for a choice. */
export function chooseDoctrine(player: Player, id: string): boolean {
  const tier = pendingDoctrineTier(player);
  if (!tier || !doctrineOptionsFor(tier, player.spec).some((option) => option.id === id)) return false;
  player.doctrines ??= [];
  player.doctrines.push(id);
  return true;
}

/** Computer powers prefer what only their own direction offers. Each round settles one tier, the lowest first. */
export function adoptDoctrinesByComputer(player: Player): void {
  for (let tier = pendingDoctrineTier(player); tier; tier = pendingDoctrineTier(player)) {
    const own = tier.spec[player.spec as keyof typeof tier.spec] ?? [];
    const option = own.length ? pick(own) : tier.common[0];
    if (!chooseDoctrine(player, option.id)) return;
  }
}
