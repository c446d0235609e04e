/*
 * Checks that loading filters a stored record value by value, and that saving merges changes from
 * two windows. Both go through `host.store`, which each test fills with a store in memory and the
 * hook afterwards removes.
 */
import { afterEach, expect, it } from 'vitest';
import { memoryStore } from '../../../test/headless';
import { host } from '../host';
import { defaultSettings, loadSettings, SETTINGS_KEY, saveSettings } from './settings';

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
  // The expected record is the defaults plus what passed: a bad value costs only itself, an
  // unknown key is kept, and a list counts as no record.
  host.store = memoryStore(new Map([[SETTINGS_KEY, JSON.stringify(stored)]]));
  expect(loadSettings()).toEqual({ ...defaultSettings(), ...taken });
});

it('writes what has changed in this window, and leaves what another one has changed', () => {
  host.store = memoryStore();
  // Two separate records, each with its own remembered text, stand for two windows.
  const [here, there] = [loadSettings(), loadSettings()];
  // `Object.assign` keeps the same object, under which that text is remembered; a fresh copy would
  // be written whole.
  saveSettings(Object.assign(there, { lang: 'uk', musicOn: false, keys: { ...there.keys, map: 'KeyN' } }));
  saveSettings(Object.assign(here, { gameSpeed: 2, hints: { turnButton: true } }));
  saveSettings(Object.assign(there, { hints: { colony: true } }));
  // This record still has the old `map` key, but unchanged since its load, so the stored `KeyN`
  // survives.
  saveSettings(Object.assign(here, { keys: { ...here.keys, fleet: 'KeyV' } }));
  const { keys } = defaultSettings();
  expect(loadSettings()).toEqual({
    ...defaultSettings(),
    lang: 'uk',
    musicOn: false,
    gameSpeed: 2,
    keys: { ...keys, map: 'KeyN', fleet: 'KeyV' },
    hints: { turnButton: true, colony: true },
  });
});
