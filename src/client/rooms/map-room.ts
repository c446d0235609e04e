import type { Star } from '../../rules/state';

/** What the galaxy map offers the other rooms. */
export interface MapRoom {
  /** The default view: the galaxy fills the window. */
  fitMap(): void;
  /** Another screen is about to take the map's place. */
  leaveMap(): void;
  /** It then shows what it showed before. */
  returnToMap(): void;
  introFlyTo(star: Star): void;
  focusOnStar(star: Star, options?: { readonly fast?: boolean; readonly pulse?: boolean }): void;
  unfocusCamera(): void;
  renderMap(): void;
  canDrawMap(): boolean;
  /** How many pictures a second the map needs now; none where it lies still under a veil. */
  mapPace(): number;
  renderMinimapIfOpen(): void;
  setZoomAt(scale: number, x: number, y: number): void;
  sizeMapCanvas(): void;
  toggleMinimapOverlay(): void;
  closeMinimapOverlay(): void;
  двигатьФон(): void;
  карта3Dвключена(): boolean;
  плавныйЗум(scale: number, x: number, y: number, milliseconds?: number): void;
  прогретьПоверхности(): void;
  уровеньУкрашений(): number;
  /** Surface pictures of worlds by kind, while they are held. */
  planetSurfaces: Readonly<Record<string, CanvasImageSource | null>>;
  /** Lets the surface of such stars come before one is shown. */
  warmStar(surface: string): void;
  warmWorld(kind: string): void;
  /** Where a running zoom is heading. */
  цельЗума(): number;
}
