import { readdir } from 'node:fs/promises';
import { availableParallelism } from 'node:os';
import { join, resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { Worker } from 'node:worker_threads';
import { rolldown } from 'rolldown';
import type { Asset } from './asset';
import {
  assetKey,
  forgetUnused,
  isCached,
  keepAsset,
  markUsed,
  PROGRAMS,
  placeAsset,
  readAsset,
  writeWhole,
} from './cache';
import { type AssetKeys, assetKeys, keepAssets, keptAsset } from './kept-assets';
import type { ArtOrder } from './worker';

/**
 * Makes every picture, model and sound of the game. A new asset needs no registration here:
 * write `art/<subject>/<name>.art.ts` exporting `assets` (see asset.ts).
 */
const PROGRAM_ENDING = '.art.ts';

interface Job extends ArtOrder {
  readonly weight: number;
}

/**
 * Makes the assets whose program changed, and keeps them in the repository, from where a build takes them. `only` keeps
 * to the programs whose path contains that text. Answers how many assets there are.
 */
export async function buildArt(only = ''): Promise<number> {
  const keys = await makeArt(only);
  await keepAssets(only ? { ...(await assetKeys()), ...keys } : keys, (path) => readAsset(keys[path]));
  if (!only) await forgetUnused();
  return Object.keys(keys).length;
}

/** Makes assets to look at, in a folder of their own. */
export async function tryArt(folder: string, only: string): Promise<void> {
  const keys = await makeArt(only);
  await Promise.all(Object.entries(keys).map(([path, key]) => placeAsset(key, join(folder, path))));
}

/** Answers each asset's path with the key under which it is cached now. */
async function makeArt(only: string): Promise<AssetKeys> {
  const jobs = await listJobs(only);
  const cached = await Promise.all(jobs.map(isMade));
  const missing = jobs.filter((_, index) => !cached[index]);
  if (missing.length > 0) await makeAll(missing);
  return keysOf(jobs);
}

/** A fresh copy of the repository has the finished files, but no cache yet. */
async function isMade({ out, key }: Job): Promise<boolean> {
  if (await isCached(key)) return true;
  const kept = await keptAsset(out, key);
  if (kept) await keepAsset(key, kept);
  return kept !== null;
}

/** Every path that the programs make, with the key of its program's present text. */
export async function jobKeys(): Promise<AssetKeys> {
  return keysOf(await listJobs(''));
}

function keysOf(jobs: readonly Job[]): AssetKeys {
  return Object.fromEntries(jobs.map(({ out, key }) => [out, key]));
}

async function listJobs(only: string): Promise<Job[]> {
  const files = await readdir('art', { recursive: true });
  const sources = files.filter((file) => file.endsWith(PROGRAM_ENDING) && file.includes(only)).sort();
  const perProgram = await Promise.all(
    sources.map(async (source) => {
      const { file, text } = await compile(join('art', source));
      const program = pathToFileURL(resolve(file)).href;
      const { assets } = (await import(program)) as { assets: readonly Asset[] };
      return assets.map(({ out, weight = 1 }) => ({ program, out, weight, key: assetKey(text, out) }));
    }),
  );
  const jobs = perProgram.flat();
  const repeated = jobs.find((job, index) => jobs.findIndex(({ out }) => out === job.out) !== index);
  if (repeated) throw new Error(`two art programs make ${repeated.out}`);
  return jobs;
}

/** One program with all it imports in one file, whose text then stands for everything it depends on. */
async function compile(source: string): Promise<{ file: string; text: string }> {
  const bundle = await rolldown({ input: source, platform: 'node', external: /^[^./\0]/, logLevel: 'warn' });
  const { output } = await bundle.generate({ format: 'esm', codeSplitting: false });
  await bundle.close();
  const text = output[0].code;
  const file = join(PROGRAMS, `${assetKey(text, source)}.mjs`);
  if (!(await markUsed(file))) await writeWhole(file, text);
  return { file, text };
}

async function makeAll(jobs: readonly Job[]): Promise<void> {
  const queue = [...jobs].sort((a, b) => b.weight - a.weight);
  const worker = await compile('art/worker.ts');
  const threads = Math.min(availableParallelism(), queue.length);
  console.log(`art: making ${queue.length} files in ${threads} threads`);
  await Promise.all(Array.from({ length: threads }, () => runThread(worker.file, queue)));
}

function runThread(workerFile: string, queue: Job[]): Promise<void> {
  return new Promise((done, fail) => {
    const thread = new Worker(resolve(workerFile));
    let current: Job | undefined;
    const next = () => {
      current = queue.shift();
      if (current) thread.postMessage({ program: current.program, out: current.out, key: current.key });
      else thread.terminate().then(() => done(), fail);
    };
    const stop = (reason: string) => {
      queue.length = 0;
      thread.terminate();
      fail(new Error(`art: ${current?.out ?? 'worker'}: ${reason}`));
    };
    thread.on('message', ({ failure }: { failure?: string }) => (failure ? stop(failure) : next()));
    thread.on('error', (error) => stop(String(error)));
    next();
  });
}
