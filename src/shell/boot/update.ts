/**
 * The update over the air of an installed copy: on every start, before any code of the game runs, it brings
 * what the update server has changed. It runs from the boot page, which itself is never updated.
 */
import { passPageTrial } from './kept-game';
import { offerRetry, SILENT, кб, шаг } from './loading-line';
import { openFileCache, убратьЛишнее } from './update-cache';
import { downloadFiles, filesToDownload, применить, сводСостояния } from './update-code';
import { findKeptModels, unpackModel, докачатьМодели } from './update-models';
import type { UpdateManifest, UpdateObject } from './update-object';
import { докачатьКартинки, освежитьСтильСборки } from './update-pictures';
import {
  endTrial,
  type InstalledUpdate,
  installedUpdate,
  keepInstalled,
  putOnTrial,
  rollBackFailedTrial,
  skipsBadVersion,
} from './update-records';
import { BROKEN_FILE, failureText, fetchManifest, readManifest } from './update-requests';
import { addressOnServer, updatesWanted, откуда } from './update-server';

const СРОК_ВСЕГО = 90_000;
const RESTART_AFTER = 10_000;

const update: UpdateObject = {
  включено: updatesWanted(),
  версия: null,
  адреса: {},
  картинки: {},
  модели: null,
  беда: null,
  заслон: false,
  подтверждено: false,
  скачано: 0,
  файлов: 0,
  моделейНадо: 0,
  моделейСкачано: 0,
  картинокСкачано: 0,
  подготовить,
  адрес: (path) => update.адреса[path] ?? null,
  всёХорошо() {
    if (!update.подтверждено) void passPageTrial();
    update.подтверждено = true;
    endTrial();
    afterTrial();
  },
  описание,
  картинка: (path) => update.картинки[path] ?? path,
  модель: (path) => unpackModel(update, path),
  адресМодели: (path) => (update.включено ? addressOnServer(path) : null),
};
globalThis.ОБНОВЛЕНИЕ = update;

/** A version that the device could not store runs this once; the next start is to find the one before it. */
let afterTrial = () => {};

async function подготовить(): Promise<void> {
  if (!update.включено) return;
  const watch = setTimeout(() => {
    update.беда = 'обновление затянулось';
  }, СРОК_ВСЕГО);
  try {
    await bringUpToDate();
  } catch (failure) {
    update.беда = failureText(failure);
  }
  clearTimeout(watch);
}

async function bringUpToDate(): Promise<void> {
  if (rollBackFailedTrial()) update.беда = 'прошлое обновление откачено';
  const cache = await openFileCache();
  const own = await fetchManifest('')
    .then(readManifest)
    .catch(() => null);
  const server = await offeredManifest();
  const installed = installedUpdate();
  if (!server) {
    await findKeptModels(update, cache);
    // An app that was installed anew since brings newer code than the update it was to replace.
    const overThisBuild = !installed?.сборка || !own || installed.сборка === own.версия;
    if (installed && overThisBuild) await применить(update, cache, installed, own);
    return;
  }
  if (installed?.версия === server.версия) return putInForce(cache, server, own, installed).then(() => {});

  const record = сводСостояния(server, own);
  const paths = filesToDownload(server, own, installed);
  if (!paths.length) {
    keepInstalled(record);
    await putInForce(cache, server, own, record);
    return;
  }
  let isStored: boolean;
  try {
    isStored = await downloadFiles(update, cache, server, paths);
  } catch (failure) {
    return потребоватьОбновление(failureText(failure));
  }
  шаг('Обновление готово', 1);
  if (!(await putInForce(cache, server, own, record))) return;
  // Only now: a start that is broken off during the long download of ships says nothing against the code.
  keepInstalled(record);
  putOnTrial(record.версия);
  if (isStored) void убратьЛишнее(cache, 'zvd-update', Object.entries(record.файлы));
  else afterTrial = () => keepInstalled(installed);
}

/** The server's manifest, unless there is none or its version has lately broken the game. */
async function offeredManifest(): Promise<UpdateManifest | null> {
  шаг('Проверяю обновление…');
  const list = await fetchManifest(`${откуда()}/`).catch(() => null);
  if (list === null) {
    update.беда = 'нет связи с сервером';
    return null;
  }
  const server = readManifest(list);
  if (skipsBadVersion(server.версия)) {
    update.беда = 'эта версия уже ломала игру';
    return null;
  }
  return server;
}

/** Pictures come first: the style sheet is rewritten with links to the fresh ones. */
async function putInForce(
  cache: Cache,
  server: UpdateManifest,
  own: UpdateManifest | null,
  record: InstalledUpdate,
): Promise<boolean> {
  await докачатьКартинки(update, cache, server, own);
  const inForce = await применить(update, cache, record, own);
  await освежитьСтильСборки(update);
  await докачатьМодели(update, cache, server);
  return inForce;
}

/** Never ends: a player with old rules would break a party for everybody in it. */
function потребоватьОбновление(reason: string): Promise<never> {
  update.беда = reason;
  update.заслон = true;
  // Any other failure is one of the line, told in the browser's words or by a number.
  const isBroken = reason.startsWith(BROKEN_FILE);
  offerRetry('Нужно обновление, а скачать его не вышло.', isBroken ? reason : SILENT);
  setTimeout(() => location.reload(), RESTART_AFTER);
  return new Promise(() => {});
}

function описание(): string {
  if (!update.включено) return 'обновление по сети не нужно';
  const version = update.версия ? `версия ${update.версия}` : 'версия сборки';
  const loaded = update.скачано ? `, докачано ${кб(update.скачано)}` : '';
  return version + loaded + (update.беда ? `, заминка: ${update.беда}` : '');
}
