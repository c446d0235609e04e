/** Tells on the buttons of the game screen which keys press them. */
import { естьКлавиатура } from '../client/device';
import { byId } from '../client/page-elements';
import { t } from '../lang';
import { type KeyAction, settings } from '../rules/state';
import { имяКлавиши } from './keyboard';

/**
 * Each word is both a button's data-panel and a key action, so one value finds the button and its
 * binding.
 */
const TABS = ['map', 'colonies', 'fleet', 'yard', 'science'] as const;

export function showKeyHints(): void {
  if (!естьКлавиатура()) return;
  for (const tab of TABS) hint(document.querySelector(`#bottomnav [data-panel="${tab}"]`), tab);
  hint(byId('btn-autoplay'), 'pause', 'endTurn');
}

function hint(button: HTMLElement | null, ...actions: readonly KeyAction[]): void {
  // An action without a key shows "—". Two actions on one button give two lines, in the order
  // passed.
  const lines = actions.map((action) => `${t(`key.${action}`)}: ${имяКлавиши(settings.keys?.[action])}`);
  if (button) button.title = lines.join('\n');
}
