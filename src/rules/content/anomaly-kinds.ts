/** One-time finds and traps in far systems. */
import type { Anomaly } from './rows';

/** The order is part of the draw: one seed finds the same anomalies everywhere. */
export const ANOMALIES: readonly Anomaly[] = [
  {
    id: 'hulk',
    name: 'ЗАБРОШЕННЫЙ КОРАБЛЬ',
    icon: '🛸',
    good: true,
    weight: 3,
    text: 'Дрейфующий корпус чужой постройки. Двигатели удалось запустить — корабль пополнил ваш флот.',
  },
  {
    id: 'archive',
    name: 'ОБЛОМКИ СТАНЦИИ',
    icon: '📡',
    good: true,
    weight: 4,
    text: 'В уцелевших блоках памяти сохранились расчёты. Учёные разобрали их за считанные годы.',
  },
  {
    id: 'signal',
    name: 'СИГНАЛ ПРЕДТЕЧ',
    icon: '🌌',
    good: true,
    weight: 2,
    text: 'Передача на неизвестной частоте оказалась готовой технологией — разработка получена целиком.',
  },
  {
    id: 'cache',
    name: 'СКЛАД КОНТРАБАНДИСТОВ',
    icon: '💰',
    good: true,
    weight: 3,
    text: 'Тайник давно погибшей шайки. Всё, что там лежало, ушло в казну.',
  },
  {
    id: 'derelict',
    name: 'ПУСТОЙ САРКОФАГ',
    icon: '☠',
    good: false,
    weight: 2,
    text: 'Внутри сработала система защиты. Корабль разведки уничтожен вместе с экипажем.',
  },
  {
    id: 'storm',
    name: 'ИОННЫЙ ШТОРМ',
    icon: '⚡',
    good: false,
    weight: 2,
    text: 'Разряды выжгли часть систем. Корабль уцелел, но тяжело повреждён.',
  },
];

/**
 * Null, undefined and an id that no row bears all end in undefined, since none of them equals a
 * row's id. Callers therefore need no check before the call, but they must handle a missing result
 * after it.
 */
export function anomalyById(id: string | null | undefined): Anomaly | undefined {
  // The match is exact and the first hit wins. Ids are unique in the table, so the order of the
  // rows, which matters to the draw, has no bearing on this lookup.
  return ANOMALIES.find((anomaly) => anomaly.id === id);
}
