/** The account's part of the settings page: sign in by a code, bring the achievements together, sign out. */
import { keepText, keptText } from '../../client/device-texts';
import { byId, isShown, onClick } from '../../client/page-elements';
import { neighbours } from '../../client/rooms';
import type { SiteUser } from '../../client/rooms/account-room';
import { html, type Markup, msg, t } from '../../lang';
import { ДОСТИЖЕНИЯ } from '../../rules/content';
import { загрузитьДостижения } from '../../rules/threats';
import { type CodeOutcome, кабинетВзятьКод, кабинетКтоЯ, кабинетСпроситьКод } from './account';
import { кабинетСвестиДостижения } from './achievement-copy';
import { failureWords, КАБИНЕТ, кабинетВыйти, кабинетДом } from './site-requests';

/** A sign-in that waits for the player's confirmation. It outlives the section, which is drawn anew at every change. */
interface SignIn {
  readonly код: string;
  /** When the code dies, by the wall clock. */
  readonly до: number;
  /** Begun on a page that has ended since, and not on screen yet. */
  isResumed?: boolean;
  опрос?: ReturnType<typeof setInterval>;
  часы?: ReturnType<typeof setInterval>;
}

/** The site limits how often it is asked. */
const КАБИНЕТ_ОПРОС_МС = 3000;
const SECOND = 1000;
const SHORTEST_LIFE = 30;
const CODE_KEY = 'zv_kabinet_code';

let кабинетЭкран: SignIn | null = null;
/** The last press on "sign in": a code that comes after a newer press, or after the page was left, is dropped. */
let asked = 0;

export function kabinet(): Markup {
  if (КАБИНЕТ.человек) return signedIn();
  return кабинетЭкран ? signingIn(кабинетЭкран) : signedOut();
}

export function завестиКабинет(): void {
  onClick('kab-enter', () => void кабинетНачатьВход());
  onClick('kab-again', () => void кабинетНачатьВход());
  onClick('kab-sync', () => void кабинетСвестиСоСловами());
  onClick('kab-out', () => {
    кабинетВыйти();
    кабинетЭкранЗакрыть();
    neighbours.openSettingsScreen?.();
  });
  if (кабинетЭкран) кабинетЭкран.isResumed = false;
  if (!КАБИНЕТ.человек) void showWhoIAm();
}

/** A phone may end the game's page while its player confirms the code on the site, which then says that all is done. */
export function resumeSignIn(): void {
  const [код, до] = keptText(CODE_KEY).split(' ');
  if (кабинетЭкран || !(Number(до) > Date.now())) return;
  const signIn = { код, до: Number(до), isResumed: true };
  follow(signIn);
  void askWhetherConfirmed(signIn);
}

/** The section may have been opened before the site has told whose key this is. */
export async function showWhoIAm(): Promise<SiteUser | null> {
  const user = await кабинетКтоЯ();
  if (user && isOnScreen('#kab-state') && !isOnScreen('#kab-out')) {
    кабинетЭкранЗакрыть();
    neighbours.openSettingsScreen?.();
  }
  return user;
}

async function кабинетНачатьВход(): Promise<void> {
  кабинетЭкранЗакрыть();
  const ownPress = ++asked;
  const isAwaited = () => ownPress === asked && isOnScreen('#kab-state');
  кабинетСказать(t('kab.asking'));
  try {
    const { код, секунд } = await кабинетВзятьКод();
    if (!isAwaited()) return;
    const до = Date.now() + Math.max(SHORTEST_LIFE, секунд) * SECOND;
    keepText(CODE_KEY, `${код} ${до}`);
    follow({ код, до });
  } catch (error) {
    if (!isAwaited()) return;
    // Nobody asks about an earlier code any more.
    neighbours.openSettingsScreen?.();
    кабинетСказать(msg('kab.fail', { что: failureWords(error as Error) }));
  }
}

async function кабинетСвестиСоСловами(): Promise<void> {
  кабинетСказать(t('kab.syncing'));
  try {
    const outcome = await кабинетСвестиДостижения();
    if (!outcome) кабинетСказать();
    else {
      const { стало, новых } = outcome;
      кабинетСказать(msg(новых > 0 ? 'kab.syncOk' : 'kab.syncNone', { всего: стало, новых }));
    }
  } catch (error) {
    // The site may have refused the key: then nobody is signed in here any more.
    if (!КАБИНЕТ.человек && byId('kab-sync')) neighbours.openSettingsScreen?.();
    кабинетСказать(msg('kab.fail', { что: failureWords(error as Error) }));
  }
}

