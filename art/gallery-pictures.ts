/*
 * Lays the built game's pictures out on two PNG sheets, so the game must have been built into
 * `dist/game` first. The work runs at the top level, backgrounds first and icons after them:
 * `piece` crops one picture to its size and place, and `sheet` joins the pieces and writes the
 * file. The constants must stay above these calls, which read them while the module loads.
 */
import { mkdir, readdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import sharp from 'sharp';
import { PHONE } from '../test/phones';

/**
 * Contact sheets of every background as a wide screen and as an upright phone crop it, and of every
 * icon at the size it is used at: `node build/tool.mjs art/gallery-pictures.ts [part of a name]`.
 */
const GAME = 'dist/game';
const SHEETS = 'dist/gallery';
const GAP = 12;
const WIDE = { width: 1440, height: 900 };
/**
 * Narrows the backgrounds alone. Without an argument it is empty, and every name contains that.
 */
const WANTED = process.argv[2] ?? '';

const pictures = (await readdir(GAME))
  .filter((name) => name.endsWith('.jpg') && name.includes(WANTED))
  .sort();
await mkdir(SHEETS, { recursive: true });
await sheet(
  'backgrounds',
  await Promise.all(
    pictures.flatMap((name, index) => {
      // Each row is as high as the wide crop: the second one starts at 12 + 912 = 924.
      const top = GAP + index * (WIDE.height + GAP);
      return [piece(name, WIDE, GAP, top), piece(name, PHONE, WIDE.width + 2 * GAP, top)];
    }),
  ),
);

const icons = (await readdir(join(GAME, 'icons'))).filter((name) => name.endsWith('.png')).sort();
// Five icons to a row, each in a cell of 260 by 144 with its three sizes side by side; the largest
// ends at 104 + 128 = 232.
await sheet(
  'icons',
  await Promise.all(
    icons.flatMap((name, index) =>
      [25, 50, 128].map((size, column) =>
        piece(
          join('icons', name),
          { width: size, height: size },
          GAP + (index % 5) * 260 + [0, 40, 104][column],
          GAP + Math.floor(index / 5) * 144,
        ),
      ),
    ),
  ),
);

/**
 * sharp places a piece by `input`, `left` and `top`; `size` is there for `sheet` to work out its
 * extent.
 */
interface Piece {
  readonly input: Buffer;
  readonly left: number;
  readonly top: number;
  readonly size: { readonly width: number; readonly height: number };
}

async function piece(name: string, size: Piece['size'], left: number, top: number): Promise<Piece> {
  return {
    input: await sharp(join(GAME, name))
      .resize({ ...size, fit: 'cover' })
      .png()
      .toBuffer(),
    left,
    top,
    size,
  };
}

async function sheet(name: string, pieces: readonly Piece[]): Promise<void> {
  // The farthest right and lower edges decide the sheet's size, plus a gap to match the one at the
  // start.
  const width = Math.max(...pieces.map(({ left, size }) => left + size.width)) + GAP;
  const height = Math.max(...pieces.map(({ top, size }) => top + size.height)) + GAP;
  const empty = sharp({ create: { width, height, channels: 3, background: '#131c33' } });
  const file = join(SHEETS, `${name}.png`);
  await writeFile(
    file,
    await empty
      .composite([...pieces])
      .png()
      .toBuffer(),
  );
  console.log(file);
}
