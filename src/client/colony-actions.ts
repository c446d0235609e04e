/**
 * What a player does to the own colonies, as the rules do it in a party played alone. Those that answer yes or no say
 * whether it was done or sent: over a lost link nothing is, and the player has been told so.
 */
import {
  cancelWaiting,
  changeHousehold,
  dropJob,
  type HouseholdChange,
  type QueuedProject,
  taxEverywhere,
} from '../rules/economy';
import { abandonColony } from '../rules/fleet';
import { type Colony, G, getPlayer, type Star, моёМесто } from '../rules/state';

export interface ColonyActions {
  keepHouse(colony: Colony, change: HouseholdChange): boolean;
  taxEverywhere(rate: number): boolean;
  /** Stops the running job and pays back all it cost. */
  cancelJob(colony: Colony): void;
  /** Takes a project off the waiting list and pays it back. */
  cancelWaiting(colony: Colony, project: QueuedProject): void;
  /** Nothing when the colony may not be given up. */
  abandonColony(star: Star): { readonly выручка: number } | null;
  /** Whether new inhabitants of all own colonies find work by themselves, as switched at one of them. */
  setAutoStaff(isOn: boolean, colony: Colony): boolean;
  /** Whether well-fed colonies send food to the hungry. */
  setConvoys(isOn: boolean): boolean;
  /** How many convoys may be under way at once; 0 is no limit. */
  setConvoyLimit(limit: number): boolean;
}

export const colonyActions: ColonyActions = {
  keepHouse(colony, change) {
    changeHousehold(colony, change);
    return true;
  },
  taxEverywhere(rate) {
    taxEverywhere(моёМесто(), rate);
    return true;
  },
  cancelJob(colony) {
    const owner = getPlayer(colony.ownerId);
    if (colony.queue && owner) dropJob(colony, owner);
  },
  cancelWaiting(colony, project) {
    const owner = getPlayer(colony.ownerId);
    if (owner) cancelWaiting(colony, owner, project);
  },
  abandonColony,
  setAutoStaff(isOn) {
    G.autoStaff = isOn;
    G.autoStaffМеста = { ...G.autoStaffМеста, [моёМесто()]: isOn };
    return true;
  },
  setConvoys(isOn) {
    G.convoys = isOn;
    G.convoysBySeat = { ...G.convoysBySeat, [моёМесто()]: isOn };
    return true;
  },
  setConvoyLimit(limit) {
    G.convoyLimit = limit;
    G.convoyLimitМеста = { ...G.convoyLimitМеста, [моёМесто()]: limit };
    return true;
  },
};
