import { летСоСнимка } from '../client/year-time';
import type { ShipTravel } from '../rules/fleet';
import { clamp } from '../rules/state';

/** How much of its route a ship has flown by now, so that it glides between the years instead of jumping. */
export function flownShare(travel: ShipTravel, years = летСоСнимка()): number {
  const { progress, dist } = travel;
  if (!dist) return 0;
  // Asked by `in`, or V8 would make an object of each speed while the frame looks whether there is one.
  const speed = 'шагГода' in travel ? travel.шагГода : travel.effSpeed;
  return clamp((progress + (speed ?? 0) * years) / dist, 0, 1);
}
