/** What the battle screen draws for a weapon and for a colony's defence. */

import type { WeaponLook } from '../content';
import { buildingEff } from '../economy';
import { weaponOf } from '../state';
import type { Colony, Player } from '../state/party-records';
import type { DefenceLook } from './battle-records';
import { batteryHp } from './battle-rounds';
import type { Ship } from './fleet-records';

/** РАЗРУШИТЕЛЬ, the heaviest common gun. */
const ULTIMATE_WEAPON = 13;
const DEFENCE_PER_SATELLITE = 40;
const SATELLITES_LIMIT = 6;

/** The weapon that most ships of the list carry, settlers included; the smallest id among equals. */
export function dominantWeapon(ships: readonly Ship[]): number | undefined {
  const carriers = new Map<number, number>();
  for (const { blueprintSnapshot } of ships) {
    const weapon = blueprintSnapshot?.weaponId;
    if (weapon != null) carriers.set(weapon, (carriers.get(weapon) ?? 0) + 1);
  }
  let found: number | undefined;
  let most = 0;
  for (const [weapon, count] of carriers) {
    if (count > most || (count === most && weapon < found!)) {
      found = weapon;
      most = count;
    }
  }
  return found;
}

export function weaponVisualType(weaponId: number | null | undefined): WeaponLook {
  if (weaponId === ULTIMATE_WEAPON) return 'ultimate';
  const weapon = weaponId == null ? undefined : weaponOf(weaponId);
  return weapon?.вид ?? weapon?.cls ?? 'laser';
}

/** The satellites or batteries that stand for a colony's defence. */
export function спутникиОбороны(
  defence: number,
  _owner?: Player | null,
  colony?: Colony | null,
): DefenceLook[] {
  const count = defencePieces(defence);
  const look: DefenceLook = {
    hullId: 1,
    sat: true,
    батарея: !colony || buildingEff(colony, 'defBonus') === 0,
    colonizer: false,
    weaponId: null,
    armorId: null,
    weaponCount: 1,
    armorCount: 0,
    имя: null,
    maxHp: Math.round(batteryHp(defence) / count),
  };
  return Array.from({ length: count }, () => ({ ...look }));
}

/** How many pieces stand for a defence. */
export function defencePieces(defence: number): number {
  return Math.min(SATELLITES_LIMIT, Math.max(1, Math.round(defence / DEFENCE_PER_SATELLITE)));
}
