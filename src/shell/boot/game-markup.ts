/** All markup of the client except the loading window, and the order of its code files. */
import { CODE_FILES } from '../../../build/code-files';
import { GAME_MARKUP, PAGE_MARKUP, PANEL_MARKUP } from './markup-game';
import { MENU_MARKUP, SETUP_MARKUP } from './markup-menu';
import { VIEWERS_MARKUP } from './markup-viewers';

export interface ShellMarkup {
  /** Goes into the shell root, before the loading window. */
  readonly до: string;
  /** Goes into the shell root, after the loading window. */
  readonly после: string;
  /** Goes into the page's body, after the shell root. */
  readonly тело: string;
}

export const РАЗМЕТКА_ИГРЫ: ShellMarkup = {
  до: compact(MENU_MARKUP, SETUP_MARKUP),
  после: compact(PAGE_MARKUP, GAME_MARKUP, PANEL_MARKUP),
  тело: compact(VIEWERS_MARKUP),
};

/** Paths below the game's folder, without ending. The shell file itself is not among them. */
export const СКРИПТЫ_ИГРЫ: readonly string[] = CODE_FILES.map((file) => file.name);

/** No blanks between elements: they would become pieces of text on the page. */
function compact(...parts: readonly string[]): string {
  return parts.join('').replace(/\s*\n\s*/g, '');
}
