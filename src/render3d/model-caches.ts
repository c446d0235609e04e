import { _всеМодели, _общийГЛ } from './engine-context';
import { ПРЕДЕЛ_КАДРОВ, ПРЕДЕЛ_МОДЕЛЕЙ } from './engine-limits';
import { _дошли, _загруженные } from './model-files';

/** What the two memory limits need to know of a model handle. */
export interface CachedModel {
  номер?: number;
  lastUse?: number;
  освободитьБуферы(): void;
  забытьКадр(slot: number): void;
}

export interface EngineStats {
  контекст: 'не заведён' | 'ПОТЕРЯН' | 'жив';
  контекстЖив: boolean;
  моделейВсего: number;
  сВершинами: number;
  пределМоделей: number;
  кадровВскладе: number;
  пределКадров: number;
  файловЗагружено: number;
  строкВпамяти: number;
  файловГрузится: number;
  файловНеВышло: number;
}

const _живыеМодели: CachedModel[] = [];
/** Frame keys in order of last use, the one used longest ago first. */
const _всеКадры = new Map<string, { model: CachedModel; slot: number }>();
let _счётчикОбращений = 0;
let _идМодели = 0;

/** The model holds buffers and is in use now; the one used longest ago gives its own up. */
export function _отметитьМодель(model: CachedModel): void {
  model.lastUse = ++_счётчикОбращений;
  if (!_живыеМодели.includes(model)) _живыеМодели.push(model);
  while (_живыеМодели.length > ПРЕДЕЛ_МОДЕЛЕЙ) {
    let oldest = 0;
    for (let i = 1; i < _живыеМодели.length; i++) {
      if (_живыеМодели[i]!.lastUse! < _живыеМодели[oldest]!.lastUse!) oldest = i;
    }
    _живыеМодели.splice(oldest, 1)[0]!.освободитьБуферы();
  }
}

export function _отметитьКадр(model: CachedModel, slot: number): void {
  model.номер ??= ++_идМодели;
  const key = `${model.номер}|${slot}`;
  _всеКадры.delete(key);
  _всеКадры.set(key, { model, slot });
  for (const [oldest, frame] of _всеКадры) {
    if (_всеКадры.size <= ПРЕДЕЛ_КАДРОВ) break;
    _всеКадры.delete(oldest);
    frame.model.забытьКадр(frame.slot);
  }
}

/** Everything of a model is gone: its frames and its place among those with buffers. */
export function _забытьКадрыМодели(model: CachedModel): void {
  const place = _живыеМодели.indexOf(model);
  if (place >= 0) _живыеМодели.splice(place, 1);
  if (model.номер === undefined) return;
  for (const [key, frame] of _всеКадры) if (frame.model === model) _всеКадры.delete(key);
}

export function _сколькоКадров(): number {
  return _всеКадры.size;
}

/** The engine's state for the diagnostics board and the journal. */
export function ядроСводка(): EngineStats {
  const files = [..._загруженные.values()];
  const lost = _общийГЛ?.isContextLost() ?? false;
  return {
    контекст: !_общийГЛ ? 'не заведён' : lost ? 'ПОТЕРЯН' : 'жив',
    контекстЖив: _общийГЛ !== null && !lost,
    моделейВсего: _всеМодели.length,
    сВершинами: _живыеМодели.length,
    пределМоделей: ПРЕДЕЛ_МОДЕЛЕЙ,
    кадровВскладе: _сколькоКадров(),
    пределКадров: ПРЕДЕЛ_КАДРОВ,
    файловЗагружено: _дошли.size,
    строкВпамяти: files.filter((state) => state === 'готов').length,
    файловГрузится: files.filter((state) => state === 'идёт').length,
    файловНеВышло: files.filter((state) => state === 'беда').length,
  };
}
