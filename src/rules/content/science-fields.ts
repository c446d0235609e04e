/** The five science fields and the ladder of theory. */
import { tk } from '../../lang';
import type { ScienceField, TheoryLevel } from './rows';

export const TECH_CATS: readonly string[] = ['ФИЗИКА', 'ХИМИЯ', 'КОМПЬЮТЕРЫ', 'БИОЛОГИЯ', 'СОЦИОЛОГИЯ'];

/** What each field gives for every level above the first, by its place in `TECH_CATS`. */
export const TECH_CAT_EFFECT: readonly ScienceField[] = [
  field('phys', 0.04, 'Скорость и дальность флота', '+{n}% к скорости и дальности кораблей'),
  field('chem', 0.025, 'Производство колоний', '+{n}% к производству'),
  field('comp', 0.025, 'Отдача учёных', '+{n}% к науке'),
  field('bio', 0.025, 'Продовольствие и рост', '+{n}% к пище'),
  field('soc', 0.02, 'Доход и настроение', '+{n}% к доходу, мораль растёт быстрее'),
];

/** Levels that each theory level asks of the five fields, from level 0 to 63. */
const FIELD_LEVELS = [
  '11111 11111 11111 11111 11111 11111 12111 21211',
  '21211 22211 11212 22211 11211 22111 21111 21111',
  '22111 13111 11113 31311 11131 11113 31131 31111',
  '11313 11113 11313 33111 31311 31311 31111 31111',
  '14111 11141 41114 11114 11144 14111 41111 11421',
  '11114 11114 11141 41111 41111 14144 11441 41111',
  '41111 41111 44111 55111 11151 11151 11511 11511',
  '51111 11511 51111 11115 55111 51111 55111 55555',
].flatMap((line) => line.split(' '));

export const TECH_LEVELS: readonly TheoryLevel[] = FIELD_LEVELS.map((levels, i) => ({
  i,
  cost: i === 0 ? 0 : Math.round(8 + 2 * i + 0.1 * i * i),
  req: [...levels].map(Number),
}));

function field(key: ScienceField['key'], per: number, label: string, pattern: string): ScienceField {
  const fmt = (bonus: number) =>
    tk(`techcat.${key}.fmt`, pattern).replace('{n}', String(Math.round(bonus * 100)));
  return { key, per, label, fmt };
}
