/**
 * Starts the game from the boot page: the update, the shell file with all markup, then every code file in
 * its order. It stays as it was installed, so it relies on nothing of the game but the few names below.
 */
import { CODE_FILES } from '../../../build/code-files';
import { bootWords, translateBootPage } from './boot-words';
import type { ShellMarkup } from './game-markup';
import { keepForOffline } from './keep-for-offline';
import { elementOf, pointStyleAt, styleLink } from './loading-line';
import { fromQuery, isInQuery, servedOverHttp } from './page-query';
import { readManifest, разЗаПопытку } from './update-requests';

interface GameNames {
  РАЗМЕТКА_ИГРЫ?: ShellMarkup;
  СКРИПТЫ_ИГРЫ?: readonly string[];
  /** What the code files share. */
  ЗВ?: { startClient?: () => void };
}

/** Used only when the shell file names no list. */
const ЗАПАСНЫЕ_СКРИПТЫ: readonly string[] = CODE_FILES.map((file) => file.name);
const ЗАДЕРЖКА_СКРИПТОВ = Number(fromQuery('задержка=', '\\d+') ?? 600);
const TAG_TIMEOUT = 3000;
const BROKEN = 'Не удалось собрать игру. Закройте и откройте её заново.';

const game = globalThis as GameNames;

/** Keeps an address of an earlier release from being taken for this one. */
let ВЕРСИЯ_СКРИПТОВ =
  styleLink()
    ?.getAttribute('href')
    ?.replace(/^[^?]*/, '') ?? '';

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
requestAnimationFrame(() => requestAnimationFrame(() => setTimeout(() => void грузить(), ЗАДЕРЖКА_СКРИПТОВ)));

/** Finds out which part of the loading window delays the first frame on a phone. */
function опыт(key: string, rule: string): void {
  if (!isInQuery(key)) return;
  const style = document.createElement('style');
  style.textContent = rule.replace(/(: \w+) }/, '$1 !important }');
  document.head.append(style);
}

async function грузить(): Promise<void> {
  if (isInQuery('без-скриптов')) return;
  await globalThis.ОБНОВЛЕНИЕ?.подготовить().catch(() => {});
  await взятьМеткуВерсии();
  подключить('obolochka', (failure) => {
    if (failure || !поставитьРазметку()) return бедаЗапуска(BROKEN);
    const files = game.СКРИПТЫ_ИГРЫ ?? ЗАПАСНЫЕ_СКРИПТЫ;
    files.forEach((name, index) => {
      подключить(name, index === files.length - 1 ? startGame : undefined);
    });
  });
}

/** A page opened from a server runs that server's version, and tells it to the network client. */
async function взятьМеткуВерсии(): Promise<void> {
  if (!servedOverHttp()) return;
  try {
    const { версия } = readManifest(await разЗаПопытку(`обновление.json?с=${Date.now()}`, TAG_TIMEOUT));
    if (!версия) return;
    ВЕРСИЯ_СКРИПТОВ = `?v=${версия}`;
    if (globalThis.ОБНОВЛЕНИЕ) globalThis.ОБНОВЛЕНИЕ.версия ??= версия;
    if (styleLink()?.getAttribute('href')?.startsWith('style.css')) {
      pointStyleAt(`style.css${ВЕРСИЯ_СКРИПТОВ}`);
    }
  } catch {
    // The built-in tag does, and names the version that this page was built with.
    if (globalThis.ОБНОВЛЕНИЕ) globalThis.ОБНОВЛЕНИЕ.версия ??= ВЕРСИЯ_СКРИПТОВ.replace('?v=', '') || null;
  }
}

function подключить(name: string, then?: (failure: Error | null) => void): void {
  const script = document.createElement('script');
  script.src = адресФайла(`${name}.js`);
  // In the order they were added, however they arrive.
  script.async = false;
  if (then) {
    script.onload = () => then(null);
    script.onerror = () => then(new Error(`не загрузился ${name}`));
  }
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

/** All code files have run or failed by now. */
function startGame(): void {
  try {
    game.ЗВ!.startClient!();
    void keepForOffline();
  } catch (failure) {
    console.error(failure);
    бедаЗапуска(BROKEN);
  }
}

function бедаЗапуска(text: string): void {
  elementOf('load-step').textContent = bootWords(text);
}
