/** Reading what comes over HTTP, and who sends it. */
import type { IncomingMessage } from 'node:http';
import { isIPv6 } from 'node:net';

/** A form with the longest password, each sign of it sent as three or more, takes half as much. */
const MOST_BYTES = 4 * 1024;

/** The body as text; nothing when it breaks off, or is longer than any that a browser or the game would send. */
export async function readBody(request: IncomingMessage, mostBytes = MOST_BYTES): Promise<string | null> {
  const pieces: Buffer[] = [];
  let length = 0;
  try {
    for await (const piece of request as AsyncIterable<Buffer>) {
      length += piece.length;
      if (length > mostBytes) {
        request.socket.destroy();
        return null;
      }
      pieces.push(piece);
    }
  } catch {
    return null;
  }
  return Buffer.concat(pieces).toString();
}

/** The name by which a visitor's attempts are counted. */
export function visitorAddress(request: IncomingMessage, behindProxy: boolean): string {
  const forwarded = behindProxy
    ? String(request.headers['x-forwarded-for'] ?? '')
        .split(',')
        .at(-1)
        ?.trim()
    : '';
  return networkOf(forwarded || request.socket.remoteAddress || '');
}

/** A household is given up to 256 IPv6 networks, and each of its devices all addresses of one: they count as one. */
export function networkOf(address: string): string {
  if (!isIPv6(address)) return address;
  // The name of a zone may follow, with any number of colons of its own.
  const [plain] = address.split('%');
  const [, version4] = /^::ffff:([\d.]+)$/i.exec(plain) ?? [];
  if (version4) return version4;
  const [start, end] = plain.split('::').map((part) => part.split(':').filter(Boolean));
  const skipped = end ? Array<string>(8 - start.length - end.length).fill('0') : [];
  const network = [...start, ...skipped, ...(end ?? [])]
    .slice(0, 4)
    .map((group) => Number.parseInt(group, 16));
  network[3] &= 0xff00;
  return `${network.map((group) => group.toString(16)).join(':')}::/56`;
}

export function pathOf(request: IncomingMessage): string {
  try {
    return new URL(request.url ?? '/', 'http://site').pathname;
  } catch {
    return '/';
  }
}
