/** What a player does to the own colonies, as the rules do it in a party played alone. */
import { cancelWaiting, dropJob, type QueuedProject } from '../rules/economy';
import { abandonColony } from '../rules/fleet';
import { type Colony, G, getPlayer, type Star, моёМесто } from '../rules/state';

export interface ColonyActions {
  /** Workers, tax or specialisation were changed on screen. Only a network party has something left to do. */
  keepHouse(colony: Colony): void;
  /** Stops the running job and pays back all it cost. */
  cancelJob(colony: Colony): void;
  /** Takes a project off the waiting list and pays it back. */
  cancelWaiting(colony: Colony, project: QueuedProject): void;
  /** Nothing when the colony may not be given up. */
  abandonColony(star: Star): { readonly выручка: number } | null;
  /** Whether new inhabitants of all own colonies find work by themselves, as switched at one of them. */
  setAutoStaff(isOn: boolean, colony: Colony): void;
  /** Whether well-fed colonies send food to the hungry. */
  setConvoys(isOn: boolean): void;
  /** How many convoys may be under way at once; 0 is no limit. */
  setConvoyLimit(limit: number): void;
}

export const colonyActions: ColonyActions = {
  keepHouse() {},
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
  },
  setConvoys(isOn) {
    G.convoys = isOn;
    G.convoysBySeat = { ...G.convoysBySeat, [моёМесто()]: isOn };
  },
  setConvoyLimit(limit) {
    G.convoyLimit = limit;
    G.convoyLimitМеста = { ...G.convoyLimitМеста, [моёМесто()]: limit };
  },
};
