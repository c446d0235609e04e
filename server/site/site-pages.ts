/** The pages of the studio's site. All their links are relative, so the site may lie under any prefix. */
import { html, type Markup, markupText, NO_MARKUP } from '../../src/lang';
import { RACES } from '../../src/rules';
import type { AccountWish, SiteUser } from './accounts';
import type { Device } from './devices';
import type { HallRow } from './score-table';
import { type SiteLanguage, type SiteTexts, TEXTS } from './site-texts';

/**
 * What a page needs to know beyond its own content. Each page function hands it on to `page`,
 * which takes the language and the notice from it; the user matters only to the bodies.
 */
export interface PageSetting {
  readonly language: SiteLanguage;
  /**
   * Null when nobody is signed in: the account page then has an empty title and owner field, and
   * no row of the hall is marked as one's own.
   */
  readonly user: SiteUser | null;
  /** What the last action came to. */
  readonly notice?: keyof SiteTexts;
  /**
   * Matters only together with a notice: it then has the class `fault` and the role `alert`, which
   * screen readers announce at once, instead of the milder `status`.
   */
  readonly isFault?: boolean;
}

/**
 * Each language is named in itself, so that a visitor finds his own whatever the page is written
 * in. The record type demands a name here for every language added to `TEXTS`.
 */
const LANGUAGE_NAMES: Readonly<Record<SiteLanguage, string>> = {
  ru: 'Русский',
  en: 'English',
  uk: 'Українська',
};

/**
 * The typed name can be put back into the form after a refusal. The password can't:
 * `passwordField` takes no value to show.
 */
export function signInPage(setting: PageSetting, typedName = ''): string {
  const texts = TEXTS[setting.language];
  return page(
    setting,
    'account',
    texts.account,
    texts.accountSub,
    html`<form class="plate" method="post" action="signin">
      ${nameField(texts, typedName)}
      ${passwordField(texts, 'current-password')}
      <button class="btn btn-primary btn-wide">${texts.signIn}</button>
    </form>
    <p class="aside">${texts.signUpHint} <a href="signup">${texts.signUp}</a></p>`,
  );
}

/**
 * The hidden `form` value goes out with the page and comes back with the wish. By it a form sent
 * twice is known as one, so it must stay the same when the page is shown again after a refusal.
 */
export function signUpPage(setting: PageSetting, { name, form }: Omit<AccountWish, 'password'>): string {
  const texts = TEXTS[setting.language];
  return page(
    setting,
    'account',
    texts.signUp,
    texts.accountSub,
    html`<form class="plate" method="post" action="signup">
      <input type="hidden" name="form" value="${form}">
      ${nameField(texts, name, texts.nameHint)}
      ${passwordField(texts, 'new-password', texts.passwordHint)}
      <button class="btn btn-primary btn-wide">${texts.signUp}</button>
    </form>
    <p class="aside">${texts.signInHint} <a href="./">${texts.signIn}</a></p>`,
  );
}

/**
 * Holds separate forms: one confirms a code, one in each device's row unlinks it, and one signs
 * out. The first two kinds carry the owner's id, as they act on a particular account; signing out
 * does not.
 */
export function accountPage(setting: PageSetting, devices: readonly Device[]): string {
  const texts = TEXTS[setting.language];
  // Made once and shared by all rows, as such formatters are costly to make. Without a time zone
  // given, days are those of the server's zone, not of the visitor's.
  const days = new Intl.DateTimeFormat(setting.language, { dateStyle: 'medium' });
  return page(
    setting,
    'account',
    setting.user?.name ?? '',
    texts.accountSub,
    html`<form class="plate" method="post" action="confirm">
      ${ownerField(setting)}
      <h2>${texts.codeTitle}</h2>
      <p>${texts.codeHint}</p>
      <label>${texts.code}
        <input class="code" name="code" required maxlength="12" autocomplete="one-time-code" autocapitalize="characters"
          spellcheck="false" placeholder="••••-••••">
      </label>
      <p class="small">${texts.codeWarning}</p>
      <button class="btn btn-primary btn-wide">${texts.confirm}</button>
    </form>
    <section class="plate">
      <h2>${texts.devices}</h2>
      ${devices.length ? html`<ul>${devices.map((device) => deviceRow(setting, days, device))}</ul>` : html`<p>${texts.noDevices}</p>`}
    </section>
    <form class="aside" method="post" action="signout">
      <button class="btn btn-quiet btn-small">${texts.signOut}</button>
    </form>`,
  );
}

/**
 * Takes the rows as already sorted and numbered. A `HallRow` has no user id, so one's own row is
 * found by the exact name; with nobody signed in the comparison is with undefined, which no name
 * equals.
 */
export function hallPage(setting: PageSetting, rows: readonly HallRow[]): string {
  const texts = TEXTS[setting.language];
  const list = html`<ol class="plate hall">${rows.map((row) => hallRow(texts, row, row.name === setting.user?.name))}</ol>`;
  const nobody = html`<p class="plate">${texts.hallEmpty}</p>`;
  return page(setting, 'hall', texts.hallTitle, texts.hallSub, rows.length ? list : nobody);
}

