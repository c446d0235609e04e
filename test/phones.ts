/** The windows that phones held upright give a page: their browser's bars have taken the rest of the screen. */

export const PHONE = { width: 390, height: 664 } as const;
export const SMALL_PHONE = { width: 375, height: 553 } as const;

/** By which a program that takes pictures is asked for it. */
export function windowName({ width, height }: { readonly width: number; readonly height: number }): string {
  return `${width}x${height}`;
}
