/** How the sizes of a galaxy are called. The Russian texts are also the keys of their translations. */
import type { SizeKey } from '../../rules/state';

export const SIZE_LABEL: Readonly<Record<SizeKey, string>> = {
  tiny: 'КРОШЕЧНАЯ',
  small: 'МАЛАЯ',
  medium: 'СРЕДНЯЯ',
  large: 'БОЛЬШАЯ',
  huge: 'ОГРОМНАЯ',
};

export const SIZE_NOTE: Readonly<Record<SizeKey, string>> = {
  tiny: 'Всё под боком: первая встреча с соседом — почти сразу, партия короткая и злая.',
  small: 'Тесная галактика: соседи рядом, столкновения начинаются рано.',
  medium: 'Классический размер — место для роста есть, но не бесконечное.',
  large: 'Простор для расселения; партия идёт дольше, встречи позже.',
  huge: 'Огромная карта: долгая партия, много лет спокойного роста и дальние перелёты.',
};
