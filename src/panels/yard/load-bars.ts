/** The three budgets of a design: space in the hull, load on its frame, lift of its engines. */
import { msg } from '../../lang';
import type { BlueprintStats } from '../../rules/fleet';

export interface LoadBar {
  readonly caption: string;
  readonly percent: number;
  /**
   * Taken from the flags in the stats, because percent stops at 100 and cannot tell a full bar
   * from an overfull one.
   */
  readonly isOver: boolean;
  readonly colour: string;
}

export function loadBars(stats: BlueprintStats): Readonly<Record<'space' | 'frame' | 'lift', LoadBar>> {
  const { spaceUsed, spaceMax, тесно, каркас, тяжело } = stats;
  // 30 of 40 gives 75; 50 of 40 would give 125 and is cut to 100, so the bar stays inside its
  // frame.
  const space = Math.min(100, (spaceUsed / spaceMax) * 100);
  return {
    space: { caption: подписьМеста(stats), percent: space, isOver: тесно, colour: 'var(--green)' },
    frame: {
      caption: подписьГруза(stats),
      percent: полосаГруза(stats),
      isOver: каркас,
      colour: 'var(--blue)',
    },
    lift: { caption: подписьВеса(stats), percent: полосаВеса(stats), isOver: тяжело, colour: 'var(--gold)' },
  };
}

export function подписьМеста({ spaceUsed, spaceMax, тесно, перебор }: BlueprintStats): string {
  return msg('yard.space', { занято: spaceUsed, всего: spaceMax }) + overBy(тесно, перебор.место);
}

export function подписьГруза({ cargo, cargoMax, каркас, перебор }: BlueprintStats): string {
  // Only the load is rounded for display; the bar in полосаГруза works with the exact figure.
  return msg('yard.cargo', { груз: Math.round(cargo), каркас: cargoMax }) + overBy(каркас, перебор.каркас);
}

export function подписьВеса({ mass, lift, тяжело, перебор }: BlueprintStats): string {
  return msg('yard.lift', { вес: mass, подъём: lift }) + overBy(тяжело, перебор.подъём);
}

export function полосаГруза({ cargo, cargoMax }: BlueprintStats): number {
  // A limit of zero or less gives an empty bar instead of a division by zero.
  return cargoMax <= 0 ? 0 : Math.min(100, (cargo / cargoMax) * 100);
}

/** A ship without engines is all weight. */
export function полосаВеса({ mass, lift }: BlueprintStats): number {
  if (lift > 0) return Math.min(100, (mass / lift) * 100);
  // With no lift there is nothing to divide by: any mass fills the bar, and no mass leaves it
  // empty.
  return mass > 0 ? 100 : 0;
}

function overBy(isOver: boolean, amount: number): string {
  // Gives an empty string while the design fits, so the captions can append the result without a
  // check of their own.
  return isOver ? msg('yard.overBy', { сколько: amount }) : '';
}
