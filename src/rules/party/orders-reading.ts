/** Reading the data of an order, of which nothing may be taken on trust. */
import type { OrderName, OrdersSent } from './orders-sent';

/** The fields that a client sends, each of which may be missing or hold anything. */
export type Unread<Sent> = { readonly [Field in keyof Sent]?: unknown };
export type OrderData<Name extends OrderName> = Unread<OrdersSent[Name]>;

const LONGEST_TEXT = 200;

/** The text, or nothing for any other value. */
export function text(value: unknown): string | undefined {
  return typeof value === 'string' && value.length <= LONGEST_TEXT ? value : undefined;
}

/** The whole part of a number, also of one written as text; `otherwise` for anything else. */
export function wholeNumber(value: unknown, otherwise = 0): number {
  const number = typeof value === 'number' || typeof value === 'string' ? Number(value) : Number.NaN;
  return Number.isFinite(number) ? Math.trunc(number) : otherwise;
}

/** A player's words as they may enter texts of the party: no markup, no marks that clients translate. */
export function plainWords(value: unknown): string | undefined {
  // biome-ignore lint/suspicious/noControlCharactersInRegex: they are what must not get in
  return text(value)?.replace(/[<>§\u0000-\u001f]/g, '');
}
