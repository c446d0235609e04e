/** What the computer players keep inside the party, saved with their power. */
import type { ShipId } from '../fleet/fleet-records';
import type { StarId } from '../state/party-records';

/** One attack: a wave gathers at a staging star and leaves together. Holds ids only, so it survives a save. */
export interface AttackPlan {
  targetId: StarId;
  /** When the plan was made, its present cohort formed, or its last wave ended. */
  turn: number;
  stagingId?: StarId;
  phase?: 'gather' | 'attack';
  /** The ships the gathering waits for. */
  shipIds?: ShipId[];
  /** The wave in flight at the target. */
  attackIds?: ShipId[];
  launchedTurn?: number;
  /** Why the gathered ships did not leave at the last check. */
  почему?: 'ещё собираются' | 'ждут подходящих' | 'слабее обороны цели' | 'прогноз плохой' | null;
  /** Checks in a row at which the gathered force was too weak. */
  топчемся?: number;
}

/** The free warships a computer power has been granted. */
export interface StrikeFleet {
  выдано: number;
  /** Shown year of the last one. */
  год: number;
}
