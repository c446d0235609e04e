/** Requests to the update server. */
import { pause } from '../../client/pause';
import type { UpdateManifest } from './update-object';

const СРОК_СПИСКА = 5000;
export const СРОК_ФАЙЛА = 30_000;
const ПОПЫТОК = 3;
const PAUSE_BETWEEN_TRIES = 1200;
/** Begins the failure of a file that has another fingerprint than the manifest names. */
export const BROKEN_FILE = 'файл пришёл битым:';

/** Fails with the last try's failure. */
export async function достать(address: string, timeout: number): Promise<ArrayBuffer> {
  for (let attempt = 1; ; attempt++) {
    try {
      return await разЗаПопытку(address, timeout);
    } catch (failure) {
      if (attempt === ПОПЫТОК) throw failure;
      await pause(PAUSE_BETWEEN_TRIES);
    }
  }
}

/** The manifest next to the page, or below another folder, past every cache on the way. */
export function fetchManifest(folder: string): Promise<ArrayBuffer> {
  return достать(`${folder}обновление.json?с=${Date.now()}`, СРОК_СПИСКА);
}

export function readManifest(bytes: ArrayBuffer): UpdateManifest {
  return JSON.parse(new TextDecoder().decode(bytes)) as UpdateManifest;
}

/** The whole answer has to be there in time, not only its beginning. */
export async function разЗаПопытку(address: string, timeout: number): Promise<ArrayBuffer> {
  const abort = new AbortController();
  const timer = setTimeout(() => abort.abort(), timeout);
  try {
    const response = await fetch(address, { cache: 'no-store', signal: abort.signal });
    if (!response.ok) throw new Error(`ответ ${response.status}`);
    return await response.arrayBuffer();
  } finally {
    clearTimeout(timer);
  }
}

/** The first half of the SHA-256 of a file, as the manifests write it. */
export async function отпечаток(bytes: ArrayBuffer): Promise<string> {
  const digest = new Uint8Array(await crypto.subtle.digest('SHA-256', bytes));
  return Array.from(digest.subarray(0, 16), (byte) => byte.toString(16).padStart(2, '0')).join('');
}

export function failureText(failure: unknown): string {
  return failure instanceof Error ? failure.message : String(failure);
}
