/** Bounds what somebody uses of something: so much at once, and then only as much as comes back with time. */

export interface Allowance {
  /** Below nothing when more has been taken than there was. */
  left(): number;
  take(amount: number): void;
  /** Milliseconds until nothing is owed any more. */
  wait(): number;
}

const FEWEST_TO_CLEAR = 1000;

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

/** One for each name, such as an address. Those of which all is back take no memory. */
export function allowancesByName(perSecond: number, most: number): (name: string) => Allowance {
  const known = new Map<string, Allowance>();
  let clearAt = FEWEST_TO_CLEAR;
  return (name) => {
    const own = known.get(name) ?? allowance(perSecond, most);
    known.set(name, own);
    if (known.size > clearAt) {
      for (const [each, { left }] of known) if (each !== name && left() === most) known.delete(each);
      clearAt = Math.max(FEWEST_TO_CLEAR, 2 * known.size);
    }
    return own;
  };
}
