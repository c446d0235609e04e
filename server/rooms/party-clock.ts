/** Counts the years of one party. A late year doesn't delay the ones after it. */

export interface YearClock {
  go(): void;
  /** Time stands; the part of the year that has passed stays passed. */
  stop(): void;
}

/** The clock stands until told to go. Years never overlap, however long one takes. */
export function yearClock(length: number, firstYear: number, liveYear: () => Promise<void>): YearClock {
  let left: number | null = firstYear;
  let due = 0;
  let isLiving = false;
  let timer: NodeJS.Timeout | undefined;

  const plan = () => {
    clearTimeout(timer);
    if (left === null && !isLiving) timer = setTimeout(live, due - performance.now());
  };
  const live = async () => {
    due = Math.max(due + length, performance.now());
    isLiving = true;
    await liveYear();
    isLiving = false;
    plan();
  };
  return {
    go() {
      if (left === null) return;
      due = performance.now() + left;
      left = null;
      plan();
    },
    stop() {
      if (left !== null) return;
      left = Math.max(0, due - performance.now());
      clearTimeout(timer);
    },
  };
}
