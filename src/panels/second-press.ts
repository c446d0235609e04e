/** What can't be taken back asks once more: the first press names the price, and the second one pays it. */
import { redrawPanel } from './sliding-panel';

/** Long enough to read the price and think it over. */
const SURE_WITHIN = 20_000;

let asked: string | null = null;
let calmDown: ReturnType<typeof setTimeout> | undefined;

/** The first press on this was made: its control is drawn with the price and marked with `data-sure`. */
export function isAsked(deed: string): boolean {
  return asked === deed;
}

/** Whether this press is the second one. After the first the caller draws its panel anew. */
export function isSure(deed: string): boolean {
  clearTimeout(calmDown);
  const isSecond = asked === deed;
  asked = isSecond ? null : deed;
  if (!isSecond) {
    calmDown = setTimeout(() => {
      asked = null;
      redrawPanel();
    }, SURE_WITHIN);
  }
  return isSecond;
}
