/**
 * Browsers write `localStorage` to the disk late: when a phone ends the browser, the last minutes of a party go with
 * it. So every record that must not be lost has a copy in a database, which is on the disk a moment after the write.
 *
 * While the game runs, `localStorage` holds the truth for all its windows, and the copies only follow. At the start,
 * the newest version that can be read becomes the truth. Newer is what was written later, whatever a party's year
 * says: each write raises the record's number, which stands beside the text in both places. A record that is erased
 * keeps its number, and its copy says so.
 */
import { onShelf, openDatabase } from '../client/browser-database';
import { pause } from '../client/pause';
import { neighbours } from '../client/rooms';
import { DUE_SCORES_KEY } from '../net/kept/due-scores';
import { GATHERING_KEY, ROOM_KEY } from '../net/kept/last-room';
import { TOKEN_KEY } from '../net/kept/player-token';
import { BATTLES_KEY, NEWS_KEY } from '../net/kept/unread-news';
import { host, type TextStore } from '../rules/host';
import {
  HALLOFFAME_KEY,
  isPlayableParty,
  OTHERS_ACHIEVEMENTS_KEY,
  SAVE_SLOTS,
  SLOT_KEY,
  slotKey,
  ДОСТИЖЕНИЯ_КЛЮЧ,
} from '../rules/party';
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
/** A party is worth a longer wait: who plays on from an old text saves it over the newer copy. */
const PATIENCE_FOR_PARTY = 15_000;
/** What a database fails with on a full disk. The second comes while there is room for short texts only. */
const DISK_ERRORS = ['QuotaExceededError', 'DataError'];

/** What the last run wrote is back, as far as that can be. */
let broughtBack = Promise.resolve();
let waited: Promise<unknown> | undefined;
let database: IDBDatabase | null = null;
/** What has no copy yet, by key. */
const changed = new Map<string, RecordCopy>();
/** What this window has written last, by key, as far as the store has its number. */
const written = new Map<string, RecordCopy>();
let copying: Promise<void> | null = null;
let isDiskFull = false;

/**
 * The store of the rules, after bringing back what the last run wrote. `showLate` is called if that ends only
 * afterwards. Fails where the browser forbids storage.
 */
export async function openRecordStore(showLate: () => void): Promise<TextStore> {
  const store = localStorage;
  let isLate = false;
  // A phone may cut the first connection. What comes late is brought back where the player has written nothing since.
  broughtBack = readCopies()
    .catch(readCopies)
    .then(bringBack)
    .then(() => void (isLate && showLate()))
    .catch(() => {});
  // A device that was slow to load the game is as slow to open its database.
  await Promise.race([broughtBack, pause(PATIENCE + performance.now())]);
  isLate = true;
  return {
    getItem: heldText,
    setItem(key, text) {
      const before = heldText(key);
      if (text === before) return;
      // Else some browsers erase everything when room is short, or after a week without a visit.
      if (!before && SAVE_SLOTS.map(slotKey).includes(key)) void askToKeep();
      store.setItem(key, text);
      noteChange(key, text);
    },
    removeItem(key) {
      store.removeItem(key);
      noteChange(key, null);
    },
  };
}

/** Before that, a party's text may be older than its copy. A database that never answers is waited for once. */
export async function newestRecords(): Promise<void> {
  waited ??= Promise.race([broughtBack, pause(PATIENCE_FOR_PARTY)]);
  await waited;
}

async function askToKeep(): Promise<void> {
  try {
    await navigator.storage.persist();
  } catch {
    // A page without a safe address has no such promise to get.
  }
}

/** What the player is told to be done outlives an end of the browser right after. */
export function tellOnceStored(text: string, refusal = text): Promise<void> {
  return tellWhetherKept(text, refusal, (answer) => neighbours.showToast?.(answer));
}

/**
 * On a full disk browsers take every text all the same, and lose it when they end. A slow database may say so, or that
 * there is room again, only after the player has been told something else: then he is told once more.
 */
export async function tellWhetherKept<Answer>(
  kept: Answer,
  lost: Answer,
  tell: (answer: Answer) => void,
): Promise<void> {
  // There may be room again.
  if (changed.size) copying ??= copyChanged();
  const copied = copying;
  await Promise.race([copied, pause(PATIENCE)]);
  const told = isDiskFull ? lost : kept;
  tell(told);
  await copied;
  const now = isDiskFull ? lost : kept;
  if (now !== told) tell(now);
}

