/** Windows of one browser share the stored key, and a phone may cut their connections to the store. */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { memoryStore } from '../../../test/headless';

const shelf = new Map<string, unknown>();
let cutConnections = 0;

beforeEach(() => {
  shelf.clear();
  vi.stubGlobal('indexedDB', { open });
});
afterEach(() => {
  vi.unstubAllGlobals();
});

/** The browser's database, as far as the key needs it. */
function open(): object {
  const opening: Record<string, unknown> = {};
  const tell = (event: string) => (opening[event] as () => void)();
  setTimeout(() => {
    if (cutConnections > 0) {
      cutConnections--;
      tell('onerror');
      return;
    }
    opening.result = { objectStoreNames: ['keys'], transaction, close() {} };
    tell('onsuccess');
  });
  return opening;
}

function transaction(): object {
  const change: { oncomplete?(): void; objectStore(): object } = {
    objectStore: () => ({
      get: (key: string) => ({ result: shelf.get(key) }),
      put: (value: unknown, key: string) => ({ result: shelf.set(key, value) && key }),
      delete: (key: string) => ({ result: shelf.delete(key) }),
    }),
  };
  setTimeout(() => change.oncomplete?.());
  return change;
}

/** With modules of its own, as each page has them. */
async function openWindow() {
  vi.resetModules();
  const keys = await import('./device-key');
  const { host, загрузитьДостижения, ДОСТИЖЕНИЯ_КЛЮЧ } = await import('../../rules');
  host.store = memoryStore();
  host.store.setItem(ДОСТИЖЕНИЯ_КЛЮЧ, '{"owner":"anna"}');
  await keys.readDeviceKey();
  return { ...keys, hasOwnerLeft: () => загрузитьДостижения().asLeft !== undefined };
}

test('a window forgets no key but its own', async () => {
  const older = await openWindow();
  await older.кабинетЗапомнитьКлюч('first');
  const newer = await openWindow();
  expect(newer.кабинетКлюч()).toBe('first');
  await newer.кабинетЗапомнитьКлюч('second');
  await older.forgetDeviceKey();
  expect((await openWindow()).кабинетКлюч()).toBe('second');
  await newer.forgetDeviceKey();
  expect((await openWindow()).кабинетКлюч()).toBe(null);
});

test('a cut connection signs nobody out, nor in again', async () => {
  const before = await openWindow();
  cutConnections = 1;
  await before.кабинетЗапомнитьКлюч('key');
  cutConnections = 1;
  const after = await openWindow();
  expect(after.кабинетКлюч()).toBe('key');
  cutConnections = 1;
  expect(after.hasOwnerLeft()).toBe(false);
  await after.forgetDeviceKey();
  const signedOut = await openWindow();
  expect([signedOut.кабинетКлюч(), signedOut.hasOwnerLeft()]).toEqual([null, true]);
  cutConnections = 2;
  expect((await openWindow()).hasOwnerLeft()).toBe(false);
});
