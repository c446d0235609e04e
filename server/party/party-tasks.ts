/** What the server's main thread asks of the threads that run the parties. */
import type { NewGameOptions, Seat } from '../../src/rules';

export type PartyTask =
  | { readonly what: 'create'; readonly options: NewGameOptions }
  /** Opens a stored party. */
  | { readonly what: 'open'; readonly stored: Uint8Array }
  | { readonly what: 'year'; readonly tell: readonly Seat[] }
  | {
      readonly what: 'order';
      readonly seat: Seat;
      readonly name: string;
      readonly data: object;
      readonly number?: number;
      readonly tell: readonly Seat[];
    }
  | { readonly what: 'text'; readonly tell: readonly Seat[] }
  | { readonly what: 'store' }
  | { readonly what: 'close' };

/** How the JSON string of a party's text ends. A seat's news go before it. */
export const PARTY_END = '}"';

/** The party as these seats are told it: a JSON string without its end, packed. */
export interface PartyTexts {
  readonly seats: readonly Seat[];
  readonly common: Uint8Array;
  readonly news: ReadonlyMap<Seat, Uint8Array>;
}

export interface PartyAnswer {
  readonly turn: number;
  /** The final score of every seat, once the party is over. */
  readonly scores?: readonly number[];
  /** Why an order was not carried out, or not all of it. */
  readonly refusal?: string;
  /** An order may have changed the party. */
  readonly isDone?: boolean;
  readonly texts?: PartyTexts;
  readonly stored?: Uint8Array;
}

export interface TaskMessage {
  readonly id: number;
  readonly party: string;
  readonly task: PartyTask;
}

export interface AnswerMessage {
  readonly id: number;
  readonly answer?: PartyAnswer;
  readonly failure?: string;
}
