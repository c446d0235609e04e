/**
 * The key by which the studio's site knows this device. It lies in the browser's database, locked with another key
 * that the browser uses but gives to nobody, and in memory while the game runs, since callers ask for it at once.
 */
import { onShelf, openDatabase } from '../../client/browser-database';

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
/** The last change asked for: a slow store must not bring back what is gone. */
let changes = 0;

export function кабинетКлюч(): string | null {
  return deviceKey;
}

/** A page without the browser's ciphers keeps the key in memory only. */
export async function кабинетЗапомнитьКлюч(key: string): Promise<void> {
  if (!key) return;
  deviceKey = key;
  const change = ++changes;
  try {
    const lock = await crypto.subtle.generateKey({ name: CIPHER, length: 256 }, false, [
      'encrypt',
      'decrypt',
    ]);
    const start = crypto.getRandomValues(new Uint8Array(START_BYTES));
    const plain = new TextEncoder().encode(key);
    const locked = await crypto.subtle.encrypt({ name: CIPHER, iv: start }, lock, plain);
    if (change === changes)
      await inStore('readwrite', (shelf) => shelf.put({ lock, start, locked }, КАБИНЕТ_КЛЮЧ_ХРАНЕНИЯ));
  } catch {}
}

export async function forgetDeviceKey(): Promise<void> {
  deviceKey = null;
  changes++;
  try {
    await inStore('readwrite', (shelf) => shelf.delete(КАБИНЕТ_КЛЮЧ_ХРАНЕНИЯ));
  } catch {}
}

export async function readDeviceKey(): Promise<void> {
  const change = changes;
  try {
    const kept = await inStore<LockedKey | undefined>('readonly', (shelf) =>
      shelf.get(КАБИНЕТ_КЛЮЧ_ХРАНЕНИЯ),
    );
    if (!kept) return;
    const plain = await crypto.subtle.decrypt({ name: CIPHER, iv: kept.start }, kept.lock, kept.locked);
    if (change === changes) deviceKey = new TextDecoder().decode(plain) || null;
  } catch {}
}

async function inStore<Result>(
  mode: IDBTransactionMode,
  work: (shelf: IDBObjectStore) => IDBRequest<Result>,
): Promise<Result> {
  const database = await openDatabase(DATABASE, SHELF);
  try {
    return await onShelf(database, mode, work);
  } finally {
    database.close();
  }
}
