/** The studio's web site: people sign in here with a password, confirm the codes of their games, and see the hall. */
import type { IncomingMessage, ServerResponse } from 'node:http';
import { joinStyles } from '../../build/join-styles';
import { limitAttempts } from '../store/attempt-limits';
import { fingerprint, isSignature, newKey, sign } from '../store/secrets';
import { places } from '../turns';
import { accountApi, type SiteServices, sendJson } from './account-api';
import {
  type AccountWish,
  type Credentials,
  closeSession,
  findUser,
  hasSignedUp,
  loginOf,
  openSession,
  type SignUpFault,
  type SiteUser,
  signUp,
  signUpFault,
  userOfSession,
} from './accounts';
import { confirmCode, devicesOf, revokeDevice, type SignedIn } from './devices';
import { pathOf, readBody, visitorAddress } from './requests';
import { topScores } from './score-table';
import {
  accountPage,
  hallPage,
  type PageSetting,
  raceStyles,
  signInPage,
  signUpPage,
  unavailablePage,
} from './site-pages';
import { isLanguage, type SiteTexts, siteLanguage } from './site-texts';

const SITE_PATH = '/kabinet/';
const API_PATH = `${SITE_PATH}api/`;

const QUARTER = 15 * 60_000;
const SESSION_COOKIE = 'kabinet';
const LANGUAGE_COOKIE = 'kabinet-language';
const COOKIE_AGE = 30 * 24 * 3600;
/** Files are read, and messages packed, by the same few threads: these must never all be busy with passwords. */
const MOST_PASSWORDS_AT_ONCE = 2;
/** Those of other pages on the same host come along. */
const MOST_COOKIES = 200;
/** Marks a browser in which a person has signed in before, also after signing out. */
const KNOWN_COOKIE = 'kabinet-known';
const KNOWN_COOKIE_AGE = 365 * 24 * 3600;
const NOTICES: readonly (keyof SiteTexts)[] = ['linked', 'revoked'];
/** What was done is told once: a phone loads the pages of old tabs anew, perhaps for somebody else. */
const TOLD_COOKIE = 'kabinet-told';

interface Visit extends PageSetting {
  readonly request: IncomingMessage;
  readonly response: ServerResponse;
  readonly address: string;
  readonly cookies: ReadonlyMap<string, string>;
}

export function isForSite(request: IncomingMessage): boolean {
  return `${pathOf(request)}/`.startsWith(SITE_PATH);
}

let styles: string | undefined;

/** Made for the first visitor, so that no start of the server waits for it. */
function siteStyles(): string {
  styles ??= `${joinStyles('server/site/site.css').replaceAll('url("', 'url("../')}\n${raceStyles()}`;
  return styles;
}

