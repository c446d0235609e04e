/*
 * Holds the three manuals together, with the Russian HELP_TEXT as the measure for the English and
 * Ukrainian dictionaries. The tests compare page numbers, groups and markup, look for letters of
 * the wrong alphabet, and make sure that common search words occur in the pages.
 */
import { expect, test } from 'vitest';
import type { Dictionary, LangCode } from './dictionary';
import { LANG_EN_HELP } from './en/help';
import { interfaceText } from './languages';
import { HELP_TEXT } from './ru/help';
import { searchable } from './searchable';
import { LANG_UK_HELP } from './uk/help';

const FIELDS = ['group', 'title', 'body'] as const;
/**
 * Leaves only the tags in their order: '<b>a</b><br>b' becomes '<b></b><br>'. Translated words may
 * differ freely, but a lost or swapped tag shows.
 */
const tags = (text: string) => text.match(/<[^>]*>/g)?.join('') ?? '';
/**
 * A tag gives way to a space, or the words on both sides of a <br> would run together.
 */
const visible = (text: string) => searchable(text.replace(/<[^>]*>/g, ' '));
const pagesOf = (texts: Dictionary) =>
  HELP_TEXT.map((_, n) => visible(`${texts[`help.${n}.title`]} ${texts[`help.${n}.body`]}`));

const PAGES: Readonly<Record<LangCode, readonly string[]>> = {
  ru: HELP_TEXT.map(({ t, b }) => visible(`${t} ${b}`)),
  en: pagesOf(LANG_EN_HELP),
  uk: pagesOf(LANG_UK_HELP),
};

/** What players type into the search of the manual. */
const WANTED: Readonly<Record<LangCode, string>> = {
  ru: 'голод, еда, деньги, налог, бунт, пауза, скорость, горячие клавиши, сохран, победа, как победить, пираты, щит, броня, топливо, дальность, договор, союз, дань, артефакт, очередь, лазер, ракеты, терраформ, клон, туман, туманность, долг, мятеж, улучшить, модернизация, продать, командир, разлом, рынок, цены, металл, шахт, доктрин, ученые, чертеж, станция, сложность, музыка, сетевая, достижения, миникарта, рой, сверхновая, беженцы, эвакуация, перегруз',
  en: 'famine, hungry, money, tax, riot, pause, speed, shortcut, save, victory, how to win, pirates, shield, armour, fuel, range, treaty, alliance, tribute, artefact, queue, laser, missile, terraforming, clon, fog, nebula, debt, mutiny, upgrade, sell, commander, rift, market, price, metal, miner, doctrine, scientist, blueprint, station, difficulty, music, multiplayer, achievement, minimap, swarm, supernova, refugee, evacuation, overload, defence, coloniser',
  uk: "голод, їжа, гроші, податок, бунт, пауза, швидкість, гарячі клавіші, збереж, перемога, як перемогти, пірати, щит, броня, пальне, дальність, договір, союз, данина, артефакт, черга, лазер, ракети, тераформ, клон, туман, туманність, борг, заколот, поліпшити, модернізація, продати, командир, розлом, ринок, ціни, метал, шахт, доктрин, вчені, п'ять, креслення, станція, складність, музика, мережева, досягнення, мінікарта, рій, наднова, біженці, евакуація, перевантаж",
};

test('every page of the manual is there in three languages, marked up alike', () => {
  const numbered = HELP_TEXT.flatMap((_, n) => FIELDS.map((field) => `help.${n}.${field}`));
  // A new page changes this number and needs its translation in both dictionaries.
  expect(HELP_TEXT).toHaveLength(57);
  for (const texts of [LANG_EN_HELP, LANG_UK_HELP]) {
    // The order counts here as well. manualTexts sorts by page number, so a gap, a repeated number
    // or a numbering that does not start at 0 fails.
    expect(Object.keys(texts)).toEqual(numbered);
    // The map keeps the translated name from the last page of each Russian group; the loop below
    // then demands that name on all the other pages of the group.
    const groups = new Map(HELP_TEXT.map(({ g }, n) => [g, texts[`help.${n}.group`]]));
    expect(groups.size).toBe(8);
    HELP_TEXT.forEach(({ g, b }, n) => {
      expect(texts[`help.${n}.group`]).toBe(groups.get(g));
      // The page number stands on both sides only so that a failure tells which page differs.
      expect([n, tags(texts[`help.${n}.body`])]).toEqual([n, tags(b)]);
    });
  }
  // Checking the Russian tags is enough, since the loop above has shown that the translations use
  // the same ones.
  expect([...new Set(HELP_TEXT.flatMap(({ b }) => b.match(/<[^>]*>/g) ?? []))].sort()).toEqual([
    '</b>',
    '</u>',
    '<b>',
    '<br>',
    '<u>',
  ]);
});

test('no page is left in the alphabet of another language', () => {
  expect(Object.values(LANG_EN_HELP).filter((text) => /[а-яёіїєґ]/i.test(text))).toEqual([]);
  // These four letters belong to Russian but not to Ukrainian; the next check does the reverse for
  // the Russian pages.
  expect(Object.values(LANG_UK_HELP).filter((text) => /[ыэъё]/i.test(text))).toEqual([]);
  expect(HELP_TEXT.filter(({ t, b }) => /[іїєґ]/i.test(t + b))).toEqual([]);
});

test.each(['ru', 'en', 'uk'] as const)('the search finds what players type: %s', (language) => {
  // The examples are read from the search hint that the player sees, so that text has to keep its
  // list after the first ': ' and separate the words with ', '.
  const examples = interfaceText(language, 'map.searchHelp')!.split(': ')[1];
  const words = `${examples}, ${WANTED[language]}`.split(', ');
  // A word has to stand in a page as typed, and a phrase like 'how to win' has to stand there
  // whole. The table of other words in manual-search.ts gives no help here.
  const unknown = words.filter((word) => !PAGES[language].some((page) => page.includes(searchable(word))));
  expect(unknown).toEqual([]);
});
