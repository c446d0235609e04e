/** A game of a few lines behind the real boot page, to try the update on: as it was installed, and as served. */
import { mkdtemp } from 'node:fs/promises';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { bundleScript } from '../build/bundle-script';
import { describeGame, isModel, writeManifest } from '../build/manifest';
import { packFiles } from '../build/pack-files';
import { placeFile } from '../build/place-file';
import { serveFile } from '../server/static-files';
import { bootPageMarkup } from '../src/shell/boot/boot-page';

export type GameFiles = Readonly<Record<string, string>>;

export interface SmallServer {
  readonly address: string;
  readonly folder: string;
  /** Paths with their queries, as asked for. */
  readonly asked: string[];
  /** From now on, for paths that match. */
  turn(health: Health, paths?: RegExp): void;
  close(): void;
}

/**
 * How a server answers: as it should, later than a page waits for its style sheet, with an error, never, only with the
 * beginning of a file, or not at all; or a network answers for it, which wants its user to sign in first.
 */
export type Health =
  'well' | 'late' | 'failing' | 'silent' | 'breaking off' | 'stopped' | 'hidden by a network';
const LATE = 12_000;

/** The head of an answer that a browser keeps, and takes from there the next time. */
export const SIGN_IN_PAGE = {
  'content-type': 'text/html',
  'last-modified': 'Wed, 01 Jan 2020 00:00:00 GMT',
} as const;

/** The title tells which rules run; `main` reaches the menu. */
export const FIRST_VERSION: GameFiles = {
  'obolochka.js': `
    РАЗМЕТКА_ИГРЫ = { до: '<p id="screen-menu">menu</p>', после: '', тело: '' };
    СКРИПТЫ_ИГРЫ = ['rules', 'main'];`,
  'rules.js': `var ЗВ = { rules: 'old rules' };`,
  'main.js': `ЗВ.startClient = () => {
    document.title = ЗВ.rules;
    document.getElementById('screen-loading').classList.add('hidden');
    ОБНОВЛЕНИЕ.всёХорошо();
  };`,
  'style.css': `#screen-menu { background: url("menu.svg"); }`,
  'menu.svg': '<svg xmlns="http://www.w3.org/2000/svg"/>',
  'models/ship.js': `window['КОРАБЛЬ'] = 'old hull';`,
};

export async function serveSmallGame(files: GameFiles = FIRST_VERSION): Promise<SmallServer> {
  const folder = await mkdtemp(join(tmpdir(), 'game-'));
  await publish(folder, files);
  return serve(folder);
}

/** With another `gameServer` the page alone is new. */
export async function publish(folder: string, files: GameFiles, gameServer = ''): Promise<void> {
  const paths = Object.keys(files);
  await place(folder, files);
  await packFiles(folder, paths.filter(isModel));
  const code = paths.filter((path) => /\.(js|css)$/.test(path) && !isModel(path));
  const game = await describeGame(folder, { code, art: paths.filter((path) => !code.includes(path)) });
  bootScripts ??= Promise.all(
    ['update', 'loader', 'service-worker'].map((name) => bundleScript(`src/shell/boot/${name}.ts`, false)),
  );
  const [updateScript, loaderScript, serviceWorker] = await bootScripts;
  const page = bootPageMarkup({ version: game.версия, gameServer, updateScript, loaderScript });
  await place(folder, { 'index.html': page, 'sw.js': serviceWorker });
  await writeManifest(folder, game, ['index.html']);
}

let bootScripts: Promise<string[]> | undefined;

async function place(folder: string, files: GameFiles): Promise<void> {
  for (const [path, text] of Object.entries(files)) await placeFile(folder, path, text);
}

async function serve(folder: string): Promise<SmallServer> {
  const asked: string[] = [];
  let ill: { health: Health; paths: RegExp } = { health: 'well', paths: /^/ };
  const server = createServer((request, response) => {
    const path = decodeURIComponent(request.url ?? '').slice(1);
    asked.push(path);
    const health = ill.paths.test(path) ? ill.health : 'well';
    // A test may remove the folder while a page still asks.
    const serve = () => serveFile(folder, request, response).catch(() => response.destroy());
    if (health === 'well') serve();
    else if (health === 'late') setTimeout(serve, LATE);
    else if (health === 'failing') response.writeHead(502).end('<h1>Bad gateway</h1>');
    else if (health === 'stopped') request.socket.destroy();
    else if (health === 'hidden by a network') response.writeHead(200, SIGN_IN_PAGE).end('<h1>Sign in</h1>');
    else if (health === 'breaking off') {
      response.writeHead(200, { 'content-length': 1000 }).write('var', () => request.socket.destroy());
    }
  });
  await new Promise<void>((ready) => server.listen(0, '127.0.0.1', ready));
  const { port } = server.address() as AddressInfo;
  const close = () => {
    server.close();
    server.closeAllConnections();
  };
  const turn = (health: Health, paths = /^/) => {
    ill = { health, paths };
  };
  return { address: `http://127.0.0.1:${port}`, folder, asked, turn, close };
}
