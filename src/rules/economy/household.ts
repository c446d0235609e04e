/** What a player changes in a colony's household. Only what was pressed is named: people are hired meanwhile. */
import { SPEC_FROM_POP } from '../content';
import type { Alloc, Colony, Seat } from '../state';
import { playerColonies } from '../state';
import { colonySpecAvailable } from './colony-calling';
import {
  applyAllocTemplate,
  assignWorkers,
  followExample,
  MIXES,
  type MixName,
  placeIdle,
} from './labour-plan';

/** The highest tax, in per cent. */
export const TOP_TAX = 60;

export interface HouseholdChange {
  /** The jobs that get another number of people. */
  workers?: Partial<Alloc>;
  mix?: MixName;
  /** Whoever has no work gets some. */
  placeIdle?: boolean;
  налог?: number;
  /** All other colonies take over how this one shares out its people, and its tax. */
  isExample?: boolean;
  /** Chosen once, for good. */
  spec?: string | null;
}

export function changeHousehold(colony: Colony, change: HouseholdChange): void {
  const { workers = {}, mix, налог, spec } = change;
  for (const job of Object.keys(workers) as (keyof Alloc)[]) assignWorkers(colony, job, workers[job] ?? 0);
  if (mix) applyAllocTemplate(colony, MIXES[mix]);
  if (change.placeIdle) placeIdle(colony);
  if (налог !== undefined) colony.tax = налог;
  if (change.isExample) followExample(colony);
  if (spec && !colony.spec && colony.pop >= SPEC_FROM_POP && colonySpecAvailable(colony, spec)) {
    colony.spec = spec;
  }
}

export function taxEverywhere(seat: Seat, rate: number): void {
  for (const { colony } of playerColonies(seat)) if (colony) colony.tax = rate;
}
