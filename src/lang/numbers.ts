/** How numbers are written and counted in the player's language. */
import { interfaceText, ЯЗЫК } from './languages';
import { msg, type SlotValues } from './text-lookup';

const MINUS = '−';
/** How the keys of one text end in its three forms. */
const FORM_ENDS = [
  ['1', '2', '5'],
  ['.one', '.few', '.many'],
] as const;

/** Made at first use and kept: making one takes a hundred times as long as using it. */
const pluralRules: Record<string, Intl.PluralRules> = {};
const numberFormats: Record<string, Intl.NumberFormat> = {};

/** The word that goes with a number. English has one for 1 and takes `many` for all others; a fraction takes `few`. */
export function plural<Form>(n: number, one: Form, few: Form, many: Form): Form {
  pluralRules[ЯЗЫК] ??= new Intl.PluralRules(ЯЗЫК);
  const category = pluralRules[ЯЗЫК].select(n);
  if (category === 'one') return one;
  if (category === 'many' || ЯЗЫК === 'en') return many;
  return few;
}

/**
 * The text of a key in the form that goes with a number: `time.year` has the forms `time.year1`, `time.year2` and
 * `time.year5`. Rules use it, since a room server leaves the choice to each player's language.
 */
export function countedText(stem: string, n: number, values?: SlotValues): string {
  return msg(countedKey(stem, n), { ...values, _count: n });
}

/** The same key in the form that the number takes in the present language. */
export function recountedKey(key: string, n: number): string {
  const end = FORM_ENDS.flat().find((each) => key.endsWith(each));
  return end ? countedKey(key.slice(0, -end.length), n) : key;
}

/** With a decimal comma where the language has one, and no digits that say nothing: 2,5 but 3. */
export function shownNumber(n: number, digits = 1): string {
  return formatted(n, 0, digits);
}

/** With all its digits, for figures that change beside one another: 3,0. */
export function fixedNumber(n: number, digits = 1): string {
  return formatted(n, digits, digits);
}

/** With its sign: +2,5, −3, 0. */
export function signedNumber(n: number, digits = 1): string {
  const text = shownNumber(n, digits);
  return text === '0' || text.startsWith(MINUS) ? text : `+${text}`;
}

function countedKey(stem: string, n: number): string {
  const isKnown = ([one]: readonly string[]) => interfaceText('ru', stem + one) !== undefined;
  const [one, few, many] = FORM_ENDS.find(isKnown) ?? FORM_ENDS[0];
  return stem + plural<string>(n, one, few, many);
}

function formatted(n: number, least: number, most: number): string {
  const key = `${ЯЗЫК}${least}${most}`;
  const options = { minimumFractionDigits: least, maximumFractionDigits: most, useGrouping: false };
  numberFormats[key] ??= new Intl.NumberFormat(ЯЗЫК, options);
  const text = numberFormats[key].format(n).replace('-', MINUS);
  return /[1-9]/.test(text) ? text : text.replace(MINUS, '');
}
