/** What race, doctrines and relics give a power as a whole. */
import {
  ARTEFACTS,
  type ArtefactEffectKey,
  allDoctrineOptions,
  DOCTRINE_TIERS,
  type DoctrineOption,
  type DoctrineTier,
  type EffectKey,
  raceById,
  type WeaponClass,
} from '../content';
import { colonyStar, G } from './open-party';
import type { Colony, Player } from './party-records';

export type PowerEffectKey = EffectKey | `w_${WeaponClass}`;
type RelicEffectKey = ArtefactEffectKey | 'maxMorale';

let doctrineIndex: Map<string, DoctrineOption> | null = null;

/** The innate trait of the power's race. */
export function raceEff(player: Player | null | undefined, key: PowerEffectKey): number {
  return player?.race ? (raceById(player.race).trait[key as EffectKey] ?? 0) : 0;
}

/** The race's trait and the adopted doctrines together: a race acts wherever doctrines act. */
export function doctrineEff(player: Player | null | undefined, key: PowerEffectKey): number {
  if (!player) return 0;
  let sum = raceEff(player, key);
  for (const id of player.doctrines ?? []) sum += findDoctrineOption(id)?.eff[key as EffectKey] ?? 0;
  return sum;
}

export function findDoctrineOption(id: string): DoctrineOption | undefined {
  if (!doctrineIndex) {
    doctrineIndex = new Map();
    for (const option of DOCTRINE_TIERS.flatMap(allDoctrineOptions)) {
      if (!doctrineIndex.has(option.id)) doctrineIndex.set(option.id, option);
    }
  }
  return doctrineIndex.get(id);
}

/** The first doctrine tier that waits for the power's choice. */
export function pendingDoctrineTier(player: Player): DoctrineTier | undefined {
  return DOCTRINE_TIERS.find(
    (tier) =>
      player.theoryLevel >= tier.level &&
      !allDoctrineOptions(tier).some(({ id }) => player.doctrines?.includes(id)),
  );
}

/** What the colony's own relic gives it, once its owner has claimed it. */
export function colonyRelicEff(colony: Colony, key: RelicEffectKey): number {
  const star = colonyStar(colony);
  return star?.artefactClaimedBy === colony.ownerId ? relicEffect(star.artefact, key) : 0;
}

export function hasArtefactEff(colony: Colony, key: RelicEffectKey): boolean {
  return Boolean(colonyRelicEff(colony, key));
}

/** The strongest such relic among the power's colonies; relics are not summed. */
export function артефактДержавы(player: Player | null | undefined, key: RelicEffectKey): number {
  if (!player) return 0;
  const { id } = player;
  let best = 0;
  // Few stars hold a claimed relic, and battles ask for every ship: so the claim is looked at first.
  for (const star of G.galaxy.stars) {
    if (star.artefactClaimedBy !== id || star.ownerId !== id || !star.colony) continue;
    best = Math.max(best, relicEffect(star.artefact, key));
  }
  return best;
}

function relicEffect(artefactId: number | null, key: RelicEffectKey): number {
  if (artefactId == null) return 0;
  for (const { id, eff } of ARTEFACTS) if (id === artefactId) return Number(eff[key] ?? 0);
  return 0;
}
