/**
 * Browsers write `localStorage` to the disk late: when a phone ends the browser, the last minutes of a party go with
 * it. So every record that must not be lost has a copy in a database, which is on the disk a moment after the write.
 *
 * While the game runs, `localStorage` holds the truth for all its windows, and the copies only follow. At the start,
 * whatever a copy knows better is brought back. Newer is what was written later, whatever a party's year says: each
 * write raises the record's number, which stands beside the text in both places. A record that is erased keeps its
 * number, and its copy says so.
 */
import { onShelf, openDatabase } from '../client/browser-database';
import { pause } from '../client/pause';
import { neighbours } from '../client/rooms';
import { ROOM_KEY } from '../net/last-room';
import { TOKEN_KEY } from '../net/player-token';
import { host, type TextStore } from '../rules/host';
import { HALLOFFAME_KEY, SAVE_SLOTS, SLOT_KEY, slotKey, ДОСТИЖЕНИЯ_КЛЮЧ } from '../rules/party';
import { SETTINGS_KEY } from '../rules/state';
import { spareKey } from '../rules/threats/stored-records';

/** Lies under the record's key and its number, so that copies are found from the oldest to the newest. */
interface RecordCopy {
  readonly key: string;
  readonly number: number;
  /** Null for an erased record. */
  readonly text: string | null;
}

/** A database that doesn't answer for so long holds up neither the menu nor a message. */
const PATIENCE = 2500;

let database: IDBDatabase | null = null;
/** What has no copy yet, by key. */
const changed = new Map<string, RecordCopy>();
let copying: Promise<void> | null = null;

/** The store of the rules, after bringing back what the last run wrote. Fails where the browser forbids storage. */
export async function openRecordStore(): Promise<TextStore> {
  const store = localStorage;
  // A device that was slow to load the game is as slow to open its database. What comes later still is brought back
  // where the player has written nothing since.
  const broughtBack = readCopies().then(bringBack, () => {});
  await Promise.race([broughtBack, pause(PATIENCE + performance.now())]);
  return {
    getItem: (key) => store.getItem(key),
    setItem(key, text) {
      store.setItem(key, text);
      noteChange(key, text);
    },
    removeItem(key) {
      store.removeItem(key);
      noteChange(key, null);
    },
  };
}

/** What the player is told to be done outlives an end of the browser right after. */
export async function tellOnceStored(text: string): Promise<void> {
  await Promise.race([copying, pause(PATIENCE)]);
  neighbours.showToast?.(text);
}

function keptRecords(): string[] {
  const gathered = [HALLOFFAME_KEY, ДОСТИЖЕНИЯ_КЛЮЧ];
  return [
    ...SAVE_SLOTS.map(slotKey),
    SLOT_KEY,
    SETTINGS_KEY,
    ...gathered,
    ...gathered.map(spareKey),
    TOKEN_KEY,
    ROOM_KEY,
  ];
}

async function readCopies(): Promise<RecordCopy[]> {
  database = await openCopies();
  return onShelf(database, 'readonly', (shelf) => shelf.getAll());
}

function bringBack(copies: readonly RecordCopy[]): void {
  const newest = new Map(copies.map((copy) => [copy.key, copy]));
  const missed = [...newest.values()].filter(isNewer);
  if (missed.length) host.зап?.('records', 'brought back', missed.map(({ key }) => key).join(' '));
  // Twice, since one record may need the room that another one leaves.
  for (const copy of [...missed, ...missed]) if (isNewer(copy)) restore(copy);
  // Written by an earlier version of the game, or so late that no copy was made.
  for (const key of keptRecords()) {
    const copy = newest.get(key);
    const text = localStorage.getItem(key);
    if (text !== (copy?.text ?? null) && !(copy && isNewer(copy))) noteChange(key, text);
  }
}

function isNewer({ key, number }: RecordCopy): boolean {
  return number > numberOf(key);
}

/** The number follows the text: should the disk get only one of them, the text then counts as older than it is. */
function restore({ key, number, text }: RecordCopy): void {
  try {
    if (text === null) localStorage.removeItem(key);
    else localStorage.setItem(key, text);
    localStorage.setItem(numberKey(key), String(number));
  } catch {
    // A store that is full to the last letter. The copy stays for the next start.
  }
}

function noteChange(key: string, text: string | null): void {
  if (!keptRecords().includes(key)) return;
  // The clock only helps past copies that can't be seen: the database was silent, or the player emptied the store.
  const number = Math.max(Date.now(), numberOf(key) + 1);
  try {
    localStorage.setItem(numberKey(key), String(number));
  } catch {
    // The copy alone then tells that it is newer.
  }
  changed.set(key, { key, number, text });
  copying ??= copyChanged();
}

/** One change at a time, always with the latest texts. What fails goes along with the next write. */
async function copyChanged(): Promise<void> {
  // What one year writes is copied once, after it.
  await null;
  while (changed.size) {
    const wasOpen = database !== null;
    try {
      database ??= await openCopies();
      const copies = [...changed.values()];
      await onShelf(database, 'readwrite', (shelf) => copies.map((copy) => putCopy(shelf, copy))[0]);
      for (const copy of copies) if (changed.get(copy.key) === copy) changed.delete(copy.key);
    } catch {
      database?.close();
      database = null;
      // A phone cuts the connections of a page that sleeps.
      if (!wasOpen) break;
    }
  }
  copying = null;
}

/** Takes the place of older copies only: another window may have been quicker with a newer one. */
function putCopy(shelf: IDBObjectStore, copy: RecordCopy): IDBRequest {
  const { key, number } = copy;
  shelf.delete(IDBKeyRange.bound([key], [key, number], false, true));
  return shelf.put(copy, [key, number]);
}

async function openCopies(): Promise<IDBDatabase> {
  const opened = await openDatabase('zarvend-records', 'copies');
  opened.onversionchange = opened.onclose = () => {
    opened.close();
    database = null;
  };
  return opened;
}

function numberOf(key: string): number {
  return Number(localStorage.getItem(numberKey(key))) || 0;
}

function numberKey(key: string): string {
  return `${key}#`;
}
