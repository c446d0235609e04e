/** Short texts that the device keeps for a room of the client. A device that keeps none only forgets. */
import { host } from '../rules/host';

export function keptText(key: string): string {
  try {
    return host.store?.getItem(key) ?? '';
  } catch {
    return '';
  }
}

/** An empty text is forgotten. Answers whether the device has taken it. */
export function keepText(key: string, text: string): boolean {
  try {
    if (text) host.store?.setItem(key, text);
    else host.store?.removeItem(key);
    return Boolean(host.store);
  } catch {
    return false;
  }
}
