/** The records that the fleet rules create. Ships and relations are saved with the party under these names. */
import type { Admiral, WeaponClass } from '../content/rows';
import type { Seat, StarId } from '../state/party-records';

export type * from './battle-records';

export type ShipId = string;

/** A ship design: one kind each of hull, engine, armour and weapon, with their counts. */
export interface Blueprint {
  id: string;
  name: string;
  hullId: number;
  engineId: number;
  engineCount: number;
  armorId: number;
  armorCount: number;
  weaponId: number;
  weaponCount: number;
  colonizer: boolean;
  /** Kept up to date by the shipyard screen: the hull is not researched yet. */
  locked?: boolean;
  /** Set on designs that arrived as an order. */
  ownerId?: Seat;
}

/** The parts of a design that decide its figures. */
export type BlueprintParts = Pick<
  Blueprint,
  'hullId' | 'engineId' | 'engineCount' | 'armorId' | 'armorCount' | 'weaponId' | 'weaponCount'
>;

export interface BlueprintStats {
  spaceUsed: number;
  spaceMax: number;
  /** Load on the frame, and what the frame carries. */
  cargo: number;
  cargoMax: number;
  mass: number;
  lift: number;
  /** The frame is overloaded. */
  каркас: boolean;
  cost: number;
  attack: number;
  hp: number;
  speed: number;
  upkeep: number;
  armorRating: number;
  shots: number;
  shotDamage: number;
  weaponClass: WeaponClass;
  /** More space is used than the hull has. */
  тесно: boolean;
  /** The engines do not lift the ship. */
  тяжело: boolean;
  /** By how much each budget is overrun. */
  перебор: { место: number; каркас: number; подъём: number };
  весУстановки: number;
  valid: boolean;
}

export interface Ship {
  id: ShipId;
  ownerId: Seat;
  name: string;
  /** A copy of its own: later edits of the power's design do not change built ships. */
  blueprintSnapshot: Blueprint;
  stats: BlueprintStats;
  /** Salvage never returns more than half of this. */
  paidCredits: number;
  hp: number;
  maxHp: number;
  exp: number;
  /** Where it is parked; null in flight. */
  locationStarId: StarId | null;
  /** Its flight; null while parked. */
  travel: ShipTravel | null;
  /** A battle on the way has set it down at its target, where it arrives next year. */
  isYetToArrive?: boolean;
  colonizer: boolean;
  admiral?: Admiral;

  /** These four live only while a battle runs. */
  shield?: number;
  shieldMax?: number;
  споры?: number;
  разъедено?: number;

  /** Inside an ion belt. */
  вПоясе?: boolean;

  /** Marks of the computer players: a free reinforcement, turn of the last transfer, purpose of the flight, idle years. */
  кулак?: boolean;
  перевезёнВ?: number;
  зачем?: string;
  простой?: number;
}

export interface ShipTravel {
  fromId: StarId;
  toId: StarId;
  /** Covered so far, and the length of the route, in map units. */
  progress: number;
  dist: number;
  /** Speed of the whole group. Older parties may lack it. */
  effSpeed?: number;
  /** Covered in the last yearly step; absent before the first. */
  шагГода?: number;
}

/** Ships by the star they reached this year, stars in the order in which they were first reached. */
export type Arrivals = Record<StarId, Ship[]>;

export interface Dispatch {
  sent: Ship[];
  /** Refused because the target is out of reach. */
  rejected: Ship[];
}

export type Relation = 'war' | 'peace';

/** The relation of a pair of powers, by `diploKey`. */
export interface DiploRecord {
  /** Older parties may hold "neutral", which reads as peace. */
  state: Relation | 'neutral';
  since: number;
  /** Turn of the last outbreak of war, kept through later peace; 0 if never. */
  grudge: number;
  treaty?: boolean;
}

export interface TalksRecord {
  год: number;
  перерыв?: number;
}

/** Older parties hold the bare year of the last talks. */
export type Talks = TalksRecord | number;

/** A first contact that a human seat still has to answer. */
export interface PendingMeeting {
  место: Seat;
  кто: Seat;
  год: number;
}

/** An offer of a computer power to a human seat. */
export interface DiploOffer {
  fromId: Seat;
  /** Missing in older parties, then seat 0. */
  toId?: Seat;
  kind: 'peace' | 'tribute' | 'war';
  sum: number;
  /** Shown year in which it was made. */
  year: number;
}
