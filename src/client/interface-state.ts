/** The interface state that the whole client shares. It is never saved, and a new party does not reset it. */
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

export interface InterfaceState {
  /** The open sliding panel. Any open panel holds the years. */
  activePanel: PanelKey | null;
  /** The map zoom in layout pixels for one unit of the galaxy. */
  camera: { scale: number };
  /** Ships that wait for a target star. */
  pendingSendShips: ShipId[] | null;
  /** A target chosen before the ships that shall go there. */
  sendTargetStarId: StarId | null;
  /** The year clock runs. */
  autoPlay: boolean;
  /** The star card is open. The selected star itself is the party's `selectedStarId`. */
  tooltipOpen: boolean;

  toastTimer?: ReturnType<typeof setTimeout>;
  toastActive: boolean;
  /** Toasts that wait, each a list of lines. */
  toastQueueUI: (readonly string[])[];

  // What the panels remember between openings.
  fleetFilter: 'all' | 'combat' | 'hurt' | 'idle';
  colonyTab: 'обзор' | 'стройка';
  /** The star whose specialisation section is unfolded. */
  colonySpecOpen: StarId | null;
  /** The colony panel names each building, not only what they do together. */
  buildingsShown: boolean;
  buildTab?: 'build' | 'ship' | 'colonizer';
  sciPage: 'dev' | 'theory' | 'doct' | 'art';
  tradePartner?: number;
  tradeLot: number;
  bpSort: 'order' | 'attack' | 'hp' | 'armor' | 'speed' | 'cost';
  bpFilter: 'all' | WeaponClass;
  histMetric: 'score' | 'colonies' | 'pop' | 'ships' | 'sci' | 'events';
}

export const UI: InterfaceState = {
  activePanel: null,
  camera: { scale: 1 },
  pendingSendShips: null,
  sendTargetStarId: null,
  autoPlay: false,
  tooltipOpen: false,
  toastActive: false,
  toastQueueUI: [],
  fleetFilter: 'all',
  colonyTab: 'обзор',
  colonySpecOpen: null,
  buildingsShown: false,
  sciPage: 'dev',
  tradeLot: 5,
  bpSort: 'order',
  bpFilter: 'all',
  histMetric: 'score',
};
