/*
 * Builds the game's font files: the text fonts are copied as their packages ship them, while the
 * two sign fonts are put together glyph by glyph. `makeSigns` collects glyphs from the emoji
 * package and adds the drawn ones, and the emblems consist of drawn ones alone. Both end in
 * `makeFont`, which strips the dates and packs the result, so equal glyphs give equal bytes.
 */
import { readdir, readFile } from 'node:fs/promises';
import opentype from 'opentype.js';
import woff2 from 'wawoff2';
import type { Asset } from '../asset';
import { EMBLEMS, type Outline, OWN_SIGNS } from './drawn-signs';
import { SIGNS } from './signs';

/** The letters of the interface, and its pictorial signs as a font of their own. */
const PACKAGES = 'node_modules/@fontsource';
/**
 * Also names the folders whose licence texts go into the game, so a font added here brings its
 * licence along.
 */
const TEXT_FONTS = ['exo-2', 'tektur'];
const ALPHABETS = ['latin', 'cyrillic'];
const SIGN_WEIGHT = '500';

/**
 * A parsed opentype font fits this type too, which lets `makeSigns` take its size straight from a
 * source file.
 */
interface FontSize {
  readonly unitsPerEm: number;
  readonly ascender: number;
  readonly descender: number;
}

const OWN_SIZE: FontSize = { unitsPerEm: 1000, ascender: 950, descender: -250 };
/** The side of the square in which signs are drawn, and the height of a line in such squares. */
const DRAWN_SIDE = 24;
const DRAWN_LINE = 1.14;

export const assets: readonly Asset[] = [
  ...TEXT_FONTS.flatMap((font) =>
    ALPHABETS.map((alphabet) => ({
      out: `fonts/${font}-${alphabet}.woff2`,
      make: () => readFile(`${PACKAGES}-variable/${font}/files/${font}-${alphabet}-wght-normal.woff2`),
    })),
  ),
  { out: 'fonts/signs.woff2', make: makeSigns },
  { out: 'fonts/emblems.woff2', make: () => makeFont('Emblems', drawnGlyphs(EMBLEMS), OWN_SIZE) },
  { out: 'fonts/OFL.txt', make: licences },
];

/** The source keeps its signs in many files; the game wants those it uses in one. */
async function makeSigns(): Promise<Uint8Array> {
  const folder = `${PACKAGES}/noto-emoji/files`;
  const files = (await readdir(folder))
    .filter((file) => file.endsWith(`-${SIGN_WEIGHT}-normal.woff2`))
    .sort();
  // Keyed by code point, so a glyph set later replaces an earlier one. With the files sorted, the
  // result doesn't depend on the order in which the folder is listed.
  const found = new Map<number, opentype.Glyph>();
  let size = OWN_SIZE;
  for (const file of files) {
    const source = opentype.parse(toBuffer(await woff2.decompress(await readFile(`${folder}/${file}`))));
    // The last file's size stands for all, since glyphs are taken over without rescaling: the
    // files must share one size.
    size = source;
    for (const sign of SIGNS) {
      const code = sign.codePointAt(0)!;
      const { index, advanceWidth, path } = source.charToGlyph(sign);
      // Index 0 is the glyph for missing characters, so this file doesn't have the sign.
      if (index !== 0) found.set(code, newGlyph(code, path, advanceWidth));
    }
  }
  // The drawn signs come last and so win over the package's glyphs, as for ❤ and 🔊, which are in
  // both lists.
  for (const glyph of drawnGlyphs(OWN_SIGNS, size)) found.set(glyph.unicode!, glyph);
  return makeFont('Signs', [...found.values()], size);
}

function drawnGlyphs(signs: Readonly<Record<string, readonly Outline[]>>, size = OWN_SIZE): opentype.Glyph[] {
  // With OWN_SIZE the line is 1200 units high, so one drawn unit is 1200 / 24 / 1.14 = 43.9 font
  // units.
  const scale = (size.ascender - size.descender) / DRAWN_SIDE / DRAWN_LINE;
  // Centres the square in the line. With OWN_SIZE its foot lies at -250 + 0.07 * 1052.6 = -176,
  // which leaves 74 units free below and above.
  const base = size.descender + ((DRAWN_LINE - 1) / 2) * DRAWN_SIDE * scale;
  return Object.entries(signs).map(([sign, outlines]) => {
    const path = new opentype.Path();
    for (const outline of outlines) {
      outline.forEach(([x, y], i) => {
        const at = [Math.round(x * scale), Math.round(y * scale + base)] as const;
        if (i === 0) path.moveTo(...at);
        else path.lineTo(...at);
      });
      path.close();
    }
    return newGlyph(sign.codePointAt(0)!, path, Math.round(DRAWN_SIDE * scale));
  });
}

function newGlyph(unicode: number, path: opentype.Path, advanceWidth = 0): opentype.Glyph {
  return new opentype.Glyph({ name: `u${unicode.toString(16)}`, unicode, advanceWidth, path });
}

function makeFont(
  familyName: string,
  glyphs: readonly opentype.Glyph[],
  size: FontSize,
): Promise<Uint8Array> {
  const { unitsPerEm, ascender, descender } = size;
  // A font's first glyph must be the one shown for missing characters.
  const missing = new opentype.Glyph({ name: '.notdef', unicode: 0, advanceWidth: unitsPerEm });
  const sorted = [...glyphs].sort((a, b) => (a.unicode ?? 0) - (b.unicode ?? 0));
  const font = new opentype.Font({
    familyName,
    styleName: 'Regular',
    unitsPerEm,
    ascender,
    descender,
    glyphs: [missing, ...sorted],
  });
  return woff2.compress(undated(new Uint8Array(font.toArrayBuffer())));
}

/** Without its times of making, so that the same signs give the same file. The packer mends the checksums. */
function undated(font: Uint8Array): Uint8Array {
  const view = new DataView(font.buffer, font.byteOffset);
  // The font starts with a header of 12 bytes, then 16 bytes for each table: its name first, its
  // offset at byte 8.
  const [directory, entry, offsetInEntry] = [12, 16, 8];
  for (let table = 0; table < view.getUint16(4); table++) {
    const at = directory + table * entry;
    if (String.fromCharCode(...font.subarray(at, at + 4)) !== 'head') continue;
    // In the `head` table the times of creation and change take 8 bytes each, from byte 20 up to
    // 36.
    const [created, untilSizes] = [20, 36];
    const head = view.getUint32(at + offsetInEntry);
    font.fill(0, head + created, head + untilSizes);
  }
  return font;
}

/**
 * The copy has a buffer of exactly its own bytes, even when the input is a view into a larger one.
 */
function toBuffer(bytes: Uint8Array): ArrayBuffer {
  return new Uint8Array(bytes).buffer;
}

async function licences(): Promise<string> {
  const folders = [...TEXT_FONTS.map((font) => `${PACKAGES}-variable/${font}`), `${PACKAGES}/noto-emoji`];
  const texts = await Promise.all(folders.map((folder) => readFile(`${folder}/LICENSE`, 'utf8')));
  return texts.join('\n\n');
}
