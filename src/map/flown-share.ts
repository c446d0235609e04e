import { летСоСнимка } from '../client/year-time';
import type { ShipTravel } from '../rules/fleet';
import { clamp } from '../rules/state';

/** How much of its route a ship has flown by now, so that it glides between the years instead of jumping. */
export function flownShare({ progress, dist, шагГода, effSpeed }: ShipTravel): number {
  if (!dist) return 0;
  return clamp((progress + (шагГода ?? effSpeed ?? 0) * летСоСнимка()) / dist, 0, 1);
}
