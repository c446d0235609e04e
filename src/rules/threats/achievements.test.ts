/*
 * Plays deeds, years and party ends against a text store held in memory, then checks what opened,
 * what was stored and what the hall of fame lists. Before each test the host gets a fresh map and
 * a callback that collects the ids of achievements shown, and a new party is opened. Counters live
 * in the party while the record lives in the map, so a test can replace one and keep the other.
 * Some tests make the store throw or fill it with damaged text.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import { host, type TextStore } from '../host';
import { finishGame, HALLOFFAME_KEY, loadGame, ДОСТИЖЕНИЯ_КЛЮЧ } from '../party';
import { G, setG } from '../state';
import { загрузитьДостижения, расаОткрыта } from './achievement-store';
import { достижБой, достижОтметитьГод, достижПлюс, достижТекущие } from './achievements';
import { hallStats, loadHallOfFame } from './hall-of-fame';
import { openTestParty } from './party.fixture';
import type { AchievementRow } from './threat-records';

let texts: Map<string, string>;
let opened: string[];

beforeEach(() => {
  texts = new Map();
  opened = [];
  host.store = {
    getItem: (key) => texts.get(key) ?? null,
    setItem: (key, value) => void texts.set(key, value),
    removeItem: (key) => void texts.delete(key),
  };
  host.показатьДостижения = (rows) => void opened.push(...(rows as AchievementRow[]).map(({ id }) => id));
  openTestParty();
});

/** Returns the sound store. */
function breakStore(method: 'getItem' | 'setItem'): TextStore {
  // The methods close over `texts` and don't use `this`, so the spread copy still works on the
  // same map. The caller can put the returned store back to end the failure.
  const sound = host.store!;
  host.store = {
    ...sound,
    [method]: () => {
      throw new Error('refused');
    },
  };
  return sound;
}

describe('achievements', () => {
  it('open with the deed, for the local seat only', () => {
    достижПлюс('зданий', 1, 1);
    expect(opened).toEqual([]);
    достижПлюс('зданий', 1, 0);
    expect(opened).toEqual(['pervaya-postroyka']);
    // From here on the party counts as a network one, so even the local seat's deed is ignored.
    G.сетеваяИгра = true;
    достижПлюс('кораблей', 1, 0);
    expect(opened).toHaveLength(1);
  });

  it('count the battles of one party, not of two', () => {
    // Each party counts its own five battles, and the record keeps the larger figure instead of
    // the sum, so it stays at 5. The list of destroyed ships is empty, which still credits one
    // pirate per battle.
    for (let party = 0; party < 2; party++) {
      openTestParty();
      for (let battle = 0; battle < 5; battle++) достижБой(0, [], G.players[3]);
    }
    expect(opened).toEqual(['pervyi-boy']);
    expect(загрузитьДостижения().сводка).toMatchObject({ боёв: 5, пиратов: 5 });
  });

  it('mark the best of each year, and open races for a clean win', () => {
    // The treasury is rounded down before it is compared, hence 8000.
    G.players[0].money = 8000.9;
    достижОтметитьГод();
    expect(достижТекущие().казна).toBe(8000);
    expect([расаОткрыта('harund'), расаОткрыта('noctis')]).toEqual([true, false]);
    // Five colonies are the least that can prove a clean win. With none lost, the win without
    // losses is granted, while the one declared war bars the win without wars.
    достижТекущие().колоний = 5;
    достижТекущие().войнОбъявлено = 1;
    finishGame(0, 'timed');
    expect(G.новыеДостижения?.map(({ id }) => id)).toEqual([
      'pervaya-partiya',
      'pervaya-pobeda',
      'bez-poter',
      'pyat-mirov',
    ]);
    expect([расаОткрыта('noctis'), расаОткрыта('aquarid')]).toEqual([true, false]);
  });
});

it('an achievement opens once, also while the device has no room for it', () => {
  const sound = breakStore('setItem');
  достижПлюс('зданий', 1, 0);
  достижПлюс('зданий', 1, 0);
  expect(opened).toEqual(['pervaya-postroyka']);
  // The three calls have raised the party's counter to 3. The first write that succeeds therefore
  // stores all three buildings, including those whose writes were refused.
  host.store = sound;
  достижПлюс('зданий', 1, 0);
  expect(JSON.parse(texts.get(ДОСТИЖЕНИЯ_КЛЮЧ)!)).toMatchObject({ открыто: opened, сводка: { зданий: 3 } });
});

describe('a damaged store', () => {
  it('keeps what could not be read', () => {
    // Both texts are cut short or not JSON. Counting starts afresh, but the unreadable texts must
    // still be somewhere in the store.
    texts.set(ДОСТИЖЕНИЯ_КЛЮЧ, '{"открыто":["admi');
    texts.set(HALLOFFAME_KEY, 'oops');
    finishGame(1, 'conquest');
    expect(загрузитьДостижения().сводка.партий).toBe(1);
    expect(loadHallOfFame()).toHaveLength(1);
    expect([...texts.values()]).toEqual(expect.arrayContaining(['{"открыто":["admi', 'oops']));
  });

  it('loses only the entries that are none', () => {
    texts.set(HALLOFFAME_KEY, '[null, 7, {"name":"ЛЮДИ","score":"x","year":null,"хроника":[null]}]');
    // The text "x" is no finite number, so that figure falls back to 0 while the sound 2 beside it
    // is kept.
    texts.set(ДОСТИЖЕНИЯ_КЛЮЧ, '{"открыто":[],"сводка":{"казна":"x","партий":2}}');
    expect(loadHallOfFame()).toEqual([{ name: 'ЛЮДИ', score: 0, year: 0, хроника: [] }]);
    expect(загрузитьДостижения().сводка).toMatchObject({ казна: 0, партий: 2 });
  });

  it('is not written over while it can’t be read', () => {
    достижПлюс('зданий', 1, 0);
    // Read straight from the map, because `getItem` is about to throw.
    const before = texts.get(ДОСТИЖЕНИЯ_КЛЮЧ);
    breakStore('getItem');
    достижПлюс('кораблей', 1, 0);
    expect(texts.get(ДОСТИЖЕНИЯ_КЛЮЧ)).toBe(before);
  });
});

it('an end that is lived through again after a reload counts once', () => {
  finishGame(0, 'science');
  // Puts the saved party back, so the same end is reached a second time.
  setG(loadGame());
  finishGame(0, 'science');
  expect([loadHallOfFame().length, загрузитьДостижения().сводка.побед]).toEqual([1, 1]);
});

it('the hall keeps the best fifty, older ones first among equals', () => {
  for (let i = 0; i < 51; i++) {
    openTestParty(100, 20 + i);
    // The first fifty parties score 10, 11 or 12 in turn. The last gets 10, equal to the lowest,
    // so as the newest among equals it is the one dropped.
    Object.assign(G.players[0], { score: i === 50 ? 10 : 10 + (i % 3), race: i % 2 ? 'vex' : 'krogan' });
    G.players[0].name = `party ${i}`;
    finishGame(i === 0 ? 0 : 1, 'conquest');
  }
  const hall = loadHallOfFame();
  expect(hall).toHaveLength(50);
  expect(hall.map(({ name }) => name)).not.toContain('party 50');
  expect(hallStats()).toMatchObject({ games: 50, wins: 1, losses: 49, best: 12, longest: 2599 });
});
