/**
 * Browsers write `localStorage` to the disk late: when a phone ends the browser, the last minutes of a party go with
 * it. So every record that must not be lost has a copy in a database, which is on the disk a moment after the write.
 *
 * While the game runs, `localStorage` holds the truth for all its windows, and the copies only follow. At the start,
 * whatever a copy knows better is brought back. Newer is what was written later, whatever a clock or a party's year
 * says: each write raises the record's number, which stands beside the text in both places. A record that is erased
 * keeps its number, and its copy says so.
 */
import { onShelf, openDatabase } from '../client/browser-database';
import { neighbours } from '../client/rooms';
import { ROOM_KEY } from '../net/last-room';
import { TOKEN_KEY } from '../net/player-token';
import { host, type TextStore } from '../rules/host';
import { HALLOFFAME_KEY, SAVE_SLOTS, SLOT_KEY, slotKey, ДОСТИЖЕНИЯ_КЛЮЧ } from '../rules/party';
import { SETTINGS_KEY } from '../rules/state';
import { spareKey } from '../rules/threats/stored-records';
import { pause } from './boot-screen';

/** Lies under the record's key and its number, so that copies are found from the oldest to the newest. */
interface RecordCopy {
  readonly key: string;
  readonly number: number;
  /** Null for an erased record. */
  readonly text: string | null;
}

/** A database that doesn't answer for so long holds up neither the menu nor a message. */
const PATIENCE = 2500;
/** Raises a number past those of copies that could not be read: what the player does now is newer. */
const LEAP = 1_000_000;

let step = LEAP;
let database: IDBDatabase | null = null;
const changed = new Set<string>();
let copying: Promise<void> | null = null;

/** The store of the rules, after bringing back what the last run wrote. Fails where the browser forbids storage. */
export async function openRecordStore(): Promise<TextStore> {
  const store = localStorage;
  // A device that was slow to load the game is as slow to open its database.
  const copies = await Promise.race([readCopies(), pause(PATIENCE + performance.now())]);
  if (copies) bringBack(copies);
  return {
    getItem: (key) => store.getItem(key),
    setItem(key, text) {
      store.setItem(key, text);
      noteChange(key);
    },
    removeItem(key) {
      store.removeItem(key);
      noteChange(key);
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

async function readCopies(): Promise<RecordCopy[] | null> {
  try {
    database = await openCopies();
    return await onShelf<RecordCopy[]>(database, 'readonly', (shelf) => shelf.getAll());
  } catch {
    return null;
  }
}

function bringBack(copies: readonly RecordCopy[]): void {
  const newest = new Map(copies.map((copy) => [copy.key, copy]));
  const missed = [...newest.values()].filter(({ key, number }) => number > numberOf(key));
  if (missed.length) host.зап?.('records', 'brought back', missed.map(({ key }) => key).join(' '));
  // Twice, since one record may need the room that another one leaves.
  if (missed.filter(isRefused).filter(isRefused).length) return;
  step = 1;
  // Written by an earlier version of the game, or so late that no copy was made.
  for (const key of keptRecords()) {
    if (localStorage.getItem(key) !== (newest.get(key)?.text ?? null)) noteChange(key);
  }
}

function isRefused({ key, number, text }: RecordCopy): boolean {
  try {
    if (text === null) localStorage.removeItem(key);
    else localStorage.setItem(key, text);
    localStorage.setItem(numberKey(key), String(number));
    return false;
  } catch {
    return true;
  }
}

/** The number follows the text: should the disk get only one of them, the text then counts as older than it is. */
function noteChange(key: string): void {
  if (!keptRecords().includes(key)) return;
  try {
    localStorage.setItem(numberKey(key), String(numberOf(key) + step));
  } catch {
    // A store that is full to the last letter: the text is there, and its copy takes the place of the last one.
  }
  changed.add(key);
  copying ??= copyChanged();
}

/** One change at a time, always with the latest texts. */
async function copyChanged(): Promise<void> {
  // What one year writes is copied once, after it.
  await null;
  while (changed.size) {
    const wasOpen = database !== null;
    let keys: string[] = [];
    try {
      database ??= await openCopies();
      keys = [...changed];
      changed.clear();
      await onShelf(database, 'readwrite', (shelf) => keys.map((key) => putCopy(shelf, key))[0]);
    } catch {
      for (const key of keys) changed.add(key);
      database?.close();
      database = null;
      // A phone cuts the connections of a page that sleeps. What still fails goes along with the next write.
      if (!wasOpen) break;
    }
  }
  copying = null;
}

/** Takes the place of older copies only: another window may have been quicker with a newer one. */
function putCopy(shelf: IDBObjectStore, key: string): IDBRequest {
  const number = numberOf(key);
  const copy: RecordCopy = { key, number, text: localStorage.getItem(key) };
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
