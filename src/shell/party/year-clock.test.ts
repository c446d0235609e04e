import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { UI } from '../../client/interface-state';
import { turnInterval } from '../../client/year-time';
import { host } from '../../rules/host';
import { newGame } from '../../rules/party';
import { type GameState, type Settings, setG, setSettings, settings } from '../../rules/state';
import { cycleGameSpeed, formatSpeed, startAutoPlay, stopAutoPlay } from './year-clock';

/** The sound with which each year begins. */
const tick = vi.fn();
let scrim: object | null;

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('Element', class {});
  scrim = null;
  vi.stubGlobal('document', {
    getElementById: () => null,
    querySelector: (selector: string) => (selector.startsWith('.scrim') ? scrim : null),
  });
  setSettings({ gameSpeed: 1 } as Settings);
  newGame({ size: 'tiny', opponents: 1, seed: 3 });
  host.звук = tick.mockReset();
});

afterEach(() => {
  stopAutoPlay();
  host.звук = undefined;
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

function yearsAfter(milliseconds: number): number {
  vi.advanceTimersByTime(milliseconds);
  return tick.mock.calls.length;
}

test('a change of speed keeps the share of the year that has passed', () => {
  startAutoPlay();
  expect(yearsAfter(1500)).toBe(0);
  cycleGameSpeed();
  expect(settings.gameSpeed).toBe(1.5);
  expect(yearsAfter(999)).toBe(0);
  expect(yearsAfter(1)).toBe(1);
  expect(yearsAfter(2000)).toBe(2);
});

test('speeds go round, and an unknown one counts as the slowest', () => {
  const shown = [1, 1.5, 2, 3].map((speed) => {
    settings.gameSpeed = speed;
    return `${formatSpeed(speed)} ${turnInterval()}`;
  });
  expect(shown).toEqual(['×1 3000', '×1,5 2000', '×2 1500', '×3 1000']);
  cycleGameSpeed();
  expect(settings.gameSpeed).toBe(1);
  settings.gameSpeed = 7;
  expect(turnInterval()).toBe(3000);
});

test('a held year passes at the first tick after the window closes and is not made up', () => {
  startAutoPlay();
  scrim = {};
  expect(yearsAfter(10_000)).toBe(0);
  scrim = null;
  expect(yearsAfter(2000)).toBe(1);
  expect(yearsAfter(3000)).toBe(2);
});

test('no year passes on a phone that was put away, but at a computer they go on', () => {
  let hasMouse = false;
  vi.stubGlobal('matchMedia', () => ({ matches: hasMouse }));
  startAutoPlay();
  Object.assign(document, { hidden: true });
  expect(yearsAfter(10_000)).toBe(0);
  hasMouse = true;
  expect(yearsAfter(3000)).toBe(1);
  hasMouse = false;
  Object.assign(document, { hidden: false });
  expect(yearsAfter(3000)).toBe(2);
});

test('a year that fails does not stop the clock', () => {
  tick.mockImplementationOnce(() => {
    throw new Error('a broken year');
  });
  startAutoPlay();
  expect(() => vi.advanceTimersByTime(3000)).toThrow('a broken year');
  expect(yearsAfter(3000)).toBe(2);
});

test('the clock ends with the party, and never starts in a network party', () => {
  startAutoPlay(0.99);
  setG({ turn: 2, over: true } as GameState);
  expect(yearsAfter(150)).toBe(0);
  expect(UI.autoPlay).toBe(false);
  setG({ turn: 2, сетеваяИгра: true } as GameState);
  startAutoPlay();
  expect(UI.autoPlay).toBe(false);
});
