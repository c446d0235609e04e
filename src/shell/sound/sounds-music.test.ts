import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type GameState, type Settings, setG, setSettings, settings } from '../../rules/state';
import {
  isThreatened,
  loadMusic,
  musicState,
  playCurrentTrack,
  returnToTheme,
  toggleMusic,
  бойКончился,
  бойНачался,
} from './sounds-music';

const player = () => ({ paused: true, currentTime: 7, pause: vi.fn(), play: vi.fn(async () => {}) });
let tracks: Record<string, ReturnType<typeof player>>;

beforeEach(() => {
  tracks = { 'bg-music': player(), 'threat-music': player() };
  vi.stubGlobal('document', { getElementById: (id: string) => tracks[id] ?? null });
  setSettings({ musicOn: true } as Settings);
});

afterEach(() => vi.unstubAllGlobals());

function openParty(fleet: { ownerId: number; toId: string }, party: Partial<GameState> = {}): void {
  const star = (id: string, ownerId: number) => ({ id, ownerId, colony: {} });
  const players = [{ id: 0 }, { id: 1 }, { id: 2 }, { id: 3, isPirate: true }];
  const ships = [{ ownerId: fleet.ownerId, travel: { toId: fleet.toId } }];
  const diplo = { '0|1': { state: 'war' }, '0|2': { state: 'peace' } };
  const galaxy = { stars: [star('home', 0), star('theirs', 1)] };
  setG({ players, ships, galaxy, diplo, contacts: {}, ...party } as unknown as GameState);
}

test.each([
  ['an enemy on the way to a colony', 1, 'home', true],
  ['an enemy that flies elsewhere', 1, 'theirs', false],
  ['a peaceful neighbour', 2, 'home', false],
  ['pirates', 3, 'home', true],
  ['the player’s own fleet', 0, 'home', false],
])('%s', (_, ownerId, toId, threatened) => {
  openParty({ ownerId, toId });
  expect(isThreatened()).toBe(threatened);
});

test('a battle brings the threat from its beginning, and the theme goes on where it was', () => {
  openParty({ ownerId: 0, toId: 'home' });
  бойНачался();
  expect(musicState).toBe('threat');
  expect([tracks['threat-music'].currentTime, tracks['bg-music'].currentTime]).toEqual([0, 7]);
  expect(tracks['bg-music'].pause).toHaveBeenCalled();
  бойКончился();
  expect(musicState).toBe('theme');
  expect(tracks['bg-music'].play).toHaveBeenCalledOnce();
});

test('music that is off stays silent and keeps its place', () => {
  openParty({ ownerId: 0, toId: 'home' });
  settings.musicOn = false;
  бойНачался();
  expect(musicState).toBe('theme');
  бойКончился();
  returnToTheme();
  expect(tracks['bg-music'].play).not.toHaveBeenCalled();
  toggleMusic();
  expect(tracks['bg-music'].play).toHaveBeenCalledOnce();
});

test('on a slow line music waits for its turn, unless the player asks for it', async () => {
  const { play } = tracks['bg-music'];
  let giveLine = () => {};
  const started = loadMusic(new Promise((free) => (giveLine = free)));
  playCurrentTrack();
  expect(play).not.toHaveBeenCalled();
  giveLine();
  await started;
  expect(play).toHaveBeenCalledOnce();

  void loadMusic(new Promise(() => {}));
  toggleMusic();
  toggleMusic();
  expect(play).toHaveBeenCalledTimes(2);
});
