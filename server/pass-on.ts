/**
 * Leads a player to the server that has the room: the connection is handed through as it is, so that nobody needs to know
 * how many servers there are.
 */
import { once } from 'node:events';
import type { IncomingMessage } from 'node:http';
import { connect } from 'node:net';
import { hostname } from 'node:os';
import type { Duplex } from 'node:stream';
import { isSignature, sign } from './store/secrets';

const HEADER = 'x-passed-on';
/** The other server answers at once, or it is gone. */
const CONNECT_WITHIN = 1500;

/** Where others reach a server that hasn't been told its address. On the same machine that needs no name service. */
export function usualAddress(port: number): string {
  return `${hostname()}:${port}`;
}

/** False when there is nobody at that address. */
export async function passOn(
  address: string,
  request: IncomingMessage,
  stream: Duplex,
  { head, visitor, secret }: { head: Buffer; visitor: string; secret: string },
): Promise<boolean> {
  const [, host, port] = /^(.*):(\d+)$/.exec(address) ?? [];
  const link = connect(Number(port), host === hostname() ? '127.0.0.1' : host);
  try {
    await once(link, 'connect', { signal: AbortSignal.timeout(CONNECT_WITHIN) });
  } catch {
    link.destroy();
    return false;
  }
  link.setNoDelay(true);
  link.on('error', () => link.destroy());
  link.on('close', () => stream.destroy());
  stream.on('close', () => link.destroy());
  if (stream.destroyed) link.destroy();
  const lines = [`${request.method} ${request.url} HTTP/1.1`];
  const { rawHeaders } = request;
  for (let i = 0; i < rawHeaders.length; i += 2) {
    if (rawHeaders[i].toLowerCase() !== HEADER) lines.push(`${rawHeaders[i]}: ${rawHeaders[i + 1]}`);
  }
  lines.push(`${HEADER}: ${visitor} ${sign(secret, [HEADER, visitor])}`, '', '');
  link.write(lines.join('\r\n'), 'latin1');
  link.write(head);
  stream.pipe(link).pipe(stream);
  return true;
}

/** From where the visitor comes whom another server has led here. */
export function passedVisitor({ headers }: IncomingMessage, secret: string): string | null {
  const [visitor, signature = ''] = String(headers[HEADER] ?? '').split(' ');
  return isSignature(signature, secret, [HEADER, visitor]) ? visitor : null;
}
