/** The secret by which a room's server finds a player's seat again. */
import { keepText, keptText } from '../../client/device-texts';

export const TOKEN_KEY = 'zvd_net_кто';
const DIGITS = '0123456789abcdefghijklmnopqrstuvwxyz';
/** The greatest multiple of the digits in a byte: what lies above would favour the first ones. */
const EVEN_BYTES = 252;

/** On a device that keeps nothing it still holds for this run. */
let token = '';

/** Made at the first use, and the same ever after. */
export function сетьМояПримета(): string {
  token = keptText(TOKEN_KEY) || token;
  if (token) return token;
  token = `к${randomDigits(8)}${Date.now().toString(36).slice(-4)}`;
  keepText(TOKEN_KEY, token);
  return token;
}

function randomDigits(count: number): string {
  let digits = '';
  while (digits.length < count) {
    const [byte] = crypto.getRandomValues(new Uint8Array(1));
    if (byte < EVEN_BYTES) digits += DIGITS[byte % DIGITS.length];
  }
  return digits;
}
