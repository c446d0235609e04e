/** Shows the battles of the year one after another. */
import { settings } from '../rules/state';

export type BattleDisplay = 'экран' | 'уголок' | 'итог';

export function видПоказаБоя(): BattleDisplay {
  return settings.боиПоказ ?? (settings.skipBattles ? 'итог' : 'уголок');
}
