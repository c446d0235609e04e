/** A game of a few lines behind the real boot page, to try the update on: as it was installed, and as served. */
import { mkdir, mkdtemp, writeFile } from 'node:fs/promises';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { bundleScript } from '../build/bundle-script';
import { isModel, writeManifest } from '../build/manifest';
import { packFiles } from '../build/pack-files';
import { serveFile } from '../server/static-files';
import { bootPageMarkup } from '../src/shell/boot/boot-page';

export type GameFiles = Readonly<Record<string, string>>;

export interface SmallServer {
  readonly address: string;
  readonly folder: string;
  /** Paths with their queries, as asked for. */
  readonly asked: string[];
  close(): void;
}

/** The title tells which rules run; `main` reaches the menu. */
export const FIRST_VERSION: GameFiles = {
  'obolochka.js': `
    РАЗМЕТКА_ИГРЫ = { до: '<p id="screen-menu">menu</p>', после: '', тело: '' };
    СКРИПТЫ_ИГРЫ = ['rules', 'main'];`,
  'rules.js': `var ЗВ = { rules: 'old rules' };`,
  'main.js': `ЗВ.startClient = () => { document.title = ЗВ.rules; ОБНОВЛЕНИЕ.всёХорошо(); };`,
  'style.css': `#screen-menu { background: url("menu.svg"); }`,
  'menu.svg': '<svg xmlns="http://www.w3.org/2000/svg"/>',
  'models/ship.js': `window['КОРАБЛЬ'] = 'old hull';`,
};

export async function installGame(files: GameFiles = FIRST_VERSION): Promise<SmallServer> {
  const folder = await mkdtemp(join(tmpdir(), 'game-'));
  const version = await publish(folder, files);
  const [updateScript, loaderScript, serviceWorker] = await Promise.all(
    ['update', 'loader', 'service-worker'].map((name) => bundleScript(`src/shell/boot/${name}.ts`, false)),
  );
  const page = bootPageMarkup({ version, gameServer: '', updateScript, loaderScript });
  await writeFile(join(folder, 'index.html'), page);
  await writeFile(join(folder, 'sw.js'), serviceWorker);
  return serve(folder);
}

export async function serveUpdates(files: GameFiles): Promise<SmallServer> {
  const folder = await mkdtemp(join(tmpdir(), 'updates-'));
  await publish(folder, files);
  return serve(folder);
}

/** Answers the version. */
export async function publish(folder: string, files: GameFiles): Promise<string> {
  for (const [path, text] of Object.entries(files)) {
    await mkdir(dirname(join(folder, path)), { recursive: true });
    await writeFile(join(folder, path), text);
  }
  const paths = Object.keys(files);
  await packFiles(folder, paths.filter(isModel));
  const code = paths.filter((path) => /\.(js|css)$/.test(path) && !isModel(path));
  return writeManifest(folder, { code, art: paths.filter((path) => !code.includes(path)) });
}

async function serve(folder: string): Promise<SmallServer> {
  const asked: string[] = [];
  const server = createServer((request, response) => {
    asked.push(decodeURIComponent(request.url ?? '').slice(1));
    void serveFile(folder, request, response);
  });
  await new Promise<void>((ready) => server.listen(0, '127.0.0.1', ready));
  const { port } = server.address() as AddressInfo;
  const close = () => {
    server.close();
    server.closeAllConnections();
  };
  return { address: `http://127.0.0.1:${port}`, folder, asked, close };
}
