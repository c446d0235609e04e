/** What the boot page's update script offers to the rest of the client. */

/** The files of one version, as the build and the update server describe them in «обновление.json». */
export interface UpdateManifest {
  readonly версия: string;
  readonly собрано: string;
  readonly всего: number;
  readonly файлы: Readonly<Record<string, FileEntry>>;
  readonly тяжёлые?: Readonly<Record<string, ModelEntry>>;
  readonly тяжёлогоСжато?: number;
  readonly картинки?: Readonly<Record<string, FileEntry>>;
  /** What an installed copy has for good: the page, sounds, fonts. A browser that keeps the game asks for them. */
  readonly rest?: Readonly<Record<string, FileEntry>>;
}

export interface FileEntry {
  /** The first 16 bytes of the SHA-256 of the file, in hexadecimal digits. */
  readonly отпечаток: string;
  readonly размер: number;
}

export interface ModelEntry extends FileEntry {
  /** Bytes of the compressed copy, which is what travels and what is kept. */
  readonly сжат: number;
}

export interface UpdateObject {
  /** Whether this start looks for updates at all: an installed copy does, a page in a browser does not. */
  включено: boolean;
  /** The version of the code that runs, where one is known. */
  версия: string | null;
  /** Code file path to the in-memory address of its downloaded copy. */
  адреса: Record<string, string>;
  /** Picture path to the in-memory address of its fresh copy. */
  картинки: Record<string, string>;
  модели: Readonly<Record<string, ModelEntry>> | null;
  /** The last hitch. */
  беда: string | null;
  /** Up when a needed update could not be had: the game does not start on old code. */
  заслон: boolean;
  подтверждено: boolean;
  скачано: number;
  файлов: number;
  моделейНадо: number;
  моделейСкачано: number;
  картинокСкачано: number;

  /** Brings and puts in force what is new. Never finishes while the barrier is up. */
  подготовить(): Promise<void>;
  адрес(path: string): string | null;
  /** A main screen was reached, so this version works. */
  всёХорошо(): void;
  описание(): string;
  /** The address of the fresh copy of a picture, or the path itself. */
  картинка(path: string): string;
  /** A new in-memory address of an unpacked model, which the caller releases, or nothing. */
  модель(path: string): Promise<string | null>;
  адресМодели(path: string): string | null;
}

declare global {
  /** Absent where there is no boot page. */
  var ОБНОВЛЕНИЕ: UpdateObject | undefined;
}
