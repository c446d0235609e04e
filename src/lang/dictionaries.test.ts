import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { moduleFiles } from '../../build/modules';
import type { Dictionary, LangCode } from './dictionary';
import { LANG_EN } from './en/ui';
import { interfaceText } from './languages';
import { OWN_TEXTS, ownText } from './own-texts';
import { plural } from './plural';
import { LANG_RU } from './ru/ui';
import { LANG_UK } from './uk/ui';

const LANGUAGES: readonly LangCode[] = ['ru', 'en', 'uk'];
/** Texts whose Russian is kept in the code of the screen that shows them. */
const RUSSIAN_IN_CODE = /^lore\.(?!res\.)|^about\..+\.(title|body)$/;
/** Some languages need the year word here; others do without. */
const OWN_SLOTS = ['diplo.rejectsPeaceWhy', 'setup.goal.domination', 'star.ly'];

const slots = (text: string) => [...new Set(text.match(/\{[^}]+\}/g))].sort().join();
const edges = (text: string) => [text.startsWith(' '), text.endsWith(' ')].join();
const tags = (text: string) => (text.match(/<\/?\w+/g) ?? []).sort().join();

test('the three languages have the same keys, slots, markup and blanks at the seams', () => {
  const shape = (dictionary: Dictionary) =>
    Object.entries(dictionary)
      .filter(([key]) => !RUSSIAN_IN_CODE.test(key))
      .map(
        ([key, text]) => `${key} ${OWN_SLOTS.includes(key) ? '' : slots(text)} ${edges(text)} ${tags(text)}`,
      );
  expect(shape(LANG_EN)).toEqual(shape(LANG_RU));
  expect(shape(LANG_UK)).toEqual(shape(LANG_RU));
  expect(Object.keys(LANG_UK)).toEqual(Object.keys(LANG_EN));
  expect(Object.keys(LANG_EN).filter((key) => RUSSIAN_IN_CODE.test(key))).toHaveLength(71);
});

test('no text was left in the alphabet of another language', () => {
  const letters = (text: string) => text.replace(/\{[^}]+\}/g, '');
  const foreign = (dictionary: Dictionary, alphabet: RegExp) =>
    Object.entries(dictionary).filter(([, text]) => alphabet.test(letters(text)));
  expect(foreign(LANG_EN, /[а-яёіїєґ]/i)).toEqual([]);
  expect(foreign(LANG_UK, /[ыэъё]/i)).toEqual([]);
  expect(foreign(LANG_RU, /[іїєґ]/i)).toEqual([]);
});

const CALL = /\b(?:t|msg|msgHtml)\(\s*'([\w.]+)'(?:,\s*\{([^{}]*)\}\s*\))?/g;

test('every text the code asks for by name exists, and the code fills its slots', () => {
  const calls = moduleFiles()
    .filter((file) => !file.endsWith('.test.ts'))
    .flatMap((file) => [...readFileSync(file, 'utf8').matchAll(CALL)]);
  expect(calls.length).toBeGreaterThan(100);
  expect(calls.filter(([, key]) => interfaceText('ru', key) === undefined)).toEqual([]);

  const spelledOut = calls.filter(([, , values]) => values && !values.includes('...'));
  expect(spelledOut.length).toBeGreaterThan(100);
  const unfilled = spelledOut.flatMap(([, key, values]) =>
    LANGUAGES.flatMap((language) =>
      [...interfaceText(language, key)!.matchAll(/\{([^}]+)\}/g)]
        .filter(([, slot]) => !new RegExp(`(?<!\\p{L})${slot}(?!\\p{L})`, 'u').test(values))
        .map(([slot]) => `${language} ${key} ${slot}`),
    ),
  );
  expect(unfilled).toEqual([]);
});

/** Their fixed word fits every number that the rules put in. */
const FITTING: Readonly<Record<string, readonly number[]>> = {
  'log.supernova': [6, 10],
  'log.starUnstable': [6, 10],
  'log.migration': [8, 14],
  'log.timedLeft': [5, 10, 25, 50],
  'setup.grace': [45, 85, 150],
  'setup.goal.timed': [300],
};

type Forms = [one: string, few: string, many: string];

test.each(LANGUAGES)('no number stands beside a word that does not fit it: %s', (language) => {
  const texts = textsOf(language);
  // The dictionary's own word families: "год", "года", "лет" under keys that end in 1, 2 and 5.
  const forms = (key: string) => ['1', '2', '5'].map((end) => texts[key.replace(/1$/, end)]);
  const families = Object.keys(texts)
    .filter((key) => key.endsWith('1') && forms(key).every(Boolean))
    .map((key) => forms(key).map(firstWord) as Forms);
  expect(families.length).toBeGreaterThan(5);

  const isUnfit = (count: number, word: string) => {
    const meant = families.filter((family) => family.includes(word));
    return meant.length > 0 && !meant.some((family) => plural(count, ...family) === word);
  };
  const counts = language === 'en' ? [1, 2, 5] : [1, 2, 5, 21];
  const unfit = Object.entries(texts)
    .filter(([key, text]) => text.includes('{') && !/(one|few|many|[125])$/.test(key))
    .flatMap(([key, text]) => (FITTING[key] ?? counts).map((count) => `${key}: ${fill(text, count, texts)}`))
    .filter((filled) =>
      [...filled.toLowerCase().matchAll(/(?<![\d/])(\d+)\s(\p{L}+)/gu)].some(([, n, word]) =>
        isUnfit(Number(n), word),
      ),
    );
  expect(unfit).toEqual([]);
});

/** The names of powers are plural, singular or typed by a player, so no verb form fits them all. */
const VERB_AFTER_NAME: Readonly<Record<LangCode, RegExp>> = {
  ru: /(?<!держава )\{кто\} \p{L}+(?:ла|ил|[аяие]т|ёт)(?!\p{L})/iu,
  en: /\{кто\} (?:has|is|was|\p{L}+[^s\P{L}]s)(?!\p{L})/iu,
  uk: /(?<!держава )\{кто\} \p{L}+(?:ла|ив|ає|ує|ить)(?!\p{L})/iu,
};
/** A person asks or hosts; the sale of a ship is written for computer players alone. */
const OF_ONE = ['net.askResume', 'net.newHost', 'log.soldShip'];

test.each(LANGUAGES)('no verb has to agree with the name of a power: %s', (language) => {
  const texts = textsOf(language);
  const agreeing = Object.entries(texts).filter(
    ([key, text]) => !OF_ONE.includes(key) && VERB_AFTER_NAME[language].test(text),
  );
  expect(agreeing).toEqual([]);
});

function textsOf(language: LangCode): Dictionary {
  const own = Object.keys(OWN_TEXTS).map((key) => [key, ownText(language, key)!]);
  return { ...{ ru: LANG_RU, en: LANG_EN, uk: LANG_UK }[language], ...Object.fromEntries(own) };
}

function firstWord(text: string): string {
  return (
    text
      .replace(/\{[^}]+\}/g, '')
      .match(/\p{L}+/u)?.[0]
      .toLowerCase() ?? ''
  );
}

/** A count in every slot but those of the calendar year and of the year word. */
function fill(text: string, count: number, texts: Dictionary): string {
  const years = plural(count, texts['time.year1'], texts['time.year2'], texts['time.year5']);
  return text
    .replace(/<[^>]+>/g, '')
    .replace('{год}', 'MMD')
    .replace('{годслово}', years)
    .replace(/\{[^}]+\}/g, String(count));
}
