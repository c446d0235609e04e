import type { Markup } from '../../lang';

/** How the years of a network party pass: the room's server counts them. */
export interface NetworkYears {
  /** The shared pause, while one is on. */
  readonly пауза?: unknown;
  /** Seconds left until a lifted pause ends. */
  readonly отсчёт?: number | null;
  /** Wall-clock time at which the last year arrived. */
  readonly годПришёл?: number | null;
  /** The measured length of a year in milliseconds. */
  readonly шагГода?: number;
  /** Wall-clock time at which the state in hand arrived. */
  readonly времяСнимка?: number | null;
}

/** What network play offers the other rooms. */
export interface NetRoom {
  СЕТЬ: NetworkYears;
  /** The link to the room's server is open. */
  сетьИдёт(): boolean;
  сетьПодписьЗначка(): string;
  сетьЗначокПолосы(open: boolean): Markup;
  сетьПривязатьЗначок(bar: Element): void;
  открытьСетевоеЛобби(): void;
  сетьПоставитьПаузу(wanted: boolean): void;
  сетьНазватьсяКабинетом(): Promise<string | null>;
  /** Hands in the final scores that the studio's site has not counted yet. */
  collectScores(): Promise<void>;
  /** Leaves the room for good: no reconnection follows. */
  сетьВыйти(): void;
  /** The player has seen how the party ended: the lobby no longer leads back to it. */
  leaveEndedParty(): void;
  лоббиЗакрыть(): void;
  /** A party that is played over the network is not saved here, but what its player has yet to read is. */
  keepUnreadNews(): void;
  /** Leads into the room that this page has left for an update, or nothing when it was opened otherwise. */
  wayBackAfterUpdate(): (() => void) | null;
}
