import type { LangCode } from './dictionary';
import { dataText, entry, interfaceText, LANGS, phraseDictionary, ЯЗЫК } from './languages';

export type SlotValue = string | number | null | undefined;
export type SlotValues = Readonly<Record<string, SlotValue>>;

/** Where finished texts come from. A room server puts in one that writes markers, see `markers.ts`. */
export interface TextPort {
  t(key: string): string;
  msg(key: string, values?: SlotValues): string;
  own(key: string, russian: string): string;
}

const dictionaryTexts: TextPort = {
  t: readText,
  msg: fillTemplate,
  own: (key, russian) => tOwn(key) ?? russian,
};

let port: TextPort = dictionaryTexts;

/** Without an argument texts come from the dictionaries again. */
export function setTextPort(next: TextPort = dictionaryTexts): void {
  port = next;
}

/** The interface text of a key; the key itself exactly when no dictionary has it. */
export function t(key: string): string {
  return port.t(key);
}

/** The text of a key with its {slots} filled. Names are translated by the caller first. */
export function msg(key: string, values?: SlotValues): string {
  return port.msg(key, values);
}

/** A finished text whose Russian wording stands with the rules and not in a dictionary. */
export function wordedText(key: string, russian: string): string {
  return port.own(key, russian);
}

/** A text that another player's client wrote in its own language, when it is that of one of these keys. */
export function retoldText(text: string, keys: readonly string[]): string {
  const languages = Object.keys(LANGS) as LangCode[];
  const key = keys.find((each) => languages.some((language) => interfaceText(language, each) === text));
  return key ? t(key) : text;
}

/** The text with one key's sentence in place of another's, in whichever language it was written. */
export function reworded(text: string, former: string, key: string): string {
  for (const language of Object.keys(LANGS) as LangCode[]) {
    const [old, next] = [interfaceText(language, former), interfaceText(language, key)];
    if (old && next && text.includes(old)) return text.replace(old, next);
  }
  // In a room it consists of markers.
  return text.replace(t(former), t(key));
}

/** The text of the current language only, for callers that keep the Russian text in their own code. */
export function tOwn(key: string): string | undefined {
  return interfaceText(ЯЗЫК, key);
}

/** One text field of one row of a content table. */
export function td(kind: string, id: string | number, field: string, fallback: string): string {
  return dataText(`${kind}.${id}.${field}`) ?? fallback;
}

export function tk(key: string, fallback: string): string {
  return dataText(key) ?? fallback;
}

/** A short name (power, race, artefact, design) before it goes into a template. */
export function tИмя<Name extends string | null | undefined>(name: Name): Name | string {
  return (name && entry(phraseDictionary(), name)) || name;
}

/** An admiral's first name is respelled and the nickname translated, each on its own. */
export function tКомандир(name: string): string {
  const [first, ...nickname] = name.split(' ');
  return nickname.length ? `${tИмя(first)} ${tИмя(nickname.join(' '))}` : name;
}

/** Looks a key up past the port: in the current language, then English, then Russian. */
export function readText(key: string): string {
  return interfaceText(ЯЗЫК, key) ?? interfaceText('en', key) ?? interfaceText('ru', key) ?? key;
}

/** `_запас` is a spare template for a key that this client doesn't know yet. */
export function fillTemplate(key: string, values?: SlotValues): string {
  const template = readText(key);
  return fillSlots(template === key ? String(values?._запас ?? key) : template, values);
}

function fillSlots(template: string, values?: SlotValues): string {
  return template.replace(/\{([^}]+)\}/g, (_, name: string) =>
    values && Object.hasOwn(values, name) ? String(values[name] ?? '') : '',
  );
}
