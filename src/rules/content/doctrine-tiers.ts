/** Doctrines: one for good at each tier, every one a trade. */
import type { DoctrineOption, DoctrineTier } from './rows';

/**
 * Tiers stand in rising order of theory level: 5, 15, 30. `eff` carries the numbers, while `gain`
 * and `cost` repeat them in words, so the two must be changed together. Values are signed shares
 * (0.2 is 20%), except `popCap`, which is a whole amount. For `shipCost` and `resCost` a minus is
 * the benefit: −0.3 makes ships or research 30% cheaper. Option ids are unique across all tiers,
 * not just within one, so a new option needs an id unused in the whole table.
 */
export const DOCTRINE_TIERS: readonly DoctrineTier[] = [
  {
    level: 5,
    name: 'ПЕРВАЯ ДОКТРИНА',
    common: [
      {
        id: 'ind',
        name: 'ПРОМЫШЛЕННЫЙ СИНТЕЗ',
        gain: '+20% к производству',
        cost: '−10% к науке',
        eff: { ind: 0.2, sci: -0.1 },
      },
      {
        id: 'xeno',
        name: 'КСЕНОБИОЛОГИЯ',
        gain: '+1 к пределу населения, +10% к пище',
        cost: '−10% к производству',
        eff: { popCap: 1, food: 0.1, ind: -0.1 },
      },
      {
        id: 'orb',
        name: 'ОРБИТАЛЬНАЯ ОБОРОНА',
        gain: '+40% к обороне колоний',
        cost: '−10% к скорости флота',
        eff: { def: 0.4, speed: -0.1 },
      },
    ],
    spec: {
      VOEN: [
        {
          id: 'strike',
          name: 'УДАРНЫЕ ПРОТОКОЛЫ',
          gain: '+18% к урону кораблей',
          cost: '−8% к прочности кораблей',
          eff: { atk: 0.18, hp: -0.08 },
        },
      ],
      NAUCH: [
        {
          id: 'openlab',
          name: 'ОТКРЫТЫЕ ЛАБОРАТОРИИ',
          gain: '+22% к науке',
          cost: '−15% к доходу',
          eff: { sci: 0.22, money: -0.15 },
        },
      ],
      PROM: [
        {
          id: 'conv',
          name: 'КОНВЕЙЕР',
          gain: 'Корабли дешевле на 22%',
          cost: '−12% к прочности кораблей',
          eff: { shipCost: -0.22, hp: -0.12 },
        },
      ],
      UNIV: [
        {
          id: 'flex',
          name: 'ГИБКОЕ ПЛАНИРОВАНИЕ',
          gain: '+9% к производству, науке и доходу',
          cost: '−12% к росту морали',
          eff: { ind: 0.09, sci: 0.09, money: 0.09, morale: -0.12 },
        },
      ],
    },
  },
  {
    level: 15,
    name: 'ВТОРАЯ ДОКТРИНА',
    common: [
      {
        id: 'log',
        name: 'ОРБИТАЛЬНАЯ ЛОГИСТИКА',
        gain: '+30% к скорости и дальности флота',
        cost: '−15% к обороне колоний',
        eff: { speed: 0.3, def: -0.15 },
      },
      {
        id: 'deep',
        name: 'ГЛУБОКОЕ ОБУЧЕНИЕ',
        gain: '+25% к науке',
        cost: '−15% к производству',
        eff: { sci: 0.25, ind: -0.15 },
      },
      {
        id: 'trade',
        name: 'ТОРГОВАЯ ФЕДЕРАЦИЯ',
        gain: '+30% к доходу',
        cost: '−20% к обороне колоний',
        eff: { money: 0.3, def: -0.2 },
      },
    ],
    spec: {
      VOEN: [
        {
          id: 'beam',
          name: 'ЛУЧЕВАЯ ШКОЛА',
          gain: '+35% к урону лазерных орудий',
          cost: '−15% к урону ракет',
          eff: { w_laser: 0.35, w_missile: -0.15 },
        },
        {
          id: 'rocket',
          name: 'РАКЕТНАЯ ДОКТРИНА',
          gain: '+35% к урону ракет',
          cost: '−15% к урону лазеров',
          eff: { w_missile: 0.35, w_laser: -0.15 },
        },
      ],
      NAUCH: [
        {
          id: 'quant',
          name: 'КВАНТОВЫЕ ВЫЧИСЛЕНИЯ',
          gain: 'Разработки дешевле на 30%',
          cost: '−12% к производству',
          eff: { resCost: -0.3, ind: -0.12 },
        },
      ],
      PROM: [
        {
          id: 'heavy',
          name: 'ТЯЖЁЛЫЕ ВЕРФИ',
          gain: '+28% к прочности кораблей',
          cost: '−20% к скорости флота',
          eff: { hp: 0.28, speed: -0.2 },
        },
      ],
      UNIV: [
        {
          id: 'staff',
          name: 'ЕДИНЫЙ ШТАБ',
          gain: '+18% к росту морали, +12% к доходу',
          cost: '−12% к науке',
          eff: { morale: 0.18, money: 0.12, sci: -0.12 },
        },
      ],
    },
  },
  {
    level: 30,
    name: 'ТРЕТЬЯ ДОКТРИНА',
    common: [
      {
        id: 'terra',
        name: 'ТЕРРАФОРМИРОВАНИЕ',
        gain: '+2 к пределу населения, +20% к пище',
        cost: '−15% к производству',
        eff: { popCap: 2, food: 0.2, ind: -0.15 },
      },
      {
        id: 'yard',
        name: 'КВАНТОВЫЕ ВЕРФИ',
        gain: 'Корабли дешевле на 30%',
        cost: '−10% к урону кораблей',
        eff: { shipCost: -0.3, atk: -0.1 },
      },
      {
        id: 'shield',
        name: 'ПЛАНЕТАРНЫЕ ЩИТЫ',
        gain: '+70% к обороне колоний',
        cost: '−15% к доходу',
        eff: { def: 0.7, money: -0.15 },
      },
    ],
    spec: {
      VOEN: [
        {
          id: 'total',
          name: 'ТОТАЛЬНАЯ МОБИЛИЗАЦИЯ',
          gain: '+28% к урону кораблей',
          cost: '−22% к росту морали',
          eff: { atk: 0.28, morale: -0.22 },
        },
      ],
      NAUCH: [
        {
          id: 'singu',
          name: 'ИИ-СИНГУЛЯРНОСТЬ',
          gain: '+45% к науке',
          cost: '−20% к росту морали',
          eff: { sci: 0.45, morale: -0.2 },
        },
      ],
      PROM: [
        {
          id: 'auto',
          name: 'ПОЛНАЯ АВТОМАТИЗАЦИЯ',
          gain: '+32% к производству',
          cost: '−25% к науке',
          eff: { ind: 0.32, sci: -0.25 },
        },
      ],
      UNIV: [
        {
          id: 'chart',
          name: 'КОЛОНИАЛЬНАЯ ХАРТИЯ',
          gain: '+2 к пределу населения, +15% к доходу',
          cost: '−15% к урону кораблей',
          eff: { popCap: 2, money: 0.15, atk: -0.15 },
        },
      ],
    },
  },
];

