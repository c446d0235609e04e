/**
 * Pictures that are drawn once and then only read live in main memory: reading them back from the
 * GPU at the end of every frame costs a phone seconds.
 */
export const ОПЦИИ_ВСПОМ_ХОЛСТА = { willReadFrequently: true } as const;

export function контекст2D(canvas: HTMLCanvasElement): CanvasRenderingContext2D {
  return canvas.getContext('2d', ОПЦИИ_ВСПОМ_ХОЛСТА) as CanvasRenderingContext2D;
}

const TRIED_SIDE = 4;
const TRIED_LEVEL = 100;
/** Some browsers change what is read by a shade that nobody sees. */
const UNSEEN_CHANGE = 8;
let isReadingTrue: boolean | undefined;

/** Some browsers give noise in place of a drawn picture's pixels, so that no page knows its visitors by them. */
export function canReadDrawings(): boolean {
  isReadingTrue ??= tryReading();
  return isReadingTrue;
}

function tryReading(): boolean {
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = TRIED_SIDE;
  const pen = контекст2D(canvas);
  pen.fillStyle = `rgb(${TRIED_LEVEL},${TRIED_LEVEL},${TRIED_LEVEL})`;
  pen.fillRect(0, 0, TRIED_SIDE, TRIED_SIDE);
  const { data } = pen.getImageData(0, 0, TRIED_SIDE, TRIED_SIDE);
  return data.every((level, i) => Math.abs(level - (i % 4 === 3 ? 255 : TRIED_LEVEL)) < UNSEEN_CHANGE);
}
