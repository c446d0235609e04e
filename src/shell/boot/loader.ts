/**
 * Starts the game from the boot page: the update, the shell file with all markup, then every code file in
 * its order. It stays as it was installed, so it relies on nothing of the game but the few names below.
 */
import { CODE_FILES, type CodeFile } from '../../../build/code-files';
import { fetchFile, untilItComes } from '../../client/fetched-files';
import { pause } from '../../client/pause';
import { translateBootPage } from './boot-words';
import type { ShellMarkup } from './game-markup';
import { browserAnswers, keepForOffline, leaveAddress, versionToRun } from './keep-for-offline';
import {
  BROKEN,
  elementOf,
  isInForce,
  offerRetry,
  pointStyleAt,
  SILENT,
  styleLink,
  шаг,
} from './loading-line';
import { hasNoGame, isWithoutList } from './make-way';
import { fromQuery, isInQuery, servedOverHttp } from './page-query';
import type { UpdateManifest } from './update-object';
import { readManifest, разЗаПопытку } from './update-requests';

interface GameNames {
  РАЗМЕТКА_ИГРЫ?: ShellMarkup;
  СКРИПТЫ_ИГРЫ?: readonly string[];
  /** What the code files share. */
  ЗВ?: {
    startClient?: () => Promise<void>;
    isLineFree?: () => boolean;
    isPlayerResting?: () => boolean;
  };
}

/** Used only when the shell file names no list. */
const ЗАПАСНЫЕ_СКРИПТЫ: readonly string[] = CODE_FILES.map((file) => file.name);
const ЗАДЕРЖКА_СКРИПТОВ = Number(fromQuery('задержка=', '\\d+') ?? 600);
const TAG_TIMEOUT = 3000;
const TOO_OLD = 'Этот браузер слишком старый для игры. Обновите его.';
/** No file has come for so long. */
const SILENCE = 6000;
const LOOKS_EVERY = 100;

const game = globalThis as GameNames;

/** Keeps an address of an earlier release from being taken for this one. */
let ВЕРСИЯ_СКРИПТОВ =
  styleLink()
    ?.getAttribute('href')
    ?.replace(/^[^?]*/, '') ?? '';

/** Addresses of scripts that did not load, or broke off while they ran. */
const broken = new Set<string>();
let trouble = BROKEN;
addEventListener(
  'error',
  ({ target, filename }) => {
    const isMissing = target instanceof HTMLScriptElement;
    if (isMissing) trouble = SILENT;
    broken.add(isMissing ? target.src : filename);
  },
  true,
);

translateBootPage();

опыт('без-слоёв', '.ld-sky, .ld-neb, .ld-dust { display: none }');
опыт('без-звёзд', '#starfield { display: none }');
опыт('без-фона', '#screen-loading { background: none }');
опыт('без-эмблемы', '.ld-mark { display: none }');
опыт(
  'без-экранов',
  '#screen-menu, #screen-setup, #screen-game, #fleet-viewer, #panel-wrap { display: none }',
);

// Two frames alone pass before the loading window has really reached a phone's screen.
requestAnimationFrame(() => requestAnimationFrame(() => setTimeout(start, ЗАДЕРЖКА_СКРИПТОВ)));

/** Finds out which part of the loading window delays the first frame on a phone. */
function опыт(key: string, rule: string): void {
  if (!isInQuery(key)) return;
  const style = document.createElement('style');
  style.textContent = rule.replace(/(: \w+) }/, '$1 !important }');
  document.head.append(style);
}

function start(): void {
  грузить().catch((failure) => {
    offerRetry(BROKEN);
    // The page hears of it as of any other error.
    reportError(failure);
  });
}

async function грузить(): Promise<void> {
  if (isInQuery('без-скриптов')) return;
  if (!('findLast' in Array.prototype)) return шаг(TOO_OLD);
  if (!styleLink()) return offerRetry(BROKEN);
  await globalThis.ОБНОВЛЕНИЕ?.подготовить().catch(() => {});
  const version = await взятьМеткуВерсии();
  const silence = watchForSilence();
  await styleComes();
  подключить('obolochka', (failure) => {
    if (failure || !поставитьРазметку()) return offerRetry(trouble);
    const files = game.СКРИПТЫ_ИГРЫ ?? ЗАПАСНЫЕ_СКРИПТЫ;
    files.forEach((name, index) => {
      const isLast = index === files.length - 1;
      подключить(name, isLast ? () => startGame(silence, version) : undefined);
    });
  });
}

