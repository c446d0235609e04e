/** One question to the studio's site. The site decides everything; the client only asks and shows the answers. */

import { keptText } from '../../client/device-texts';
import type { SiteUser } from '../../client/rooms/account-room';
import { gameServerAddress } from '../../client/server-address';
import { t } from '../../lang';
import { noteWindowAccount } from '../../rules/threats';
import { forgetDeviceKey, кабинетКлюч } from './device-key';

/** Another site's address, for trials. */
const КАБИНЕТ_ДОМ_ХРАНЕНИЯ = 'zv_kabinet_dom';
const КАБИНЕТ_ПРИЛОЖЕНИЕ = 'zarvend';
/** For the whole exchange, the reading of the answer included. */
const КАБИНЕТ_СРОК_МС = 12_000;

export type SitePoint = 'code' | 'exchange' | 'me' | 'cloud' | 'score' | 'top';

export interface SiteAnswer {
  readonly ok?: boolean;
  readonly error?: string;
  readonly state?: string;
  readonly [field: string]: unknown;
}

interface RequestOptions {
  readonly метод?: 'GET' | 'POST';
  readonly тело?: object | null;
  readonly сКлючом?: boolean;
}

const REFUSALS: Readonly<Record<string, string>> = {
  app_unknown: 'site.appUnknown',
  code_required: 'site.codeRequired',
  key_unknown: 'site.keyUnknown',
  bad: 'site.bad',
  waiting: 'site.waiting',
  too_often: 'site.tooOften',
  unavailable: 'site.unavailable',
};

export const КАБИНЕТ: { человек: SiteUser | null } = { человек: null };

export function кабинетДом(): string {
  return keptText(КАБИНЕТ_ДОМ_ХРАНЕНИЯ) || (gameServerAddress() ?? '');
}

function кабинетАдрес(point: SitePoint): string {
  return `${кабинетДом()}/kabinet/api/${КАБИНЕТ_ПРИЛОЖЕНИЕ}/${point}`;
}

/**
 * How this device knows a person's achievements. A site that has lost its accounts gives him another id when he makes his
 * own again. The sign keeps logins apart from ids.
 */
export function accountName({ id, login }: SiteUser): string {
  return login ? `@${login}` : String(id);
}

/** Signs out on this device. Unlinking it for good is done on the site. */
export function кабинетВыйти(): void {
  noteWindowAccount(null);
  void forgetDeviceKey();
  КАБИНЕТ.человек = null;
}

export async function кабинетЗапрос(
  point: SitePoint,
  { метод = 'GET', тело = null, сКлючом = true }: RequestOptions = {},
): Promise<{ код: number; ответ: SiteAnswer }> {
  const key = сКлючом ? кабинетКлюч() : null;
  const limit = new AbortController();
  setTimeout(() => limit.abort(), КАБИНЕТ_СРОК_МС);
  const response = await fetch(кабинетАдрес(point), {
    method: метод,
    headers: {
      accept: 'application/json',
      ...(тело && { 'content-type': 'application/json' }),
      ...(key && { 'x-kabinet-key': key }),
    },
    body: тело && JSON.stringify(тело),
    cache: 'no-store',
    credentials: 'omit',
    signal: limit.signal,
  });
  const ответ = parse(await response.text());
  // The site has answered, if with a page of errors: that is no lost connection.
  if (!ответ) throw new Error(`${t('site.notJson')} (${response.status})`, { cause: response.status });
  if (response.status === 401 || ответ.error === 'key_unknown') {
    // A key that has been replaced meanwhile is not the one refused.
    if (key === кабинетКлюч()) кабинетВыйти();
    throw new Error(t('site.keyGone'));
  }
  return { код: response.status, ответ };
}

/** For whoever would take a site that is busy or out of order for one that refuses, or has nothing. */
export async function askSite(point: SitePoint, options?: RequestOptions): Promise<SiteAnswer> {
  const { код, ответ } = await кабинетЗапрос(point, options);
  if (код >= 500 || код === 429) throw new Error(кабинетСловами(ответ));
  return ответ;
}

/** Errors that the browser has made speak of its own matters, in its own language. */
export function failureWords({ name, message, cause }: Error): string {
  return name !== 'Error' || Number(cause) >= 500 ? t('site.silent') : message;
}

export function кабинетСловами(answer: SiteAnswer | null): string {
  const code = answer?.error ?? answer?.state;
  if (!code) return t('site.refused');
  return Object.hasOwn(REFUSALS, code) ? t(REFUSALS[code]) : `${t('site.refused')} (${code})`;
}

function parse(text: string): SiteAnswer | null {
  try {
    const value: unknown = JSON.parse(text);
    return value !== null && typeof value === 'object' ? (value as SiteAnswer) : null;
  } catch {
    return null;
  }
}
