/** What a device remembers of its updates, in the local store. A store that fails acts as an empty one. */

const КЛЮЧ_СОСТОЯНИЯ = 'zvd_обн_состояние';
const КЛЮЧ_ПРОБЫ = 'zvd_обн_проба';
const КЛЮЧ_ПЛОХИХ = 'zvd_обн_плохие';

const ПРОПУСКОВ_ПЛОХОЙ = 2;
const BAD_VERSIONS_KEPT = 5;

/** The update in force. */
export interface InstalledUpdate {
  версия: string;
  /** Path to fingerprint of every code file of that version, downloaded or not. */
  файлы: Record<string, string>;
  /** The version of the build it was put over. */
  сборка: string | null;
}

interface BadVersionEntry {
  в: string;
  /** On how many starts the server has offered it since. */
  п: number;
}

export function installedUpdate(): InstalledUpdate | null {
  const record = read<InstalledUpdate>(КЛЮЧ_СОСТОЯНИЯ);
  return typeof record?.версия === 'string' && record.файлы ? record : null;
}

export function keepInstalled(record: InstalledUpdate | null): void {
  write(КЛЮЧ_СОСТОЯНИЯ, record);
}

/** A version on trial has not reached a main screen yet. */
export function putOnTrial(version: string): void {
  write(КЛЮЧ_ПРОБЫ, version);
}

export function endTrial(): void {
  write(КЛЮЧ_ПРОБЫ, null);
}

/** Takes back a version whose last start never reached a main screen. */
export function rollBackFailedTrial(): boolean {
  const installed = installedUpdate();
  if (!installed || read<string>(КЛЮЧ_ПРОБЫ) !== installed.версия) return false;
  const others = badVersions();
  const known = others.find(({ в }) => в === installed.версия);
  if (known) known.п = 0;
  else others.push({ в: installed.версия, п: 0 });
  keepBadVersions(others);
  keepInstalled(null);
  endTrial();
  return true;
}

/** Counts this offer of a bad version; it is skipped twice and then tried again. */
export function skipsBadVersion(version: string): boolean {
  const list = badVersions();
  const known = list.find(({ в }) => в === version);
  if (!known) return false;
  known.п++;
  keepBadVersions(list);
  return known.п <= ПРОПУСКОВ_ПЛОХОЙ;
}

/** Older lists hold plain versions. */
function badVersions(): BadVersionEntry[] {
  const list = read<(BadVersionEntry | string)[]>(КЛЮЧ_ПЛОХИХ);
  if (!Array.isArray(list)) return [];
  return list.map((entry) => (typeof entry === 'string' ? { в: entry, п: 0 } : entry));
}

function keepBadVersions(list: readonly BadVersionEntry[]): void {
  write(КЛЮЧ_ПЛОХИХ, list.slice(-BAD_VERSIONS_KEPT));
}

function read<Value>(key: string): Value | null {
  try {
    return JSON.parse(localStorage.getItem(key) ?? 'null') as Value | null;
  } catch {
    return null;
  }
}

function write(key: string, value: unknown): void {
  try {
    if (value === null) localStorage.removeItem(key);
    else localStorage.setItem(key, JSON.stringify(value));
  } catch {}
}
