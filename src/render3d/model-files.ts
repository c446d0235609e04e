import { fetchFile, untilItComes } from '../client/fetched-files';
import { t } from '../lang';
import { modelEngineHost, noteInJournal } from './engine-host';

/**
 * Model files come one by one, when a renderer first needs them, and their text is let go as soon
 * as its vertices are uploaded. A file is one statement that names a base64 text.
 */
type FileState = 'идёт' | 'готов' | 'беда';
type Answer = (arrived: boolean) => void;

/** Tells one set of models from another where a cache keeps files without asking whether they have changed. */
export const ВЕРСИЯ_МОДЕЛЕЙ = '2026-09-03-oborona';

export const _загруженные = new Map<string, FileState>();
/** Every path that arrived at least once in this run. */
export const _дошли = new Set<string>();
const _ждущие = new Map<string, Answer[]>();
let _предупредилиОМоделях = false;

/** Data names are Cyrillic capitals, so a downloaded file can never replace anything of the platform. */
const STATEMENT = /(?:^|[^А-ЯЁ_])([А-ЯЁ][А-ЯЁ_]*)["'\]]*\s*=\s*(["'`])/;
const DATA_NAME = /^[А-ЯЁ][А-ЯЁ_]*$/;

export function _загрузитьФайл(path: string, then: Answer): void {
  const state = _загруженные.get(path);
  if (state === 'идёт') _ждущие.get(path)?.push(then);
  else if (state) then(state === 'готов');
  if (state) return;
  _загруженные.set(path, 'идёт');
  _ждущие.set(path, [then]);
  noteInJournal('загрузка', 'запрошен', path);
  void _загрузитьТекстом(path);
}

/** The base64 text held under a data name, or nothing. */
export function _взятьПоИмени(name: string): string | undefined {
  const held = texts()[name];
  if (typeof held === 'string' && held) return held;
  return constantOfOlderFile(name);
}

/** Lets the text go; the next need loads the file again. */
export function _освободитьДанные(name: string, path?: string): void {
  try {
    // What a file declared by `var` can be emptied but not removed.
    texts()[name] = undefined;
    delete texts()[name];
  } catch {
    // Nothing is left to let go.
  }
  if (path && _загруженные.get(path) === 'готов') _загруженные.delete(path);
}

async function _загрузитьТекстом(path: string): Promise<void> {
  const local = `${path}?v=${ВЕРСИЯ_МОДЕЛЕЙ}`;
  const update = modelEngineHost.update;
  if (!update?.модель) return _поставитьМодель(path, local, false);
  try {
    const unpacked = await update.модель(path);
    if (unpacked) return _поставитьМодель(path, unpacked, true);
    return _поставитьМодель(path, update.адресМодели?.(path) || local, false);
  } catch {
    return _поставитьМодель(path, local, false);
  }
}

async function _поставитьМодель(path: string, address: string, temporary: boolean): Promise<void> {
  let arrived = true;
  try {
    // Only neighbours of a page opened from disk can't be read as data; anything else is never executed.
    if (new URL(address, document.baseURI).protocol === 'file:') await runNeighbour(address);
    else keepNamedText(await fetchText(address));
  } catch {
    arrived = false;
  }
  if (temporary) URL.revokeObjectURL(address);
  if (arrived) {
    noteInJournal('загрузка', 'пришёл', path);
    _дошли.add(path);
  } else {
    noteInJournal('загрузка', 'НЕ ВЫШЛО', path);
    console.warn('ядро3d: не удалось загрузить', path);
    _предупредитьОМоделях();
  }
  _загруженные.set(path, arrived ? 'готов' : 'беда');
  const waiting = _ждущие.get(path) ?? [];
  _ждущие.delete(path);
  for (const answer of waiting) answer(arrived);
}

async function fetchText(address: string): Promise<string> {
  const text = await untilItComes(address, async (cache) => (await fetchFile(address, { cache }))?.text());
  if (text === undefined) throw new Error(address);
  return text;
}

function keepNamedText(file: string): void {
  const start = STATEMENT.exec(file.slice(0, 300));
  if (!start) return;
  const from = start.index + start[0].length;
  const to = file.indexOf(start[2]!, from);
  const name = start[1]!;
  // The game has names of its own among these letters; only another text may be replaced.
  if (to > from && typeof (texts()[name] ?? '') === 'string') texts()[name] = file.slice(from, to);
}

function runNeighbour(address: string): Promise<void> {
  return new Promise((done, fail) => {
    const script = document.createElement('script');
    script.async = true;
    script.src = address;
    script.onload = () => {
      script.remove();
      done();
    };
    script.onerror = () => {
      script.remove();
      fail(new Error(address));
    };
    document.head.append(script);
  });
}

/** A file of an older build declares a constant, which only a piece of page code can see. */
function constantOfOlderFile(name: string): string | undefined {
  if (!DATA_NAME.test(name)) return undefined;
  try {
    const held: unknown = new Function(`return typeof ${name} === 'string' ? ${name} : undefined`)();
    return typeof held === 'string' && held ? held : undefined;
  } catch {
    return undefined;
  }
}

function _предупредитьОМоделях(): void {
  if (_предупредилиОМоделях) return;
  _предупредилиОМоделях = true;
  const box = document.createElement('div');
  box.className = 'models-missing';
  box.setAttribute('role', 'alert');
  box.textContent = t('err.modelsMissing');
  document.body.append(box);
  console.warn('ядро3d:', box.textContent);
}

function texts(): Record<string, unknown> {
  return globalThis as unknown as Record<string, unknown>;
}
