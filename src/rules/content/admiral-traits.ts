/** Commanders that rise from veteran crews: a name and a trait. */
import type { Admiral, AdmiralEffectKey, AdmiralTrait } from './rows';

/**
 * Twenty entries here and fourteen in ADMIRAL_LAST give at most 280 different pairs, so full names
 * can repeat in a long game.
 */
export const ADMIRAL_FIRST: readonly string[] = [
  'Корвин',
  'Дален',
  'Ирма',
  'Сорен',
  'Веста',
  'Юран',
  'Кальд',
  'Ниса',
  'Тарн',
  'Эйла',
  'Рогар',
  'Мила',
  'Заян',
  'Ольве',
  'Крид',
  'Асар',
  'Лейн',
  'Дорн',
  'Инга',
  'Хальд',
];
export const ADMIRAL_LAST: readonly string[] = [
  'Стальной',
  'Хмурый',
  'Меткий',
  'Тихий',
  'Одинокий',
  'Терпеливый',
  'Резкий',
  'Упрямый',
  'Хладнокровный',
  'Быстрый',
  'Осторожный',
  'Дерзкий',
  'Молчаливый',
  'Везучий',
];

/**
 * Effects are signed shares, so 0.15 means 15% more and the upkeep of -0.5 means half. The desc
 * text is written by hand and must be changed together with eff.
 */
export const ADMIRAL_TRAITS: readonly AdmiralTrait[] = [
  { id: 'gunner', name: 'Меткий стрелок', icon: '🎯', eff: { attack: 0.15 }, desc: '+15% к атаке корабля' },
  { id: 'shield', name: 'Живучий', icon: '🛡', eff: { hp: 0.2 }, desc: '+20% к прочности корпуса' },
  { id: 'runner', name: 'Лихач', icon: '💨', eff: { speed: 0.2 }, desc: '+20% к скорости' },
  {
    id: 'thrifty',
    name: 'Хозяйственный',
    icon: '🔧',
    eff: { upkeep: -0.5 },
    desc: 'вдвое дешевле в содержании',
  },
  {
    id: 'veteran',
    name: 'Ветеран',
    icon: '⭐',
    eff: { attack: 0.1, hp: 0.1 },
    desc: '+10% к атаке и прочности',
  },
];

/**
 * Only the trait's id is read from the admiral, so a change to a row here also reaches commanders
 * who already hold that trait.
 */
export function admiralTrait(admiral: Admiral | null | undefined): AdmiralTrait | undefined {
  return admiral ? ADMIRAL_TRAITS.find(({ id }) => id === admiral.trait) : undefined;
}

/** An effect of the ship's commander; 0 without one. */
export function admiralEff(ship: { admiral?: Admiral | null }, key: AdmiralEffectKey): number {
  // Zero covers three cases: no commander, an unknown trait id, and a trait without this key. A
  // gunner asked for hp gives 0.
  return admiralTrait(ship.admiral)?.eff[key] ?? 0;
}
