import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { memoryStore } from '../../../test/headless';
import { host } from '../../rules/host';
import { newGame, ДОСТИЖЕНИЯ_КЛЮЧ } from '../../rules/party';
import { type GameState, setG } from '../../rules/state';
import type { WinReason } from '../../rules/state/party-records';
import {
  noteWindowAccount,
  достижИтогПартии,
  достижПлюс,
  загрузитьДостижения,
  сохранитьДостижения,
} from '../../rules/threats';
import { showAchievementsOf } from './own-achievements';

beforeEach(() => {
  host.store = memoryStore();
});

function earn(id: string, wins: number, colonies: number): void {
  const store = загрузитьДостижения();
  const { сводка } = store;
  store.открыто.push(id);
  сводка.побед += wins;
  сводка.колоний = Math.max(сводка.колоний, colonies);
  сводка.пути.conquest = true;
  сохранитьДостижения(store);
}

function shown(): unknown[] {
  const { открыто, сводка } = загрузитьДостижения();
  return [открыто.join(' '), сводка.побед, сводка.колоний, Object.keys(сводка.пути).join(' ')];
}

test('what one person has earned is set aside for another, and there again when he comes back', async () => {
  earn('before', 1, 5);
  showAchievementsOf('anna');
  earn('anna', 2, 9);
  noteWindowAccount(null);
  const ofAnna = ['before anna', 3, 9, 'conquest'];
  expect(shown()).toEqual(ofAnna);

  showAchievementsOf('boris');
  expect(shown()).toEqual(['', 0, 0, '']);
  // In another window, where she was still signed in.
  (await openWindow()).signOut();
  earn('boris', 1, 4);
  // No word of his leaving: the browser may have lost his key.
  showAchievementsOf('anna');
  expect(shown()).toEqual(ofAnna);
  showAchievementsOf('boris');
  expect(shown()).toEqual(['boris', 1, 4, 'conquest']);
});

test.each([
  ['another', 'boris', ['later', 1, 12, '']],
  ['the same', 'anna', ['anna later', 3, 12, 'conquest']],
])('what is earned while nobody is signed in belongs to %s person who signs in next', (_, next, own) => {
  showAchievementsOf('anna');
  earn('anna', 2, 9);
  noteWindowAccount(null);
  earn('later', 1, 12);
  showAchievementsOf(next);
  expect(shown()).toEqual(own);
  showAchievementsOf('anna');
  expect(shown().slice(1, 3)).toEqual(next === 'anna' ? [3, 12] : [2, 9]);
});

test('a person is known by his login, also to a site that has lost his id', () => {
  // As earlier versions have noted them.
  showAchievementsOf('17');
  earn('anna', 2, 9);
  noteWindowAccount(null);
  showAchievementsOf('18');
  earn('boris', 1, 4);
  showAchievementsOf('@boris', '18');
  expect(shown()).toEqual(['boris', 1, 4, 'conquest']);
  showAchievementsOf('@anna', '17');
  noteWindowAccount(null);
  showAchievementsOf('@boris', '1');
  expect(shown()).toEqual(['boris', 1, 4, 'conquest']);
  showAchievementsOf('@anna', '2');
  expect(shown()).toEqual(['anna', 2, 9, 'conquest']);
});

function winBy(reason: WinReason): GameState {
  const party = newGame({ size: 'tiny', opponents: 1, seed: 1 });
  Object.assign(party, { winnerId: 0, winReason: reason });
  достижИтогПартии();
  return party;
}

test('the next person earns anew what the last one had, whose own party stays his', () => {
  showAchievementsOf('anna');
  winBy('conquest');
  const ofAnna = winBy('science');
  noteWindowAccount(null);
  winBy('science');
  const ofBoris = загрузитьДостижения().sinceLeft?.открыто;
  expect(ofBoris).toContain('kvarnis');
  setG(ofAnna);
  достижПлюс('зданий');
  showAchievementsOf('boris');
  expect(загрузитьДостижения()).toMatchObject({
    открыто: ofBoris,
    сводка: { побед: 1, зданий: 0, пути: { science: true } },
  });
  showAchievementsOf('anna');
  expect(загрузитьДостижения().сводка).toMatchObject({ побед: 2, зданий: 1 });
});

test('where every reload signs out, a new party counts for both, and one that was played signed in for its player', () => {
  host.forgetsAccount = true;
  onTestFinished(() => void delete host.forgetsAccount);
  showAchievementsOf('anna');
  const ofAnna = winBy('conquest');
  noteWindowAccount(null);
  winBy('science');
  showAchievementsOf('boris');
  noteWindowAccount(null);
  setG(ofAnna);
  достижПлюс('зданий');
  showAchievementsOf('anna');
  expect(загрузитьДостижения().сводка).toMatchObject({ побед: 2, зданий: 1 });
  showAchievementsOf('boris');
  expect(загрузитьДостижения().сводка).toMatchObject({ побед: 1, зданий: 0, пути: { science: true } });
});

/** With a memory of its own, and the device's store. */
async function openWindow() {
  const { store } = host;
  vi.resetModules();
  const rules = await import('../../rules');
  rules.host.store = store;
  const account = await import('./own-achievements');
  return {
    signIn: account.showAchievementsOf,
    signOut: () => rules.noteWindowAccount(null),
    earn(id: string): string {
      const record = rules.загрузитьДостижения();
      record.открыто.push(id);
      record.сводка.побед++;
      rules.сохранитьДостижения(record);
      return `${record.открыто.join(' ')}: ${record.сводка.побед}`;
    },
  };
}

test('a window goes on with the achievements of its own account while others sign in and out in another one', async () => {
  const ofAnna = await openWindow();
  const shared = await openWindow();
  ofAnna.signIn('anna');
  shared.signIn('anna');
  shared.signOut();
  ofAnna.earn('first');
  expect(shared.earn('nobody')).toBe('first nobody: 2');
  expect(ofAnna.earn('second')).toBe('first second: 2');
  shared.signIn('boris');
  expect(ofAnna.earn('third')).toBe('first second third: 3');
  expect(shared.earn('own')).toBe('nobody own: 2');
  shared.signIn('anna');
  expect(shared.earn('fourth')).toBe('first second third fourth: 4');
});

test('a store too full to set achievements aside keeps them where they are', async () => {
  const before = await openWindow();
  before.signIn('anna');
  before.earn('of Anna');
  const { store } = host;
  const longest = store!.getItem(ДОСТИЖЕНИЯ_КЛЮЧ)!.length;
  host.store = {
    ...store!,
    setItem(key, text) {
      if (key !== ДОСТИЖЕНИЯ_КЛЮЧ || text.length > longest) throw new Error('full');
      store!.setItem(key, text);
    },
  };
  const full = await openWindow();
  full.signIn('boris');
  expect(full.earn('of Boris')).toBe('of Boris: 1');
  const after = await openWindow();
  after.signIn('anna');
  expect(after.earn('more')).toBe('of Anna more: 2');
});
