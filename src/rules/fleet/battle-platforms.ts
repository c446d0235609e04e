/** A colony's defence as stationary fighters of the tick battle. */

import { defencePieces } from './battle-looks';
import { batteryHp } from './battle-rounds';
import type { CombatDesign } from './boy-tikami/combat-design';
import { SpatialCombat } from './boy-tikami/spatial-combat';

/** Hit points of the tick battle for one of the game's. */
export const ТИК_ШКАЛА_ПРОЧНОСТИ = 10;
/** Weapons for a platform, the first that fits. */
const PLATFORM_WEAPONS = [4, 1, 0];
const PLATFORM = { side: 1, size: 120, plates: 2, armorId: 1, engineId: 0, stance: 'kite' } as const;

export function платформыОбороны(defence: number, firstId: number): CombatDesign[] {
  if (!(defence > 0) || !SpatialCombat) return [];
  const count = defencePieces(defence);
  const hp = Math.max(1, Math.round(batteryHp(defence) / count) * ТИК_ШКАЛА_ПРОЧНОСТИ);
  const platforms: CombatDesign[] = [];
  for (let i = 0; i < count; i++) {
    const fitted = fitPlatform(firstId + i);
    if (!fitted) break;
    platforms.push({ ...fitted, speed: 0, hp, currentHpMilli: hp * 1000 });
  }
  return platforms;
}

function fitPlatform(id: number): CombatDesign | null {
  for (const weapon of PLATFORM_WEAPONS) {
    try {
      return SpatialCombat.fit({ ...PLATFORM, id, weapon });
    } catch {
      // A weaker weapon may fit.
    }
  }
  return null;
}
