/**
 * The event journal: what happened in loading and drawing during this run, so that a problem on a player's device
 * can be examined from the file the player sends.
 */
import type { EngineStats } from '../render3d';
import { type Settings, settings } from '../rules/state';
import { engineSummary, памятьМБ } from './diagnostics/run-facts';
import { offerFile } from './offer-file';

export interface JournalEntry {
  /** Seconds since the journal began, with two decimals. */
  readonly t: string;
  readonly откуда: string;
  readonly что: string;
  readonly ещё: unknown;
}

export interface JournalExportFile {
  readonly вид: 'зарвенд-галактики-журнал';
  readonly когда: string;
  readonly браузер: string;
  readonly какЗапущено: string;
  readonly адрес: string;
  readonly экран: { ширина: number; высота: number; плотность: number } | null;
  readonly ядро: Partial<EngineStats>;
  readonly настройки: {
    качество: Settings['spinQuality'];
    музыка: boolean;
    звуки: boolean;
    пропускБоёв: boolean | undefined;
  } | null;
  readonly память: string;
  readonly записей: number;
  readonly записи: readonly JournalEntry[];
}

export type JournalExport =
  { ок: true; записей: number; isTaken?: Promise<boolean> | undefined } | { ок: false; причина: string };

export const ЖУРНАЛ_ПРЕДЕЛ = 500;
export const JOURNAL_FILE_NAME = 'журнал-игры.json';

const _жЗаписи: JournalEntry[] = [];
let _началоЖурнала: number | null = null;

/** The journal's clock starts here, or with the first entry. */
export function startJournal(): void {
  _началоЖурнала ??= Date.now();
}

export function зап(откуда: string, что: string, ещё: unknown = null): void {
  startJournal();
  const seconds = (Date.now() - _началоЖурнала!) / 1000;
  _жЗаписи.push({ t: seconds.toFixed(2), откуда, что, ещё });
  if (_жЗаписи.length > ЖУРНАЛ_ПРЕДЕЛ) _жЗаписи.shift();
}

/** Never fails: whatever the device can't tell has a word that says so. */
export function собратьЖурнал(): JournalExportFile {
  const memory = памятьМБ();
  return {
    вид: 'зарвенд-галактики-журнал',
    когда: new Date().toISOString(),
    браузер: globalThis.navigator?.userAgent || '?',
    какЗапущено: howOpened(),
    адрес: globalThis.location?.href || '?',
    экран: globalThis.window
      ? { ширина: window.innerWidth, высота: window.innerHeight, плотность: window.devicePixelRatio }
      : null,
    ядро: { ...engineSummary() },
    настройки: settings
      ? {
          качество: settings.spinQuality,
          музыка: settings.musicOn,
          звуки: settings.sfxOn,
          пропускБоёв: settings.skipBattles,
        }
      : null,
    память: memory === null ? '?' : `${memory} МБ`,
    записей: _жЗаписи.length,
    записи: _жЗаписи,
  };
}

/** Offers the journal to the player as a file. */
export function выгрузитьЖурнал(): JournalExport {
  try {
    const journal = собратьЖурнал();
    const isTaken = offerFile(JOURNAL_FILE_NAME, JSON.stringify(journal, null, 1), 'application/json');
    return { ок: true, записей: journal.записей, isTaken };
  } catch (failure) {
    return { ок: false, причина: failure instanceof Error ? failure.message : String(failure) };
  }
}

function howOpened(): string {
  const scheme = globalThis.location?.protocol;
  if (!scheme) return 'неизвестно';
  return scheme === 'file:' ? 'файл (двойной щелчок или .bat)' : scheme;
}