/** For when the site itself has failed, most often for want of its database. */
export function unavailablePage({ language }: Pick<PageSetting, 'language'>): string {
  // The button's empty `href` means the address of the page itself, so pressing it asks again for
  // what has just failed. No user is given, as nothing here depends on one.
  const texts = TEXTS[language];
  return page(
    { language, user: null, notice: 'unavailable', isFault: true },
    null,
    texts.title,
    texts.accountSub,
    html`<a class="btn btn-primary btn-wide" href="">${texts.again}</a>`,
  );
}

/** Colours of the races, as classes: the site allows no styles inside its markup. */
export function raceStyles(): string {
  // Gives one rule a race, for the stylesheet. The `race-` prefix must stay the same as in
  // `hallRow`, whose emblems get their colour by it.
  return RACES.map(({ id, color }) => `.race-${id} { color: ${color}; }`).join('\n');
}

/**
 * The frame around every page: head, navigation, notice and choice of language. `body` is finished
 * markup, whereas the title and subtitle are plain strings. A null `place` marks neither link as
 * current.
 */
function page(
  { language, notice, isFault }: PageSetting,
  place: 'account' | 'hall' | null,
  title: string,
  subtitle: string,
  body: Markup,
): string {
  const texts = TEXTS[language];
  // `to` is both the place compared with the current one and the key of the link's text, so a new
  // place needs a text of the same name.
  const link = (to: 'account' | 'hall', address: string) =>
    html`<a href="${address}" ${place === to ? html`aria-current="page"` : NO_MARKUP}>${texts[to]}</a>`;
  // Relative links count from the page's folder: from `/kabinet/hall`, `site.css` is
  // `/kabinet/site.css` and `../` is the game. A page one level deeper would break them all. The
  // language links consist of a query alone, so they keep the visitor on the same page.
  return markupText(html`<!doctype html>
<html lang="${language}">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1, viewport-fit=cover">
<meta name="theme-color" content="#05070d">
<title>${title} · ${texts.title}</title>
<link rel="icon" href="../icons/app-192.png">
<link rel="stylesheet" href="site.css">
</head>
<body>
<header>
  <nav>${link('account', './')}${link('hall', 'hall')}<a class="play" href="../">${texts.play}</a></nav>
  <h1>${title}</h1>
  <p>${subtitle}</p>
</header>
<main>
${notice && html`<p class="notice ${isFault ? 'fault' : ''}" role="${isFault ? 'alert' : 'status'}">${texts[notice]}</p>`}
${body}
</main>
<footer>
${Object.entries(LANGUAGE_NAMES).map(([code, name]) => (code === language ? html`<b>${name}</b>` : html`<a href="?language=${code}" hreflang="${code}">${name}</a>`))}
</footer>
</body>
</html>`);
}

/**
 * The limit of 24 repeats what the texts promise and holds only in the browser; a request made
 * otherwise can carry any name, so the server has to check it too.
 */
function nameField(texts: SiteTexts, typed: string, hint?: string): Markup {
  return html`<label>${texts.name}
    <input name="name" value="${typed}" required maxlength="24" autocomplete="username" spellcheck="false">
    ${hint && html`<span class="small">${hint}</span>`}
  </label>`;
}

/**
 * `kind` is the `autocomplete` word by which a password manager knows whether to fill in a saved
 * password or offer a new one. There is no least length here, so a short password is still sent
 * and gets its answer from the server.
 */
function passwordField(texts: SiteTexts, kind: string, hint?: string): Markup {
  return html`<label>${texts.password}
    <input name="password" type="password" required maxlength="200" autocomplete="${kind}">
    ${hint && html`<span class="small">${hint}</span>`}
  </label>`;
}

/** The page may still be open when somebody else has signed in in another tab. */
function ownerField({ user }: PageSetting): Markup {
  // Holds the account for which the page was made, not the one signed in when it is sent;
  // comparing the two shows whether the account has changed in between.
  return html`<input type="hidden" name="owner" value="${user?.id ?? ''}">`;
}

/**
 * Each device has a form of its own, so the button sends just that device's id and needs no
 * script.
 */
function deviceRow(
  setting: PageSetting,
  days: Intl.DateTimeFormat,
  { id, name, created, used }: Device,
): Markup {
  const texts = TEXTS[setting.language];
  return html`<li><div><b>${name}</b>
    <span class="small">${texts.linkedSince} ${days.format(created)} · ${texts.lastUsed} ${days.format(used)}</span></div>
    <form method="post" action="revoke">
      ${ownerField(setting)}
      <input type="hidden" name="device" value="${id}">
      <button class="btn btn-danger btn-small">${texts.revoke}</button>
    </form></li>`;
}

/**
 * A year of null or zero is left out. The score is grouped in the Russian way in all languages, so
 * 12345 reads 12 345.
 */
function hallRow(texts: SiteTexts, { place, name, score, race, year }: HallRow, isOwn: boolean): Markup {
  // The race is what the game told, unsigned, so it may be null or unknown to `RACES`. Only the id
  // and emblem found there are used, never the text that was sent; without a match the emblem is
  // ✦.
  const known = RACES.find(({ id }) => id === race);
  return html`<li class="${isOwn ? 'own' : ''}"><span class="place">${place}</span>
    <span class="emblem race-${known?.id}">${known?.emblem ?? '✦'}</span>
    <span class="who"><b>${name}</b>${year ? html`<span class="small">${texts.year} ${year}</span>` : NO_MARKUP}</span>
    <span class="score">${score.toLocaleString('ru')}</span></li>`;
}
