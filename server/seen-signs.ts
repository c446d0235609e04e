/** Of letters, symbols and marks these draw nothing. */
const BLANKS = /[\p{Default_Ignorable_Code_Point}\u2800\ufffc\u{13441}\u{13442}\u{16fe4}\u{1d159}]/gu;

/** What others see of a name, blanks that look like none left out. */
export function seenSigns(name: string): string {
  return name.replace(BLANKS, '');
}
