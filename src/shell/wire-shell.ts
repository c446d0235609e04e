/** Gives the rooms below the roof what they ask of it. */
import { neighbours } from '../client/rooms';
import type { ShellRoom } from '../client/rooms/shell-room';
import { noteLostFocus } from './keyboard';
import { noteBattleSeen } from './party/battle-queue';
import { startWithLoading } from './party/party-loading';
import { startAutoPlay, stopAutoPlay } from './party/year-clock';
import { refreshAfterYear } from './party/year-tail';
import { isInParty, openPage, showScreen } from './screens/screens';
import { openSettingsScreen } from './settings/settings-page';

export function wireShell(): void {
  Object.assign(neighbours, {
    isInParty,
    noteBattleSeen,
    openPage,
    openSettingsScreen,
    refreshAfterYear,
    showScreen,
    startAutoPlay,
    startWithLoading,
    stopAutoPlay,
    noteLostFocus,
  } satisfies ShellRoom);
}
