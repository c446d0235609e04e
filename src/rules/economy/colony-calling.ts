/** What a colony is made for: the specialisation its world favours or forbids, and what the chosen one gives. */
import {
  COLONY_SPECS,
  type ColonySpecialisation,
  type EffectKey,
  PLANET_SPEC_AFFINITY,
  type PlanetAffinity,
  type PlanetKind,
} from '../content';
import type { Colony } from '../state';
import { colonyStar } from '../state';

const NATIVE_FACTOR = 1.5;
const RICHNESS_FACTOR = { БОГАТ: 1.25, СТАНД: 1, БЕДНАЯ: 0.6 } as const;
const NO_AFFINITY: PlanetAffinity = { native: null, banned: null };

/**
 * Falls back to no affinity when the star or its kind is missing or not in the table. A barren
 * crust removes mining as the native calling, through a copy so that the shared table stays
 * unchanged.
 */
export function planetAffinity(colony: Colony): PlanetAffinity {
  const star = colonyStar(colony);
  const kind = star?.visual?.kind;
  // Own keys only, so a kind such as 'toString' finds no inherited member.
  if (!star || !kind || !Object.hasOwn(PLANET_SPEC_AFFINITY, kind)) return NO_AFFINITY;
  const affinity = PLANET_SPEC_AFFINITY[kind as PlanetKind];
  return star.barrenCrust && affinity.native === 'mine' ? { ...affinity, native: null } : affinity;
}

export function specBannedOn(colony: Colony, specId: string): boolean {
  return specId === 'mine' && Boolean(colonyStar(colony)?.barrenCrust);
}

/**
 * Requires a known specialisation that neither the affinity table nor a barren crust forbids.
 */
export function colonySpecAvailable(colony: Colony | null | undefined, specId: string): boolean {
  if (!colony || !specById(specId)) return false;
  return planetAffinity(colony).banned !== specId && !specBannedOn(colony, specId);
}

export function colonySpecOf(colony: Colony): ColonySpecialisation | undefined {
  return colony.spec ? specById(colony.spec) : undefined;
}

/** An effect of the colony's specialisation. The world helps its gains; its costs are the same everywhere. */
export function colonySpecEff(colony: Colony, key: EffectKey): number {
  const spec = colonySpecOf(colony);
  const value = spec?.eff[key] || 0;
  // Costs and zeros leave here unscaled: -0.15 stays -0.15 even on a rich native world.
  if (!spec || value <= 0) return value;
  const growsWithRichness = key === 'food' || key === 'ind';
  const richness = growsWithRichness ? (RICHNESS_FACTOR[colonyStar(colony)?.resource ?? 'СТАНД'] ?? 1) : 1;
  // A food gain of 0.3 on a rich native world gives 0.3 × 1.25 × 1.5 = 0.5625; a popCap gain skips
  // the 1.25.
  return value * richness * (planetAffinity(colony).native === spec.id ? NATIVE_FACTOR : 1);
}

function specById(id: string): ColonySpecialisation | undefined {
  return COLONY_SPECS.find((spec) => spec.id === id);
}
