/**
 * Shows the battles that wait in the party, one at a time. The battle screen calls the queue again when it closes,
 * until none is left. Then comes the end of a party that is over.
 */

import { isOwnSeat, withoutIcon } from '../../battle/own-side';
import { hearOnceSeen } from '../../client/early-press';
import { byId } from '../../client/page-elements';
import { neighbours } from '../../client/rooms';
import { WINDOWS } from '../../client/windows';
import { msg } from '../../lang';
import type { BattleReport } from '../../rules/fleet';
import { G, getStar, settings, моёМесто } from '../../rules/state';
import { keepParty } from './keep-party';

export type BattleDisplay = 'экран' | 'уголок' | 'итог';

const DISPLAYS: readonly string[] = ['экран', 'уголок', 'итог'] satisfies BattleDisplay[];
/** When several battles wait, one that lies farther back than this many years is no longer shown. */
export const СРОК_ПОКАЗА = 3;

export function видПоказаБоя(): BattleDisplay {
  const chosen = settings.боиПоказ;
  if (chosen && DISPLAYS.includes(chosen)) return chosen;
  return settings.skipBattles ? 'итог' : 'уголок';
}

export function playBattleQueue(): void {
  // Its end calls the queue again.
  if (byId('battle-screen')) return;
  noteBattleSeen();
  keepOwnReports();
  const display = видПоказаБоя();
  if (display === 'итог') tellLastResult(G.battleReports.splice(0));
  else if (G.battleReports.length > 1) dropStaleReports();
  if (!G.battleReports.length) {
    // The news asks again once it is read.
    if (G.over && !WINDOWS.newsCard.isOpen()) neighbours.showGameOverOverlay?.();
    return;
  }
  const important = G.battleReports.findIndex(isImportant);
  const вУглу = display === 'уголок' && important < 0;
  const [report] = G.battleReports.splice(Math.max(0, important), 1);
  G.battleOnScreen = report;
  neighbours.showBattleReport?.(neighbours.отчётСоСвоейСтороны?.(report) ?? report, playBattleQueue, {
    вУглу,
  });
  const screen = byId('battle-screen');
  if (screen && !вУглу) hearOnceSeen(screen);
}

/** Until then the battle is shown again to whoever leaves the party or loses the page. */
export function noteBattleSeen(): void {
  if (!G?.battleOnScreen) return;
  G.battleOnScreen = undefined;
  keepParty();
}

/** The player loses ships in it, or one of his colonies is attacked. */
function isImportant(report: BattleReport): boolean {
  const { attackerId, defenderId, destroyedAtt, destroyedDef, starId } = report;
  if (isOwnSeat(defenderId)) return destroyedDef > 0 || Boolean(getStar(starId)?.colony);
  return isOwnSeat(attackerId) && destroyedAtt > 0;
}

/** A network party also brings the battles of other players, who watch them on their own screens. */
function keepOwnReports(): void {
  const seat = моёМесто();
  G.battleReports = G.battleReports.filter(({ кому }) => !кому || кому.includes(seat));
  const more = G.battleReports.length - 1;
  if (G.сетеваяИгра && more > 0) neighbours.showToast?.(msg('net.moreBattles', { сколько: more }));
}

function dropStaleReports(): void {
  const isFresh = ({ год }: BattleReport) => год === undefined || G.turn - год <= СРОК_ПОКАЗА;
  tellLastResult(G.battleReports.filter((report) => !isFresh(report)));
  G.battleReports = G.battleReports.filter(isFresh);
}

function tellLastResult(reports: readonly BattleReport[]): void {
  const last = reports.at(-1);
  if (last) neighbours.showToast?.(withoutIcon(last.resultText));
}
