/**
 * Pictures that are drawn once and then only read live in main memory: reading them back from the
 * GPU at the end of every frame costs a phone seconds.
 */
export const ОПЦИИ_ВСПОМ_ХОЛСТА = { willReadFrequently: true } as const;

export function контекст2D(canvas: HTMLCanvasElement): CanvasRenderingContext2D {
  return canvas.getContext('2d', ОПЦИИ_ВСПОМ_ХОЛСТА) as CanvasRenderingContext2D;
}
