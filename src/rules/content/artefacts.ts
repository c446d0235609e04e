/** Relics of the ancients. They act for the power that holds their star. */
import type { ArtefactType } from './rows';

/**
 * Each id equals the row's index, from 0 to 9, so a new relic belongs at the end. Keys ending in
 * Mult hold the share that is added: 0.5 stands for +50% and 1 for +100%. The flat keys are yearly
 * amounts, and maxMorale is a plain switch with no size.
 */
export const ARTEFACTS: readonly ArtefactType[] = [
  { id: 0, name: 'ДЕН', eff: { flatMoney: 8 }, desc: 'Производит ₡8 в год' },
  { id: 1, name: 'НАУК', eff: { flatSci: 6 }, desc: 'Производит +6 ИТ в год' },
  { id: 2, name: 'ГИПЕР', eff: { fleetSpeedMult: 0.5 }, desc: 'Скорость всех кораблей державы +50%' },
  { id: 3, name: 'БРОНЯ', eff: { fleetDefMult: 0.5 }, desc: 'Броня всех кораблей державы +50%' },
  {
    id: 4,
    name: 'АТАН',
    eff: { growthBoost: 0.15 },
    desc: 'Естественный рост быстрее на 15%; без бесплатного жителя каждый год',
  },
  { id: 5, name: 'СФЕРА', eff: { defBonus: 150 }, desc: 'Все корабли у колонии получают доп. защиту в бою' },
  { id: 6, name: 'МОРАЛЬ', eff: { maxMorale: true }, desc: 'Мораль колонии становится максимальной' },
  { id: 7, name: 'СФ', eff: { popCapMult: 1 }, desc: 'Максимальное население колонии +100%' },
  { id: 8, name: 'АТАКА', eff: { fleetAtkMult: 0.5 }, desc: 'Мощность оружия всех кораблей державы +50%' },
  { id: 9, name: 'ПАМЯТЬ', eff: { expBonus: 2 }, desc: 'Экипажи кораблей получают дополнительный опыт' },
];
