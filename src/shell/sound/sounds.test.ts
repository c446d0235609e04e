import { beforeEach, expect, test, vi } from 'vitest';
import { type Settings, setSettings, settings } from '../../rules/state';
import { _громкостьЗвуков, loadEffects, звук } from './sounds';

/** As much of the browser's player as an effect needs. */
class Track {
  paused = true;
  ended = false;
  currentTime = 0;
  volume = 1;
  playbackRate = 1;
  starts = 0;
  src = '';
  preload = 'auto';
  constructor() {
    tracks.push(this);
  }
  cloneNode(): Track {
    return Object.assign(new Track(), { src: this.src, preload: this.preload });
  }
  async play(): Promise<void> {
    this.paused = false;
    this.starts++;
  }
}

const tracks: Track[] = [];
const playing = (name: string) => tracks.filter((track) => track.src.includes(name) && track.starts > 0);

beforeEach(() => {
  vi.stubGlobal('Audio', Track);
  setSettings({ sfxOn: true, volMaster: 80, volSfx: 70 } as Settings);
});

test('rapid fire overlaps, and beyond the tracks the one that has played longest starts again', () => {
  for (let i = 0; i < 6; i++) звук('laser');
  expect(playing('laser')).toHaveLength(6);
  playing('laser')[3].currentTime = 0.4;
  звук('laser', 1, 3);
  expect(playing('laser').map((track) => track.starts)).toEqual([1, 1, 1, 2, 1, 1]);
  expect(playing('laser')[3]).toMatchObject({ currentTime: 0, playbackRate: 2.5 });
});

test('volumes multiply, and what can’t be heard isn’t played', () => {
  звук('click');
  expect(playing('click')[0].volume).toBeCloseTo(0.196);
  звук('win', 0.02);
  звук('no such sound');
  settings.sfxOn = false;
  звук('win');
  expect(playing('win')).toEqual([]);
  expect(_громкостьЗвуков()).toBe(0);
});

test('an effect that nobody has heard yet comes when a party has the line for it', () => {
  const alarm = () => tracks.find((track) => track.src.includes('alarm'))?.preload;
  звук('click');
  expect(alarm()).toBe('none');
  loadEffects();
  expect(alarm()).toBe('auto');
});
