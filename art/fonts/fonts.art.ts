import { readdir, readFile } from 'node:fs/promises';
import opentype from 'opentype.js';
import woff2 from 'wawoff2';
import type { Asset } from '../asset';
import { SIGNS } from './signs';

/** The letters of the interface, and its pictorial signs as a font of their own. */
const PACKAGES = 'node_modules/@fontsource';
const TEXT_FONTS = ['exo-2', 'tektur'];
const ALPHABETS = ['latin', 'cyrillic'];
const SIGN_WEIGHT = '500';

export const assets: readonly Asset[] = [
  ...TEXT_FONTS.flatMap((font) =>
    ALPHABETS.map((alphabet) => ({
      out: `fonts/${font}-${alphabet}.woff2`,
      make: () => readFile(`${PACKAGES}-variable/${font}/files/${font}-${alphabet}-wght-normal.woff2`),
    })),
  ),
  { out: 'fonts/signs.woff2', make: makeSigns },
  { out: 'fonts/OFL.txt', make: licences },
];

/** The source keeps its signs in many files; the game wants those it uses in one. */
async function makeSigns(): Promise<Uint8Array> {
  const folder = `${PACKAGES}/noto-emoji/files`;
  const files = (await readdir(folder))
    .filter((file) => file.endsWith(`-${SIGN_WEIGHT}-normal.woff2`))
    .sort();
  const found = new Map<number, opentype.Glyph>();
  let size = { unitsPerEm: 0, ascender: 0, descender: 0 };
  for (const file of files) {
    const source = opentype.parse(toBuffer(await woff2.decompress(await readFile(`${folder}/${file}`))));
    size = source;
    for (const sign of SIGNS) {
      const code = sign.codePointAt(0)!;
      const glyph = source.charToGlyph(sign);
      if (glyph.index === 0 || found.has(code)) continue;
      const { advanceWidth, path } = glyph;
      found.set(
        code,
        new opentype.Glyph({ name: `u${code.toString(16)}`, unicode: code, advanceWidth, path }),
      );
    }
  }
  const missing = new opentype.Glyph({
    name: '.notdef',
    unicode: 0,
    advanceWidth: size.unitsPerEm,
    path: undefined,
  });
  const font = new opentype.Font({
    familyName: 'Signs',
    styleName: 'Regular',
    unitsPerEm: size.unitsPerEm,
    ascender: size.ascender,
    descender: size.descender,
    glyphs: [missing, ...[...found].sort(([a], [b]) => a - b).map(([, glyph]) => glyph)],
  });
  return woff2.compress(new Uint8Array(font.toArrayBuffer()));
}

function toBuffer(bytes: Uint8Array): ArrayBuffer {
  return new Uint8Array(bytes).buffer;
}

async function licences(): Promise<string> {
  const folders = [...TEXT_FONTS.map((font) => `${PACKAGES}-variable/${font}`), `${PACKAGES}/noto-emoji`];
  const texts = await Promise.all(folders.map((folder) => readFile(`${folder}/LICENSE`, 'utf8')));
  return texts.join('\n\n');
}
