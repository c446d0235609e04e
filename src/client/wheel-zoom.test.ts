/*
 * Checks which wheel events count as notches and how far each one zooms. The events are bare
 * objects on a made-up clock that runs on through all cases, since the tested module remembers
 * when the last part came.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { isNotch, wheelZoom } from './wheel-zoom';

interface Turn {
  readonly deltaY: number;
  readonly deltaX?: number;
  readonly ctrlKey?: boolean;
}

let now = 0;
function turn({ deltaX = 0, ...event }: Turn, after = 1000): WheelEvent {
  now += after;
  return { deltaX, ...event, timeStamp: now } as WheelEvent;
}

afterEach(() => vi.unstubAllGlobals());

/** As real browsers send them, 16 ms apart. */
test.each<[string, number, readonly number[], boolean]>([
  ['a mouse', 1, [120, 240, 120], true],
  ['a mouse on a page that is shown larger', 1.1, [109.09090672642736, 109.09090672642736], true],
  ['a mouse on a Mac', 2, [4.000244140625, -28.001708984375], true],
  ['a mouse on a Mac and a page that is shown larger', 2.200000047683716, [3.6365854740142822], true],
  ['a trackpad', 2, [1, 4, 8], false],
  ['a quick swipe on a trackpad', 1, [8, 73, 120, 60], false],
])('tells notches from parts: %s', (_, devicePixelRatio, deltas, expected) => {
  // Short deltas are judged in screen pixels: 3.63658… times 2.2 is about 8.0005, two Mac notches.
  vi.stubGlobal('devicePixelRatio', devicePixelRatio);
  // Parts of the case before must lie over 100 ms back, or a long first delta would pass for their
  // continuation.
  now += 1000;
  for (const deltaY of deltas) expect(isNotch(turn({ deltaY }, 16))).toBe(expected);
});

test.each<[string, Turn, number, number]>([
  ['a notch', { deltaY: -120 }, 1, 2],
  ['a notch back', { deltaY: 120 }, 1, 0.25],
  ['small parts that make up a notch', { deltaY: -2 }, 50, 2],
  ['two fingers that spread to twice their distance', { deltaY: -10 * Math.LN2, ctrlKey: true }, 10, 2],
  ['a movement to the side', { deltaX: -30, deltaY: 2 }, 9, 1],
])('zooms by %s', (_, event, times, expected) => {
  vi.stubGlobal('devicePixelRatio', 1);
  // Factors multiply: fifty parts of 2 pixels give 2 ** 0.02 each, together 2.
  expect(wheelZoom(turn(event), 2, 0.25) ** times).toBeCloseTo(expected);
});
