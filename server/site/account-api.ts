/** What the game itself asks of the studio's site, for the player whose device key it holds. */
import type { IncomingMessage, ServerResponse } from 'node:http';
import { isPlainRecord } from '../../src/rules';
import type { Settings } from '../server-settings';
import type { Database } from '../store/database';
import { places } from '../turns';
import type { SiteUser } from './accounts';
import { LARGEST_COPY, mergeIntoCloud } from './achievement-cloud';
import { deviceName, exchangeCode, newCode, userOfDevice } from './devices';
import { readBody, visitorAddress } from './requests';
import { recordScore, topScores } from './score-table';

export interface SiteServices extends Settings {
  readonly database: Database;
  readonly secret: string;
}

interface Answer {
  readonly status?: number;
  readonly body: Readonly<Record<string, unknown>>;
}

interface Call {
  readonly method: 'GET' | 'POST';
  /** Of the question. */
  readonly mostBytes?: number;
  /** Asked with the key's owner, unless anybody may ask. */
  answer(call: {
    user: SiteUser;
    body: Readonly<Record<string, unknown>>;
    request: IncomingMessage;
  }): Promise<Answer>;
  readonly forAnybody?: true;
}

const APPLICATION = 'zarvend';
/** The database writes one thing after another, and has others to serve. */
const MOST_AT_ONCE = 3;
const KEY_UNKNOWN: Answer = { status: 401, body: { ok: false, error: 'key_unknown' } };

export function accountApi(services: SiteServices) {
  const { database, secret, behindProxy } = services;
  const inPlace = places(MOST_AT_ONCE);

  const calls: Readonly<Record<string, Call>> = {
    code: {
      method: 'POST',
      forAnybody: true,
      answer: async ({ request }) => ({
        body: { ok: true, ...(await newCode(database, deviceName(request.headers['user-agent']))) },
      }),
    },
    exchange: {
      method: 'POST',
      forAnybody: true,
      async answer({ body }) {
        if (typeof body.code !== 'string' || !body.code)
          return { body: { ok: false, error: 'code_required' } };
        const exchange = await exchangeCode(database, body.code, secret);
        if (exchange.state === 'linked')
          return { body: { ok: true, token: exchange.token, user: exchange.user } };
        return { body: { ok: false, state: exchange.state } };
      },
    },
    me: {
      method: 'GET',
      answer: async ({ user }) => ({ body: { ok: true, user } }),
    },
    cloud: {
      method: 'POST',
      mostBytes: LARGEST_COPY,
      answer: async ({ user, body }) => ({
        body: { ok: true, data: await mergeIntoCloud(database, user, body.data) },
      }),
    },
    score: {
      method: 'POST',
      async answer({ user, body: { score, ts, nonce, signature, details } }) {
        const isWhole = Number.isSafeInteger(score) && Number.isSafeInteger(ts);
        if (!isWhole || typeof nonce !== 'string' || typeof signature !== 'string') {
          return { status: 400, body: { ok: false, error: 'bad' } };
        }
        const sent = { score: score as number, ts: ts as number, nonce, signature, details };
        return { body: { ok: true, verified: await recordScore(database, user, sent, secret) } };
      },
    },
    top: {
      method: 'GET',
      forAnybody: true,
      answer: async () => ({ body: { ok: true, top: await topScores(database) } }),
    },
  };

  return async (request: IncomingMessage, response: ServerResponse, path: string): Promise<void> => {
    // An installed copy's page has an address of its own. No cookies are read here, so any page may ask.
    response.setHeader('access-control-allow-origin', '*');
    response.setHeader('access-control-allow-headers', 'content-type, x-kabinet-key');
    response.setHeader('access-control-allow-methods', 'GET, POST');
    response.setHeader('access-control-max-age', '86400');
    if (request.method === 'OPTIONS') {
      response.writeHead(204).end();
      return;
    }
    sendJson(response, await answerTo(request, path));
  };

  async function answerTo(request: IncomingMessage, path: string): Promise<Answer> {
    const [application, point, ...more] = path.split('/');
    if (application !== APPLICATION) return { status: 404, body: { ok: false, error: 'app_unknown' } };
    const call = Object.hasOwn(calls, point) && !more.length ? calls[point] : undefined;
    if (!call || call.method !== request.method) return { status: 404, body: { ok: false, error: 'bad' } };

    // Before any answer: the connection ends with it while something is still to come.
    const body = request.method === 'POST' ? parse(await readBody(request, call.mostBytes)) : {};
    const { socket } = request;
    return inPlace([visitorAddress(request, behindProxy), socket], socket, async () => {
      const key = request.headers['x-kabinet-key'];
      const user = typeof key === 'string' && key ? await userOfDevice(database, key) : null;
      if (!user && (key || !call.forAnybody)) return KEY_UNKNOWN;
      if (!body) return { status: 400, body: { ok: false, error: 'bad' } };
      return call.answer({ user: user as SiteUser, body, request });
    });
  }
}

export function sendJson(response: ServerResponse, { status = 200, body }: Answer): void {
  response.writeHead(status, { 'content-type': 'application/json', 'cache-control': 'no-store' });
  response.end(JSON.stringify(body));
}

function parse(text: string | null): Readonly<Record<string, unknown>> | null {
  try {
    const value: unknown = JSON.parse(text ?? '');
    return isPlainRecord(value) ? value : null;
  } catch {
    return null;
  }
}
