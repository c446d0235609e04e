/*
 * Makes whole parties with `newGame` and checks them through the returned state, the open `G` or
 * the save in the memory store. Fixed seeds make exact values possible, so a changed order of
 * random draws shows up here. Every test starts with no open party and an empty store, and
 * `newGame` fills both.
 */
import { beforeEach, expect, test } from 'vitest';
import { memoryStore } from '../../../test/headless';
import { host } from '../host';
import { dist, G, getPlayer, playerShips, setG } from '../state';
import type { Difficulty } from '../state/party-records';
import { type NewGameOptions, newGame } from './new-party';
import { loadGame } from './saves';
import { rivalColours } from './seats';

const party = (options: Partial<NewGameOptions> = {}) =>
  newGame({ size: 'medium', opponents: 4, seed: 11, ...options });

beforeEach(() => {
  setG(null);
  host.store = memoryStore();
});

test('seed and options give one party, also right after another one', () => {
  // Cloned so that nothing done while the later parties are made can alter the value compared.
  const fresh = structuredClone(party({ race: 'zevran' }));
  party({ seed: 12, race: 'krogan' });
  expect(party({ race: 'zevran' })).toEqual(fresh);
  // Differs in both seed and race from the first party.
  expect(party({ seed: 12 })).not.toEqual(fresh);
});

test('a seed gives the party it has always given', () => {
  const { galaxy, players, ships } = party();
  expect(players.map(({ race, spec }) => `${race} ${spec}`)).toEqual([
    'terran UNIV',
    'vex ANALIT',
    'aquarid PACIF',
    'harund ENGIN',
    'noctis VOEN',
    'null VOEN',
  ]);
  // The sixth player, the pirates, is left out, as it has no capital to look for.
  const capitals = players
    .slice(0, 5)
    .map(({ id }) => galaxy.stars.findIndex(({ ownerId }) => ownerId === id));
  expect(capitals).toEqual([7, 1, 15, 21, 12]);
  // The last draw of all: any draw added, left out or moved before it gives another id.
  expect(ships.at(-1)!.id).toBe('ship_apcioz0');
});

test('the first save holds the whole party', () => {
  const made = party();
  expect(made.seed).toBe(11);
  // Both flags are set after the state is built, so this also proves that saving comes after them.
  expect(loadGame()).toMatchObject({ seed: 11, физикаМассы: true, бойТиками: true, ships: made.ships });
});

test('the colours of the rivals are known before the party starts', () => {
  for (const color of ['#4fd0ff', '#ffc94d', '#b8e04a']) {
    party({ color, opponents: 6 });
    // Leaves out the player at 0 and the pirates after the six rivals.
    expect(G.players.slice(1, 7).map((rival) => rival.color)).toEqual(rivalColours(color, 6));
  }
});

test('every power has a capital as its race begins it', () => {
  party({
    opponents: 7,
    size: 'tiny',
    боты: ['krogan', 'zevran', 'sylph', 'aquarid', 'noctis', 'vex', 'harund'].map((раса) => ({ раса })),
  });
  const home = (seat: number) => G.galaxy.stars.find(({ ownerId }) => ownerId === seat)!;
  for (const player of G.players.slice(0, 8)) {
    const star = home(player.id);
    const { pop, popMax, morale, tax, alloc, buildings } = star.colony!;
    expect({ morale, tax, artefact: star.artefact, anomaly: star.anomaly }).toEqual({
      morale: 65,
      tax: 30,
      artefact: null,
      anomaly: null,
    });
    expect(popMax).toBeGreaterThanOrEqual(12);
    expect(buildings).toContain(5);
    // Nobody starts idle, and no more people are at work than live there.
    expect(alloc.farm + alloc.ind + alloc.sci + alloc.mine).toBe(pop);
  }
  expect(home(1).colony!.foodStock).toBe(37);
  expect(home(0).colony!.pop).toBe(14);
  expect(home(5).colony!.buildings).toEqual([5, 10]);
  const shipsOf = (seat: number) => playerShips(seat).map(({ blueprintSnapshot }) => blueprintSnapshot.id);
  expect(shipsOf(0)).toEqual(['bp_scout', 'bp_scout', 'bp_colony']);
  expect(shipsOf(2)).toEqual([...shipsOf(0), 'bp_frigate', 'bp_frigate', 'bp_frigate']);
  expect(playerShips(2).every(({ hp, stats }) => hp === Math.round(stats.hp))).toBe(true);
  expect(getPlayer(4)!.money).toBe(410);
  expect(getPlayer(6)!.sciCompleted).toEqual(['building:4', 'building:31']);
  // `explored` is indexed by seat, so this asks what seat 3 knows around its own capital.
  for (const star of G.galaxy.stars) if (dist(star, home(3)) < 420) expect(star.explored[3]).toBe(true);
  expect(G.players[8]).toMatchObject({ id: 8, isPirate: true, race: null });
});

test('network seats keep their wishes as far as nobody holds them', () => {
  const wish = { раса: 'vex', имя: 'СОЮЗ', цвет: '#ff5f6b', spec: 'нет такого' };
  // Two people with one wish: name and colour must differ, so the second gets a numeral and
  // another colour, but they may share a race. The unknown `spec` gives way to that of the race.
  party({
    opponents: 3,
    места: [wish, wish],
    живыхМест: 2,
    боты: [{ раса: 'vex', сложность: 'hard' as Difficulty }],
  });
  const [first, second, bot, other] = G.players;
  expect([first.name, second.name]).toEqual(['СОЮЗ', 'СОЮЗ II']);
  expect([first.color, second.color]).toEqual(['#ff5f6b', '#4fd0ff']);
  expect([first.race, second.race, first.spec]).toEqual(['vex', 'vex', 'ANALIT']);
  expect(bot).toMatchObject({ isAI: true, difficulty: 'hard' });
  // A computer power may not share a race that a person holds, so the bot's wish for `vex` fails.
  // Three different values mean that neither it nor the other rival repeats one.
  expect(new Set(['vex', bot.race, other.race]).size).toBe(3);
});

test('a race for relics finds at least four', () => {
  // Several seeds, since a single galaxy might have four relics by chance. With 1 found, 3 are
  // added; with 6 found, none.
  for (const seed of [1, 2, 3, 4, 5, 6]) {
    const { stars } = party({ seed, size: 'tiny', opponents: 2, victory: 'relics' }).galaxy;
    expect(stars.filter(({ artefact }) => artefact !== null).length).toBeGreaterThanOrEqual(4);
  }
});

test('a party that cannot be made leaves the open one', () => {
  const open = party();
  const faulty = {
    // Throws as soon as the race is read, while the new party is still being built and before it
    // is opened.
    get раса(): string {
      throw new Error('unreadable');
    },
  };
  expect(() => party({ seed: 5, боты: [faulty] })).toThrow('unreadable');
  // Compares identity: the very same object must be open, not an equal copy.
  expect(G).toBe(open);
});
