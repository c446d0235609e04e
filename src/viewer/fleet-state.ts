/** What the fleet view has open: its ships, its view of them and the ship in focus. */
import type { Ship, ShipId } from '../rules/fleet';
import type { Star } from '../rules/state';
import { type FormedShip, formFleet, вРяду } from './formation';

/** A ship as the last frame showed it, in pixels of the scene. */
export interface FleetViewHitPlace {
  readonly номер: number;
  readonly x: number;
  readonly y: number;
  readonly радиус: number;
}

export interface FleetFocus {
  readonly номер: number;
  /** Given by hand to a ship of the flat formation, in radians. */
  дПоворот: number;
  наклон: number;
  readonly зумЦель: number;
  /** The view before the first ship of this run. */
  readonly зумБыл: number;
  readonly сдвигБыл: readonly [x: number, y: number];
}

interface FleetViewState {
  флотОткрыт: boolean;
  /** Membership and order are fixed at the opening; the records are those of the state in hand. */
  ids: readonly ShipId[];
  флотКорабли: readonly Ship[];
  /** The star of the background: where the fleet stands, or where it flies. */
  флотЗвезда: Star | null;
  флотУзвезды: boolean;
  /** An index in the fleet, or −1. */
  флотВыбран: number;
  флотФокус: FleetFocus | null;
  флотФаза: number;
  флотМеста: FleetViewHitPlace[];
  флотЗум: number;
  /** Of the flat formation, in pixels at zoom 1. */
  флотСдвигX: number;
  флотСдвигY: number;
  флотСписокВиден: boolean;
}

/** Seen from straight above. */
export const ФЛОТ_НАКЛОН = 1.25;
export const PHASE_STEP = 0.016;

export const fleetView: FleetViewState = {
  флотОткрыт: false,
  ids: [],
  флотКорабли: [],
  флотЗвезда: null,
  флотУзвезды: false,
  флотВыбран: -1,
  флотФокус: null,
  флотФаза: 0,
  флотМеста: [],
  флотЗум: 1,
  флотСдвигX: 0,
  флотСдвигY: 0,
  флотСписокВиден: false,
};

let formed: FormedShip[] = [];
let formedOf: { readonly ships: readonly Ship[]; readonly perRow: number } | null = null;

/** Made anew only for another fleet or another width. */
export function formationNow(width: number): readonly FormedShip[] {
  const { флотКорабли: ships } = fleetView;
  const perRow = вРяду(width);
  if (formedOf?.ships !== ships || formedOf.perRow !== perRow) {
    formed = formFleet(ships, perRow);
    formedOf = { ships, perRow };
  }
  return formed;
}

/** The ship drawn last lies on top. */
export function корабльПоТочкеФлота(
  x: number,
  y: number,
  places: readonly FleetViewHitPlace[] = fleetView.флотМеста,
): number {
  return places.findLast((place) => Math.hypot(place.x - x, place.y - y) <= place.радиус)?.номер ?? -1;
}
