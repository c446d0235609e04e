/**
 * The time of the party as far as the screen needs it between the server's messages: since when the year runs, how long
 * a year lasts, and since when fleets glide on from the last state.
 */
import { СЕТЬ } from '../session-record';

/** Steps outside say nothing of the length of years. */
const SHORTEST_YEAR = 500;
const LONGEST_YEAR = 30_000;
/** After a silence years come late, then in a heap, and the next one early: none is like the one before it. */
const MOST_UNLIKE = 1.5;

/** The last turn whose arrival was marked, by a state or by a year's number alone. */
export let markedTurn: number | undefined;
/** Nothing before two years have arrived. */
let stepBefore: number | null = null;
/** A shared pause lay in the current year, which then says nothing of the length of years. */
let wasPaused = false;
/** The party's time stands still since then. */
let pausedSince: number | null = null;

/** A year is marked once, whether a state or its bare number tells it first. */
export function yearArrived(turn: number): void {
  if (turn === markedTurn) return;
  markedTurn = turn;
  сетьОтметитьГод();
}

/** The years of another party say nothing of when this one's began. */
export function forgetYears(): void {
  СЕТЬ.годПришёл = null;
  markedTurn = undefined;
}

/** Ships fly at the end of a year: a state shows them where they were when its year began, however late it was made. */
export function stateShown(turn: number): void {
  const now = pausedSince ?? Date.now();
  const { годПришёл, шагГода } = СЕТЬ;
  // A party may have stood still meanwhile.
  const sinceYear = Math.min(now - (годПришёл ?? now), шагГода);
  СЕТЬ.времяСнимка = now - sinceYear - ((markedTurn ?? turn) - turn) * шагГода;
}

export function pauseYears(): void {
  wasPaused = true;
  pausedSince ??= Date.now();
}

/** Fleets glide, and the year passes, by the time since these marks, so that both stand still during the pause. */
export function resumeYears(): void {
  if (!pausedSince) return;
  for (const mark of ['времяСнимка', 'годПришёл'] as const) {
    const at = СЕТЬ[mark];
    if (at) СЕТЬ[mark] = at + Date.now() - Math.max(pausedSince, at);
  }
  pausedSince = null;
}

/** Measures how long the server's years last. */
function сетьОтметитьГод(): void {
  const now = Date.now();
  const step = now - (СЕТЬ.годПришёл ?? now);
  const like = stepBefore ?? step;
  const isYear = step > SHORTEST_YEAR && step < LONGEST_YEAR;
  if (!wasPaused && isYear && step < like * MOST_UNLIKE && like < step * MOST_UNLIKE) {
    СЕТЬ.шагГода = Math.round(0.6 * (СЕТЬ.шагГода || step) + 0.4 * step);
  }
  stepBefore = СЕТЬ.годПришёл && step;
  wasPaused = СЕТЬ.пауза !== null;
  СЕТЬ.годПришёл = now;
}
