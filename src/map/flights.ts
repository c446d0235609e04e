/** Flights of the map's camera. They share one counter: the newest takes over at the older one's next frame. */
import { UI } from '../client/interface-state';
import { clamp, type Point } from '../rules/state';
import { mapWrap } from './map-elements';
import { sizeMapCanvas } from './map-size';
import { двигатьФон } from './parallax';
import { requestMapRender } from './render-map';
import { centreMapOn, mapCentre } from './scroll-camera';

export interface CameraView extends Point {
  readonly scale: number;
}

export interface CameraFlight {
  readonly duration: number;
  readonly from: CameraView;
  readonly to: CameraView;
  /** The place comes into the middle even where the galaxy ends before it. */
  readonly pastEdges?: boolean;
  /** Called on every frame with the share of the time that has passed. */
  readonly passing?: (time: number) => void;
  readonly arrived?: () => void;
  readonly overtaken?: () => void;
}

const USUAL_DURATION = 520;
const FARTHEST = 0.25;
const NEAREST = 2.6;

/** The number of the newest flight. */
let cameraAnimId = 0;

/** Where the map looks while another screen has its place: its scroll can't tell then. A flight goes on. */
let unseen: CameraView | null = null;

/** Flies to a zoom, with the place in the middle of the view. */
export function animateCameraTo(
  targetScale: number,
  worldX: number,
  worldY: number,
  duration = USUAL_DURATION,
  pastEdges = false,
): void {
  const from = currentView();
  const to = { x: worldX, y: worldY, scale: clamp(targetScale, FARTHEST, NEAREST) };
  startFlight({ duration, from, to, pastEdges });
}

export function startFlight({
  duration,
  from,
  to,
  pastEdges,
  passing,
  arrived,
  overtaken,
}: CameraFlight): void {
  const mine = ++cameraAnimId;
  UI.isArriving = arrived !== undefined;
  const started = performance.now();
  const step = (now: number) => {
    if (mine !== cameraAnimId) {
      overtaken?.();
      return;
    }
    const time = clamp((now - started) / duration, 0, 1);
    lookAt(between(from, to, eased(time)), pastEdges);
    passing?.(time);
    if (time < 1) requestAnimationFrame(step);
    else {
      UI.isArriving = false;
      arrived?.();
    }
  };
  requestAnimationFrame(step);
}

export function lookAt(view: CameraView, pastEdges = false): void {
  const { x, y, scale } = view;
  if (unseen) unseen = view;
  UI.camera.scale = scale;
  sizeMapCanvas();
  centreMapOn(x, y, pastEdges);
  requestMapRender();
}

export function leaveMap(): void {
  unseen = currentView();
}

/** The area may have another size than before, by the player's interface scale. */
export function returnToMap(): void {
  if (!unseen || !mapWrap.clientWidth) return;
  const view = unseen;
  unseen = null;
  lookAt(view, true);
  двигатьФон();
}

function currentView(): CameraView {
  return unseen ?? { ...mapCentre(), scale: UI.camera.scale };
}

function between(from: CameraView, to: CameraView, way: number): CameraView {
  return {
    x: from.x + (to.x - from.x) * way,
    y: from.y + (to.y - from.y) * way,
    scale: from.scale + (to.scale - from.scale) * way,
  };
}

function eased(time: number): number {
  return time < 0.5 ? 4 * time ** 3 : 1 - (2 - 2 * time) ** 3 / 2;
}
