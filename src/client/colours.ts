/** What screens do to colours written as "#rrggbb". */

export function hexA(hex: string, a: number): string {
  return `rgba(${channels(hex).join(',')},${a})`;
}

export function channels(hex: string): [r: number, g: number, b: number] {
  return [1, 3, 5].map((at) => Number.parseInt(hex.slice(at, at + 2), 16)) as [number, number, number];
}
