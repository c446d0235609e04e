/** Fills every text the way the game does, with real names and numbers, and reads the sentences that come out. */
import { readFileSync } from 'node:fs';
import { parseAst } from 'rolldown/parseAst';
import { afterAll, expect, test } from 'vitest';
import { moduleFiles } from '../../build/modules';
import { popUnit, yearsText, yearWord } from '../rules';
import type { LangCode } from './dictionary';
import { interfaceText, LANGS, setLang } from './languages';
import { caps } from './markers';
import { countedText, plural } from './numbers';
import { OWN_TEXTS } from './own-texts';
import { LANG_RU } from './ru/ui';
import { msg, type SlotValue, t } from './text-lookup';

const KEYS = [...Object.keys(LANG_RU), ...Object.keys(OWN_TEXTS)];

/** A plural name, a singular one, and one that a player typed. */
const SAMPLES = [
  { n: 1, power: 'НОКТИДЫ', star: 'ЛИРА' },
  { n: 2, power: 'ВЕКС', star: 'ПОЛЛУКС' },
  { n: 5, power: 'Anna & Co', star: 'ВЕГА' },
  { n: 21, power: 'НОКТИДЫ', star: 'КАССИОПЕЯ' },
];
type Sample = (typeof SAMPLES)[number];
const RIVAL = 'СИЛЬФЫ';
const THING = 'кристаллы';

/** The rules put in these numbers alone. */
const FEW_NUMBERS: Readonly<Record<string, readonly number[]>> = {
  'log.supernova': [6, 10],
  'log.starUnstable': [6, 10],
  'log.migration': [8, 14],
  'log.timedLeft': [5, 10, 25, 50],
  'setup.grace': [45, 85, 150],
  'setup.goal.domination': [24],
  'setup.goal.economy': [42_000],
  'setup.goal.timed': [300],
};

/** What may follow a number: any, or only one that is not counted like one or two. */
const AFTER_NUMBER: Readonly<Record<LangCode, readonly [any: string, many: string]>> = {
  ru: [
    'без в вместо г ед еды за звёзд из ит к каждый кадр колон кор млн откроется пищи произв производства с св сверх слишком уровень уровня',
    'лет очков',
  ],
  en: [
    'a above col defence en every food for fps from idle in instead is ly lost million more of opens production refunded relics returned rp short shown stars to unarmed unlocked waiting when y',
    'years yrs',
  ],
  uk: [
    'без виробн виробництва відкриється до з за замість зір із їжі кадр колон кор млн надто од на понад р рівень рівня с св у щороку',
    'років очок',
  ],
};

/** Next to a name, these verbs would need its number and these prepositions its case, but a name has one form. */
const BESIDE_NAME: Readonly<Record<LangCode, readonly [verb: string, preposition: string]>> = {
  ru: ['\\p{L}+(?:ла|ил|[аяиеую]т|ёт)', 'у|к|от|из|с|в|на|по|для|против|между|за|до|о'],
  en: ['(?:has|is|was|\\p{L}+[^s\\P{L}]s)', 'nothing'],
  uk: ['\\p{L}+(?:ла|ив|ає|ує|ить|[уюя]ть)', 'у|в|до|від|із|з|на|по|біля|для|проти|між|за|про'],
};
/** A person asks; the sale of a ship is written for computer players alone; a race is always many. */
const KNOWN_NUMBER = ['net.askResume', 'log.soldShip', 'toast.raceNoPath'];

const FORM_ENDS = ['', '1', '2', '5', '.one', '.few', '.many'];

interface Node {
  readonly type?: string;
  readonly [field: string]: unknown;
}

/** A call that fills texts, with every name that stands behind the value of a slot. */
interface Filling {
  readonly keys: readonly string[];
  readonly slots: Readonly<Record<string, readonly string[]>>;
  readonly isSpelledOut: boolean;
}

const FILLINGS = moduleFiles().flatMap(fillingsIn);

afterAll(() => setLang('ru'));

