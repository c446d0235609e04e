/** Two fingers on a scene: how far they have spread and turned since they were last looked at. */
import type { Point } from '../rules/state';

export interface Pinch extends Point {
  readonly distance: number;
  readonly angle: number;
}

/** Its place is the middle between the fingers. */
export function readPinch([a, b]: readonly Point[]): Pinch {
  return {
    x: (a.x + b.x) / 2,
    y: (a.y + b.y) / 2,
    distance: Math.hypot(b.x - a.x, b.y - a.y),
    angle: Math.atan2(b.y - a.y, b.x - a.x),
  };
}

/** A factor, and the shorter way round in radians. */
export function pinchStep(before: Pinch, now: Pinch): { readonly zoom: number; readonly turn: number } {
  const turn = now.angle - before.angle;
  return {
    zoom: before.distance ? now.distance / before.distance : 1,
    turn: Math.atan2(Math.sin(turn), Math.cos(turn)),
  };
}
