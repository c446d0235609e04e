/**
 * A room server doesn't know its players' languages. It writes each finished text as a marker, a key with
 * its slot values, and every client turns the markers into its own language.
 */
import { translateName } from './data-names';
import { recountedKey } from './numbers';
import { fillTemplate, readText, type SlotValues, type TextPort, tOwn } from './text-lookup';

/** § key § nothing or a flat JSON record § */
export const МЕТКА_ПЕРЕВОДА = /§([\w.]+)§(\{(?:"(?:[^"\\]|\\.)*"|[^"{}])*\})?§/g;

type LetterCase = 'caps' | 'small';

/** Slot values, and beside them a spare template and the letter case of the whole text. */
interface MarkerData {
  readonly [slot: string]: string | number | null | undefined;
  readonly _запас?: string;
  readonly _letterCase?: LetterCase;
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
  return withCase(text, 'caps');
}

/** The text in small letters, also when it holds markers. Rules use it in place of `toLowerCase`. */
export function small(text: string): string {
  return withCase(text, 'small');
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
        : (tOwn(key) ?? сетьПеревести(data._russian));
    return data._letterCase ? inCase(filled, data._letterCase) : filled;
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
    slots[name] = typeof value === 'string' ? translateName(сетьПеревести(value)) : value;
  }
  return slots;
}

function parseData(json: string | undefined): MarkerData | null {
  if (!json) return null;
  try {
    return JSON.parse(json) as MarkerData;
  } catch {
    return null;
  }
}

function withCase(text: string, letterCase: LetterCase): string {
  if (!text.includes('§')) return inCase(text, letterCase);
  let result = '';
  let end = 0;
  for (const found of text.matchAll(МЕТКА_ПЕРЕВОДА)) {
    const data = { ...parseData(found[2]), _letterCase: letterCase };
    result += inCase(text.slice(end, found.index), letterCase) + marker(found[1], data);
    end = found.index + found[0].length;
  }
  return result + inCase(text.slice(end), letterCase);
}

function inCase(text: string, letterCase: LetterCase): string {
  return letterCase === 'caps' ? text.toUpperCase() : text.toLowerCase();
}
