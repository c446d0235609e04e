import { beforeEach, expect, test, vi } from 'vitest';
import { memoryStore } from '../../../test/headless';
import { host } from '../host';
import {
  G,
  humanPlayer,
  loadSettings,
  mulberry32,
  playerColonies,
  SETTINGS_KEY,
  setG,
  withRandom,
  людскиеМеста,
} from '../state';
import { newGame } from './new-party';
import { выгрузитьСохранения, занестиСохранения } from './save-transfer';
import {
  autosave,
  claimSlot,
  currentSlot,
  deleteSave,
  inheritSlot,
  isPartyPlayedElsewhere,
  isSlotPlayedElsewhere,
  loadGame,
  partySlot,
  partyText,
  SAVE_KEY,
  SLOT_KEY,
  saveGame,
  setCurrentSlot,
  slotSummary,
} from './saves';
import { endTurn } from './year-step';

let file = '';

beforeEach(() => {
  setG(null);
  host.store = memoryStore();
  host.offerFile = (_, text) => {
    file = text;
  };
});

const party = () => newGame({ size: 'tiny', opponents: 1, seed: 3, corpName: 'СОЮЗ' });

test('each slot has its own text, without references back to stars', () => {
  setCurrentSlot(7);
  expect(currentSlot()).toBe(2);
  party();
  const home = G.galaxy.stars.find(({ ownerId }) => ownerId === 0)!;
  home.colony!.starRef = home;
  expect(saveGame()).toBe(true);
  expect(home.colony!.starRef).toBe(home);
  expect(host.store!.getItem(SAVE_KEY)).toBeNull();
  expect(host.store!.getItem(`${SAVE_KEY}_2`)).not.toContain('starRef');
  expect(slotSummary(2)).toMatchObject({ name: 'СОЮЗ', year: 2500, colonies: 1, where: home.name });
  expect(slotSummary(0)).toBeNull();
  const text = JSON.stringify(loadGame());
  setG(loadGame());
  saveGame();
  expect(JSON.stringify(loadGame())).toBe(text);
});

test('an open party keeps to its own slot, whichever the player looks at', () => {
  party();
  setCurrentSlot(1);
  const other = party();
  setCurrentSlot(0);
  other.turn = 7;
  saveGame();
  expect([0, 1].map((i) => slotSummary(i)?.year)).toEqual([2500, 2506]);
  setG(loadGame());
  expect(partySlot()).toBe(0);
  // A year that fails puts a copy in the party's place.
  const copy = structuredClone(G);
  inheritSlot(G, copy);
  setCurrentSlot(2);
  setG(copy);
  expect(partySlot()).toBe(0);
});

test('a party that another window has played on is not overwritten', () => {
  party();
  const here = G;
  const elsewhere = loadGame()!;
  setG(elsewhere);
  claimSlot();
  setG(here);
  expect(saveGame()).toBe(false);
  setG(elsewhere);
  elsewhere.turn = 5;
  expect(saveGame()).toBe(true);
  setG(here);
  expect(isSlotPlayedElsewhere()).toBe(true);
  expect(saveGame()).toBe(false);
  deleteSave();
  expect(slotSummary(0)?.year).toBe(2504);
  setG(loadGame());
  expect(saveGame()).toBe(true);
});

test('a new party that does not fit yet never takes the slot of another window', () => {
  setCurrentSlot(1);
  party();
  const stored = host.store!;
  const full = () => {
    throw new Error('full');
  };
  host.store = { ...stored, setItem: full };
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  stored.setItem(SLOT_KEY, '0');
  party().turn = 30;
  host.store = stored;
  setCurrentSlot(1);
  expect(saveGame()).toBe(true);
  expect([0, 1].map((i) => slotSummary(i)?.year)).toEqual([2529, 2500]);

  // Nor does one that was to replace a party which another window has gone on with since.
  host.store = { ...stored, setItem: full };
  const late = newGame({ size: 'tiny', opponents: 1, seed: 4 });
  warn.mockRestore();
  host.store = stored;
  setG(loadGame(1));
  G.turn = 9;
  saveGame();
  setG(late);
  expect(saveGame()).toBe(false);
});

test('a party that was saved out of a room goes on alone, with the computer in the other seats', () => {
  const seats = ['АННА', 'БОРИС', 'ВЕРА'].map((имя) => ({ имя }));
  const room = newGame({ size: 'small', opponents: 3, seed: 3, места: seats });
  const offer = { kind: 'peace', sum: 0, year: 2579 } as const;
  Object.assign(room, {
    сетеваяИгра: true,
    сетьМоёМесто: 1,
    turn: 80,
    ordersDone: { 1: 7 },
    diploOffers: [
      { ...offer, fromId: 3, toId: 0 },
      { ...offer, fromId: 2, toId: 1 },
    ],
    встречиЖдут: [0, 1].map((место) => ({ место, кто: 3, год: 79 })),
  });
  room.messages[0].text = '§log.expansionBegan§§';
  host.store!.setItem(SAVE_KEY, partyText(room));
  expect(slotSummary(0)?.name).toBe('БОРИС');

  setG(loadGame());
  expect(humanPlayer().name).toBe('БОРИС');
  expect(людскиеМеста()).toEqual([1]);
  expect(G.diploOffers).toEqual([{ ...offer, fromId: 2, toId: 1 }]);
  expect(G.встречиЖдут).toEqual([{ место: 1, кто: 3, год: 79 }]);
  expect(partyText(G)).not.toMatch(/§|сетеваяИгра|ordersDone/);
  withRandom(mulberry32(1), () => {
    for (let year = 0; year < 40; year++) endTurn();
  });
  expect(slotSummary(0)).toMatchObject({ name: 'БОРИС', year: 2619 });
  expect([0, 2, 3].flatMap(playerColonies).length).toBeGreaterThan(3);
});

