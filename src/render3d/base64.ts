const LETTERS = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/';

/** The value of each letter by its character code; every other character counts as 0. */
export const _ТАБЛ64 = decodingTable();

interface DirectDecoder {
  fromBase64?(text: string): Uint8Array;
}

/** Decodes standard and URL-safe letters alike into an array that starts its own storage. */
export function _байтыИзBase64(text: string): Uint8Array<ArrayBuffer> {
  const direct = (Uint8Array as unknown as DirectDecoder).fromBase64;
  if (direct) {
    try {
      const bytes = direct.call(Uint8Array, text) as Uint8Array<ArrayBuffer>;
      return bytes.byteOffset === 0 ? bytes : bytes.slice();
    } catch {
      // URL-safe letters or a lone last character: decoded by hand below.
    }
  }
  return decodeByHand(text);
}

function decodeByHand(text: string): Uint8Array<ArrayBuffer> {
  let length = text.length;
  while (length > 0 && text.charCodeAt(length - 1) === 61) length--;
  const bytes = new Uint8Array(Math.floor((length * 3) / 4));
  const value = (at: number) => _ТАБЛ64[text.charCodeAt(at)] ?? 0;
  let out = 0;
  let at = 0;
  for (; at + 4 <= length; at += 4) {
    const bits = (value(at) << 18) | (value(at + 1) << 12) | (value(at + 2) << 6) | value(at + 3);
    bytes[out++] = bits >> 16;
    bytes[out++] = bits >> 8;
    bytes[out++] = bits;
  }
  const left = length - at;
  if (left >= 2) bytes[out++] = (value(at) << 2) | (value(at + 1) >> 4);
  if (left === 3) bytes[out++] = (value(at + 1) << 4) | (value(at + 2) >> 2);
  return bytes;
}

function decodingTable(): Uint8Array {
  const table = new Uint8Array(256);
  for (let value = 0; value < 64; value++) table[LETTERS.charCodeAt(value)] = value;
  table['-'.charCodeAt(0)] = 62;
  table['_'.charCodeAt(0)] = 63;
  return table;
}
