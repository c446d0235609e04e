/** One file that carries all save slots and the settings to another installation. */
import { host } from '../host';
import { isPlainRecord, SETTINGS_KEY } from '../state';
import { migrateParty } from './migration';
import { partySummary, SAVE_SLOTS, slotKey } from './saves';

const FILE_KIND = 'зарвенд-галактики-сохранения';
const FILE_VERSION = 1;
export const SAVE_FILE_NAME = 'зарвенд-галактики-сохранения.json';

interface SaveExportFile {
  вид: typeof FILE_KIND;
  версия: number;
  /** The stored text of each filled slot, by slot number. */
  ячейки: Record<string, string>;
  настройки?: string | null;
}

export type TransferResult =
  | { ок: boolean; ячеек: number; isTaken?: Promise<boolean> | undefined }
  | { ок: false; ячеек?: 0; причина: string };

/** Offers all filled slots as one file. */
export function выгрузитьСохранения(): TransferResult {
  const file: SaveExportFile = { вид: FILE_KIND, версия: FILE_VERSION, ячейки: {} };
  for (const slot of SAVE_SLOTS) {
    const text = readText(slotKey(slot));
    if (text) file.ячейки[slot] = text;
  }
  file.настройки = readText(SETTINGS_KEY);
  const count = Object.keys(file.ячейки).length;
  if (!count) return { ок: false, причина: 'нет сохранений' };
  try {
    const isTaken = host.offerFile?.(SAVE_FILE_NAME, JSON.stringify(file), 'application/json');
    return { ок: true, ячеек: count, isTaken };
  } catch (failure) {
    return { ок: false, причина: (failure as Error).message };
  }
}

/** Takes over the slots of such a file that hold a party to play on; what is stored now stays otherwise. */
export function занестиСохранения(text: string): TransferResult {
  const file = parse(text);
  if (file === undefined) return { ок: false, причина: 'файл не читается' };
  if (!isPlainRecord(file) || file.вид !== FILE_KIND) return { ок: false, причина: 'это не файл сохранений' };
  const parties = playableParties(file);
  const count = parties.filter(([slot, party]) => write(slotKey(slot), party)).length;
  takeSettings(file.настройки);
  if (!parties.length && Object.keys(slotsOf(file)).length) {
    return { ок: false, ячеек: 0, причина: 'в файле нет партии, которую можно продолжить' };
  }
  return { ок: count > 0, ячеек: count };
}

/** The slots that such a file would write. */
export function slotsInFile(text: string): number[] {
  const file = parse(text);
  if (!isPlainRecord(file) || file.вид !== FILE_KIND) return [];
  return playableParties(file).map(([slot]) => slot);
}

function slotsOf(file: Record<string, unknown>): Record<string, unknown> {
  return isPlainRecord(file.ячейки) ? file.ячейки : {};
}

function playableParties(file: Record<string, unknown>): [slot: number, party: string][] {
  const slots = slotsOf(file);
  return SAVE_SLOTS.map((slot) => [slot, slots[slot]] as const).filter(
    (entry): entry is [number, string] => typeof entry[1] === 'string' && isPlayableParty(entry[1]),
  );
}

/** Settings already stored here are never replaced. */
function takeSettings(text: unknown): void {
  if (typeof text === 'string' && isPlainRecord(parse(text)) && readText(SETTINGS_KEY) === null) {
    write(SETTINGS_KEY, text);
  }
}

/** One without a human power could be loaded, but nobody could play it on. */
export function isPlayableParty(text: string): boolean {
  try {
    migrateParty(JSON.parse(text));
    return partySummary(text) !== null;
  } catch {
    return false;
  }
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

/** Undefined when the store can't be read. */
function readText(key: string): string | null | undefined {
  try {
    return host.store?.getItem(key);
  } catch {
    return undefined;
  }
}

function write(key: string, text: string): boolean {
  try {
    host.store?.setItem(key, text);
    return host.store !== undefined;
  } catch {
    return false;
  }
}
