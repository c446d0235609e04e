/*
 * Checks that maps of a ball close up at their left and right edges, whether painted, resized or
 * blown by the wind, and that a painted value can be read back. The seeds are fixed, so each run
 * sees the same numbers.
 */
import { describe, expect, it } from 'vitest';
import { layerOf, resized, valueAt } from './globe';
import { createNoise, layered } from './noise';
import { blownFrom } from './wind';

const WIDTH = 256;
const noise = createNoise(5);
const clouds = layerOf(WIDTH, (x, y, z) => layered(noise, x * 3, y * 3, z * 3, 2));

/** The largest step between neighbours in a row, and the step over the map's edge. */
function steps({ width, height, data }: typeof clouds): { inside: number; seam: number } {
  let inside = 0;
  let seam = 0;
  for (let row = 0; row < height; row++) {
    const start = row * width;
    for (let column = 1; column < width; column++) {
      inside = Math.max(inside, Math.abs(data[start + column] - data[start + column - 1]));
    }
    seam = Math.max(seam, Math.abs(data[start] - data[start + width - 1]));
  }
  return { inside, seam };
}

describe('a map of a ball', () => {
  it.each([
    ['as painted', clouds],
    ['made larger', resized(clouds, WIDTH * 2)],
    ['blown by the wind', blownFrom(WIDTH, { seed: 3, stir: 0.1, scale: 3, steps: 10 }).y],
  ])('has no seam %s', (_, layer) => {
    const { inside, seam } = steps(layer);
    // The seam is held against the steepest step inside the same map, so no fixed limit has to
    // suit every pattern.
    expect(seam).toBeLessThanOrEqual(inside);
  });

  it('gives back what was painted at a point', () => {
    // 0.2304 + 0.36 + 0.4096 = 1, so the point lies on the unit ball, as `valueAt` expects.
    const at = { x: 0.48, y: 0.6, z: -0.64 };
    expect(valueAt(clouds, at.x, at.y, at.z)).toBeCloseTo(layered(noise, at.x * 3, at.y * 3, at.z * 3, 2), 1);
  });
});