function watchForSilence(): number {
  let before = 0;
  return window.setInterval(() => {
    const { length } = performance.getEntriesByType('resource');
    if (length === before) offerRetry(SILENT);
    before = length;
  }, SILENCE);
}

/** On a slow link the page is there before its style sheet, without which the game would show all its screens at once. */
async function styleComes(): Promise<void> {
  while (![...document.styleSheets].some(isInForce)) await pause(LOOKS_EVERY);
}

/** A page opened from a server runs that server's version, and tells it to the network client. */
async function взятьМеткуВерсии(): Promise<string | undefined> {
  if (!servedOverHttp()) return undefined;
  const version = await versionToRun(askServer);
  if (version) {
    ВЕРСИЯ_СКРИПТОВ = `?v=${version}`;
    if (styleLink()?.getAttribute('href')?.startsWith('style.css')) {
      pointStyleAt(`style.css${ВЕРСИЯ_СКРИПТОВ}`);
    }
  }
  // The built-in tag names the version that this page was built with.
  if (globalThis.ОБНОВЛЕНИЕ) globalThis.ОБНОВЛЕНИЕ.версия ??= ВЕРСИЯ_СКРИПТОВ.replace('?v=', '') || null;
  return version;
}

async function askServer(): Promise<UpdateManifest | null> {
  try {
    const manifest = readManifest(await разЗаПопытку(`обновление.json?с=${Date.now()}`, TAG_TIMEOUT));
    return manifest.версия ? manifest : null;
  } catch (failure) {
    if (isWithoutList(failure) && (await hasNoGame())) await leaveAddress();
    return null;
  }
}

const scripts = new Map<string, HTMLScriptElement>();

function подключить(name: string, then?: (failure: Error | null) => void): void {
  const script = document.createElement('script');
  script.src = адресФайла(`${name}.js`);
  // In the order they were added, however they arrive.
  script.async = false;
  if (then) {
    script.onload = () => then(null);
    script.onerror = () => then(new Error(`не загрузился ${name}`));
  }
  scripts.set(name, script);
  document.body.append(script);
}

function адресФайла(path: string): string {
  return globalThis.ОБНОВЛЕНИЕ?.адрес(path) ?? path + ВЕРСИЯ_СКРИПТОВ;
}

function поставитьРазметку(): boolean {
  const markup = game.РАЗМЕТКА_ИГРЫ;
  if (!markup) return false;
  elementOf('screen-loading').insertAdjacentHTML('beforebegin', markup.до);
  elementOf('screen-loading').insertAdjacentHTML('afterend', markup.после);
  elementOf('app').insertAdjacentHTML('afterend', markup.тело);
  return true;
}

/** The browser may have kept a network's own page in the place of a file that the game can start without. */
async function fetchForNextStart(address: string): Promise<void> {
  const fetchIt = async () => (await fetchFile(address, { cache: 'reload' }))?.blob();
  await untilItComes(address, fetchIt).catch(() => {});
}

/** What the server lacks would not come at a new try either: without it the player has at least the menu. */
function isSorelyMissed({ name, needed, neededToPlay }: CodeFile): boolean {
  const address = scripts.get(name)?.src ?? '';
  if (!broken.has(address)) return false;
  const [asked] = performance.getEntriesByName(address) as PerformanceResourceTiming[];
  return needed || (neededToPlay && servedOverHttp() && asked?.responseStatus !== 404) || false;
}

/** All code files have run or failed by now. */
async function startGame(silence: number, version?: string): Promise<void> {
  clearInterval(silence);
  void startAnewIfMixed(version);
  try {
    const lost = CODE_FILES.find(isSorelyMissed);
    if (lost) throw new Error(`не загрузился ${lost.name}`);
    const menu = game.ЗВ!.startClient!();
    void keepForOffline(game.ЗВ!);
    for (const { src } of scripts.values()) if (broken.has(src)) void fetchForNextStart(src);
    await menu;
  } catch (failure) {
    console.error(failure);
    elementOf('screen-loading').classList.remove('hidden');
    offerRetry(trouble);
  }
}

/**
 * Where the browser keeps no version whole, a server with another one may have answered for the last files. Only once:
 * servers that take turns would answer so each time.
 */
async function startAnewIfMixed(version: string | undefined): Promise<void> {
  const [start] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
  if (!version || start?.type !== 'navigate' || (await browserAnswers())) return;
  const server = await askServer();
  if (server && server.версия !== version) location.reload();
}
