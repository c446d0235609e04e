import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { memoryStore } from '../../../test/headless';
import { host } from '../../rules/host';
import { загрузитьДостижения, пустаяКопилка, сохранитьДостижения } from '../../rules/threats';
import {
  type AchievementCopy,
  кабинетВОблако,
  кабинетИзОблака,
  кабинетСвестиДостижения,
  кабинетСлитьКопилки,
} from './achievement-copy';
import { forgetDeviceKey, кабинетЗапомнитьКлюч } from './device-key';
import { кабинетВыйти } from './site-requests';

beforeEach(() => {
  host.store = memoryStore();
});

afterEach(async () => {
  vi.unstubAllGlobals();
  await forgetDeviceKey();
});

const store = (открыто: string[], сводка: AchievementCopy['сводка'] = {}) => ({
  открыто,
  сводка: { ...пустаяКопилка().сводка, ...сводка },
});

test('a merge loses nothing, whichever side holds it', () => {
  const own = store(['a', 'b'], {
    побед: 7,
    боёв: 12,
    лет: 90,
    пути: { conquest: true },
    победБезВойн: true,
  });
  const cloud = кабинетИзОблака({
    open: ['b', 'c', 5],
    wins: 12,
    battles: 7,
    winNoWar: 0,
    paths: ['science'],
  });
  const merged = кабинетСлитьКопилки(own, cloud);
  expect(merged.открыто).toEqual(['a', 'b', 'c']);
  expect(merged.сводка).toMatchObject({
    побед: 12,
    боёв: 12,
    лет: 90,
    победБезВойн: true,
    пути: { conquest: true, science: true },
  });
  expect(кабинетСлитьКопилки(null, own)).toEqual(own);
});

test('years and rifts stay on the device', () => {
  const sent = кабинетВОблако(store(['a', 'a'], { лет: 5, разломов: 6, победБезПотерь: true }));
  expect(sent).toMatchObject({ open: ['a'], winNoLoss: 1, winNoWar: 0 });
  expect(Object.values(sent)).not.toContain(5);
  expect(Object.values(sent)).not.toContain(6);
});

test.each([
  [503, 'unavailable', 'сайт сейчас не может ответить'],
  [429, 'too_often', 'слишком много попыток'],
])('a site that answers %i is no site without anything new', async (status, error, words) => {
  await кабинетЗапомнитьКлюч('key');
  vi.stubGlobal('document', { querySelector: () => ({ content: 'https://site' }) });
  vi.stubGlobal('fetch', async () => Response.json({ ok: false, error }, { status }));
  await expect(кабинетСвестиДостижения()).rejects.toThrow(words);
});

test('what is earned while the site answers is kept', async () => {
  await кабинетЗапомнитьКлюч('key');
  vi.stubGlobal('document', { querySelector: () => ({ content: 'https://site' }) });
  vi.stubGlobal('fetch', async () => {
    сохранитьДостижения(store(['a', 'earned']));
    return new Response(JSON.stringify({ ok: true, data: { open: ['cloud'] } }));
  });
  сохранитьДостижения(store(['a']));
  expect(await кабинетСвестиДостижения()).toEqual({ было: 2, стало: 3, новых: 1 });
  expect(загрузитьДостижения().открыто).toEqual(['a', 'earned', 'cloud']);
});

test('an answer that comes when somebody else has signed in changes nothing of his', async () => {
  await кабинетЗапомнитьКлюч('of Anna');
  vi.stubGlobal('document', { querySelector: () => ({ content: 'https://site' }) });
  vi.stubGlobal('fetch', async () => {
    кабинетВыйти();
    await кабинетЗапомнитьКлюч('of Boris');
    return Response.json({ ok: true, data: { open: ['of Anna'] } });
  });
  expect(await кабинетСвестиДостижения()).toBe(null);
  expect(загрузитьДостижения().открыто).toEqual([]);
});
