/**
 * The map's GPU canvas, which the full-screen battle and the fleet view borrow, never both at once. The map seats the
 * canvas at home again at the end.
 */
export interface CanvasBorrower {
  /** Tells borrowers apart in the journal. */
  readonly name: string;
  /** The context is gone; nothing can be drawn until `rebuilt`. */
  lost?(): void;
  /** The map has made a new canvas and context; this one now belongs to the borrower. */
  rebuilt?(canvas: HTMLCanvasElement): void;
}

export interface CanvasLoan {
  /** The canvas as it stands now: a rebuild replaces it. */
  readonly canvas: HTMLCanvasElement;
  /** Gives it back. A second call, or one after another borrower has taken it, does nothing. */
  giveBack(): void;
}

/** What the map does for the loans. */
export interface CanvasOwner {
  /** Makes the canvas and its context if they are missing; nothing where there is no GPU drawing. */
  canvas(): HTMLCanvasElement | null;
  /** Seats the canvas in the map again and draws the map. */
  comeHome(): void;
}

let owner: CanvasOwner | null = null;
let borrower: CanvasBorrower | null = null;

export function ownGpuCanvas(map: CanvasOwner): void {
  owner = map;
}

/** Makes the canvas if need be; false where there is no GPU drawing. */
export function hasGpuCanvas(): boolean {
  return Boolean(owner?.canvas());
}

export function canvasIsLent(): boolean {
  return borrower !== null;
}

export function borrowCanvas(asking: CanvasBorrower): CanvasLoan | null {
  const lent = owner;
  if (!lent?.canvas()) return null;
  borrower = asking;
  return {
    get canvas() {
      return lent.canvas()!;
    },
    giveBack() {
      if (borrower !== asking) return;
      borrower = null;
      lent.comeHome();
    },
  };
}

/** Called by the map when its context is lost. */
export function tellCanvasLost(): void {
  borrower?.lost?.();
}

/** Called by the map when a new canvas and context stand in place of the old ones. */
export function tellCanvasRebuilt(): void {
  const canvas = owner?.canvas();
  if (canvas) borrower?.rebuilt?.(canvas);
}
