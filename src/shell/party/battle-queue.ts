/** Shows the battles that wait in the party, one at a time. */

import { isOwnSeat, withoutIcon } from '../../battle/own-side';
import { hearOnceSeen } from '../../client/early-press';
import { byId } from '../../client/page-elements';
import { neighbours } from '../../client/rooms';
import { msg } from '../../lang';
import type { BattleReport } from '../../rules/fleet';
import { G, getStar, settings, моёМесто } from '../../rules/state';
import { keepParty } from './keep-party';

export type BattleDisplay = 'экран' | 'уголок' | 'итог';

const DISPLAYS: readonly string[] = ['экран', 'уголок', 'итог'] satisfies BattleDisplay[];
/** So many of the latest wait for a start at which the code that shows them arrives. */
const KEPT_FOR_NEXT_START = 5;
/** When several battles wait, one that lies farther back than this many years is no longer shown. */
export const СРОК_ПОКАЗА = 3;

export function видПоказаБоя(): BattleDisplay {
  const chosen = settings.боиПоказ;
  if (chosen && DISPLAYS.includes(chosen)) return chosen;
  return settings.skipBattles ? 'итог' : 'уголок';
}

export function playBattleQueue(): void {
  if (!neighbours.showBattleReport) {
    G.battleReports = G.battleReports.filter(isForPlayer).slice(-KEPT_FOR_NEXT_START);
  }
  if (!battlesToPlay().length || (byId('battle-screen') && !isBattleAwaited())) return;
  // One in the corner gives way to one that takes the whole screen, and begins again after it.
  if (G.battleOnScreen) G.battleReports.push(G.battleOnScreen);
  keepOwnReports();
  const display = видПоказаБоя();
  if (display === 'итог') tellLastResult(G.battleReports.splice(0));
  else if (G.battleReports.length > 1) dropStaleReports();
  if (!G.battleReports.length) return;
  const important = G.battleReports.findIndex(isImportant);
  const вУглу = display === 'уголок' && important < 0;
  const [report] = G.battleReports.splice(Math.max(0, important), 1);
  G.battleOnScreen = report;
  neighbours.showBattleReport?.(neighbours.отчётСоСвоейСтороны?.(report) ?? report, noteBattleSeen, {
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

/** Nobody waits for those that can't be shown before the next start. */
export function battlesToPlay(): readonly BattleReport[] {
  return neighbours.showBattleReport ? G.battleReports : [];
}

/** One of those that wait will take the whole screen. */
export function isBattleAwaited(): boolean {
  return battlesToPlay().some((report) => видПоказаБоя() === 'экран' || isImportant(report));
}

/** The player loses ships in it, or one of his colonies is attacked. */
function isImportant(report: BattleReport): boolean {
  const { attackerId, defenderId, destroyedAtt, destroyedDef, starId } = report;
  if (isOwnSeat(defenderId)) return destroyedDef > 0 || Boolean(getStar(starId)?.colony);
  return isOwnSeat(attackerId) && destroyedAtt > 0;
}

/** A network party also brings the battles of other players, who watch them on their own screens. */
function isForPlayer({ кому }: BattleReport): boolean {
  return !кому || кому.includes(моёМесто());
}

function keepOwnReports(): void {
  G.battleReports = G.battleReports.filter(isForPlayer);
  const more = G.battleReports.length - 1;
  if (G.сетеваяИгра && more > 0) neighbours.showToast?.(msg('net.moreBattles', { сколько: more }));
}

/** Whoever was busy for long still sees what he has lost. */
function dropStaleReports(): void {
  const isFresh = (report: BattleReport) =>
    G.turn - (report.год ?? G.turn) <= СРОК_ПОКАЗА || isImportant(report);
  tellLastResult(G.battleReports.filter((report) => !isFresh(report)));
  G.battleReports = G.battleReports.filter(isFresh);
}

function tellLastResult(reports: readonly BattleReport[]): void {
  const last = reports.at(-1);
  if (last) neighbours.showToast?.(withoutIcon(last.resultText));
}