test.each(Object.keys(LANGS) as LangCode[])('every text reads right with real values: %s', (language) => {
  setLang(language);
  const [any, many] = AFTER_NUMBER[language].map((words) => words.split(' '));
  const [verb, preposition] = BESIDE_NAME[language];
  const isMany = (n: number) => (language === 'en' ? n !== 1 : plural(n, false, false, true));
  const fits = (n: number, word: string) => any.includes(word) || (isMany(n) && many.includes(word));

  const wrong = sentences().filter(({ key, text, chosen, power, star }) => {
    const counted = [
      ...text.toLowerCase().matchAll(/(?<![\d/])(\d+)\s(\p{L}+)(?![\p{L}(])(?:\s(\p{L}+))?/gu),
    ];
    const isMisfit = ([, n, word, next]: RegExpExecArray) =>
      chosen.includes(word) ? many.includes(next) : !fits(Number(n), word);
    if (counted.some(isMisfit)) return true;
    const agreeing = `(?<!держава )${power} ${verb}(?!\\p{L})`;
    const inflecting = `(?<!\\p{L})(?:${preposition}) (?:${power}|${star}|${RIVAL})`;
    return !KNOWN_NUMBER.includes(key) && new RegExp(`${agreeing}|${inflecting}`, 'iu').test(text);
  });
  expect(wrong.map(({ key, text }) => `${key}: ${text}`)).toEqual([]);
});

test('the code that fills a text has a value for each of its slots', () => {
  const spelledOut = FILLINGS.filter(({ isSpelledOut }) => isSpelledOut);
  expect(spelledOut.length).toBeGreaterThan(250);
  const unfilled = spelledOut.flatMap(({ keys, slots }) =>
    keys.flatMap((key) =>
      slotsOf(key)
        .filter((slot) => !slots[slot])
        .map((slot) => `${key} {${slot}}`),
    ),
  );
  expect(unfilled).toEqual([]);
});

interface Sentence extends Sample {
  readonly key: string;
  readonly text: string;
  /** The words that the game chose to go with the number. */
  readonly chosen: readonly string[];
}

function sentences(): Sentence[] {
  return KEYS.filter((key) => slotsOf(key).length).flatMap((key) =>
    SAMPLES.filter(({ n }) => formFor(key, n) === key)
      .flatMap((sample) => (FEW_NUMBERS[key] ?? [sample.n]).map((n) => ({ ...sample, n })))
      .map((sample) => {
        const values = valuesFor(key, sample);
        const words = formFor(key, 1) === formFor(key, 5) ? Object.values(values).join(' ') : t(key);
        const chosen = words
          .toLowerCase()
          .split(' ')
          .filter((word) => word !== THING);
        return { ...sample, key, text: msg(key, values).replace(/<[^>]+>/g, ''), chosen };
      }),
  );
}

function valuesFor(key: string, sample: Sample): Record<string, SlotValue> {
  const named = FILLINGS.find(({ keys }) => keys.includes(key))?.slots ?? {};
  return Object.fromEntries(slotsOf(key).map((slot) => [slot, slotValue(slot, named[slot] ?? [], sample)]));
}

/** By the functions that the code calls for the slot; else a name or a number, by the name of the slot. */
function slotValue(slot: string, names: readonly string[], { n, power, star }: Sample): SlotValue {
  const [one, few, many = few] = names.filter((name) => name.includes('.') && interfaceText('ru', name));
  if (names.includes('yearsText')) return names.includes('caps') ? caps(yearsText(n)) : yearsText(n);
  if (names.includes('yearWord')) return yearWord(n);
  if (names.includes('popUnit')) return popUnit();
  if (names.includes('plural')) return t(plural(n, one, few, many));
  if (names.includes('countedText'))
    return countedText(names.find((name) => interfaceText('ru', `${name}1`))!, n);
  if (names.includes('wordFor')) return t(one).split('|')[plural(n, 0, 1, 2)];
  if (/^(кто|раса)$/.test(slot)) return power;
  if (/^(кому|скем|враг|у)$/.test(slot)) return RIVAL;
  if (/^(где|куда|откуда|звезда)$/.test(slot)) return star;
  return /^(что|год|размер|код|знак|значок|корпус|руда)$/.test(slot) ? THING : n;
}

/** The key that the game takes for this number, where a text has three forms. */
function formFor(key: string, n: number): string {
  const [end] = key.match(/(?:[125]|one|few|many)$/) ?? [];
  if (!end) return key;
  const stem = key.slice(0, -end.length);
  const ends = /\d/.test(end) ? ['1', '2', '5'] : ['one', 'few', 'many'];
  return ends.every((each) => interfaceText('ru', stem + each))
    ? stem + plural(n, ends[0], ends[1], ends[2])
    : key;
}

/** A language may do without the year word, but no text has a slot that the Russian one lacks. */
function slotsOf(key: string): string[] {
  return [...interfaceText('ru', key)!.matchAll(/\{([^}]+)\}/g)].map(([, slot]) => slot);
}

function fillingsIn(file: string): Filling[] {
  const code = readFileSync(file, 'utf8');
  if (!/\b(?:msg(?:Html)?|countedText)\(/.test(code)) return [];
  const nodes = nodesIn(parseAst(code, { lang: 'ts' }));
  const constants = nodes.filter(({ type }) => type === 'VariableDeclarator');
  const meaningOf = (name: string) =>
    constants.filter(({ id }) => nameOf(id) === name).map(({ init }) => init);
  const propertiesOf = (record: unknown): Node[] => {
    const { type, properties, argument } = (record ?? {}) as Node;
    if (type === 'Identifier') return meaningOf(nameOf(record)).flatMap(propertiesOf);
    if (type === 'SpreadElement') return propertiesOf(argument);
    return type === 'Property' ? [record as Node] : ((properties ?? []) as Node[]).flatMap(propertiesOf);
  };
  return nodes
    .filter(
      ({ type, callee }) =>
        type === 'CallExpression' && /^(?:msg(?:Html)?|countedText)$/.test(nameOf(callee)),
    )
    .map((call) => {
      const [key, record] = call.arguments as Node[];
      const slots = propertiesOf(record).map(({ key: slot, value }) => {
        const names = namesIn(value);
        return [nameOf(slot), [...names, ...names.flatMap(meaningOf).flatMap(namesIn)]];
      });
      return {
        keys: namesIn(key)
          .flatMap((name) => FORM_ENDS.map((end) => name + end))
          .filter((name) => interfaceText('ru', name)),
        slots: Object.fromEntries(slots),
        isSpelledOut: record?.type === 'ObjectExpression',
      };
    });
}

function nodesIn(part: unknown): Node[] {
  if (typeof part !== 'object' || part === null) return [];
  return [part as Node, ...Object.values(part).flatMap(nodesIn)];
}

function namesIn(part: unknown): string[] {
  return nodesIn(part).map(nameOf).filter(Boolean);
}

function nameOf(node: unknown): string {
  const { name, value } = (node ?? {}) as Node;
  return typeof (name ?? value) === 'string' ? String(name ?? value) : '';
}
