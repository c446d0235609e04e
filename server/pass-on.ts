/**
 * Leads a player to the server that has the room: the connection is handed through, so that nobody needs to know
 * how many servers there are.
 */
import { once } from 'node:events';
import type { IncomingMessage } from 'node:http';
import { Socket } from 'node:net';
import { hostname } from 'node:os';
import type { Duplex } from 'node:stream';
import { isSignature, sign } from './store/secrets';

const HEADER = 'x-passed-on';
/** All that a WebSocket needs. With more, a visitor could push our own headers past the last one that is read. */
const PASSED_HEADERS = ['host', 'sec-websocket-key', 'sec-websocket-version', 'sec-websocket-extensions'];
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
  const link = new Socket();
  try {
    link.connect(Number(port), host === hostname() ? '127.0.0.1' : host);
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
  const lines = [`${request.method} ${request.url} HTTP/1.1`, 'connection: upgrade', 'upgrade: websocket'];
  for (const name of PASSED_HEADERS)
    if (request.headers[name]) lines.push(`${name}: ${request.headers[name]}`);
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
