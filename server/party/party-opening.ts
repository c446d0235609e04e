/**
 * A party's text as the server sends it after every order. It is written part by part into one lasting buffer: as one
 * long string it would take new memory from the system each time, which costs several times more than the writing.
 */
import type { GameState, Star } from '../../src/rules';

const FIRST_SIZE = 1 << 20;
/** Bytes that a character can take in UTF-8. */
const WIDEST = 3;

let buffer = Buffer.allocUnsafe(FIRST_SIZE);
let length = 0;

/** The party as a JSON string that holds its JSON text, up to `PARTY_END`. Good until the next call. */
export function openingOfParty({ galaxy, ...rest }: GameState): Uint8Array {
  length = 0;
  write('"');
  writeQuoted('{"galaxy":{"stars":');
  writeList(galaxy.stars.map(withoutWayBack));
  writeFields({ ...galaxy, stars: undefined });
  writeQuoted('}');
  writeFields(rest);
  return buffer.subarray(0, length);
}

function writeFields(record: object): void {
  for (const [name, value] of Object.entries(record)) {
    if (value === undefined) continue;
    writeQuoted(`,${JSON.stringify(name)}:`);
    if (Array.isArray(value)) writeList(value);
    else writeQuoted(JSON.stringify(value));
  }
}

function writeList(list: readonly unknown[]): void {
  writeQuoted('[');
  list.forEach((item, i) => {
    writeQuoted((i ? ',' : '') + (JSON.stringify(item) ?? 'null'));
  });
  writeQuoted(']');
}

function writeQuoted(text: string): void {
  write(JSON.stringify(text).slice(1, -1));
}

function write(text: string): void {
  if (buffer.length - length < text.length * WIDEST) {
    const larger = Buffer.allocUnsafe(2 * buffer.length + text.length * WIDEST);
    buffer.copy(larger, 0, 0, length);
    buffer = larger;
  }
  length += buffer.write(text, length);
}

/** Colonies refer back to their stars, in memory only. */
export function withoutWayBack(star: Star): Star {
  return star.colony ? { ...star, colony: { ...star.colony, starRef: undefined } } : star;
}
