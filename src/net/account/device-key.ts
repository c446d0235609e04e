/**
 * The key by which the studio's site knows this device. It lies in the browser's database, locked with another key
 * that the browser uses but gives to nobody, and in memory while the game runs, since callers ask for it at once.
 */
import { onShelf, openDatabase } from '../../client/browser-database';
import { noteWindowAccount } from '../../rules/threats';

const КАБИНЕТ_КЛЮЧ_ХРАНЕНИЯ = 'zv_kabinet_key';
const DATABASE = 'zarvend';
const SHELF = 'keys';
const CIPHER = 'AES-GCM';
const START_BYTES = 12;

interface LockedKey {
  readonly lock: CryptoKey;
  readonly start: Uint8Array<ArrayBuffer>;
  readonly locked: ArrayBuffer;
}

let deviceKey: string | null = null;
/** The player has signed in or out in this run: a slow store must not bring back what is gone. */
let isChanged = false;
/** The last step asked of the store. */
let lastStep = Promise.resolve();

export function кабинетКлюч(): string | null {
  return deviceKey;
}

/** A page without the browser's ciphers keeps the key in memory only. */
export function кабинетЗапомнитьКлюч(key: string): Promise<void> {
  if (!key) return Promise.resolve();
  deviceKey = key;
  isChanged = true;
  return inTurn(async () => {
    const entry = await lockUp(key);
    await inStore((database) =>
      onShelf(database, 'readwrite', (shelf) => shelf.put(entry, КАБИНЕТ_КЛЮЧ_ХРАНЕНИЯ)),
    );
  });
}

export function forgetDeviceKey(): Promise<void> {
  const key = deviceKey;
  deviceKey = null;
  isChanged = true;
  return inTurn(() =>
    inStore(async (database) => {
      // Another window may have signed in anew.
      if ((await storedKey(database)) !== key) return;
      await onShelf(database, 'readwrite', (shelf) => shelf.delete(КАБИНЕТ_КЛЮЧ_ХРАНЕНИЯ));
    }),
  );
}

export function readDeviceKey(): Promise<void> {
  return inTurn(async () => {
    const key = await inStore(storedKey);
    if (!isChanged) deviceKey = key;
    if (!deviceKey) noteWindowAccount(null);
  });
}

/** One step after another, each with a second try, since a phone may cut the first connection. */
function inTurn(step: () => Promise<void>): Promise<void> {
  lastStep = lastStep
    .then(step)
    .catch(step)
    .catch(() => {});
  return lastStep;
}

async function lockUp(key: string): Promise<LockedKey> {
  const lock = await crypto.subtle.generateKey({ name: CIPHER, length: 256 }, false, ['encrypt', 'decrypt']);
  const start = crypto.getRandomValues(new Uint8Array(START_BYTES));
  const locked = await crypto.subtle.encrypt(
    { name: CIPHER, iv: start },
    lock,
    new TextEncoder().encode(key),
  );
  return { lock, start, locked };
}

async function storedKey(database: IDBDatabase): Promise<string | null> {
  const entry = await onShelf<LockedKey | undefined>(database, 'readonly', (shelf) =>
    shelf.get(КАБИНЕТ_КЛЮЧ_ХРАНЕНИЯ),
  );
  if (!entry) return null;
  const plain = await crypto.subtle.decrypt({ name: CIPHER, iv: entry.start }, entry.lock, entry.locked);
  return new TextDecoder().decode(plain) || null;
}

async function inStore<Result>(work: (database: IDBDatabase) => Promise<Result>): Promise<Result> {
  const database = await openDatabase(DATABASE, SHELF);
  try {
    return await work(database);
  } finally {
    database.close();
  }
}
