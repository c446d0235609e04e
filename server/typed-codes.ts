/** What looks like a sign of a code on a Russian or Ukrainian keyboard. */
const LIKE: Readonly<Record<string, string>> = {
  А: 'A',
  В: 'B',
  Е: 'E',
  З: '3',
  І: 'I',
  К: 'K',
  М: 'M',
  Н: 'H',
  О: 'O',
  Р: 'P',
  С: 'C',
  Т: 'T',
  У: 'Y',
  Х: 'X',
};

/** A code as it was shown, on whichever keyboard and in whichever case somebody has typed it. */
export function codeFrom(typed: string): string {
  return [...typed.toUpperCase()].map((sign) => LIKE[sign] ?? sign).join('');
}
