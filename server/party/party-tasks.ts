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
      readonly tell: readonly Seat[];
    }
  | { readonly what: 'text'; readonly tell: readonly Seat[] }
  | { readonly what: 'store' }
  | { readonly what: 'close' };

export interface PartyAnswer {
  readonly turn: number;
  /** The final score of every seat, once the party is over. */
  readonly scores?: readonly number[];
  /** Why an order was not carried out. */
  readonly refusal?: string;
  /** The party as each of the seats asked for is told it: a JSON string in UTF-8. */
  readonly texts?: ReadonlyMap<Seat, Uint8Array>;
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
