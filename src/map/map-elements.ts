/** The page elements on which the map lives. They are looked up once, when the client starts. */
import { byId } from '../client/page-elements';

export let stageEl: HTMLElement;
/** Scrolls over the galaxy: its two offsets are where the map looks. */
export let mapWrap: HTMLElement;
/** Exactly as large as the area, and pinned to it; it holds both canvases. */
export let mapView: HTMLElement;
/** The labels. It lies over the GPU canvas and takes all input of the map. */
export let mapCanvas: HTMLCanvasElement;
export let mctx: CanvasRenderingContext2D;
/** Its size alone says how far the area scrolls. */
export let mapSpacer: HTMLElement;

export function findMapElements(): void {
  stageEl = byId('stage')!;
  mapWrap = byId('map-wrap')!;
  mapView = byId('map-view')!;
  mapCanvas = byId<HTMLCanvasElement>('map-canvas')!;
  mctx = mapCanvas.getContext('2d')!;
  mapSpacer = byId('map-spacer')!;
}
