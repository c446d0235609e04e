/** Weapons, the battle habits of the racial ones, and who may use which. */
import { tk } from '../../lang';
import type { Player } from '../state/party-records';
import type { RaceId, ShotLook, WeaponClass, WeaponHabit, WeaponType } from './rows';

/**
 * The part of a weapon row that depends on the race alone; `racial` copies it into both weapons of
 * that race.
 */
interface RacialStyle {
  readonly приём: WeaponHabit;
  readonly вид: ShotLook;
  readonly цвет: string;
}

/**
 * Must stand above `WEAPONS`, as must the prices: the table calls `racial` while the module loads,
 * and a constant declared further down could not be read yet. The helper functions may stay at the
 * end because function declarations are hoisted.
 */
const RACIAL_STYLES: Readonly<Record<RaceId, RacialStyle>> = {
  terran: { приём: 'приспособление', вид: 'adapt', цвет: '#4fd0ff' },
  krogan: { приём: 'картечь', вид: 'shard', цвет: '#ffc94d' },
  zevran: { приём: 'бронебой', вид: 'lance', цвет: '#ff5f6b' },
  sylph: { приём: 'упреждение', вид: 'wind', цвет: '#c792ff' },
  aquarid: { приём: 'споры', вид: 'spore', цвет: '#6fe08a' },
  noctis: { приём: 'осколочное', вид: 'flak', цвет: '#ff9a4d' },
  vex: { приём: 'расчёт', вид: 'calc', цвет: '#4dffb3' },
  harund: { приём: 'разъедание', вид: 'acid', цвет: '#b8e04a' },
};

/** Racial weapons cost the same for every race: by generation, which the last bit of the id tells. */
const RACIAL_PRICES = [28, 90] as const;

/**
 * Common ids match their place in the list, racial ones do not: id 100 stands at index 17. Each
 * race has an even id followed by an odd one, the weaker weapon first, and the price depends on
 * that parity.
 */
export const WEAPONS: readonly WeaponType[] = [
  // id, name, size, mass, cost, power, rate, class, theory level, former level
  common(0, 'ЛАЗЕР', 5, 5, 3, 1, 4, 'laser', 0, 0),
  common(1, 'ТЯЖЛАЗЕР', 20, 90, 18, 7, 4, 'laser', 5, 2),
  common(2, 'АТОМРАКЕТЫ', 15, 80, 8, 5, 2, 'missile', 3, 0),
  common(3, 'ИОНПУШКА', 5, 8, 5, 2, 4, 'laser', 2, 14),
  common(4, 'ТИОНПУШКА', 20, 200, 26, 15, 4, 'laser', 20, 15),
  common(5, 'ТЕРМОРАКЕТЫ', 15, 210, 24, 17, 3, 'missile', 21, 16),
  common(6, 'КВАНТПУШКА', 5, 12, 8, 4, 5, 'laser', 12, 31),
  common(7, 'ПЛАЗМА', 25, 350, 48, 38, 3, 'plasma', 36, 48),
  common(8, 'ТЯЖПЛАЗМА', 50, 500, 100, 100, 3, 'plasma', 50, 49),
  common(9, 'БЕРРАКЕТЫ', 15, 240, 38, 30, 3, 'missile', 33, 50),
  common(10, 'СМЕРТЛУЧИ', 100, 680, 140, 180, 5, 'laser', 56, 59),
  common(11, 'АРАКЕТЫ', 15, 360, 55, 50, 3, 'missile', 42, 60),
  common(12, 'ЧАСТИЦЫ', 25, 380, 64, 60, 5, 'plasma', 45, 61),
  common(13, 'РАЗРУШИТЕЛЬ', 500, 1100, 180, 1250, 6, 'plasma', 62, 62),
  common(14, 'РЕЗАК', 30, 100, 14, 6, 10, 'beam', 16, 21),
  common(15, 'ЛУЧ СМЕРТИ', 60, 250, 48, 22, 10, 'beam', 30, 44),
  common(16, 'АННИГИЛЯТОР', 140, 520, 100, 90, 10, 'beam', 49, 60),
  // id, race, name, size, mass, power, rate, class, theory level, former level
  racial(100, 'terran', 'АДАПТИВНАЯ ПУШКА', 20, 110, 15, 4, 'laser', 19, 18),
  racial(101, 'terran', 'СОПРЯЖЁННЫЙ ЗАЛП', 40, 520, 54, 4, 'laser', 44, 50),
  racial(102, 'krogan', 'РУДОБОЙ', 25, 105, 25, 3, 'missile', 20, 19),
  racial(103, 'krogan', 'ГОРНЫЙ РУДОБОЙ', 45, 380, 81, 3, 'missile', 45, 51),
  racial(104, 'zevran', 'КЛАНОВОЕ КОПЬЁ', 25, 120, 38, 2, 'plasma', 21, 20),
  racial(105, 'zevran', 'КОПЬЁ ПЕРВОЙ ЗВЕЗДЫ', 50, 550, 135, 2, 'plasma', 46, 52),
  racial(106, 'sylph', 'СЕРП ВЕТРА', 20, 100, 15, 4, 'laser', 19, 18),
  racial(107, 'sylph', 'БУРЕЛОМ', 40, 350, 54, 4, 'laser', 44, 50),
  racial(108, 'aquarid', 'СПОРОМЁТ', 20, 220, 15, 4, 'missile', 20, 19),
  racial(109, 'aquarid', 'ЦВЕТЕНИЕ БЕЗДНЫ', 40, 550, 54, 4, 'missile', 45, 51),
  racial(110, 'noctis', 'ЗАГРАДИТЕЛЬ', 20, 100, 15, 4, 'missile', 21, 20),
  racial(111, 'noctis', 'СТЕНА ОГНЯ', 45, 360, 61, 4, 'missile', 46, 52),
  racial(112, 'vex', 'РАСЧЁТНЫЙ ЛУЧ', 20, 110, 15, 4, 'laser', 22, 21),
  racial(113, 'vex', 'ТОЧНЫЙ ПРИГОВОР', 40, 380, 54, 4, 'laser', 47, 53),
  racial(114, 'harund', 'ВЗЫСКАТЕЛЬ', 20, 110, 15, 4, 'plasma', 20, 19),
  racial(115, 'harund', 'ДОЛГОВОЙ РАЗРЯД', 40, 380, 54, 4, 'plasma', 45, 51),
];

