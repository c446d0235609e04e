/** The interface state that the whole client shares. It is never saved, and a new party does not reset it. */

export interface InterfaceState {
  /** Key of the open sliding panel. Any open panel holds the years. */
  activePanel: string | null;
  /** The map zoom in layout pixels for one unit of the galaxy. */
  camera: { scale: number };
  /** Ids of the ships that wait for a target star. */
  pendingSendShips: string[] | null;
  toastTimer?: ReturnType<typeof setTimeout>;
  /** The year clock runs. */
  autoPlay: boolean;
  /** The star card is open. The selected star itself is the party's `selectedStarId`. */
  tooltipOpen: boolean;
  /** A target chosen before the ships that shall go there. */
  sendTargetStarId?: string | null;
  toastActive?: boolean;
  /** Toasts that wait, each a list of lines. */
  toastQueueUI?: (readonly string[])[];
}

export const UI: InterfaceState = {
  activePanel: null,
  camera: { scale: 1 },
  pendingSendShips: null,
  autoPlay: false,
  tooltipOpen: false,
};
