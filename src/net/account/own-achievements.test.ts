import { beforeEach, expect, test } from 'vitest';
import { memoryStore } from '../../../test/headless';
import { host } from '../../rules/host';
import { noteOwnerLeaves, загрузитьДостижения, сохранитьДостижения } from '../../rules/threats';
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

test('what one person has earned is set aside for another, and there again when he comes back', () => {
  earn('before', 1, 5);
  showAchievementsOf('anna');
  earn('anna', 2, 9);
  noteOwnerLeaves('anna');
  const ofAnna = ['before anna', 3, 9, 'conquest'];
  expect(shown()).toEqual(ofAnna);

  showAchievementsOf('boris');
  expect(shown()).toEqual(['', 0, 0, '']);
  // In another window, where she was still signed in.
  noteOwnerLeaves('anna');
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
  noteOwnerLeaves('anna');
  earn('later', 1, 12);
  showAchievementsOf(next);
  expect(shown()).toEqual(own);
  showAchievementsOf('anna');
  expect(shown().slice(1, 3)).toEqual(next === 'anna' ? [3, 12] : [2, 9]);
});