test('battle tapes stay in a save while they are small together', () => {
  party();
  const tape = 'x'.repeat(140_000);
  G.battleReports = ['a', 'b', 'c'].map((id) => ({ id, тики: tape })) as never;
  saveGame();
  expect(loadGame()!.battleReports.map((report) => 'тики' in report)).toEqual([true, true, false]);
  expect(G.battleReports.every(({ тики }) => тики)).toBe(true);
});

test('a full store first costs the battle tapes, and is told as long as it refuses, as is one that is missing', () => {
  party();
  G.battleReports = [{ id: 'b', тики: 'x'.repeat(250_000) }] as never;
  const store = memoryStore();
  let room = 200_000;
  host.store = {
    ...store,
    setItem: (key, text) => {
      if (text.length > room) throw new Error('full');
      store.setItem(key, text);
    },
  };
  expect(saveGame()).toBe(true);
  expect(loadGame()?.battleReports).toEqual([{ id: 'b' }]);
  expect(G.battleReports[0]).toHaveProperty('тики');

  const outcomes: boolean[] = [];
  host.autosaved = (isSafe) => outcomes.push(isSafe);
  autosave();
  room = 0;
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  autosave();
  party();
  autosave();
  warn.mockRestore();
  host.store = memoryStore();
  autosave();
  host.store = undefined;
  autosave();
  expect(outcomes).toEqual([true, false, false, true, false]);
});

test('whoever takes a slot keeps it, though another window writes there once more', () => {
  party();
  const here = G;
  const writeLate = () => host.store!.setItem(SAVE_KEY, partyText({ ...here, turn: here.turn + 1 }));
  here.turn = 20;
  setG(loadGame(0, partyText(here)));
  writeLate();
  expect(G.turn).toBe(20);
  expect(saveGame()).toBe(true);
  writeLate();
  // The second clock has been set back meanwhile.
  for (const later of [6000, -6000]) {
    host.now = () => later;
    expect([saveGame(), isPartyPlayedElsewhere()]).toEqual([false, true]);
  }

  newGame({ size: 'tiny', opponents: 1, seed: 4 });
  writeLate();
  expect(saveGame()).toBe(true);
  setG(here);
  expect([saveGame(), isPartyPlayedElsewhere()]).toEqual([false, false]);
  host.now = undefined;
});

test('a network party never touches the slots', () => {
  party();
  const text = host.store!.getItem(SAVE_KEY);
  G.сетеваяИгра = true;
  G.turn = 99;
  expect(saveGame()).toBe(false);
  deleteSave();
  expect(host.store!.getItem(SAVE_KEY)).toBe(text);
});

test('a file carries slots and settings over, and damages nothing', () => {
  expect(выгрузитьСохранения()).toEqual({ ок: false, причина: 'нет сохранений' });
  party();
  setCurrentSlot(2);
  party();
  host.store!.setItem(SETTINGS_KEY, '{"volMusic":10}');
  expect(выгрузитьСохранения()).toEqual({ ок: true, ячеек: 2 });
  expect(Object.keys(JSON.parse(file).ячейки)).toEqual(['0', '2']);
  host.offerFile = () => {
    throw new Error('forbidden');
  };
  expect(выгрузитьСохранения()).toEqual({ ок: false, причина: 'forbidden' });

  const good = host.store!.getItem(SAVE_KEY)!;
  host.store = memoryStore();
  host.store.setItem(`${SAVE_KEY}_1`, good);
  expect(занестиСохранения('{')).toEqual({ ок: false, причина: 'файл не читается' });
  expect(занестиСохранения('{"вид":"иное"}')).toEqual({ ок: false, причина: 'это не файл сохранений' });
  expect(занестиСохранения(file)).toEqual({ ок: true, ячеек: 2 });
  expect(loadSettings().volMusic).toBe(10);
  const damaged = { ...JSON.parse(file), ячейки: { 0: '{"turn":5}', 1: 'null', 2: 7 }, настройки: '{}' };
  expect(занестиСохранения(JSON.stringify(damaged))).toMatchObject({ ок: false, ячеек: 0 });
  const nobodys = JSON.parse(good);
  for (const player of nobodys.players) player.isAI = true;
  const watched = { ...JSON.parse(file), ячейки: { 0: JSON.stringify(nobodys) } };
  expect(занестиСохранения(JSON.stringify(watched))).toEqual({
    ок: false,
    ячеек: 0,
    причина: 'в файле нет партии, которую можно продолжить',
  });
  expect([0, 1, 2].map((i) => slotSummary(i)?.name)).toEqual(['СОЮЗ', 'СОЮЗ', 'СОЮЗ']);
  expect(loadSettings().volMusic).toBe(10);
});
