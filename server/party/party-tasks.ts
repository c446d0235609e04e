/** What the server's main thread asks of the threads that run the parties. */
import type { NewGameOptions, Seat } from '../../src/rules';

export type PartyTask =
  | { readonly what: 'create'; readonly options: NewGameOptions }
  /** Opens a stored party. Each opening of it has a greater number than those before. */
  | { readonly what: 'open'; readonly stored: Uint8Array; readonly opening: number }
  | { readonly what: 'year' }
  | {
      readonly what: 'order';
      readonly seat: Seat;
      readonly name: string;
      readonly data: object;
      readonly number?: number;
    }
  | { readonly what: 'text'; readonly listeners: readonly Listener[] }
  | { readonly what: 'store' }
  | { readonly what: 'close' };

/** A seat that is to be told the party. News are known by growing numbers. */
export interface Listener {
  readonly seat: Seat;
  /** The last news that has been sent to where the player is now. */
  readonly sent: number;
  /** The last news that is known to have arrived. */
  readonly seen: number;
}

/** So many numbers has a party for its news each time it is opened, since it may go on from where it was earlier. */
export const NUMBERS_OF_OPENING = 10_000;

/** How the JSON string of a party's text ends. A seat's news go before it. */
export const PARTY_END = '}"';

/** The party as players are told it: a JSON string without its end, packed, and what only one seat is told. */
export interface PartyTexts {
  readonly common: Uint8Array;
  readonly news: ReadonlyMap<Seat, Uint8Array>;
  readonly lastNews: number;
}

export interface PartyAnswer {
  readonly turn: number;
  readonly fallen: readonly Seat[];
  /** The final score of every seat, once the party is over. */
  readonly scores?: readonly number[];
  /** Why an order was not carried out, or not all of it. */
  readonly refusal?: string;
  /** An order may have changed the party. */
  readonly isDone?: boolean;
  readonly texts?: PartyTexts;
  readonly stored?: Uint8Array;
}

export interface PartyName {
  readonly id: string;
  /** From where its room was made. */
  readonly address: string;
}

export interface TaskMessage {
  readonly id: number;
  readonly address: string;
  readonly party: string;
  readonly task: PartyTask;
}

export interface AnswerMessage {
  readonly id: number;
  readonly answer?: PartyAnswer;
  readonly failure?: string;
}
