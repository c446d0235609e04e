/**
 * The loading of a party leaves a mark of its stage in the store and removes it when the game screen opens.
 * A mark found at the start names the step at which the last loading was killed or failed.
 */
import { msg } from '../lang';
import { host } from '../rules/host';

const MARK_KEY = 'зв_загрузка_стадия';

/** Notes the stage that begins; null when the loading is over. */
export function отметкаЗагрузки(стадия: string | null): void {
  try {
    if (стадия === null) host.store?.removeItem(MARK_KEY);
    else host.store?.setItem(MARK_KEY, `${стадия} @ ${new Date().toLocaleTimeString()}`);
  } catch {}
}

export function прошлаяЗастрявшаяСтадия(): string | null {
  try {
    return host.store?.getItem(MARK_KEY) ?? null;
  } catch {
    return null;
  }
}

/** The menu's notice about a loading that never finished; a press hides it for good. */
export function showStuckLoading(): void {
  const notice = document.getElementById('menu-stuck');
  const stage = прошлаяЗастрявшаяСтадия();
  if (!notice || !stage) return;
  notice.textContent = msg('load.stuck', { где: stage });
  notice.classList.remove('hidden');
  notice.addEventListener('click', () => {
    notice.classList.add('hidden');
    отметкаЗагрузки(null);
  });
}
