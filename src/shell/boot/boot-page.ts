/** The one page of the client: the loading window as plain markup, the update script and the loader. */
import { createHash } from 'node:crypto';
import { emblemMarkup } from './emblem';
import { LOADED_ANEW } from './kept-game';

export interface BootPage {
  /** The version behind the addresses of the build's own files. */
  readonly version: string;
  /** Base address of the update and room server of an installed copy; empty for none. */
  readonly gameServer: string;
  readonly updateScript: string;
  readonly loaderScript: string;
}

/**
 * A browser shows nothing and runs nothing while it waits for a style sheet, unless that is meant for paper. So one that
 * is late counts as such until it has come. The loader waits for it, and asks again. Once it is there, a change of its
 * link would make Safari fetch it anew.
 */
const WAIT_NO_LONGER_FOR_STYLE = `setTimeout(() => {
  const style = document.querySelector('link[rel=stylesheet]');
  if (!style || style.sheet) return;
  style.media = 'print';
  style.onload = () => { style.sheet.media.mediaText = ''; };
  style.onerror = null;
}, 10000)`;

const NAME_DIGITS = 16;

/**
 * A page that breaks before the game's markup is there is loaded anew, once: a browser that keeps one that has worked
 * then opens that. Being an attribute, this runs whatever the scripts are like. A start from the address bar has a try
 * of its own, since a page of an earlier release does not take back the note.
 */
const LOAD_ANEW = `const isReload = performance.getEntriesByType('navigation')[0].type === 'reload';
if (!document.getElementById('screen-menu') && !(isReload && sessionStorage.${LOADED_ANEW})) {
  sessionStorage.${LOADED_ANEW} = 1;
  window.onerror = null;
  location.reload();
}`;

/** The page carries a name that follows from its contents, so that it can tell which one has shown the menu. */
export function bootPageMarkup(page: BootPage): string {
  const name = createHash('sha256').update(markupOf(page, '')).digest('hex').slice(0, NAME_DIGITS);
  return markupOf(page, name);
}

function markupOf({ version, gameServer, updateScript, loaderScript }: BootPage, name: string): string {
  return `<!doctype html>
<html lang="ru">
<head>
<meta charset="utf-8">
<title>ЗАРВЕНД ГАЛАКТИКИ: КВАРНИС</title>
<meta name="viewport" content="width=device-width, initial-scale=1, maximum-scale=1, user-scalable=no, viewport-fit=cover">
<meta name="theme-color" content="#05070d">
<meta name="color-scheme" content="dark">
<meta name="game-server" content="${gameServer}">
<meta name="page" content="${name}">
<script>${WAIT_NO_LONGER_FOR_STYLE}</script>
<link rel="stylesheet" href="style.css?v=${version}" onerror="this.remove()">
<link rel="preload" href="fonts/tektur-cyrillic.woff2" as="font" type="font/woff2" crossorigin>
<link rel="preload" href="fonts/exo-2-cyrillic.woff2" as="font" type="font/woff2" crossorigin>
<link rel="manifest" href="app.webmanifest">
<link rel="icon" href="icons/app-192.png">
<link rel="apple-touch-icon" href="icons/app-192.png">
</head>
<body onerror="${LOAD_ANEW}">
<canvas id="starfield"></canvas>
<div id="app">
<div id="screen-loading">
<div class="ld-sky"></div><div class="ld-neb"></div><div class="ld-dust"></div>
<div class="load-box">
<div class="ld-mark">${emblemMarkup()}</div>
<div class="load-title">ЗАРВЕНД<span>ГАЛАКТИКИ</span></div>
<div id="load-sub">ПРОБУЖДЕНИЕ</div>
<div class="load-bar"><div id="load-fill" style="width:0%"></div></div>
<div id="load-step" role="status">Системы выходят на связь…</div>
<div id="load-pct">0%</div>
<div class="ld-tipbox"><b>СОВЕТ</b><p id="load-tip"></p></div>
</div>
</div>
</div>
<script>${updateScript}</script>
<script>${loaderScript}</script>
</body>
</html>
`;
}

/** What the phone or the browser needs to install the page as an app. */
export const APP_MANIFEST = {
  name: 'ЗАРВЕНД ГАЛАКТИКИ: КВАРНИС',
  short_name: 'ЗАРВЕНД',
  start_url: '.',
  display: 'fullscreen',
  orientation: 'portrait',
  background_color: '#05070d',
  theme_color: '#05070d',
  icons: [
    { src: 'icons/app-192.png', sizes: '192x192', type: 'image/png' },
    { src: 'icons/app-512.png', sizes: '512x512', type: 'image/png' },
    { src: 'icons/app-maskable.png', sizes: '512x512', type: 'image/png', purpose: 'maskable' },
  ],
} as const;
