/** Headings on the screen: degrees, 0 to the right, growing clockwise. */
import type { Point } from './records';

/** The turn the shorter way round, from −180 to 180. */
export function shortestTurn(from: number, to: number): number {
  const turn = (to - from) % 360;
  if (turn > 180) return turn - 360;
  return turn < -180 ? turn + 360 : turn;
}

export function degreesTo(fromX: number, fromY: number, toX: number, toY: number): number {
  return degrees(Math.atan2(toY - fromY, toX - fromX));
}

export function along(heading: number): Point {
  return { x: Math.cos(radians(heading)), y: Math.sin(radians(heading)) };
}

export function degrees(angle: number): number {
  return (angle * 180) / Math.PI;
}

export function radians(angle: number): number {
  return (angle * Math.PI) / 180;
}
