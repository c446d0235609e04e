/**
 * Battles, news, first contacts and the end of a party wait in the party until the player is free. Nobody else opens
 * them. They come one at a time: the news would tell how a battle ends.
 */
import { byId } from '../../client/page-elements';
import { neighbours } from '../../client/rooms';
import { isPlayerFree } from '../../client/windows';
import { G, моёМесто } from '../../rules/state';
import { battlesToPlay, isBattleAwaited, playBattleQueue } from './battle-queue';

const LOOKS_EVERY = 100;

const IN_ORDER: readonly (() => unknown)[] = [
  playBattleQueue,
  () => isNewsDue() && neighbours.flushEventToasts?.(),
  () => isMeetingDue() && neighbours.показатьВстречу?.(),
  () => G.over && !byId('battle-screen') && neighbours.showGameOverOverlay?.(),
];

/** Whatever keeps the player busy, nobody needs to tell when it ends. */
export function watchStage(): void {
  setInterval(showWhatWaits, LOOKS_EVERY);
}

export function showWhatWaits(): void {
  if (!G || !isPlayerFree()) return;
  if (neighbours.isInParty?.()) {
    for (const show of IN_ORDER) if (isPlayerFree()) show();
  }
  const isBattleSeen = !byId('battle-screen') && !battlesToPlay().length;
  if (isPlayerFree() && isBattleSeen) neighbours._следующееДостижение?.();
}

/** No year of a party played alone passes until it has been shown. */
export function isAnythingAwaited(): boolean {
  return isBattleAwaited() || isNewsDue() || isMeetingDue();
}

function isMeetingDue(): boolean {
  return G.встречиЖдут.some(({ место, год }) => место === моёМесто() && год < G.turn);
}

/** What the player has done himself is told with the rest of its year. */
function isNewsDue(): boolean {
  return [...G.toastQueue, ...(G.forcedEvents ?? [])].some(({ год = 0 }) => год < G.turn);
}
