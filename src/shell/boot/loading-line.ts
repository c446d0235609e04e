/** What the loading window tells before any code of the game runs. */
import { fetchAnew, isPage } from '../../client/fetched-files';
import { pause } from '../../client/pause';
import { bootWords } from './boot-words';

/** Whatever still comes later goes on with the start. */
export const SILENT = 'Сервер не отвечает.';
export const BROKEN = 'Не удалось собрать игру. Закройте и откройте её заново.';
/** A new try waits no longer for the files that it fetches anew. */
const FETCHED_ANEW = 10_000;

export function шаг(text: string, share?: number): void {
  elementOf('load-step').textContent = bootWords(text);
  if (share === undefined) return;
  const percent = `${Math.round(share * 100)}%`;
  elementOf('load-fill').style.width = percent;
  elementOf('load-pct').textContent = percent;
}

/** Counts what has come of a known sum, and shows it after each piece. */
export function startProgress(caption: string, total: number): (bytes: number) => void {
  let come = 0;
  return (bytes) => {
    come += bytes;
    шаг(`${caption}: ${кб(come)} из ${кб(total)}`, total ? come / total : 1);
  };
}

/** A size for the player. */
export function кб(bytes: number): string {
  return bytes >= 1048576 ? `${(bytes / 1048576).toFixed(1)} МБ` : `${Math.round(bytes / 1024)} КБ`;
}

/** Tells what stands in the way of the start, and offers to begin anew. */
export function offerRetry(trouble: string, reason?: string): void {
  const box = document.createElement('div');
  box.className = 'ld-barrier';
  box.append(bootWords(trouble));
  if (reason) {
    const why = document.createElement('small');
    why.textContent = bootWords(reason);
    box.append(why);
  }
  const again = document.createElement('button');
  again.id = 'обн-ещё';
  again.className = 'btn btn-small';
  again.type = 'button';
  again.textContent = bootWords('Повторить');
  again.onclick = async () => {
    again.disabled = true;
    await Promise.race([replaceStandIns(), pause(FETCHED_ANEW)]);
    location.reload();
  };
  box.append(again);
  elementOf('load-step').replaceChildren(box);
}

/** A network may have answered for a file with a page of its own, which the browser then keeps in its place. */
async function replaceStandIns(): Promise<void> {
  const loaded = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
  const shown = loaded.filter(({ initiatorType }) => initiatorType !== 'fetch');
  await Promise.all([...new Set(shown.map(({ name }) => name))].map(replaceStandIn));
}

/** What was kept soundly stays: a slow link would have to carry it once more. */
async function replaceStandIn(address: string): Promise<void> {
  const kept = await fetch(address, { cache: 'only-if-cached', mode: 'same-origin' }).catch(() => null);
  if (kept && isPage(kept)) await fetchAnew(address);
}

export function elementOf(id: string): HTMLElement {
  return document.getElementById(id) as HTMLElement;
}

/**
 * Points the page at another style sheet, or asks once more for one that has not come. The old one stays in force until
 * the new one has come.
 */
export function pointStyleAt(address: string): void {
  const old = styleLink();
  const isAskedFor = old?.getAttribute('href') === address;
  if (!old || (isAskedFor && isInForce(old.sheet))) return;
  const fresh = old.cloneNode() as HTMLLinkElement;
  // For the same address a browser would wait for its first answer.
  fresh.href = isAskedFor ? `${address}&again` : address;
  fresh.onload = () => {
    fresh.sheet!.media.mediaText = '';
    old.remove();
  };
  fresh.onerror = () => fresh.remove();
  old.after(fresh);
}

/** One that is late, or has broken off since, still counts as meant for paper. */
export function isInForce(sheet: StyleSheet | null): boolean {
  return !!sheet?.href && !sheet.media.mediaText;
}

/** The newest reference to the game's style sheet. */
export function styleLink(): HTMLLinkElement | undefined {
  const links = [...document.querySelectorAll<HTMLLinkElement>('link[rel=stylesheet]')];
  return links.filter((link) => /^(style\.css|blob:)/.test(link.getAttribute('href') ?? '')).pop();
}
