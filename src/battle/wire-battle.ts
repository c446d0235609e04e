/** Gives the other rooms what the battle screen offers them. */
import { neighbours } from '../client/rooms';
import type { BattleRoom } from '../client/rooms/battle-room';
import { keepBattleOn, showBattleReport, снятьФокусБоя } from './battle-screen';
import { showGameOverOverlay } from './game-over';
import { отчётСоСвоейСтороны } from './own-side';

/**
 * Until this has run, `neighbours` lacks these functions, so it must come before other rooms call
 * them. `satisfies` makes the compiler check the set against BattleRoom.
 */
export function wireBattle(): void {
  Object.assign(neighbours, {
    keepBattleOn,
    showBattleReport,
    showGameOverOverlay,
    отчётСоСвоейСтороны,
    снятьФокусБоя,
  } satisfies BattleRoom);
}
