/** How numbers are written, and which word goes with them. */
import { interfaceText, ЯЗЫК } from './languages';
import { msg, type SlotValues } from './text-lookup';

const MINUS = '−';
/** How the keys of one text end in its three forms. */
const FORM_ENDS = [
  ['1', '2', '5'],
  ['.one', '.few', '.many'],
] as const;

/** The word that goes with a number, by the Russian rule. English keeps its first form for 1 alone: 21 colonies. */
export function plural<Form>(n: number, one: Form, few: Form, many: Form): Form {
  if (ЯЗЫК === 'en') return n === 1 ? one : many;
  const [units, belowHundred] = [n % 10, n % 100];
  if (units === 1 && belowHundred !== 11) return one;
  return units >= 2 && units <= 4 && (belowHundred < 10 || belowHundred >= 20) ? few : many;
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

/** With a point in every language, and no digits that say nothing: 2.5 but 3. */
export function shownNumber(n: number, digits = 1): string {
  return String(rounded(n, digits)).replace('-', MINUS);
}

/** With all its digits, for figures that change beside one another: 3.0. */
export function fixedNumber(n: number, digits = 1): string {
  return rounded(n, digits).toFixed(digits).replace('-', MINUS);
}

function countedKey(stem: string, n: number): string {
  const isKnown = ([one]: readonly string[]) => interfaceText('ru', stem + one) !== undefined;
  const [one, few, many] = FORM_ENDS.find(isKnown) ?? FORM_ENDS[0];
  return stem + plural<string>(n, one, few, many);
}

function rounded(n: number, digits: number): number {
  return Math.round(n * 10 ** digits) / 10 ** digits;
}
