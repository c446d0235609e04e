/*
 * Checks when the player counts as threatened, and which track is meant as battles begin and end.
 * Each case sets up a small party and reads musicState, which lives in the module and so carries
 * over from one test to the next.
 */
import { afterAll, beforeEach, expect, test, vi } from 'vitest';
import { type GameState, type Settings, setG, setSettings, settings } from '../../rules/state';
import {
  giveWayToFanfare,
  isThreatened,
  musicState,
  returnToTheme,
  updateThreatMusic,
  бойКончился,
  бойНачался,
} from './sounds-music';

// No volumes are set, so the music's volume comes to 0 and no track is started, while musicState
// still changes.
beforeEach(() => {
  vi.stubGlobal('document', { getElementById: () => null });
  setSettings({ musicOn: true } as Settings);
});
afterAll(() => vi.unstubAllGlobals());

/**
 * Player 0 owns the star home and is at war with 1 and at peace with 2. Pirates have no entry,
 * since they threaten without a war.
 */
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

// The fleet is the player's own, so only the battle can bring the threat. returnToTheme leaves the
// battle open, hence the closing call at the end.
test.each([
  ['its closing', бойКончился],
  ['its fanfare', () => giveWayToFanfare(4)],
  ['the menu', returnToTheme],
])('a battle brings the threat, and %s the theme', (_, end) => {
  openParty({ ownerId: 0, toId: 'home' });
  бойНачался();
  expect(musicState).toBe('threat');
  end();
  expect(musicState).toBe('theme');
  бойКончился();
});

test('while music is off its track stays as it is', () => {
  openParty({ ownerId: 1, toId: 'home' });
  settings.musicOn = false;
  updateThreatMusic();
  expect(musicState).toBe('theme');
});