export function кабинетЭкранЗакрыть(): void {
  asked++;
  if (!кабинетЭкран) return;
  stopTimers(кабинетЭкран);
  // Another window may wait for a newer one.
  if (keptText(CODE_KEY).startsWith(кабинетЭкран.код)) keepText(CODE_KEY, '');
  кабинетЭкран = null;
}

function follow(signIn: SignIn): void {
  кабинетЭкран = signIn;
  if (isOnScreen('#kab-state')) neighbours.openSettingsScreen?.();
  signIn.часы = setInterval(() => countDown(signIn), SECOND);
  signIn.опрос = setInterval(() => void askWhetherConfirmed(signIn), КАБИНЕТ_ОПРОС_МС);
}

/** A dead code stays on the page, beside the button for a new one. */
function countDown(signIn: SignIn): void {
  const left = Math.round((signIn.до - Date.now()) / SECOND);
  if (left <= 0) stopTimers(signIn);
  if (left <= 0 && signIn.isResumed) кабинетЭкранЗакрыть();
  кабинетСказать(left > 0 ? msg('kab.codeLeft', { сек: left }) : t('kab.codeDead'));
}

async function askWhetherConfirmed(signIn: SignIn): Promise<void> {
  // Questions overlap, and a late answer must not undo what an earlier one has brought.
  const isCurrent = () => кабинетЭкран === signIn;
  if (!isOnScreen('.kab-code') && !signIn.isResumed) {
    if (isCurrent()) кабинетЭкранЗакрыть();
    return;
  }
  let outcome: CodeOutcome;
  try {
    outcome = await кабинетСпроситьКод(signIn.код, isCurrent);
  } catch {
    return;
  }
  if (!isCurrent() || outcome.исход === 'ждём') return;
  const isSeen = isOnScreen('.kab-code');
  кабинетЭкранЗакрыть();
  if (isSeen) neighbours.openSettingsScreen?.();
  if (outcome.исход === 'неГодится') {
    кабинетСказать(t('kab.badCode'));
    return;
  }
  if (!isSeen) neighbours.showToast?.(helloWords());
  neighbours.сетьНазватьсяКабинетом?.();
  void neighbours.collectScores?.();
  await кабинетСвестиСоСловами();
}

function stopTimers({ опрос, часы }: SignIn): void {
  clearInterval(опрос);
  clearInterval(часы);
}

/** A page that was left stays as it was, out of sight. */
function isOnScreen(part: string): boolean {
  return isShown('screen-page') && document.querySelector(part) !== null;
}

function кабинетСказать(text = ''): void {
  const line = byId('kab-state');
  if (line) line.textContent = text;
}

function signedIn(): Markup {
  const count = { сколько: загрузитьДостижения().открыто.length, всего: ДОСТИЖЕНИЯ.length };
  return group('kab.grpIn', [
    html`<p class="kab-hello">${helloWords()}</p>`,
    ДОСТИЖЕНИЯ.length > 0 && html`<p>${msg('kab.opened', count)}</p>`,
    stateLine(),
    html`<button id="kab-sync" class="btn btn-primary btn-wide" type="button">${t('kab.sync')}</button>
      <button id="kab-out" class="btn btn-quiet btn-wide" type="button">${t('kab.out')}</button>
      <p class="field-note">${t('kab.outNote')}</p>`,
  ]);
}

function helloWords(): string {
  const { name, login } = КАБИНЕТ.человек ?? {};
  return msg('kab.hello', { кто: name || login || '—' });
}

function signingIn({ код }: SignIn): Markup {
  const site = `${кабинетДом()}/kabinet/`;
  return group('kab.grpCode', [
    html`<p>${t('kab.codeHow')}</p>
      <a class="kab-site" href="${site}" target="_blank" rel="noopener">${site.replace(/^https?:\/\/|\/$/g, '')}</a>
      <strong class="kab-code">${код}</strong>`,
    stateLine(t('kab.waiting')),
    html`<button id="kab-again" class="btn btn-quiet btn-wide" type="button">${t('kab.again')}</button>`,
  ]);
}

function signedOut(): Markup {
  return group('kab.grpWhy', [
    html`<p>${t('kab.why')}</p><p class="field-note">${t('kab.noPass')}</p>`,
    stateLine(),
    html`<button id="kab-enter" class="btn btn-primary btn-wide" type="button">${t('kab.enter')}</button>`,
  ]);
}

function group(title: string, content: readonly (Markup | false)[]): Markup {
  return html`<section class="set-group">
    <h3 class="section-title">${t(title)}</h3>
    <div class="set-card"><div class="kab-card">${content}</div></div>
  </section>`;
}

function stateLine(text = ''): Markup {
  return html`<p id="kab-state" class="kab-state" role="status">${text}</p>`;
}
