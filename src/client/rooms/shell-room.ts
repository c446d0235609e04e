import type { Markup } from '../../lang';

export type ScreenName = 'menu' | 'setup' | 'page' | 'game';
export type PageKey = 'saves' | 'help' | 'hall' | 'settings' | 'about';

/** What the roof offers the rooms below it. */
export interface ShellRoom {
  showScreen(name: ScreenName): void;
  /** `body` is written in Russian; the phrases put it into the player's language. */
  openPage(key: PageKey, body: Markup): void;
  openSettingsScreen(): void;
  /** The player is in the party, be it behind a page opened from its menu. */
  isInParty(): boolean;
  startAutoPlay(сДоли?: number): void;
  stopAutoPlay(): void;
  /** The outcome of the battle on screen can be read. */
  noteBattleSeen(): void;
  /** Shows all that new years or a new state have changed. */
  refreshAfterYear(): void;
  startWithLoading(makeGame: () => void, новаяПартия?: boolean): Promise<void>;
  /** The battle screen and the fleet view tell when they let go of a ship. */
  noteLostFocus(): void;
}
