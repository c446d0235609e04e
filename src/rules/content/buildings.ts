/** What colonies build. */
import { plural, wordedText } from '../../lang';
import { ECONOMY_V2 } from './balance';
import type { BuildingCategory, BuildingEffectKey, BuildingType } from './rows';

/** In the order in which screens group a colony's buildings. */
export const BCAT: Readonly<Record<BuildingCategory, { readonly label: string; readonly color: string }>> = {
  FARM: { label: 'ФЕРМЫ', color: '#6fe08a' },
  IND: { label: 'ПРОИЗВОДСТВО', color: '#e8a24d' },
  SCI: { label: 'НАУКА', color: '#4fd0ff' },
  MORALE: { label: 'МОРАЛЬ', color: '#c792ff' },
  ECON: { label: 'ЭКОНОМИКА', color: '#ffc94d' },
  DEF: { label: 'ОБОРОНА', color: '#ff5f6b' },
};

/**
 * The Record type demands a label for every effect key, so a new key does not compile until it is
 * worded here. The table must stand above BUILDINGS, because describe reads it while that list is
 * being filled.
 */
const EFFECT_LABELS: Readonly<Record<BuildingEffectKey, string>> = {
  farmBonus: 'бонус фермера (×12%)',
  indBonus: 'производство на рабочего',
  sciBonus: 'ИТ на учёного',
  incomeMult: 'доля бонуса налогов',
  moraleMult: 'бонус моральной поддержки',
  flatFood: 'пища/год',
  flatInd: 'производство/год',
  flatSci: 'ИТ/год',
  tradeMult: '₡ за единицу свободного производства',
  growthBoost: 'ускорение естественного роста',
  repairMult: 'доки: бонус ремонта',
  defBonus: 'оборона',
  mineDamage: 'минный урон',
  shield: 'щит',
  expBonus: 'опыт экипажа/год',
  speedMult: 'скорость вылета',
  slowEnemy: 'замедление врага',
  popCap: 'предел населения',
  resStore: 'вместимость склада',
  mine: 'добыча',
  стабильноеСветило: 'защита от сверхновой',
};

/** The orbital base with a repair yard. Capitals are born with it. */
export const SPACE_BASE = 5;

/** Great works take their time however rich the colony. */
const LONG_BUILDS: readonly number[] = [17, 24, 25, 30, 37];
/**
 * A lower bound, not an addition. The highest theory level among the listed works is 59, which
 * alone would give 6 years, so all five of them take 8. The level would have to reach 96 before it
 * asked for more than this.
 */
const LONG_BUILD_YEARS = 8;

/** The order decides ties in research, so the star stabiliser (39) keeps its place between 30 and 31. */
export const BUILDINGS: readonly BuildingType[] = [
  // id, name, category, price, theory level, former level, effects
  building(0, 'ФЕРМЫ', 'FARM', 45, 0, 0, { farmBonus: 1 }),
  building(1, 'АВТОФАБРИКА', 'IND', 70, 0, 0, { indBonus: 0.8 }),
  building(2, 'НАУЧНАЯ ЛАБОРАТОРИЯ', 'SCI', 65, 0, 0, { sciBonus: 0.35 }),
  building(3, 'КОСМОПОРТ', 'ECON', 160, 4, 3, { incomeMult: 0.12 }),
  building(4, '3Д ТЕАТР', 'MORALE', 45, 1, 4, { moraleMult: 0.2 }),
  building(5, 'КОСМОБАЗА', 'DEF', 300, 10, 5, { repairMult: 1 }),
  building(6, 'РОБОФЕРМА', 'FARM', 95, 6, 7, { flatFood: 2 }),
  building(7, 'РОБОФАБРИКА', 'IND', 180, 11, 8, { flatInd: 6 }),
  building(8, 'АВТОЛАБ', 'SCI', 200, 13, 9, { flatSci: 4 }),
  building(9, 'ГАЛАКТИЧЕСКИЙ БАНК', 'ECON', 300, 17, 10, { incomeMult: 0.15 }),
  building(10, 'ЛАЗЕРНАЯ СИСТЕМА', 'DEF', 180, 8, 11, { defBonus: 40 }),
  building(11, 'САБФЕРМЫ', 'FARM', 260, 22, 22, { farmBonus: 1.5 }),
  building(12, 'САБФАБРИКА', 'IND', 400, 26, 23, { indBonus: 1.2 }),
  building(13, 'ГАЛАНЕТ', 'SCI', 800, 34, 24, { sciBonus: 0.6, incomeMult: 0.08 }),
  building(14, 'ГАЛАКТИЧЕСКАЯ БИРЖА', 'ECON', 550, 28, 25, { tradeMult: 0.04 }),
  building(15, 'ВИРТ. РЕАЛЬНОСТЬ', 'MORALE', 350, 25, 26, { moraleMult: 0.3 }),
  building(16, 'МИННОЕ ПОЛЕ', 'DEF', 550, 14, 14, { defBonus: 40, mineDamage: 130 }),
  building(17, 'ЗВЁЗДНЫЙ ЩИТ', 'DEF', 1000, 27, 17, { defBonus: 60, shield: 260 }),
  building(18, 'ОЧИСТИТЕЛЬ', 'IND', 550, 31, 37, { farmBonus: 0.5, indBonus: 0.4 }),
  building(19, 'ГЕНЕРАТОР АНТИМАТЕРИИ', 'IND', 1200, 43, 38, { flatInd: 16 }),
  building(20, 'ЭМУЛЯТОР ЖИЗНИ', 'SCI', 950, 40, 39, { sciBonus: 0.75 }),
  building(21, 'УНИВЕРСИТЕТ', 'SCI', 450, 24, 40, { farmBonus: 1, indBonus: 0.6, sciBonus: 0.5 }),
  building(22, 'АКАДЕМИЯ', 'DEF', 280, 16, 20, { expBonus: 1 }),
  building(23, 'КЛОНИРОВАНИЕ', 'FARM', 700, 35, 42, { growthBoost: 0.25 }),
  building(24, 'ЗВЁЗДНЫЕ ВРАТА', 'DEF', 1500, 41, 23, { speedMult: 0.5 }),
  building(25, 'ЗАМЕДЛИТЕЛЬ', 'DEF', 1400, 37, 26, { defBonus: 30, slowEnemy: 0.5 }),
  building(26, 'БИОСФЕРА', 'FARM', 1400, 47, 45, { popCap: 4 }),
  building(27, 'ГЕННЫЙ ЦЕНТР', 'IND', 1600, 51, 53, { farmBonus: 1.5, indBonus: 0.8, sciBonus: 0.75 }),
  building(28, 'ИИ-ЦЕНТР', 'SCI', 2200, 54, 54, { sciBonus: 0.75, flatSci: 12 }),
  building(29, 'ГЕН. ЖЕЛАНИЙ', 'MORALE', 1300, 55, 55, { moraleMult: 0.45 }),
  building(30, 'ВИХРЬ', 'DEF', 2800, 44, 34, { defBonus: 400 }),
  building(39, 'СТАБИЛИЗАТОР ЗВЕЗДЫ', 'DEF', 800, 30, 26, { стабильноеСветило: 1 }),
  building(31, 'СКЛАД СЫРЬЯ', 'IND', 60, 1, 1, { resStore: 0.6 }),
  building(32, 'ГРУЗОВОЙ ТЕРМИНАЛ', 'IND', 180, 15, 12, { resStore: 0.9 }),
  building(33, 'ОРБИТАЛЬНЫЕ ХРАНИЛИЩА', 'IND', 420, 32, 28, { resStore: 1.5, mine: 0.15 }),
  building(34, 'ГЛУБИННЫЕ БУРЫ', 'IND', 320, 19, 20, { mine: 0.25 }),
  building(35, 'ОРБИТАЛЬНАЯ ЯРМАРКА', 'ECON', 1600, 53, 44, { tradeMult: 0.04 }),
  building(36, 'ПАРКОВЫЙ КУПОЛ', 'MORALE', 750, 42, 41, { moraleMult: 0.35 }),
  building(37, 'ОРБИТАЛЬНАЯ КРЕПОСТЬ', 'DEF', 4200, 59, 47, { defBonus: 700 }),
  building(38, 'ОРАНЖЕРЕЯ', 'MORALE', 200, 20, 15, { moraleMult: 0.2 }),
];

