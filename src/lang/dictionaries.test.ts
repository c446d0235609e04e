/*
 * Guards the Russian, English and Ukrainian dictionaries against drifting apart from each other
 * and from the code that names their keys. Each dictionary is turned into a list of strings or
 * pairs, and the lists are compared whole, so that a failure prints the offending keys. Two
 * further checks work from outside: one scans the source files for quoted keys and looks them up
 * in Russian, the other builds the settings screen and searches its text for raw keys. Both of
 * these also assert that they found something, since an empty search would pass by itself.
 */
import { readFileSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import { moduleFiles } from '../../build/modules';
import { defaultSettings, setSettings } from '../rules/state';
import { keysMarkup, settingsSections } from '../shell/settings/settings-sections';
import type { Dictionary } from './dictionary';
import { LANG_EN } from './en/ui';
import { interfaceText } from './languages';
import { markupText } from './markup';
import { LANG_RU } from './ru/ui';
import { LANG_UK } from './uk/ui';

/** Texts whose Russian is kept in the code of the screen that shows them. */
const RUSSIAN_IN_CODE = /^lore\.(?!res\.)|^about\..+\.(title|body)$/;
/** Some languages need a counted word here; others do without. */
const OWN_SLOTS = [
  'diplo.rejectsPeaceWhy',
  'diplo.waitYears',
  'fleet.selectedCount',
  'score.line',
  'setup.goal.domination',
  'star.ly',
  'star.shipsEta',
];

/**
 * Repeats are dropped and the order is ignored, because a translation may move a slot or use it
 * twice. A text with no slots makes match return null, which Set takes as empty, so the result is
 * an empty string. For example "+{n}% to food" gives "{n}".
 */
const slots = (text: string) => [...new Set(text.match(/\{[^}]+\}/g))].sort().join();
/**
 * Texts with a blank at either end are glued to a neighbour, so a lost blank would run two words
 * together. A text that starts with a blank and ends without one gives "true,false".
 */
const edges = (text: string) => [text.startsWith(' '), text.endsWith(' ')].join();
/**
 * Unlike slots, repeats are kept, so a dropped closing tag or line break shows up. Attributes are
 * not compared: "<b>x</b>" gives "</b,<b", and a pair of line breaks gives "<br,<br".
 */
const tags = (text: string) => (text.match(/<\/?\w+/g) ?? []).sort().join();

test('the three languages have the same keys, slots, markup and blanks at the seams', () => {
  // Reduces each text to what must not differ between languages. Keys in OWN_SLOTS lose only the
  // slot part and are still compared by blanks and tags. The key leads each string, so a missing
  // text shows up as a missing entry.
  const shape = (dictionary: Dictionary) =>
    Object.entries(dictionary)
      .filter(([key]) => !RUSSIAN_IN_CODE.test(key))
      .map(
        ([key, text]) => `${key} ${OWN_SLOTS.includes(key) ? '' : slots(text)} ${edges(text)} ${tags(text)}`,
      );
  // Russian is the reference for both translations. These are arrays, so the order of the keys
  // counts too: a key added in the right words but at another place in the table fails here.
  expect(shape(LANG_EN)).toEqual(shape(LANG_RU));
  expect(shape(LANG_UK)).toEqual(shape(LANG_RU));
  // Compares the unfiltered key lists, which covers the texts that shape leaves out because their
  // Russian is kept in code. English and Ukrainian must both carry those.
  expect(Object.keys(LANG_UK)).toEqual(Object.keys(LANG_EN));
  // Pins how many keys the pattern exempts. A looser pattern, or a new lore or about text, changes
  // the count, so the exemption cannot grow unnoticed; a deliberate addition has to update the
  // number.
  expect(Object.keys(LANG_EN).filter((key) => RUSSIAN_IN_CODE.test(key))).toHaveLength(71);
});

test('no text was left in the alphabet of another language', () => {
  // Slot names are identifiers and never reach the reader, so they are cut out before the letters
  // are judged.
  const letters = (text: string) => text.replace(/\{[^}]+\}/g, '');
  const foreign = (dictionary: Dictionary, alphabet: RegExp) =>
    Object.entries(dictionary).filter(([, text]) => alphabet.test(letters(text)));
  // English may hold no Cyrillic at all. The letter ё is listed separately because it lies outside
  // the range а-я.
  expect(foreign(LANG_EN, /[а-яёіїєґ]/i)).toEqual([]);
  // Russian and Ukrainian share most letters, so these two checks look only for letters that one
  // alphabet has and the other lacks. A stray word spelled entirely in shared letters passes.
  expect(foreign(LANG_UK, /[ыэъё]/i)).toEqual([]);
  expect(foreign(LANG_RU, /[іїєґ]/i)).toEqual([]);
});

test('every text that the code names exists', () => {
  // The first segment of a key with its dot, such as "vic." from "vic.conquest.name". It tells a
  // quoted key from any other dotted string, such as a file name.
  const groups = new Set(Object.keys(LANG_EN).map((key) => `${key.split('.')[0]}.`));
  const isMissing = (key: string) => interfaceText('ru', key) === undefined;
  // Finds single-quoted strings made of word characters and dots. The captures are the call to t,
  // msg or msgHtml if there is one, then the whole string, then its first segment with the dot. A
  // string followed by a colon is skipped, since there it is a property name that defines an entry
  // and does not ask for one. Keys built in template literals are not seen.
  const named = moduleFiles().flatMap((file) => [
    ...readFileSync(file, 'utf8').matchAll(/(\b(?:t|msg|msgHtml)\(\s*)?'((\w+\.)?[\w.]+)'(?!:)/g),
  ]);
  const missing = named.filter(([, isAskedFor, key, group]) => {
    // A direct call must name an existing key exactly, even one without a dot. A bare string
    // counts only if its group is known, and is missing only when the key itself, the key with 1
    // added and the key with .one added all fail.
    if (isAskedFor) return isMissing(key);
    // Tables also name counted words, whose forms have an end each.
    return groups.has(group) && [key, `${key}1`, `${key}.one`].every(isMissing);
  });
  // Without this floor, a broken pattern or an empty file list would leave nothing to check, and
  // the next assertion would pass on an empty list.
  expect(named.filter(([, , , group]) => groups.has(group)).length).toBeGreaterThan(1000);
  expect(missing.map(([, , key]) => key)).toEqual([]);
});

test('no setting shows a key in place of its text', () => {
  // The globals and the default settings are put in place before the sections are built, so the
  // screen can be made without a browser and from a known state.
  vi.stubGlobal('document', {});
  vi.stubGlobal('navigator', {});
  setSettings(defaultSettings());
  // The groups are called here because JSON.stringify drops functions, and their contents would
  // otherwise never be searched.
  const sections = settingsSections().map((section) => [section, section.groups()]);
  // The replacer turns every property named markup into text by way of markupText. The keys screen
  // is wrapped in an object with that same property name so that it takes the same path.
  const shown = JSON.stringify([sections, { markup: keysMarkup() }], (name, value) =>
    name === 'markup' ? markupText(value) : value,
  );
  // Proves that real Russian text reached the string, so that the search for raw keys below is not
  // run over an empty screen.
  expect(shown).toContain(LANG_RU['set.glow.sub']);
  expect(shown.match(/\b(?:set|key)\.[\w.]+/g)).toBeNull();
});