/**
 * Needed because an id is not an index. Ids must be unique: of two equal ones the map would keep
 * the later row.
 */
const weaponsById: ReadonlyMap<number, WeaponType> = new Map(WEAPONS.map((weapon) => [weapon.id, weapon]));

/**
 * By how much a habit raises a weapon's worth for automatic choosers: racial weapons do less plain damage than
 * common ones of their time.
 */
export const ВЕС_ПРИЁМА: Readonly<Record<WeaponHabit, number>> = {
  приспособление: 1.15,
  картечь: 1.18,
  бронебой: 1.22,
  упреждение: 1.12,
  споры: 1.2,
  осколочное: 1.25,
  расчёт: 1.12,
  разъедание: 1.2,
};

/**
 * Texts for the player only. The effects they describe are not computed from this table, so a
 * change of a battle rule needs a change of its wording here too.
 */
export const ОПИСАНИЕ_ПРИЁМА: Readonly<Record<WeaponHabit, string>> = {
  приспособление: 'С каждым раундом боя урон растёт: пушка подбирает ключ к чужой броне.',
  картечь: 'Заряд рассыпается тремя осколками по разным целям: гроза мелочи, но плиту не берёт.',
  бронебой: 'Считает броню вдвое тоньше: редкие тяжёлые удары проходят сквозь плиту.',
  упреждение: 'Свободный залп ДО начала боя — кто пришёл с ним, стреляет первым.',
  споры: 'Споры въедаются мимо брони и догорают следующие раунды.',
  осколочное: 'Треть урона достаётся соседней цели: строй редеет весь разом.',
  расчёт: 'Бьёт без разброса и всегда по самой побитой цели — добивает, а не калечит.',
  разъедание: 'Каждое попадание съедает броню цели до конца боя.',
};

/**
 * Asks about race alone; the theory level a weapon needs is left to the caller, as `лучшаяДеталь`
 * does with its level.
 */
export function оружиеДоступно(weaponId: number, raceId: string | null | undefined): boolean {
  const раса = findWeapon(weaponId)?.раса;
  // A row without a race is open to everybody, including a power whose race is null.
  return !раса || раса === raceId;
}

/** The weapons a power may be offered. */
export function оружиеДержавы(player: Player | null | undefined): WeaponType[] {
  // Applies the same rule straight to the rows; without a player only the common weapons remain.
  return WEAPONS.filter(({ раса }) => !раса || раса === player?.race);
}

export function приёмОружия(weaponId: number): WeaponHabit | undefined {
  return findWeapon(weaponId)?.приём;
}

export function весОружия(weapon: WeaponType | null | undefined): number {
  // A weapon without a habit, or no weapon, gives the neutral factor 1. In a stock design's choice
  // a mount of power 25 and rate 3 with the habit 'картечь' counts as 75 × 1.18 = 88.5.
  return (weapon?.приём && ВЕС_ПРИЁМА[weapon.приём]) || 1;
}

export function описаниеПриёма(weapon: WeaponType | null | undefined): string {
  // The translation key is built from the shot's look and the text from the habit. This works
  // because `RACIAL_STYLES` pairs each habit with one look of its own; two races sharing a look
  // would share a key. A common weapon has no description and gives an empty string.
  return weapon?.приём ? tk(`weap.trait.${weapon.вид}`, ОПИСАНИЕ_ПРИЁМА[weapon.приём]) : '';
}

export function weaponClassOf(weaponId: number): WeaponClass {
  // An id that is not in the table is treated as a laser, so callers always get a class.
  return findWeapon(weaponId)?.cls ?? 'laser';
}

/**
 * Gives undefined for an unknown id, and the functions above each choose their own answer to that.
 */
function findWeapon(weaponId: number): WeaponType | undefined {
  return weaponsById.get(weaponId);
}

function common(
  id: number,
  name: string,
  size: number,
  mass: number,
  cost: number,
  power: number,
  rate: number,
  cls: WeaponClass,
  treq: number,
  legacyTreq: number,
): WeaponType {
  // Race, habit, look and colour stay unset, and the missing race is what marks the weapon as
  // common.
  return { id, name, size, mass, cost, power, rate, cls, treq, legacyTreq };
}

function racial(
  id: number,
  раса: RaceId,
  name: string,
  size: number,
  mass: number,
  power: number,
  rate: number,
  cls: WeaponClass,
  treq: number,
  legacyTreq: number,
): WeaponType {
  // Id 102 is even and costs 28, id 103 is odd and costs 90. A new pair must therefore begin with
  // an even id.
  const cost = RACIAL_PRICES[id % 2];
  // The style adds habit, look and colour. It is spread last, so a field added to it under a name
  // used earlier in the row would win.
  return { id, name, size, mass, cost, power, rate, cls, treq, legacyTreq, раса, ...RACIAL_STYLES[раса] };
}
