/** The levelled log of short lines that the diagnostics panel shows. */

export type LogLevel = 1 | 2 | 3;

export interface LogEntry {
  /** Wall-clock time. */
  readonly время: number;
  readonly уровень: LogLevel;
  readonly строка: string;
}

const KEPT = 200;
const MARKS: Readonly<Record<LogLevel, string>> = { 1: '✖', 2: '▲', 3: '·' };

const _записи: LogEntry[] = [];
/** 0 echoes nothing to the console, 1 troubles, 2 warnings too, 3 everything. The log itself keeps all. */
let УРОВЕНЬ_ЖУРНАЛА = 2;

export const Журнал = {
  беда: (...parts: readonly unknown[]) => write(1, parts),
  тревога: (...parts: readonly unknown[]) => write(2, parts),
  весть: (...parts: readonly unknown[]) => write(3, parts),

  /** Sets the level when one is given, and answers the one in force. */
  уровень(н?: number): number {
    if (н !== undefined) УРОВЕНЬ_ЖУРНАЛА = н;
    return УРОВЕНЬ_ЖУРНАЛА;
  },

  /** The last entries, oldest first. */
  записи(сколько = 30): readonly LogEntry[] {
    return сколько > 0 ? _записи.slice(-сколько) : [];
  },
};

function write(level: LogLevel, parts: readonly unknown[]): void {
  const строка = [MARKS[level], ...parts.map(asText)].join(' ');
  _записи.push({ время: Date.now(), уровень: level, строка });
  if (_записи.length > KEPT) _записи.shift();
  if (!(level <= УРОВЕНЬ_ЖУРНАЛА)) return;
  if (level === 1) console.error(строка);
  else if (level === 2) console.warn(строка);
  else console.log(строка);
}

function asText(part: unknown): string {
  return typeof part === 'object' && part !== null ? JSON.stringify(part) : String(part);
}
