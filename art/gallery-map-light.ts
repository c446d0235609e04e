/*
 * Draws every ship with the map's own WebGL programs into one contact sheet, then measures the
 * same meshes and logs the figures. `mapLightSheet` sets up the shared state `_к3`, on which every
 * later drawing here relies, and waits for each mesh before it draws any. The measurements reuse
 * the canvas at a small size, so they follow once the sheet has been saved as an image.
 */
import { _к3 } from '../src/map/gpu/map-gpu-state';
import type { MapMesh, SceneCamera } from '../src/map/gpu/map-records';
import { makeScenePrograms } from '../src/map/gpu/programs';
import {
  _к3ВключитьСетки,
  _к3МатрицаКорабля,
  _к3НарисоватьСетку,
  _к3Сетка,
} from '../src/map/gpu/ship-meshes';
import type { ModelHandle } from '../src/render3d';

/**
 * The ships as the map and the battles draw them: from afar, on several courses, before dark space and
 * before a bright star. The figures tell where a fleet burns out, where it is too dark, and which of its
 * hulls can't be told apart.
 */
const PICTURES = [
  { size: 200, course: 0.5, x: 0, y: 0 },
  { size: 200, course: 3.7, x: 200, y: 0 },
  { size: 60, course: 0, x: 400, y: 140 },
  { size: 60, course: 2, x: 460, y: 140 },
  { size: 60, course: 3.5, x: 400, y: 80 },
  { size: 60, course: 5, x: 460, y: 80 },
  { size: 24, course: 0, x: 400, y: 56 },
  { size: 24, course: 2.4, x: 424, y: 56 },
  { size: 60, course: 0, x: 400, y: 0, isBeforeStar: true },
  { size: 60, course: 2, x: 460, y: 0, isBeforeStar: true },
] as const;
/**
 * One ship's pictures take 520 by 200 pixels, so each cell leaves a gap of 4.
 */
const [COLUMNS, COLUMN, ROW] = [3, 524, 204];
const COURSES = [0, 1, 2, 3, 4, 5];
const MAP_TILT = 0.8;
const DARK_SKY = [0.03, 0.045, 0.09] as const;
const BRIGHT_STAR = [1, 0.93, 0.74] as const;

/** Side of the pictures that are measured, and the share of a common outline above which hulls are alike. */
const MASK = 64;
/**
 * A share of common pixels among those that either hull covers: two hulls of 1000 pixels with 800
 * in common give 800 / 1200 = 0.67 and pass, with 850 in common 0.74 and are reported.
 */
const TOO_ALIKE = 0.7;
const WHITE = 250;

interface Ship {
  readonly name: string;
  readonly mesh: MapMesh;
}

export async function mapLightSheet(models: readonly ModelHandle[]): Promise<string> {
  const canvas = document.createElement('canvas');
  [canvas.width, canvas.height] = [COLUMN * COLUMNS, Math.ceil(models.length / COLUMNS) * ROW];
  const gl = canvas.getContext('webgl', { antialias: true, preserveDrawingBuffer: true })!;
  _к3.gl = gl;
  _к3.пр = makeScenePrograms(gl);
  // Buffers belong to the WebGL context that made them, so meshes from an earlier sheet can't
  // serve this one.
  _к3.сетки.clear();
  // `clear` ignores the viewport but keeps to the scissor box. Without the test each picture would
  // wipe the whole sheet.
  gl.enable(gl.SCISSOR_TEST);

  const ships: Ship[] = [];
  for (const model of models) ships.push({ name: model.состояние().имя, mesh: await loaded(model) });
  ships.forEach(({ mesh }, i) => {
    // WebGL counts y from the bottom, so rows are taken off the height: with 7 ships the canvas is
    // 612 high, and ship 4 starts at x 524 and y 612 - 2 * 204 = 204.
    const [left, low] = [(i % COLUMNS) * COLUMN, canvas.height - (Math.floor(i / COLUMNS) + 1) * ROW];
    for (const picture of PICTURES) {
      const sky = 'isBeforeStar' in picture ? BRIGHT_STAR : DARK_SKY;
      gl.viewport(left + picture.x, low + picture.y, picture.size, picture.size);
      gl.scissor(left + picture.x, low + picture.y, picture.size, picture.size);
      draw(mesh, sky, picture.course, MAP_TILT);
    }
  });
  // Must come before the measurements, which draw over the lower left corner.
  const sheet = canvas.toDataURL('image/png');
  gl.viewport(0, 0, MASK, MASK);
  gl.scissor(0, 0, MASK, MASK);
  ships.forEach(reportLight);
  reportAlike(ships);
  return sheet;
}

