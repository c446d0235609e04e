/** Who may make one more room on a server that has place for so many. */
import type { Room } from './room';

/** A place is free, or is that of a room which has to make way. */
export function placeForNewRoom(
  address: string,
  rooms: readonly Room[],
  mostRooms: number,
): 'free' | 'busy' | Room {
  const inUse = amountsOf(rooms.filter((room) => !isLeft(room)));
  // Whoever has woken old parties without end takes no more than half of all places from the others.
  const most = Math.ceil(mostRooms / 2);
  const taken = [...inUse.values()].reduce((sum, amount) => sum + Math.min(amount, most), 0);
  // An address may have many, but leaves as many to the others.
  if ((inUse.get(address) ?? 0) >= mostRooms - taken) return 'busy';
  // A party that all have left makes way by itself, once it is stored.
  const left = rooms.filter((room) => !room.party && isLeft(room));
  return taken + left.length < mostRooms ? 'free' : oldestOf(left);
}

/** Of the address that has left the most: a flood of them takes no place from a friend whose phone sleeps. */
function oldestOf(left: readonly Room[]): Room {
  const amounts = amountsOf(left);
  return left.reduce((first, room) =>
    amounts.get(room.address)! > amounts.get(first.address)! ? room : first,
  );
}

function isLeft({ members }: Room): boolean {
  return members.every(({ lostAt }) => lostAt !== null);
}

/** How many each address has made. */
function amountsOf(rooms: readonly Room[]): ReadonlyMap<string, number> {
  const amounts = new Map<string, number>();
  for (const { address } of rooms) amounts.set(address, (amounts.get(address) ?? 0) + 1);
  return amounts;
}