/** What a power of this direction may choose from. */
export function doctrineOptionsFor(tier: DoctrineTier, code: string): DoctrineOption[] {
  // `spec` has lists for four of the eight direction codes, so a miss is an ordinary case and not
  // an error. `code` is any string, and the own-property check keeps a word such as "constructor"
  // from finding a member inherited from Object.prototype, which the spread below could not
  // iterate.
  const own = Object.hasOwn(tier.spec, code) ? tier.spec[code as keyof DoctrineTier['spec']] : undefined;
  // Common options come first, then those of the direction. At level 15 VOEN gets 3 + 2 = 5
  // options, while PACIF, which has no list, gets the 3 common ones. The array is new at each
  // call, so a caller may sort or cut it without touching the table, but the option objects in it
  // are the table's own.
  return [...tier.common, ...(own ?? [])];
}

/**
 * Gathers the options of a tier for every direction at once, so it suits looking up an option or
 * counting them, not offering a choice: a power would see options of directions it does not
 * follow. For what one power may pick, use `doctrineOptionsFor`.
 */
export function allDoctrineOptions(tier: DoctrineTier): DoctrineOption[] {
  // `Object.values` follows the order in which the directions are written, here VOEN, NAUCH, PROM,
  // UNIV, and `flat` joins their lists. At level 15 that makes 3 common options and 5 of the
  // directions, 8 in all.
  return [...tier.common, ...Object.values(tier.spec).flat()];
}
