/** The event log: who may read an entry, and writing one. */
import { G, getStar, людскиеМеста } from './open-party';
import type { LogMessage, MessageContext, Seat } from './party-records';

const LOG_LENGTH = 150;

/** Adds an entry, unless no human seat could ever read it. Without a context it is common to all seats. */
export function addMessage(text: string, context?: MessageContext | null): void {
  const humans = людскиеМеста();
  const readers = humans.length ? humans : [0];
  if (!readers.some((seat) => messageVisibleToHuman(context, seat))) return;
  G.messages.unshift({
    turn: G.turn,
    text,
    pid: context?.pid,
    starId: context?.starId,
    internal: context?.internal,
    общая: !context,
  });
  if (G.messages.length > LOG_LENGTH) G.messages.length = LOG_LENGTH;
}

/** Whether a log entry, or one written with this context, is shown to a seat. */
export function messageVisibleToHuman(
  context: LogMessage | MessageContext | null | undefined,
  seat: Seat = 0,
): boolean {
  if (!context || ('общая' in context && context.общая)) return true;
  if (context.pid != null && Number(context.pid) === Number(seat)) return true;
  if (context.internal || !context.starId) return false;
  return Boolean(getStar(context.starId)?.explored[seat]);
}
