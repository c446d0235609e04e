/** How near a model comes when its window opens: its widest outline, however it is turned, fills most of the canvas. */
import { canReadDrawings, limitPoseZoom, type ModelHandle, контекст2D } from '../render3d';

const ОСМОТР_ДОЛЯ_ХОЛСТА = 0.82;
const ОСМОТР_ПОВОРОТОВ_ЗАМЕРА = 8;
/** From the side, and almost from above. */
const TILTS = [0, (Math.PI / 2) * 0.85];
const MEASURING_SIDE = 128;
/** Fainter pixels are the soft edge around the hull. */
const SOLID_ALPHA = 24;
const LEAST_SHARE = 0.01;
/** Fits every model, the longest ones best. */
const USUAL_ZOOM = 1.17;

/** Null while the model can't be measured: its file is still on the way. */
export function подогнатьПриближение(model: ModelHandle, tilt: number, side: number): number | null {
  if (!canReadDrawings()) return USUAL_ZOOM;
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = Math.min(MEASURING_SIDE, side);
  const pen = контекст2D(canvas);
  let widest = 0;
  for (const seenFrom of [tilt, ...TILTS]) {
    for (let i = 0; i < ОСМОТР_ПОВОРОТОВ_ЗАМЕРА; i++) {
      const picture = model.осмотр((i * 2 * Math.PI) / ОСМОТР_ПОВОРОТОВ_ЗАМЕРА, seenFrom, 1, canvas.width);
      if (!picture?.width) return null;
      pen.clearRect(0, 0, canvas.width, canvas.width);
      pen.drawImage(picture, 0, 0, canvas.width, canvas.width);
      const share = outlineShare(pen.getImageData(0, 0, canvas.width, canvas.width).data, canvas.width);
      if (!share) return null;
      widest = Math.max(widest, share);
    }
  }
  return widest > LEAST_SHARE ? limitPoseZoom(ОСМОТР_ДОЛЯ_ХОЛСТА / widest) : null;
}

/** The longer side of the outline's box as a share of the square picture; 0 for an empty one. */
export function outlineShare(pixels: Uint8ClampedArray, side: number): number {
  let [left, right, top, bottom] = [side, -1, side, -1];
  for (let y = 0; y < side; y++) {
    for (let x = 0; x < side; x++) {
      if (pixels[4 * (y * side + x) + 3] <= SOLID_ALPHA) continue;
      left = Math.min(left, x);
      right = Math.max(right, x);
      top = Math.min(top, y);
      bottom = y;
    }
  }
  return right < 0 ? 0 : Math.max(right - left + 1, bottom - top + 1) / side;
}
