import type { BattleReport } from '../../rules/fleet';
import type { ScreenName } from './shell-room';

/** What the battle screen offers the other rooms. */
export interface BattleRoom {
  showBattleReport(report: BattleReport, onClose: () => void, options?: { readonly вУглу?: boolean }): void;
  showGameOverOverlay(): void;
  отчётСоСвоейСтороны(report: BattleReport): BattleReport;
  /** Ends the close look at a ship; answers whether there was one. */
  снятьФокусБоя(): boolean;
  /** A battle in the corner waits behind a page over the game; every battle ends with any other screen. */
  keepBattleOn(screen: ScreenName): void;
}

/** What the 3D view of battles offers the map. */
export interface BattleViewRoom {
  /** Draws the corner battle as the last step of the map's frame. */
  _б3КадрВУглу(): void;
}
