import { expect, test, vi } from 'vitest';
import { memoryStore } from '../../../test/headless';
import { host } from '../../rules/host';
import { noteWindowAccount } from '../../rules/threats';
import { showAchievementsOf } from './own-achievements';
import { кабинетЗаписатьОтправку, кабинетПоследняяОтправка } from './score-upload';

test('a score whose page was closed before the answer came is on its way for a minute only', () => {
  vi.useFakeTimers();
  host.store = memoryStore();
  кабинетЗаписатьОтправку('идёт', 530);
  vi.advanceTimersByTime(50_000);
  expect(кабинетПоследняяОтправка()).toMatchObject({ состояние: 'идёт', счёт: 530 });
  vi.advanceTimersByTime(11_000);
  expect(кабинетПоследняяОтправка()).toMatchObject({ состояние: 'неУшло', счёт: 530 });
  vi.useRealTimers();
});

test('the last game of one person is not told to another', () => {
  host.store = memoryStore();
  showAchievementsOf('anna');
  кабинетЗаписатьОтправку('засчитано', 530);
  noteWindowAccount(null);
  expect(кабинетПоследняяОтправка()).toMatchObject({ счёт: 530 });
  showAchievementsOf('boris');
  expect(кабинетПоследняяОтправка()).toBe(null);
});
