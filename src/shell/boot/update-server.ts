/** Where this start looks for updates, and whether it does. */
import { fromQuery, isInQuery, onLoopbackHost, servedOverHttp } from './page-query';

/** The schemes under which the phone app serves the installed copy; it may also use HTTPS on the loopback host. */
const APP_SCHEMES: readonly string[] = ['zarvend:', 'zarvend-app:'];

const ASKED_FOR = isInQuery('обновление=да');

/** A page in an ordinary browser has fresh files anyway. */
export function updatesWanted(): boolean {
  const installed =
    APP_SCHEMES.includes(location.protocol) ||
    (location.protocol === 'https:' && location.hostname === 'localhost');
  return (installed || ASKED_FOR) && 'caches' in globalThis && !!globalThis.crypto?.subtle && !!откуда();
}

/** The base address of the update server, without a slash at its end. */
export function откуда(): string {
  if (ASKED_FOR && servedOverHttp()) {
    const named = location.protocol === 'http:' && onLoopbackHost() && fromQuery('сервер=', '[^&]+');
    return (named || location.origin).replace(/\/$/, '');
  }
  return sharedAddress();
}

/** `GAME_SERVER`, a setting of the build that the network client uses as well. Empty when there is no server. */
function sharedAddress(): string {
  const setting = document.querySelector<HTMLMetaElement>('meta[name=game-server]');
  return setting?.content.replace(/\/$/, '') ?? '';
}

/** Slashes of the path stay. */
export function addressOnServer(path: string, ending = ''): string {
  return `${откуда()}/${encodeURI(path)}${ending}`;
}
