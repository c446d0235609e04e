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

/** All platforms are armed alike; the search for the heaviest armament runs once. */
let fitted: CombatDesign | null = null;

export function платформыОбороны(defence: number, firstId: number): CombatDesign[] {
  if (!(defence > 0) || !SpatialCombat) return [];
  const count = defencePieces(defence);
  const hp = Math.max(1, Math.round(batteryHp(defence) / count) * ТИК_ШКАЛА_ПРОЧНОСТИ);
  fitted ??= fitPlatform();
  if (!fitted) return [];
  const platform = { ...fitted, speed: 0, hp, currentHpMilli: hp * 1000 };
  return Array.from({ length: count }, (_, i) => ({ ...platform, id: firstId + i }));
}

function fitPlatform(): CombatDesign | null {
  for (const weapon of PLATFORM_WEAPONS) {
    try {
      return SpatialCombat.fit({ ...PLATFORM, id: 0, weapon });
    } catch {
      // A weaker weapon may fit.
    }
  }
  return null;
}
