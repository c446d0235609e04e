import { afterAll, beforeEach, expect, test, vi } from 'vitest';
import { type GameState, type Settings, setG, setSettings, settings } from '../../rules/state';
import { _громкостьЗвуков, завестиЗвуки, звук } from './sounds';
import { playCurrentTrack, бойКончился, бойНачался } from './sounds-music';
import { putSpeakersToSleep } from './speakers';

interface Sound {
  readonly file: string;
  readonly rate: number;
  loudness: number;
  isCut: boolean;
}

const played: Sound[] = [];
const asked: string[] = [];
/** As much of the browser's audio as an effect needs. Its buffers are the names of their files. */
const context = {
  state: 'running',
  currentTime: 0,
  decodeAudioData: async (file: string) => file,
  suspend: async () => {},
};

class Source {
  readonly sound: Sound;
  constructor(_: unknown, { buffer, playbackRate }: { buffer: string; playbackRate: number }) {
    this.sound = { file: buffer, rate: playbackRate, loudness: 0, isCut: false };
  }
  connect(volume: Volume): Volume {
    this.sound.loudness = volume.loudness;
    return volume;
  }
  addEventListener(): void {}
  start(): void {
    played.push(this.sound);
  }
  stop(): void {
    this.sound.isCut = true;
  }
}

class Volume {
  readonly loudness: number;
  readonly gain = { setTargetAtTime() {}, cancelScheduledValues() {} };
  readonly context = context;
  constructor(_: unknown, { gain }: { gain: number }) {
    this.loudness = gain;
  }
  connect(): void {}
}

beforeEach(() => {
  vi.stubGlobal('AudioContext', function open() {
    return context;
  });
  vi.stubGlobal('AudioBufferSourceNode', Source);
  vi.stubGlobal('GainNode', Volume);
  vi.stubGlobal('fetch', async (file: string) => {
    asked.push(file);
    return { ok: file !== 'audio/sfx/alarm.mp3' || asked.length > 1, arrayBuffer: async () => file };
  });
  setSettings({ sfxOn: true, volMaster: 80, volSfx: 70 } as Settings);
  context.currentTime += 100;
  played.length = asked.length = 0;
});
afterAll(() => vi.unstubAllGlobals());

/** Lets what was asked for arrive. */
async function play(...effect: Parameters<typeof звук>): Promise<void> {
  звук(...effect);
  await new Promise((arrived) => setTimeout(arrived));
}

test('a file that could not be had is asked for again', async () => {
  await play('alarm');
  expect(played).toEqual([]);
  await play('alarm');
  expect(played).toHaveLength(1);
});

test('rapid fire overlaps, and beyond the tracks the one that has played longest ends', async () => {
  for (let shot = 0; shot < 7; shot++) {
    context.currentTime += 0.1;
    await play('laser');
  }
  expect(played.map(({ isCut }) => isCut)).toEqual([true, ...Array(6).fill(false)]);
});

test('many explosions at once are one', async () => {
  for (let ship = 0; ship < 4; ship++) await play('explosion');
  expect(played).toHaveLength(1);
});

test('volumes multiply, and what can’t be heard isn’t played', async () => {
  await play('click', 1, 3);
  expect(played).toEqual([expect.objectContaining({ rate: 2.5, loudness: expect.closeTo(0.196) })]);
  await play('win', 0.02);
  await play('no such sound');
  settings.sfxOn = false;
  await play('win');
  завестиЗвуки();
  expect(asked).toHaveLength(1);
  expect(_громкостьЗвуков()).toBe(0);
});

test('of all that threatens while the phone is put away, only what still does is heard afterwards', () => {
  vi.stubGlobal('document', { getElementById: (id: string) => ({ src: id }) });
  setSettings({ musicOn: true, volMaster: 80, volMusic: 55 } as Settings);
  setG({ ships: [], players: [], galaxy: { stars: [] } } as unknown as GameState);
  putSpeakersToSleep(true);
  бойНачался();
  бойКончился();
  бойНачался();
  expect(asked).toEqual([]);
  putSpeakersToSleep(false);
  playCurrentTrack();
  expect(asked).toEqual(['threat-music']);
  putSpeakersToSleep(true);
  бойКончился();
  putSpeakersToSleep(false);
});
