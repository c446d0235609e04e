import { expect, test } from 'vitest';
import { isNotch, wheelZoom } from './wheel-zoom';

interface Turn {
  readonly deltaY: number;
  readonly deltaX?: number;
  readonly ctrlKey?: boolean;
  readonly wheelDeltaY?: number;
}

const turn = ({ deltaX = 0, ...event }: Turn) => ({ deltaX, ...event }) as WheelEvent;

/** As real browsers send them, some of them with a figure for whole notches even for the smallest part. */
test.each<[string, Turn, boolean]>([
  ['a mouse', { deltaY: -100, wheelDeltaY: 120 }, true],
  ['a mouse in a browser that has no such figure', { deltaY: 57 }, true],
  ['a mouse on a Mac, turned slowly', { deltaY: 4.000244140625, wheelDeltaY: -120 }, true],
  ['a mouse on a Mac, turned faster', { deltaY: -28.001708984375, wheelDeltaY: 120 }, true],
  ['a trackpad', { deltaY: 4, wheelDeltaY: -120 }, false],
  ['a quick swipe on a trackpad', { deltaY: 73, wheelDeltaY: -219 }, false],
])('tells notches from parts: %s', (_, event, expected) => {
  expect(isNotch(turn(event))).toBe(expected);
});

test.each<[string, Turn, number, number]>([
  ['a notch', { deltaY: -120 }, 1, 2],
  ['a notch back', { deltaY: 120 }, 1, 0.25],
  ['small parts that make up a notch', { deltaY: -2 }, 50, 2],
  ['two fingers that spread to twice their distance', { deltaY: -10 * Math.LN2, ctrlKey: true }, 10, 2],
  ['a movement to the side', { deltaX: -30, deltaY: 2 }, 9, 1],
])('zooms by %s', (_, event, times, expected) => {
  expect(wheelZoom(turn(event), 2, 0.25) ** times).toBeCloseTo(expected);
});
