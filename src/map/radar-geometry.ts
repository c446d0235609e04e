/** Where the radar shows a place of the galaxy, and how large its marks are. */
import { clamp, G, type Point } from '../rules/state';

/** The radar's width on a phone, from which its marks grow. */
const MINIMAP_BASE_W = 178;
const BASE_HEIGHT = 128;
const LARGEST_MARKS = 2.2;
const MARGIN = 6;

export interface MinimapGeometry {
  readonly cssW: number;
  readonly cssH: number;
  /** The figures under the map. */
  readonly statusH: number;
  readonly mapH: number;
  /** The scale of marks and lines. */
  readonly k: number;
  /** Layout pixels for a unit of the galaxy. */
  readonly scale: number;
  readonly offX: number;
  readonly offY: number;
}

export function minimapGeometry(canvas: HTMLCanvasElement): MinimapGeometry {
  const cssW = canvas.clientWidth || MINIMAP_BASE_W;
  const cssH = canvas.clientHeight || BASE_HEIGHT;
  const k = clamp(cssW / MINIMAP_BASE_W, 1, LARGEST_MARKS);
  const statusH = Math.round(clamp(cssW / 13, 14, 24));
  const mapH = cssH - statusH;
  const { w, h } = G.galaxy;
  const scale = Math.min((cssW - 2 * MARGIN * k) / w, (mapH - 2 * MARGIN * k) / h);
  return { cssW, cssH, statusH, mapH, k, scale, offX: (cssW - w * scale) / 2, offY: (mapH - h * scale) / 2 };
}

/** The place in the galaxy under a pointer. The box may be drawn larger or smaller than it is laid out. */
export function galaxyPointOnRadar(canvas: HTMLCanvasElement, { clientX, clientY }: MouseEvent): Point {
  const { cssW, cssH, scale, offX, offY } = minimapGeometry(canvas);
  const box = canvas.getBoundingClientRect();
  return {
    x: (((clientX - box.left) * cssW) / box.width - offX) / scale,
    y: (((clientY - box.top) * cssH) / box.height - offY) / scale,
  };
}
