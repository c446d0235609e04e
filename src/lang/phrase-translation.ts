/** Translates finished markup whose text is Russian, by the phrases of the current language. */
import type { Dictionary } from './dictionary';
import { entry, phraseDictionary } from './languages';

/** Shorter phrases are only translated when they are the whole text between two tags. */
const LONG_PHRASE = 14;
const NUMBER = /[0-9]+(?:[.,][0-9]+)?/g;
const LETTER = /[A-Za-zА-Яа-яЁё0-9]/;

let preparedFor: Dictionary | undefined;
let longPhrases: readonly (readonly [phrase: string, translation: string])[] = [];

/** Only text between a ">" and the next "<" is touched, never a tag or an attribute. */
export function tHtml<Text extends string | null | undefined>(markup: Text): Text | string {
  const phrases = phraseDictionary();
  if (!phrases || !markup) return markup;
  if (preparedFor !== phrases) prepare(phrases);
  return markup.replace(/>([^<]+)(?=<)/g, (_, run: string) => `>${translateRun(run, phrases)}`);
}

function prepare(phrases: Dictionary): void {
  preparedFor = phrases;
  longPhrases = Object.entries(phrases)
    .filter(([phrase]) => phrase.length >= LONG_PHRASE)
    .sort(([a], [b]) => b.length - a.length);
}

function translateRun(run: string, phrases: Dictionary): string {
  const bare = run.trim();
  if (!bare) return run;
  const whole = entry(phrases, bare) || translateNumbered(bare, phrases);
  if (whole) return run.replace(bare, () => whole);
  let text = run;
  for (const [phrase, translation] of longPhrases) {
    if (text.includes(phrase)) text = replaceWholeWords(text, phrase, translation);
  }
  return text;
}

/** "ПРОДАТЬ 5 · +₡20" is looked up as "ПРОДАТЬ # · +₡#", and its numbers go into the translation. */
function translateNumbered(bare: string, phrases: Dictionary): string | undefined {
  const numbers: string[] = bare.match(NUMBER) ?? [];
  if (!numbers.length) return undefined;
  let next = 0;
  return entry(phrases, bare.replace(NUMBER, '#'))?.replace(/#/g, (sign) => numbers[next++] ?? sign);
}

function replaceWholeWords(text: string, phrase: string, translation: string): string {
  let result = '';
  let done = 0;
  for (let at = text.indexOf(phrase); at >= 0; at = text.indexOf(phrase, done)) {
    const end = at + phrase.length;
    const touched = LETTER.test(text.charAt(at - 1)) || LETTER.test(text.charAt(end));
    result += text.slice(done, at) + (touched ? phrase : translation);
    done = end;
  }
  return result + text.slice(done);
}
