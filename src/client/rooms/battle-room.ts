import type { BattleReport } from '../../rules/fleet';

/** What the battle screen offers the other rooms. */
export interface BattleRoom {
  showBattleReport(report: BattleReport, onClose: () => void, options?: { readonly вУглу?: boolean }): void;
  showGameOverOverlay(): void;
  отчётСоСвоейСтороны(report: BattleReport): BattleReport;
  /** Lets go of the ship in focus; answers whether there was one. */
  снятьФокусБоя(): boolean;
  /** Draws the corner battle as the last step of the map's frame. */
  _б3КадрВУглу(): void;
}
