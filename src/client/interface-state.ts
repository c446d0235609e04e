/** The interface state that the whole client shares. It is never saved. */
import type { WeaponClass } from '../rules/content';
import type { ShipId } from '../rules/fleet';
import type { StarId } from '../rules/state';

/** Every window that the sliding panel can show. */
export type PanelKey =
  | 'menu'
  | 'colonies'
  | 'colonydetail'
  | 'buildpicker'
  | 'fleet'
  | 'yard'
  | 'bpEdit'
  | 'science'
  | 'log'
  | 'globaltax'
  | 'trade'
  | 'diplo'
  | 'score';

/** What means nothing in another party, where the same ids belong to other stars and ships. */
interface PartyChoices {
  /** Ships that wait for a target star. */
  pendingSendShips: ShipId[] | null;
  /** A target chosen before the ships that shall go there. */
  sendTargetStarId: StarId | null;
  /** The star card is open. The selected star itself is the party's `selectedStarId`. */
  tooltipOpen: boolean;
  /** The star whose specialisation section is unfolded. */
  colonySpecOpen: StarId | null;
  /** The map's zoom before the first star was focused; further stars keep it until the card closes. */
  focusSavedScale: number | null;
  /** Where the next double tap on the map returns to. */
  zoomBeforeDoubleTap: number | null;
  /** The camera is on its way to something that opens at its end. */
  isArriving: boolean;
}

export interface InterfaceState extends PartyChoices {
  /** The open sliding panel. Any open panel holds the years. */
  activePanel: PanelKey | null;
  /** The map zoom in layout pixels for one unit of the galaxy. */
  camera: { scale: number };
  /** The year clock runs. */
  autoPlay: boolean;

  toastTimer?: ReturnType<typeof setTimeout>;
  toastActive: boolean;
  /** Toasts that wait, each a list of lines. */
  toastQueueUI: (readonly string[])[];

  // What the panels remember between openings.
  fleetFilter: 'all' | 'combat' | 'hurt' | 'idle';
  colonyTab: 'обзор' | 'стройка';
  /** The colony panel names each building, not only what they do together. */
  buildingsShown: boolean;
  buildTab?: 'build' | 'ship' | 'colonizer';
  sciPage: 'dev' | 'theory' | 'doct' | 'art';
  tradeLot: number;
  bpSort: 'order' | 'attack' | 'hp' | 'armor' | 'speed' | 'cost';
  bpFilter: 'all' | WeaponClass;
  histMetric: 'score' | 'colonies' | 'pop' | 'ships' | 'sci' | 'events';
}

export const UI: InterfaceState = {
  ...noChoices(),
  activePanel: null,
  camera: { scale: 1 },
  autoPlay: false,
  toastActive: false,
  toastQueueUI: [],
  fleetFilter: 'all',
  colonyTab: 'обзор',
  buildingsShown: false,
  sciPage: 'dev',
  tradeLot: 5,
  bpSort: 'order',
  bpFilter: 'all',
  histMetric: 'score',
};

/** For every party that opens: whoever adds a choice finds it made anew here. */
export function forgetPartyChoices(): void {
  Object.assign(UI, noChoices());
}

function noChoices(): PartyChoices {
  return {
    pendingSendShips: null,
    sendTargetStarId: null,
    tooltipOpen: false,
    colonySpecOpen: null,
    focusSavedScale: null,
    zoomBeforeDoubleTap: null,
    isArriving: false,
  };
}
