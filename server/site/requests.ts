/** Reading what comes over HTTP, and who sends it. */
import type { IncomingMessage } from 'node:http';

const MOST_BYTES = 128 * 1024;

/** The body as text; nothing when it is too long or breaks off. */
export async function readBody(request: IncomingMessage): Promise<string | null> {
  const pieces: Buffer[] = [];
  let length = 0;
  try {
    for await (const piece of request as AsyncIterable<Buffer>) {
      length += piece.length;
      if (length > MOST_BYTES) return null;
      pieces.push(piece);
    }
  } catch {
    return null;
  }
  return Buffer.concat(pieces).toString();
}

export function visitorAddress(request: IncomingMessage, behindProxy: boolean): string {
  const forwarded = behindProxy
    ? String(request.headers['x-forwarded-for'] ?? '')
        .split(',')
        .at(-1)
        ?.trim()
    : '';
  return forwarded || request.socket.remoteAddress || '';
}

export function pathOf(request: IncomingMessage): string {
  try {
    return new URL(request.url ?? '/', 'http://site').pathname;
  } catch {
    return '/';
  }
}
