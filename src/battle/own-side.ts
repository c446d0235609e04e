/** A report as its player watches it: his own ships always stand on the left. */
import { t } from '../lang';
import type { WeaponLook } from '../rules/content';
import type { BattleReport } from '../rules/fleet';
import { моёМесто } from '../rules/state';
import type { Snapshot } from './records';
import { shotLook } from './shot-looks';

export interface OwnReport extends BattleReport {
  стороныПереставлены?: boolean;
  /** The attacker of the star won, whichever side he is shown on. */
  системаПала?: boolean;
}

/** After it the attacker's fields describe the left side, and `outcome` names the winning side of the screen. */
export function отчётСоСвоейСтороны(report: BattleReport): OwnReport {
  if (!report || !isOwnSeat(report.defenderId) || isOwnSeat(report.attackerId)) return report;
  return {
    ...report,
    стороныПереставлены: true,
    системаПала: report.outcome === 'attacker',
    attackerId: report.defenderId,
    defenderId: report.attackerId,
    attackerName: report.defenderName,
    defenderName: report.attackerName,
    attackerColor: report.defenderColor,
    defenderColor: report.attackerColor,
    attackerRace: report.defenderRace,
    defenderRace: report.attackerRace,
    attackerPirate: report.defenderPirate,
    defenderPirate: report.attackerPirate,
    attackerSwarm: report.defenderSwarm,
    defenderSwarm: report.attackerSwarm,
    attackerShips: report.defenderShips,
    defenderShips: report.attackerShips,
    attackerWeaponType: report.defenderWeaponType,
    defenderWeaponType: report.attackerWeaponType,
    destroyedAtt: report.destroyedDef,
    destroyedDef: report.destroyedAtt,
    outcome: OTHER_SIDE[report.outcome] ?? report.outcome,
  };
}

const OTHER_SIDE = { attacker: 'defender', defender: 'attacker' } as const;

/** A seat from an old save may be a text. */
export function isOwnSeat(seat: BattleReport['attackerId'] | null | undefined): boolean {
  return seat !== null && seat !== undefined && Number(seat) === моёМесто();
}

/**
 * The rules count a skirmish that both fleets have survived for the side that they call the defender; the player sees
 * that nobody has won it.
 */
export function hasWinner(report: OwnReport): boolean {
  if (report.outcome !== 'attacker' && report.outcome !== 'defender') return false;
  const isLeft = (ships: readonly Snapshot[]) => ships.some(({ destroyed }) => destroyed === false);
  return isForColony(report) || !isLeft(report.attackerShips) || !isLeft(report.defenderShips);
}

/** Elsewhere there is no system to fall or to hold. */
export function isForColony({ scene }: OwnReport): boolean {
  return !scene || (scene.hasColony && !scene.вПустоте);
}

/** Fleets that meet on the way fight for no star. */
export function systemFell(report: OwnReport): boolean {
  if (report.scene?.вПустоте) return false;
  return report.системаПала ?? report.outcome === 'attacker';
}

/** Pirates and the swarm raid a colony and never take it. */
export function colonyFell(report: OwnReport): boolean {
  const isRaid = report.стороныПереставлены ? report.defenderPirate : report.attackerPirate;
  return systemFell(report) && Boolean(report.scene?.hasColony) && !isRaid;
}

/** Whether the player won; nothing in a battle of others or without a winner. */
export function ownVictory(report: OwnReport): boolean | null {
  if (!hasWinner(report)) return null;
  if (isOwnSeat(report.attackerId)) return report.outcome === 'attacker';
  if (isOwnSeat(report.defenderId)) return report.outcome === 'defender';
  return null;
}

/**
 * A free star goes to the winner's settlers, and only he may be told to found a colony there. After a raid the colony
 * is still its owner's, and there is nothing to say.
 */
export function landingCaption(report: OwnReport): string | null {
  if (report.scene?.hasColony) return colonyFell(report) ? 'battle.colonyTaken' : null;
  return ownVictory(report) === false ? 'battle.systemLost' : 'battle.systemFree';
}

/** What a side does here and what it fights with. In the void two fleets only meet. */
export function sideLine(report: OwnReport, left: boolean): string {
  const arms = left
    ? подписьСтороны(report.attackerShips, report.attackerWeaponType)
    : подписьСтороны(report.defenderShips, report.defenderWeaponType);
  return report.scene?.вПустоте ? arms : `${рольСтороны(report, left)} · ${arms}`;
}

function рольСтороны(report: OwnReport, left: boolean): string {
  const attacked = left !== Boolean(report.стороныПереставлены);
  return t(attacked ? 'battle.assault' : 'battle.defence');
}

/** What the ships of a side fight with. */
export function подписьСтороны(ships: readonly Snapshot[] | undefined, look: WeaponLook): string {
  if (!ships?.length) return t('battle.planetDef');
  if (ships.every(({ sat }) => sat)) {
    return t(ships.every((ship) => ship.sat && ship.батарея) ? 'battle.batteryName' : 'battle.satName');
  }
  return ships.every(({ colonizer }) => colonizer) ? t('battle.unarmed') : t(shotLook(look).name);
}

/** The result line is led by an emblem, which a toast has no room for. */
export function withoutIcon(text: string): string {
  return text.replace(/^[^\p{L}\p{N}_]+/u, '');
}
