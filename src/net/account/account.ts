/**
 * The studio account of this device. The game never sees a password: the site gives a short code, the player
 * confirms it there, and the game gets a key of its own.
 */
import type { CertifiedScore, SiteUser } from '../../client/rooms/account-room';
import { кабинетЗапомнитьКлюч, кабинетКлюч } from './device-key';
import { showAchievementsOf } from './own-achievements';
import { accountName, askSite, type SiteAnswer, КАБИНЕТ, кабинетСловами } from './site-requests';

export type CodeOutcome =
  { readonly исход: 'вошли'; readonly человек: SiteUser | null } | { readonly исход: 'ждём' | 'неГодится' };

/** A row of the shared hall, as the site gives it. */
export interface SharedHallEntry {
  readonly place: number | string;
  readonly name?: string;
  readonly score: number;
}

export async function кабинетВзятьКод(): Promise<{ код: string; секунд: number }> {
  const ответ = await askSite('code', { метод: 'POST', тело: {}, сКлючом: false });
  if (ответ.ok !== true) throw new Error(кабинетСловами(ответ));
  return { код: String(ответ.code ?? ''), секунд: Number(ответ.seconds) || 0 };
}

/** `isWanted` is asked once more when the answer is there: a sign-in given up meanwhile must not link the device. */
export async function кабинетСпроситьКод(code: string, isWanted = () => true): Promise<CodeOutcome> {
  const ответ = await askSite('exchange', { метод: 'POST', тело: { code }, сКлючом: false });
  if (ответ.ok === true && ответ.token) {
    if (!isWanted()) return { исход: 'ждём' };
    void кабинетЗапомнитьКлюч(String(ответ.token));
    return { исход: 'вошли', человек: noteUser(ответ) };
  }
  return { исход: ответ.state === 'waiting' ? 'ждём' : 'неГодится' };
}

/** The key may have been taken back on the site since the last run. */
export async function кабинетКтоЯ(): Promise<SiteUser | null> {
  const key = кабинетКлюч();
  if (!key) return null;
  try {
    const ответ = await askSite('me');
    // The player may have signed out meanwhile, or in as somebody else.
    return key === кабинетКлюч() ? noteUser(ответ) : КАБИНЕТ.человек;
  } catch {
    return null;
  }
}

/** Only a score that a room's server has signed is ever sent. */
export async function кабинетОтправитьИтог(score: CertifiedScore | null): Promise<SiteAnswer | null> {
  if (!кабинетКлюч() || !score?.подпись) return null;
  const { счёт, ts, nonce, подпись, подробности } = score;
  const тело = {
    score: Number(счёт) || 0,
    ts: Number(ts) || 0,
    nonce: nonce ?? '',
    signature: подпись,
    details: подробности ?? {},
  };
  return askSite('score', { метод: 'POST', тело });
}

export async function кабинетВершина(): Promise<SharedHallEntry[]> {
  const ответ = await askSite('top');
  return ответ.ok === true && Array.isArray(ответ.top) ? ответ.top : [];
}

function noteUser({ ok, user }: SiteAnswer): SiteUser | null {
  const owner = (ok === true && (user as SiteUser | undefined)) || null;
  КАБИНЕТ.человек = owner;
  if (owner) showAchievementsOf(accountName(owner), String(owner.id));
  return owner;
}
