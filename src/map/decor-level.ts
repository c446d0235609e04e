/** How much decoration the device can afford: the player says, or the first seconds of the map tell. */
import { host } from '../rules/host';
import { settings } from '../rules/state';

/** None, the cheapest, the usual, all. */
export type DecorLevel = 0 | 1 | 2 | 3;

const CHOSEN: Readonly<Partial<Record<string, DecorLevel>>> = { off: 0, low: 1, mid: 2, high: 3 };

/** While these pass, pictures and frame sets are still being made. */
const УКР_ПРОПУСК = 30;
const УКР_НАДО = 90;
/** Other intervals come from a hidden window or a stalled loader. */
const PLAUSIBLE = { from: 4, to: 500 };

/** The longest median interval in milliseconds that a level allows. */
const LIMITS: readonly (readonly [median: number, level: DecorLevel])[] = [
  [20, 3],
  [30, 2],
  [45, 1],
];

let _укрУровень: DecorLevel | null = null;
let _укрБыло = 0;
let _укрПромежутки: number[] = [];

export function уровеньУкрашений(): DecorLevel {
  return CHOSEN[settings.decor] ?? _укрУровень ?? 3;
}

/** Until then every interval between two frames tells of the device. */
export function isDecorChosen(): boolean {
  return _укрУровень !== null;
}

/** One call for every frame of the map. The level is decided once in a run. */
export function _укрЗамер(): void {
  const before = _укрБыло;
  _укрБыло = performance.now();
  if (!before || _укрУровень !== null) return;
  const interval = _укрБыло - before;
  if (interval < PLAUSIBLE.from || interval > PLAUSIBLE.to) return;
  _укрПромежутки.push(interval);
  if (_укрПромежутки.length < УКР_ПРОПУСК + УКР_НАДО) return;
  const median = _укрПромежутки.slice(УКР_ПРОПУСК).sort((a, b) => a - b)[УКР_НАДО / 2];
  _укрПромежутки = [];
  _укрУровень = LIMITS.find(([limit]) => median <= limit)?.[1] ?? 0;
  const медианаКадра = Math.round(median * 10) / 10;
  host.зап?.('украшения', 'уровень подобран', { медианаКадра, уровень: _укрУровень });
}