/** How to tell that a record has come through whole, by its key. */
function keptRecords(): Readonly<Record<string, (text: string) => boolean>> {
  const gathered = [HALLOFFAME_KEY, ДОСТИЖЕНИЯ_КЛЮЧ, OTHERS_ACHIEVEMENTS_KEY, DUE_SCORES_KEY];
  const records = [SLOT_KEY, SETTINGS_KEY, NEWS_KEY, BATTLES_KEY, ...gathered].map((key) => [key, isJson]);
  const parties = SAVE_SLOTS.map((slot) => [slotKey(slot), isPlayableParty]);
  const texts = [TOKEN_KEY, ROOM_KEY, GATHERING_KEY, ...gathered.map(spareKey)].map((key) => [
    key,
    () => true,
  ]);
  return Object.fromEntries([...parties, ...records, ...texts]);
}

function isJson(text: string): boolean {
  try {
    JSON.parse(text);
    return true;
  } catch {
    return false;
  }
}

async function readCopies(): Promise<RecordCopy[]> {
  database = await openCopies();
  return onShelf(database, 'readonly', (shelf) => shelf.getAll());
}

function bringBack(copies: readonly RecordCopy[]): void {
  const keys = Object.keys(keptRecords());
  const settled = (key: string) =>
    settle(
      copies.filter((copy) => copy.key === key),
      key,
    );
  // Once more, since one record may need the room that another one leaves.
  for (const key of keys.filter((each) => !settled(each))) settled(key);
}

/** Makes the newest sound version of a record the one that the game reads. Answers whether the store has taken it. */
function settle(copies: readonly RecordCopy[], key: string): boolean {
  const held: RecordCopy = { key, number: numberOf(key), text: localStorage.getItem(key) };
  const copied = copies.at(-1)?.text ?? null;
  if (held.text === copied) return true;
  // Of two with the same number the held one is later: a game that makes no copies has written it.
  const newest = newestSound([...copies, held].sort((one, other) => one.number - other.number));
  if (newest.text !== held.text && !restore(newest)) return false;
  // Written by an earlier version of the game, or so late that no copy was made.
  if (newest.text !== copied) noteChange(key, newest.text);
  return true;
}

/** From the oldest to the newest. Where none can be read, the newest stays for the player to decide on. */
function newestSound(versions: readonly RecordCopy[]): RecordCopy {
  const newest = versions[versions.length - 1];
  if (newest.text === null) return newest;
  const isSound = keptRecords()[newest.key];
  return versions.findLast(({ text }) => text !== null && isSound(text)) ?? newest;
}

/** The number follows the text: should the disk get only one of them, the text then counts as older than it is. */
function restore({ key, number, text }: RecordCopy): boolean {
  try {
    if (text === null) localStorage.removeItem(key);
    else localStorage.setItem(key, text);
    localStorage.setItem(numberKey(key), String(number));
    host.зап?.('records', 'brought back', key);
    return true;
  } catch {
    // A store that is full to the last letter. The copy stays for the next start.
    return false;
  }
}

function noteChange(key: string, text: string | null): void {
  if (!(key in keptRecords())) return;
  // The clock only helps past copies that can't be seen: the database was silent, or the player emptied the store.
  const copy = { key, number: Math.max(Date.now(), numberOf(key) + 1), text };
  try {
    localStorage.setItem(numberKey(key), String(copy.number));
    written.set(key, copy);
  } catch {
    // The copy alone then tells that it is newer.
  }
  changed.set(key, copy);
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
      isDiskFull = false;
    } catch (failure) {
      database?.close();
      database = null;
      // A phone cuts the connections of a page that sleeps.
      if (wasOpen) continue;
      isDiskFull ||= failure instanceof DOMException && DISK_ERRORS.includes(failure.name);
      break;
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

/**
 * When the browser's storage dies under an open page, it begins anew with what was on the disk. What this window has
 * written since is put back then. A record that is missing stays so: the player may have emptied the store.
 */
function heldText(key: string): string | null {
  const text = localStorage.getItem(key);
  const own = written.get(key);
  if (text === null || !own || numberOf(key) >= own.number) return text;
  return restore(own) ? own.text : text;
}

function numberOf(key: string): number {
  return Number(localStorage.getItem(numberKey(key))) || 0;
}

function numberKey(key: string): string {
  return `${key}#`;
}
