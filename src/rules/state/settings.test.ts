import { afterEach, expect, it } from 'vitest';
import { memoryStore } from '../../../test/headless';
import { host } from '../host';
import { defaultSettings, loadSettings, SETTINGS_KEY } from './settings';

afterEach(() => {
  host.store = undefined;
});

it.each([
  [{ volMaster: 'abc', uiScale: 1e308, fpsLimit: null }, {}],
  [{ lang: 'de', device: 7, keys: 'Space', glow: 'yes', hints: 3 }, {}],
  [
    { lang: 'uk', volMaster: 0, gameSpeed: 1.5 },
    { lang: 'uk', volMaster: 0, gameSpeed: 1.5 },
  ],
  [{ keys: { endTurn: 'Enter' } }, { keys: { endTurn: 'Enter' } }],
  [{ laterSetting: [1] }, { laterSetting: [1] }],
  [[1, 2], {}],
])('of the stored settings %j it takes what makes sense', (stored, taken) => {
  host.store = memoryStore(new Map([[SETTINGS_KEY, JSON.stringify(stored)]]));
  expect(loadSettings()).toEqual({ ...defaultSettings(), ...taken });
});