/** The name in a finished text. In Russian a kind of ship is called the same as one of the buildings. */
export function buildingName({ id, name }: Pick<BuildingType, 'id' | 'name'>): string {
  // The text key is built from the id, so building 5 is looked up as building.5.name. Giving a row
  // another id therefore also changes which text it gets.
  return wordedText(`building.${id}.name`, name);
}

/**
 * Turns one row of the table into a full record and derives upkeep, work, least years and
 * description from price, level, id and effects. It is a function declaration, so BUILDINGS can
 * call it from above. The constants it reads are not hoisted in that way and must be set before
 * BUILDINGS.
 */
function building(
  id: number,
  name: string,
  cat: BuildingCategory,
  cost: number,
  treq: number,
  legacyTreq: number,
  eff: BuildingType['eff'],
): BuildingType {
  // Multiplying by 100 before rounding and dividing afterwards keeps two decimals. A price of 300
  // gives 0.9 credits a year, and 70 gives 0.21.
  const upkeep = Math.round(cost * ECONOMY_V2.buildingUpkeepRate * 100) / 100;
  // Work is half as much again as the price, in whole units: a price of 45 gives 67.5, which
  // rounds up to 68.
  const work = Math.round(cost * 1.5);
  // Three years, plus one for each full 16 theory levels, and at least 8 for the long builds.
  // Level 54 gives 3 + 3 = 6 years; building 17 at level 27 would give 4 but is raised to 8.
  const minYears = Math.max(3 + Math.floor(treq / 16), LONG_BUILDS.includes(id) ? LONG_BUILD_YEARS : 0);
  // Upkeep and years are passed in as already computed, so the text shows the same figures that
  // the record holds.
  const desc = describe(eff, upkeep, minYears);
  return { id, name, cat, cost, treq, legacyTreq, eff, upkeep, work, minYears, desc };
}

function describe(eff: BuildingType['eff'], upkeep: number, minYears: number): string {
  // Effects appear in the order in which the row writes them, joined by semicolons. Values are
  // printed raw behind a plus sign, so a share of 0.8 reads as +0.8 and not as 80%, and a negative
  // value would come out with both signs.
  const effects = Object.entries(eff).map(
    ([key, value]) => `${EFFECT_LABELS[key as BuildingEffectKey]} +${value}`,
  );
  // Russian needs three forms of the word for years: one for 1, one for 2 to 4 and one for 5 and
  // above, with exceptions such as 11 to 14.
  const years = plural(minYears, 'год', 'года', 'лет');
  return `${effects.join('; ')}. Содержание ₡${upkeep}/год. Минимум ${minYears} ${years}.`;
}
