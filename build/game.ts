/** The steps that turn the sources into the game's folder, which a server or an installed copy serves as it is. */
import { mkdir, readdir, rm } from 'node:fs/promises';
import { join, sep } from 'node:path';
import { placeAssets } from '../art/kept-assets';
import { APP_MANIFEST, bootPageMarkup } from '../src/shell/boot/boot-page';
import { bundleCodeFiles } from './bundle-code';
import { bundleScript } from './bundle-script';
import { joinStyles } from './join-styles';
import { describeGame, isModel, isPicture, MANIFEST_FILE, writeManifest } from './manifest';
import { packFiles } from './pack-files';
import { placeFile, removeAbandoned } from './place-file';
import { rulesPages } from './rules-pages';

export const GAME_FOLDER = 'dist/game';

export interface BuildOptions {
  /** Code files that a person can read. */
  readonly readable?: boolean;
  /** An address whose answer breaks off with each new build. */
  readonly reloadFrom?: string;
}

/** Answers how many files the game has. */
export async function buildGame({ readable = false, reloadFrom }: BuildOptions = {}): Promise<number> {
  await mkdir(GAME_FOLDER, { recursive: true });
  await removeAbandoned(GAME_FOLDER);
  const art = await placeAssets(GAME_FOLDER);
  const packedModels = await packFiles(GAME_FOLDER, art.filter(isModel));

  const minify = !readable;
  const codeFiles = await bundleCodeFiles(GAME_FOLDER, minify);
  const [shellFile, updateScript, loaderScript, serviceWorker] = await Promise.all(
    ['shell-file', 'update', 'loader', 'service-worker'].map((name) =>
      bundleScript(`src/shell/boot/${name}.ts`, minify),
    ),
  );
  const updatable = await place({ 'obolochka.js': shellFile, 'style.css': joinStyles() });
  const code = [...codeFiles, ...updatable];
  const game = await describeGame(GAME_FOLDER, { code, art });

  const gameServer = process.env.GAME_SERVER ?? '';
  const reload = reloadFrom
    ? `new EventSource('${reloadFrom}').onopen = ({ target }) => (target.onopen = () => location.reload());\n`
    : '';
  const pages = await place({
    'index.html': bootPageMarkup({
      version: game.версия,
      gameServer,
      updateScript,
      loaderScript: reload + loaderScript,
    }),
    'app.webmanifest': JSON.stringify(APP_MANIFEST),
    ...(await rulesPages()),
  });
  const others = art.filter((path) => !isModel(path) && !isPicture(path));
  await writeManifest(GAME_FOLDER, game, [...pages, ...others]);
  const installed = [...pages, ...(await place({ 'sw.js': serviceWorker }))];
  const packedCode = await packFiles(GAME_FOLDER, [...code, ...installed, MANIFEST_FILE]);
  const all = [...art, ...packedModels, ...code, ...packedCode, ...installed, MANIFEST_FILE];
  await removeOthers(all);
  return all.length;
}

async function place(files: Readonly<Record<string, string>>): Promise<string[]> {
  for (const [path, text] of Object.entries(files)) await placeFile(GAME_FOLDER, path, text);
  return Object.keys(files);
}

/** Files of earlier builds that no program makes any more. */
async function removeOthers(wanted: readonly string[]): Promise<void> {
  const known = new Set(wanted);
  for (const entry of await readdir(GAME_FOLDER, { recursive: true, withFileTypes: true })) {
    const path = join(entry.parentPath, entry.name);
    const name = path
      .slice(GAME_FOLDER.length + 1)
      .split(sep)
      .join('/');
    if (entry.isFile() && !known.has(name)) await rm(path, { force: true });
  }
}
