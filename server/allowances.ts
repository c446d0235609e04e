/** Bounds what somebody uses of something: so much at once, and then only as much as comes back with time. */

export interface Allowance {
  /** Below nothing when more has been taken than there was. */
  left(): number;
  take(amount: number): void;
  /** Milliseconds until nothing is owed any more. */
  wait(): number;
}

export function allowance(perSecond: number, most: number): Allowance {
  /** When all that was taken is back. */
  let fullAt = 0;
  const left = () => most - (Math.max(0, fullAt - performance.now()) * perSecond) / 1000;
  const wait = () => (Math.max(0, -left()) / perSecond) * 1000;
  return {
    left,
    take(amount) {
      fullAt = Math.max(fullAt, performance.now()) + (amount / perSecond) * 1000;
    },
    wait,
  };
}
