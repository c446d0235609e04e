/** On the full screen the player takes the camera from the director by touching the field, and gives it back by a button. */
import { isTyping } from '../../client/keys';
import { t } from '../../lang';
import type { BattleViewState } from './view-state';

const TURN_KEYS = new Set(['q', 'e', 'й', 'у']);

/** Before the battle's own handlers, so that the first touch acts on the view it takes over. */
export function wireHandover(view: BattleViewState): void {
  const { поле, life } = view;
  const options = { signal: life.signal, capture: true, passive: true };
  const button = makeButton(view);
  const take = ({ target }: Event) => {
    if (!view.вУглу && !(target as Element).closest?.('button')) takeOver(view, button);
  };
  поле.append(button);
  поле.addEventListener('pointerdown', take, options);
  поле.addEventListener('wheel', take, options);
  addEventListener(
    'keydown',
    (event) => {
      if (TURN_KEYS.has(event.key.toLowerCase()) && !isTyping(event)) take(event);
    },
    options,
  );
}

function makeButton(view: BattleViewState): HTMLButtonElement {
  const button = document.createElement('button');
  button.type = 'button';
  button.className = 'b3-rezh on';
  button.textContent = `🎥 ${t('battle.autoCam')}`;
  button.addEventListener('pointerdown', (event) => event.stopPropagation());
  button.addEventListener('click', (event) => {
    event.stopPropagation();
    if (view.реж.вкл) takeOver(view, button);
    else {
      view.реж.вкл = true;
      button.classList.add('on');
    }
  });
  return button;
}

/** The player's view goes on from where the director stands. */
function takeOver({ реж, api }: BattleViewState, button: HTMLElement): void {
  if (!реж.вкл) return;
  реж.вкл = false;
  button.classList.remove('on');
  const { x, y, зум, пси, тета } = реж;
  const { width, height } = api.fit();
  api.задатьВид({ зум, x: width / 2 - x * зум, y: height / 2 - y * зум, пси, тета });
}
