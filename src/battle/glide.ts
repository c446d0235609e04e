/** Moves of the closing scenes, in real time: the battle's own clock has stopped by then. */

import { shortestTurn } from './angles';
import type { Battle, Curve, Placed } from './battle';

export const SETTLING: Curve = [0.3, 0.7, 0.3, 1];
export const DASHING: Curve = [0.35, 0.7, 0.3, 1];
export const FALLING: Curve = [0.45, 0, 0.9, 0.55];

const MOVED = ['cx', 'cy', 'h', 'курс', 'size'] as const;

/** A new glide of the same ship takes over from where it is. */
export function glideTo({ glides }: Battle, who: Placed, target: Placed, ms: number, curve: Curve): void {
  const to = { ...target };
  if (to.курс !== undefined) to.курс = (who.курс ?? 0) + shortestTurn(who.курс ?? 0, to.курс);
  glides.set(who, { who, from: { ...who }, to, curve, starts: performance.now(), ms });
}

export function moveGlides({ glides }: Battle, now: number): void {
  for (const { who, from, to, curve, starts, ms } of glides.values()) {
    const time = Math.max(0, Math.min(1, (now - starts) / ms));
    const share = ease(curve, time);
    for (const field of MOVED) {
      const first = from[field];
      const last = to[field];
      if (first !== undefined && last !== undefined) who[field] = first + (last - first) * share;
    }
    if (time === 1) glides.delete(who);
  }
}

/** How far along the way, at a share of the time. */
export function ease([x1, y1, x2, y2]: Curve, time: number): number {
  let low = 0;
  let high = 1;
  for (let i = 0; i < 20; i++) {
    const middle = (low + high) / 2;
    if (at(x1, x2, middle) < time) low = middle;
    else high = middle;
  }
  return at(y1, y2, (low + high) / 2);
}

function at(first: number, second: number, s: number): number {
  return 3 * (1 - s) ** 2 * s * first + 3 * (1 - s) * s ** 2 * second + s ** 3;
}
