/*
 * Checks how a world scales the gains of a colony's specialisation and which specialisations it
 * refuses, using bare colony objects that hold only a specialisation and a star.
 */
import { describe, expect, it } from 'vitest';
import type { Colony, Star } from '../state';
import { colonySpecAvailable, colonySpecEff } from './colony-calling';

describe('a colony’s calling', () => {
  const colonyAt = (kind: string, spec: string, star: Partial<Star> = {}) =>
    ({ spec, starRef: { resource: 'СТАНД', visual: { kind }, ...star } }) as unknown as Colony;

  it('gains from its world, while its costs stay', () => {
    const farm = colonyAt('ocean', 'farm', { resource: 'БОГАТ' });
    expect(colonySpecEff(farm, 'food')).toBeCloseTo(0.5625);
    expect(colonySpecEff(farm, 'popCap')).toBe(3);
    expect(colonySpecEff(farm, 'ind')).toBe(-0.15);
    expect(colonySpecEff(colonyAt('metal', 'forge', { resource: 'БЕДНАЯ' }), 'ind')).toBeCloseTo(0.27);
  });

  it('is refused where the world forbids it', () => {
    const barren = colonyAt('rocky', 'lab', { barrenCrust: true });
    expect(colonySpecAvailable(barren, 'mine')).toBe(false);
    expect(colonySpecAvailable(barren, 'farm')).toBe(true);
    // The barren crust rule concerns mines alone, so this refusal has to come from the affinity
    // table.
    expect(colonySpecAvailable(colonyAt('gas', 'yard'), 'farm')).toBe(false);
    // An inherited object name must not pass for a specialisation.
    expect(colonySpecAvailable(barren, 'toString')).toBe(false);
  });
});
