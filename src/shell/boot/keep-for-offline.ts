import { внутриОбёртки } from '../phone-wrapper';
import { servedOverHttp } from './page-query';

const AFTER_START = 3000;

/** An installed copy has all its files; a page opened from a link keeps them for the time without a network. */
export async function keepForOffline(): Promise<void> {
  if (!servedOverHttp() || внутриОбёртки() || !navigator.serviceWorker) return;
  try {
    await navigator.serviceWorker.register('sw.js');
    const { active } = await navigator.serviceWorker.ready;
    setTimeout(() => active?.postMessage([location.href, ...loadedAddresses()]), AFTER_START);
  } catch {
    // The game plays as well without it.
  }
}

function loadedAddresses(): string[] {
  const loaded = performance.getEntriesByType('resource').map(({ name }) => name);
  return loaded.filter((address) => new URL(address).origin === location.origin);
}
