/*
 * Turns the finished surface maps of planets and stars into lit balls and pastes them in rows onto
 * one PNG sheet per kind. The last lines drive it: they make the output folder, which must exist
 * before a sheet is written, then list each folder's pictures, keep those matching the first
 * argument and lay them out. Every ball is computed pixel by pixel from its map.
 */
import { mkdir, readdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import sharp from 'sharp';

/**
 * A contact sheet of all worlds and stars as balls, lit the way the map lights them, made from the
 * finished files in dist/game. Look at it after every change: `node build/tool.mjs art/gallery-worlds.ts`.
 */
const GAME = 'dist/game';
const SHEETS = 'dist/gallery';
const GAP = 12;

/** Size of each ball and how many stand in a row. */
const BALL = Number(process.argv[3]) || 420;
const ROW = Number(process.argv[4]) || 4;
const WANTED = process.argv[2] ?? '';

interface Ball {
  readonly file: string;
  readonly star: boolean;
}

async function ballsOf(folder: string, star: boolean): Promise<Ball[]> {
  // A folder that can't be read counts as empty, and then no sheet is written for it.
  const names = await readdir(join(GAME, folder)).catch(() => []);
  return names
    .filter((name) => name.endsWith('.jpg'))
    .sort()
    .map((name) => ({ file: join(folder, name), star }));
}

async function sheet(name: string, balls: readonly Ball[]): Promise<void> {
  if (balls.length === 0) return;
  // With 4 balls of 420 in a row and gaps of 12 the width is 4 * 432 + 12 = 1740, and the sixth
  // ball (index 5) lands at left 444, top 444.
  const width = ROW * (BALL + GAP) + GAP;
  const height = Math.ceil(balls.length / ROW) * (BALL + GAP) + GAP;
  const pictures = await Promise.all(
    balls.map(async (ball, index) => ({
      input: await litBall(ball),
      left: GAP + (index % ROW) * (BALL + GAP),
      top: GAP + Math.floor(index / ROW) * (BALL + GAP),
    })),
  );
  const empty = sharp({ create: { width, height, channels: 3, background: '#05070d' } });
  const file = join(SHEETS, `${name}.png`);
  await writeFile(file, await empty.composite(pictures).png().toBuffer());
  console.log(`${file}: ${balls.map((ball) => ball.file).join(', ')}`);
}

/** The same formulas as the map's sphere program, for a ball seen from the front, its pole tilted. */
async function litBall({ file, star }: Ball): Promise<Buffer> {
  // The map shrinks every surface to this width before it reaches the graphics card.
  const map = sharp(join(GAME, file)).resize(1024, 512);
  const { data, info } = await map.removeAlpha().raw().toBuffer({ resolveWithObject: true });
  const pixels = Buffer.alloc(BALL * BALL * 4);
  const tilt = star ? 0.15 : 0.3;
  const sun = [-0.72, 0.53, 0.45];
  for (let row = 0; row < BALL; row++) {
    for (let column = 0; column < BALL; column++) {
      const x = ((column + 0.5) / BALL) * 2 - 1;
      const y = 1 - ((row + 0.5) / BALL) * 2;
      const square = x * x + y * y;
      if (square > 1) continue;
      const z = Math.sqrt(1 - square);
      // Turns the point about the horizontal axis into the map's own frame, with the north pole
      // leaning towards the viewer.
      const up = y * Math.cos(tilt) + z * Math.sin(tilt);
      const front = z * Math.cos(tilt) - y * Math.sin(tilt);
      const u = 0.5 + Math.atan2(x, front) / (2 * Math.PI);
      const v = Math.acos(Math.max(-1, Math.min(1, up))) / Math.PI;
      const day = Math.max(0, x * sun[0] + y * sun[1] + z * sun[2]);
      const light = star ? 0.5 + 0.8 * z ** 0.55 : 0.06 + 1.05 * day;
      const at = (row * BALL + column) * 4;
      for (let channel = 0; channel < 3; channel++) {
        const surface = smoothPixel(data, info.width, info.height, u, v, channel);
        // A Buffer keeps only the low eight bits of a number, so without the limit light above 255
        // would wrap round to dark.
        pixels[at + channel] = Math.min(255, surface * light + (star ? 0 : 45 * (1 - z) ** 3));
      }
      // Half of BALL is the radius in pixels, so opacity falls from full to none within the last
      // pixel before the edge.
      pixels[at + 3] = 255 * Math.min(1, (1 - Math.sqrt(square)) * BALL * 0.5);
    }
  }
  return sharp(pixels, { raw: { width: BALL, height: BALL, channels: 4 } })
    .png()
    .toBuffer();
}

function smoothPixel(
  data: Buffer,
  width: number,
  height: number,
  u: number,
  v: number,
  channel: number,
): number {
  const column = u * width - 0.5;
  // Stopping just short of the last row keeps top + 1 inside the map.
  const row = Math.max(0, Math.min(height - 1.001, v * height - 0.5));
  const left = Math.floor(column);
  const top = Math.floor(row);
  // Columns wrap round because the map's side edges meet: at width 1024, -1 reads column 1023 and
  // 1024 reads column 0.
  const at = (x: number, y: number) => data[(y * width + ((x + width) % width)) * 3 + channel];
  const upper = at(left, top) * (1 - column + left) + at(left + 1, top) * (column - left);
  const lower = at(left, top + 1) * (1 - column + left) + at(left + 1, top + 1) * (column - left);
  return upper * (1 - row + top) + lower * (row - top);
}

await mkdir(SHEETS, { recursive: true });
const wanted = (ball: Ball) => WANTED.split(',').some((word) => ball.file.includes(word));
await sheet('worlds', (await ballsOf('planets', false)).filter(wanted));
await sheet('stars', (await ballsOf('stars/surface', true)).filter(wanted));