export function studioSite(services: SiteServices) {
  const { database, behindProxy, secret } = services;
  const api = accountApi(services);
  const guesses = limitAttempts(services.mostGuesses, QUARTER);
  const ownGuesses = limitAttempts(services.mostOwnGuesses, QUARTER);
  const inPlace = places(MOST_PASSWORDS_AT_ONCE);

  const actions: Readonly<Record<string, (visit: Visit, form: URLSearchParams) => Promise<void>>> = {
    signin: async (visit, form) => {
      const wish = credentialsIn(form);
      const user = await signIn(visit, wish);
      if (typeof user !== 'string') return letIn(visit, user);
      const status = user === 'tooOften' ? 429 : 403;
      send(visit, signInPage({ ...visit, notice: user, isFault: true }, wish.name), status);
    },
    signup: async (visit, form) => {
      const wish = { ...credentialsIn(form), form: form.get('form') || newKey() };
      const user = await makeAccount(visit, wish);
      if (typeof user !== 'string') return letIn(visit, user);
      const status = user === 'tooOften' ? 429 : 400;
      send(visit, signUpPage({ ...visit, notice: user, isFault: true }, wish), status);
    },
    signout: async (visit) => {
      const session = visit.cookies.get(SESSION_COOKIE);
      if (session) await closeSession(database, session);
      goTo(visit, './', cookie(visit, SESSION_COOKIE, '', 0));
    },
    confirm: ofOwner(async (visit, owner, form) => {
      if (await confirmCode(database, owner, form.get('code') ?? '')) goToNotice(visit, 'linked');
      else await refuse(visit, owner, 'badCode', 400);
    }),
    revoke: ofOwner(async (visit, owner, form) => {
      if (await revokeDevice(database, owner, form.get('device') ?? '')) goToNotice(visit, 'revoked');
      else goTo(visit, './');
    }),
  };

  return async (request: IncomingMessage, response: ServerResponse): Promise<void> => {
    try {
      await answer(request, response);
    } catch (error) {
      if (response.headersSent) throw error;
      console.error(`${request.method} ${pathOf(request)} has failed:`, error);
      if (pathOf(request).startsWith(API_PATH)) {
        sendJson(response, { status: 503, body: { ok: false, error: 'unavailable' } });
      } else {
        const language = siteLanguage(request, cookiesOf(request).get(LANGUAGE_COOKIE));
        send({ response }, unavailablePage({ language }), 503);
      }
    }
  };

  async function answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const path = pathOf(request);
    if (path.startsWith(API_PATH)) return api(request, response, path.slice(API_PATH.length));
    if (path.length < SITE_PATH.length) {
      response.writeHead(301, { location: 'kabinet/' }).end();
      return;
    }
    const name = path.slice(SITE_PATH.length);
    response.setHeader(
      'content-security-policy',
      "default-src 'none'; style-src 'self'; font-src 'self'; img-src 'self'; form-action 'self'; base-uri 'none'; frame-ancestors 'none'",
    );
    response.setHeader('x-content-type-options', 'nosniff');
    response.setHeader('referrer-policy', 'same-origin');
    if (name === 'site.css') {
      response.writeHead(200, { 'content-type': 'text/css; charset=utf-8', 'cache-control': 'max-age=300' });
      response.end(siteStyles());
      return;
    }
    const [, language] = /\?language=(\w+)$/.exec(request.url ?? '') ?? [];
    if (isLanguage(language))
      return goTo({ response }, `./${name}`, cookie({ request }, LANGUAGE_COOKIE, language, COOKIE_AGE));
    const visit = await receive(request, response);
    if (request.method === 'POST') await act(visit, name);
    else await show(visit, name);
  }

  async function receive(request: IncomingMessage, response: ServerResponse): Promise<Visit> {
    const cookies = cookiesOf(request);
    const session = cookies.get(SESSION_COOKIE);
    const user = session ? await userOfSession(database, session) : null;
    return {
      request,
      response,
      cookies,
      address: visitorAddress(request, behindProxy),
      language: siteLanguage(request, cookies.get(LANGUAGE_COOKIE)),
      user,
      notice:
        user && !cookies.has(TOLD_COOKIE)
          ? NOTICES.find((each) => request.url?.endsWith(`?${each}`))
          : undefined,
    };
  }

  async function show(visit: Visit, name: string): Promise<void> {
    if (name === 'hall') return send(visit, hallPage(visit, await topScores(database)));
    if (name === 'signup' && !visit.user) return send(visit, signUpPage(visit, { name: '', form: newKey() }));
    if (name) return goTo(visit, './');
    const { user, notice } = visit;
    if (notice) visit.response.setHeader('set-cookie', cookie(visit, TOLD_COOKIE, 'yes', COOKIE_AGE));
    send(visit, user ? accountPage(visit, await devicesOf(database, user)) : signInPage(visit));
  }

  async function act(visit: Visit, name: string): Promise<void> {
    const form = await readBody(visit.request);
    if (form === null || !isFromHere(visit.request) || !Object.hasOwn(actions, name))
      return goTo(visit, './');
    await actions[name](visit, new URLSearchParams(form));
  }

  /** What is done to an account, by nobody but the person whose page has asked for it. */
  function ofOwner(
    action: (visit: Visit, owner: SignedIn, form: URLSearchParams) => Promise<void>,
  ): (visit: Visit, form: URLSearchParams) => Promise<void> {
    return async (visit, form) => {
      const { user, cookies } = visit;
      if (!user) return goTo(visit, './');
      const owner = { user, session: cookies.get(SESSION_COOKIE)! };
      // Pages that an earlier version has made don't say whose they are.
      if ((form.get('owner') ?? user.id) === user.id) await action(visit, owner, form);
      else await refuse(visit, owner, 'othersPage', 409);
    };
  }

  function goToNotice(visit: Visit, notice: keyof SiteTexts): void {
    goTo(visit, `./?${notice}`, cookie(visit, TOLD_COOKIE, '', 0));
  }

  async function refuse(
    visit: Visit,
    { user }: SignedIn,
    notice: keyof SiteTexts,
    status: number,
  ): Promise<void> {
    send(visit, accountPage({ ...visit, notice, isFault: true }, await devicesOf(database, user)), status);
  }

  async function signIn(visit: Visit, wish: Credentials): Promise<SiteUser | 'wrongPassword' | 'tooOften'> {
    const login = loginOf(wish.name);
    const [mark, signature = ''] = (visit.cookies.get(KNOWN_COOKIE) ?? '').split('.');
    const isKnown = isSignature(signature, secret, ['browser', mark, login]);
    // Nobody can lock a person out by guessing, not even from the same address.
    const guess = fingerprint(`${isKnown ? mark : visit.address} ${login}`);
    const limit = isKnown ? ownGuesses : guesses;
    // Whom his browser knows has a turn of his own, and all others at his address share one.
    return inPlace([visit.address, isKnown ? login : ''], visit.response, async () => {
      if (!limit.try(guess)) return 'tooOften';
      const user = await findUser(database, wish);
      if (user) limit.forget(guess);
      return user ?? 'wrongPassword';
    });
  }

  async function makeAccount(visit: Visit, wish: AccountWish): Promise<SiteUser | SignUpFault | 'tooOften'> {
    const fault = await signUpFault(database, wish);
    const made = fault ?? (await inPlace([visit.address, ''], visit.response, () => signUp(database, wish)));
    if (typeof made !== 'string') return made;
    // Pressed twice, the form leads into the account that the first press has made.
    const known = (await hasSignedUp(database, wish)) ? await signIn(visit, wish) : made;
    return known === 'wrongPassword' ? made : known;
  }

  async function letIn(visit: Visit, user: SiteUser): Promise<void> {
    const mark = newKey();
    goTo(
      visit,
      './',
      cookie(visit, SESSION_COOKIE, await openSession(database, user), COOKIE_AGE),
      cookie(visit, KNOWN_COOKIE, `${mark}.${sign(secret, ['browser', mark, user.login])}`, KNOWN_COOKIE_AGE),
    );
  }

  function cookie({ request }: Pick<Visit, 'request'>, name: string, value: string, age: number): string {
    // A browser drops a secure one that comes over plain HTTP.
    const isPlain = !behindProxy || request.headers['x-forwarded-proto'] === 'http';
    const secure = isPlain ? '' : '; Secure';
    return `${name}=${value}; Path=/; Max-Age=${age}; HttpOnly; SameSite=Lax${secure}`;
  }
}

/** Forms of other sites must not act for a person who is signed in here. */
function isFromHere({ headers }: IncomingMessage): boolean {
  const from = headers['sec-fetch-site'];
  if (from) return from === 'same-origin';
  try {
    return new URL(headers.origin ?? '').host === headers.host;
  } catch {
    return false;
  }
}

function credentialsIn(form: URLSearchParams): Credentials {
  return { name: form.get('name') ?? '', password: form.get('password') ?? '' };
}

function cookiesOf(request: IncomingMessage): Map<string, string> {
  const pairs = (request.headers.cookie ?? '').split(';', MOST_COOKIES);
  return new Map(
    pairs.map((pair) => {
      const [name, value = ''] = pair.trim().split('=');
      return [name, value];
    }),
  );
}

function send({ response }: Pick<Visit, 'response'>, page: string, status = 200): void {
  response.writeHead(status, { 'content-type': 'text/html; charset=utf-8', 'cache-control': 'no-store' });
  response.end(page);
}

function goTo({ response }: Pick<Visit, 'response'>, address: string, ...cookies: string[]): void {
  if (cookies.length) response.setHeader('set-cookie', cookies);
  response.writeHead(303, { location: address }).end();
}
