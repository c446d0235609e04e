/** The references of a style sheet to the files it uses. */

/** `url(…)` with its address in double quotes, in single quotes or bare. */
const STYLE_REFERENCE = /url\(\s*(?:"([^"]*)"|'([^']*)'|([^'")\s]+))\s*\)/g;

/** A style sheet in memory has no folder: what it refers to gets its full address, or that of a fresh copy. */
export function переписатьАдресаВСтиле(
  style: string,
  fresh: Readonly<Record<string, string>>,
  folder: string,
): string {
  return style.replace(STYLE_REFERENCE, (reference, double?: string, single?: string, bare?: string) => {
    const address = double ?? single ?? bare ?? '';
    if (!address || /^([a-z][a-z\d+.-]*:|[/#])/i.test(address)) return reference;
    const renewed = fresh[address.replace(/[?#].*$/, '')] ?? folder + address;
    return reference.replace(address, () => renewed);
  });
}