/**
 * Asks again every 10 ms, at least 5 seconds in all, and then throws, so a sheet isn't drawn with
 * a ship left out.
 */
async function loaded(model: ModelHandle): Promise<MapMesh> {
  for (let tries = 0; tries < 500; tries++) {
    const mesh = _к3Сетка(model);
    if (mesh) return mesh;
    await new Promise((done) => setTimeout(done, 10));
  }
  throw new Error(`${model.состояние().имя} doesn't load`);
}

/** The ship fills the viewport as it fills a map frame; `tilt` 0 looks straight down. */
function draw(mesh: MapMesh, sky: readonly [number, number, number], course: number, tilt: number): void {
  const gl = _к3.gl!;
  // With depth writing off, `clear` would leave the old depths, and they could hide parts of the
  // next ship.
  gl.depthMask(true);
  gl.clearColor(...sky, 1);
  gl.clear(gl.COLOR_BUFFER_BIT | gl.DEPTH_BUFFER_BIT);
  const [s, c] = [Math.sin(tilt), Math.cos(tilt)];
  // Written column by column, without perspective. At tilt 0 the screen's y is -z and depth is
  // -0.1 * y, so higher parts are nearer. The factor 0.1 flattens depth to keep the hull within
  // the clipping range.
  const vp = Float32Array.of(1, 0, 0, 0, 0, s, -0.1 * c, 0, 0, -c, -0.1 * s, 0, 0, 0, 0, 1);
  _к3ВключитьСетки({ vp } as SceneCamera);
  _к3НарисоватьСетку(mesh, _к3МатрицаКорабля(mesh, 0, 0, 0, course, 0, 1 / 1.025));
}

/**
 * The background is black, so any pixel with light in it belongs to the ship. The caller must have
 * set viewport and scissor to MASK, as `mapLightSheet` does before it measures.
 */
function pixelsOf(mesh: MapMesh, course: number, tilt: number): Uint8Array {
  const pixels = new Uint8Array(MASK * MASK * 4);
  draw(mesh, [0, 0, 0], course, tilt);
  _к3.gl!.readPixels(0, 0, MASK, MASK, _к3.gl!.RGBA, _к3.gl!.UNSIGNED_BYTE, pixels);
  return pixels;
}

/**
 * Gathers the ship's pixels over all COURSES, so a glare seen from one side weighs only its part.
 */
function reportLight({ name, mesh }: Ship): void {
  let [sum, white, count] = [0, 0, 0];
  for (const course of COURSES) {
    const pixels = pixelsOf(mesh, course, MAP_TILT);
    for (let i = 0; i < pixels.length; i += 4) {
      const [r, g, b] = pixels.subarray(i, i + 3);
      if (r + g + b === 0) continue;
      count++;
      sum += (r + g + b) / 3;
      // The darkest channel decides: (255, 252, 250) counts as white, (255, 255, 240) doesn't.
      if (Math.min(r, g, b) >= WHITE) white++;
    }
  }
  const share = ((100 * white) / count).toFixed(1);
  console.log(`${name}: ${mesh.n} vertices, mean light ${Math.round(sum / count)}, white ${share} %`);
}

/**
 * Compares the outlines as seen straight from above on the same course, regardless of colour and
 * light.
 */
function reportAlike(ships: readonly Ship[]): void {
  const outlines = ships.map(({ mesh }) => {
    const pixels = pixelsOf(mesh, 0, 0);
    return Array.from({ length: MASK * MASK }, (_, i) =>
      pixels.subarray(4 * i, 4 * i + 3).some((v) => v > 0),
    );
  });
  // Each hull is paired with those before it, so every pair comes once: 11 ships make 55 pairs.
  const pairs = outlines.flatMap((mine, i) =>
    outlines.slice(0, i).map((other, j) => {
      const both = mine.filter((isInside, at) => isInside && other[at]).length;
      const either = mine.filter((isInside, at) => isInside || other[at]).length;
      return { share: both / either, text: `${ships[i].name} and ${ships[j].name}` };
    }),
  );
  pairs.sort((a, b) => b.share - a.share);
  pairs.forEach(({ share, text }, i) => {
    const verdict = share > TOO_ALIKE ? 'look alike' : 'are the closest';
    // The closest pair is logged in any case, to show how much room is left; others follow only
    // above the limit.
    if (i === 0 || share > TOO_ALIKE) console.log(`${text} ${verdict}: ${share.toFixed(3)}`);
  });
}
