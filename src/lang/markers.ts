/**
 * A room server doesn't know its players' languages. It writes each finished text as a marker, a key with
 * its slot values, and every client turns the markers into its own language.
 */
import { translateName } from './data-names';
import { dataText } from './languages';
import { recountedKey } from './numbers';
import { fillTemplate, msg, readText, type SlotValues, type TextPort, tOwn } from './text-lookup';

/** § key § nothing or a flat JSON record § */
export const МЕТКА_ПЕРЕВОДА = /§([\w.]+)§(\{(?:"(?:[^"\\]|\\.)*"|[^"{}])*\})?§/g;

/** What is done to a finished text, in whichever language it is finished. */
interface Shape {
  readonly _letterCase?: 'caps' | 'small';
  /** Only so many letters are kept. */
  readonly _letters?: number;
}

/** Slot values, and beside them a spare template and what is done to the whole text. */
interface MarkerData extends Shape {
  readonly [slot: string]: string | number | null | undefined;
  readonly _запас?: string;
  /** The Russian wording, where no dictionary holds it. */
  readonly _russian?: string;
  /** The number that the text counts: each language has its own forms for it. */
  readonly _count?: number;
}

/** What a room server gives to `setTextPort`. */
export const markerTexts: TextPort = {
  t: (key) => (readText(key) === key ? key : marker(key)),
  msg: (key, values) => marker(key, values),
  own: (key, _russian) => marker(key, { _russian }),
};

/** The text in capitals, also when it holds markers. Rules use it in place of `toUpperCase`. */
export function caps(text: string): string {
  return shaped(text, { _letterCase: 'caps' });
}

/** The text in small letters, also when it holds markers. Rules use it in place of `toLowerCase`. */
export function small(text: string): string {
  return shaped(text, { _letterCase: 'small' });
}

/** The first letters of a name as each player reads it. */
export function firstLetters(name: string, count: number): string {
  return shaped(name, { _letters: count });
}

/** Joins finished texts into one list; empty ones are left out. */
export function listTexts(texts: readonly (string | null | undefined)[], separator = ', '): string {
  return texts.filter(Boolean).join(separator);
}

/** Replaces every marker by its text in the player's language. */
export function сетьПеревести(text: string): string {
  if (!text.includes('§')) return text;
  return text.replace(МЕТКА_ПЕРЕВОДА, (_, key: string, json?: string) => {
    // Where a marker was put into the record as it stands, its own record breaks the outer one until it is read.
    const data = parseData(json) ?? parseData(json && сетьПеревести(json));
    if (!data) return readText(key);
    const filled =
      data._russian === undefined
        ? fillTemplate(data._count === undefined ? key : recountedKey(key, data._count), readSlots(data))
        : (tOwn(key) ?? dataText(key) ?? сетьПеревести(data._russian));
    return inShape(filled, data);
  });
}

/** Section signs inside the values are written as escapes, for clients that look for the innermost marker first. */
function marker(key: string, data?: SlotValues): string {
  const json = data && Object.keys(data).length ? JSON.stringify(data).replaceAll('§', '\\u00a7') : '';
  return `§${key}§${json}§`;
}

function readSlots(data: MarkerData): SlotValues {
  const slots: Record<string, string | number | null | undefined> = {};
  for (const [name, value] of Object.entries(data)) {
    slots[name] = typeof value === 'string' ? readValue(value) : value;
  }
  return slots;
}

/** The server knows names in Russian only, while a marker inside the value brings its finished text. */
function readValue(value: string): string {
  return rebuilt(value, translateName, сетьПеревести);
}

function parseData(json: string | undefined): MarkerData | null {
  if (!json) return null;
  try {
    return JSON.parse(json) as MarkerData;
  } catch {
    return null;
  }
}

function shaped(text: string, shape: Shape): string {
  // A bare name is translated before anything is done to it.
  const finished = text.includes('§') ? text : msg('text.name', { имя: text });
  return rebuilt(
    finished,
    (words) => inShape(words, shape),
    (_, key, json) => marker(key, { ...parseData(json), ...shape }),
  );
}

/** The text made anew from its markers and from what stands between them. */
function rebuilt(
  text: string,
  between: (words: string) => string,
  marked: (marker: string, key: string, json?: string) => string,
): string {
  let result = '';
  let end = 0;
  for (const found of text.matchAll(МЕТКА_ПЕРЕВОДА)) {
    const [whole, key, json] = found;
    result += between(text.slice(end, found.index)) + marked(whole, key, json);
    end = found.index + whole.length;
  }
  return result + between(text.slice(end));
}

function inShape(text: string, { _letterCase, _letters }: Shape): string {
  const kept = text.slice(0, _letters);
  if (!_letterCase) return kept;
  return _letterCase === 'caps' ? kept.toUpperCase() : kept.toLowerCase();
}
