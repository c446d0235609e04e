/** What moves slowly is drawn less often than the screen could show it. */

/** Time stamps tremble: without this leeway a pace equal to the display's would skip every other frame. */
const LEEWAY = 1;

/** Stars and worlds turn by less than a pixel in between. */
export const BALLS_A_SECOND = 15;

/** In milliseconds of the frames' own clock. */
export function isFrameDue(now: number, drawnAt: number, perSecond: number): boolean {
  return now - drawnAt > 1000 / perSecond - LEEWAY;
}
