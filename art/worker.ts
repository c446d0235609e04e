/*
 * Waits for orders from the parent thread, makes the one asset that each names and keeps it under
 * the order's key. An empty message reports success, one with `failure` the error.
 */
import { parentPort } from 'node:worker_threads';
import { type Asset, seedOf } from './asset';
import { keepAsset } from './cache';

/** One thread of the art build: makes the assets it is told to, one after another. */
export interface ArtOrder {
  readonly program: string;
  readonly out: string;
  readonly key: string;
}

parentPort?.on('message', async (order: ArtOrder) => {
  try {
    const { assets } = (await import(order.program)) as { assets: readonly Asset[] };
    const asset = assets.find((one) => one.out === order.out);
    if (!asset) throw new Error('the program no longer offers it');
    const made = await asset.make(seedOf(order.out));
    await keepAsset(order.key, asset.reduce && typeof made !== 'string' ? await asset.reduce(made) : made);
    parentPort?.postMessage({});
  } catch (failure) {
    // Something thrown without a stack is sent as its own text.
    parentPort?.postMessage({ failure: String((failure as Error).stack ?? failure) });
  }
});
