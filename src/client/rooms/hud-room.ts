import type { Markup } from '../../lang';
import type { DiploOffer } from '../../rules/fleet';
import type { Star } from '../../rules/state';

/** What the heads-up display and the windows over the map offer the other rooms. */
export interface HudRoom {
  cancelSendMode(): void;
  showModeBar(text: Markup): void;
  closeStarTooltip(): void;
  showStarTooltip(star: Star): void;
  refreshStarCard(): void;
  closeTopOverlay(): boolean;
  syncOverlayHistory(): void;
  releaseOverlayHistory(): void;
  flushEventToasts(): void;
  openAboutPanel(): void;
  openHelpPanel(): void;
  renderGalacticBar(): void;
  showHintNear(element: Element, text: string, key: string): void;
  showToast(text: string): void;
  showToastMulti(lines: readonly string[]): void;
  switchTab(name: string): void;
  updateTopbar(): void;
  подогретьЗначкиКораблей(): void;
  показатьВстречу(): void;
  _следующееДостижение(): void;
  применитьОбликРасы(raceId: string | null): void;
  /** What other powers offer and the player has not answered yet. */
  offersToMe(): readonly DiploOffer[];
  trophyIcon(size: number, place: number): Markup;
  собратьСнаряд(weaponKind: string, colour: string, path: number): Element;
}
