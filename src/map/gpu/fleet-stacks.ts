/** Which ships the player sees, and how they gather into stacks: by owner and kind at a star, also by place in flight. */

import type { FleetViewRequest } from '../../client/rooms/viewer-room';
import { ANIM_T, летСоСнимка } from '../../client/year-time';
import { isScoutShip } from '../../rules/ai';
import type { Ship } from '../../rules/fleet';
import {
  G,
  getPlayer,
  getStar,
  lengthOf,
  type Player,
  type Seat,
  type Star,
  type StarId,
  starSpriteRadius,
  моёМесто,
} from '../../rules/state';
import { флотыСкрытыОт } from '../../rules/threats';
import { flownShare } from '../flown-share';
import { keptAt } from './kept-records';
import type { FleetStack, Route } from './map-records';
import { _к3Высота } from './star-heights';
import { ballRadius } from './visible-stars';

/**
 * Gathers all ships into groups and turns each group into a stack with a place, heading and size.
 * Ships in flight are grouped first and placed along their shortened routes; parked ships are
 * sorted by star, then grouped and set on an orbit star by star. Groups, stacks and berths are
 * module lists with counters that start from zero on each call, so the returned list holds good
 * only until the next one.
 */
type Kind = 'combat' | 'colonizer' | 'scout';

interface Group {
  ownerId: Seat;
  kind: Kind;
  n: number;
  hullId: number;
  starId: StarId | null;
  fromId: StarId | null;
  toId: StarId | null;
  /** Of the route, by the first ship. */
  share: number;
  /**
   * The share in steps of a twentieth, used only for matching: 0.52 gives 10 and 0.53 gives 11, so
   * those two ships fly as separate stacks.
   */
  twentieth: number;
}

/**
 * The course stays with the slot even while путь is null at a star, so a later flight can fill it
 * again.
 */
interface Slot extends FleetStack {
  readonly course: Route;
}

/** The ships parked at a star: the first `count` of the list. */
interface Berth {
  ships: Ship[];
  count: number;
}

const SIZE_IN_FLIGHT = 11;
const SIZE_AT_STAR = 11.5;
const BANK_AT_STAR = -0.45;
const ORBIT_SPEED = 0.5;
const ROUTE_STEPS = 20;
const MOST_MARGIN = 0.7;

/** Everything below is kept from frame to frame, so that a frame makes nothing new. */
const groups: Group[] = [];
let groupCount = 0;
const stacks: Slot[] = [];
let stackCount = 0;
const berths = new Map<StarId, Berth>();

export function _к3СобратьФлоты(): readonly FleetStack[] {
  const seat = моёМесто();
  stackCount = groupCount = 0;
  for (const berth of berths.values()) berth.count = 0;
  groupFlying(seat);
  for (const ship of G.ships) if (!ship.travel && ship.locationStarId) park(ship, ship.locationStarId);
  // Has to finish before the stars are handled: addAtStar appends its own groups to the same list
  // and raises groupCount.
  for (let i = 0; i < groupCount; i++) addInFlight(groups[i]);
  for (const star of G.galaxy.stars) {
    const berth = berths.get(star.id);
    if (berth?.count && star.explored[seat] && !флотыСкрытыОт(star, seat)) addAtStar(star, berth);
  }
  stacks.length = stackCount;
  return stacks;
}

function park(ship: Ship, id: StarId): void {
  let berth = berths.get(id);
  if (!berth) {
    berth = { ships: [], count: 0 };
    berths.set(id, berth);
  }
  // Overwrites last frame's ships from the start; entries past the count are stale until addAtStar
  // cuts them.
  berth.ships[berth.count++] = ship;
}

function groupFlying(seat: Seat): void {
  const years = летСоСнимка();
  for (const ship of G.ships) {
    if (!ship.travel) continue;
    const { fromId, toId } = ship.travel;
    const from = getStar(fromId);
    const to = getStar(toId);
    // Both stars are known to exist from here on, which addInFlight relies on.
    if (!from || !to || !(from.explored[seat] || to.explored[seat])) continue;
    const share = flownShare(ship.travel, years);
    const group = join(ship, 0, null, fromId, toId, Math.round(share * ROUTE_STEPS));
    // The exact share of the first ship places the whole stack, so it glides instead of jumping by
    // twentieths.
    if (group.n === 1) group.share = share;
  }
}

function addInFlight(group: Group): void {
  const { ownerId, fromId, toId, share } = group;
  const owner = getPlayer(ownerId);
  if (!owner) return;
  const from = getStar(fromId)!;
  const to = getStar(toId)!;
  const dx = to.x - from.x;
  const dy = to.y - from.y;
  const length = lengthOf(dx, dy) || 1;
  const marginFrom = 1.35 * starSpriteRadius(from.visual) + 6;
  const marginTo = 1.35 * starSpriteRadius(to.visual) + 6;
  const margins = marginFrom + marginTo;
  // Between close stars both margins shrink alike.
  const kept = Math.min(margins, MOST_MARGIN * length) / Math.max(1, margins) / length;
  const stack = take(owner, group);
  const { course } = stack;
  course.x1 = from.x + dx * kept * marginFrom;
  course.z1 = from.y + dy * kept * marginFrom;
  course.h1 = _к3Высота(from);
  course.x2 = to.x - dx * kept * marginTo;
  course.z2 = to.y - dy * kept * marginTo;
  course.h2 = _к3Высота(to);
  stack.путь = course;
  stack.x = course.x1 + (course.x2 - course.x1) * share;
  stack.y = course.z1 + (course.z2 - course.z1) * share;
  stack.h = course.h1 + (course.h2 - course.h1) * share;
  stack.угол = Math.atan2(course.z2 - course.z1, course.x2 - course.x1);
  stack.вираж = 0;
  stack.размер = SIZE_IN_FLIGHT;
}

/** They go round their star, evenly spaced. */
function addAtStar(star: Star, berth: Berth): void {
  // join() doesn't compare stars, so the search must begin here, or ships would fall into a group
  // at another star.
  const first = groupCount;
  berth.ships.length = berth.count;
  for (const ship of berth.ships) join(ship, first, star.id, null, null, 0);
  const orbit = 3.2 * ballRadius(star) + 16;
  const count = groupCount - first;
  for (let i = 0; i < count; i++) {
    const group = groups[first + i];
    const owner = getPlayer(group.ownerId);
    if (!owner) continue;
    // Four groups stand a quarter turn apart. A group whose owner isn't found leaves its place
    // empty. The star's x shifts the phase, so that stars don't turn in step.
    const angle = ANIM_T * ORBIT_SPEED + (i * 2 * Math.PI) / count + 0.01 * star.x;
    const stack = take(owner, group);
    stack.путь = null;
    stack.x = star.x + Math.cos(angle) * orbit;
    stack.y = star.y + Math.sin(angle) * orbit;
    stack.h = _к3Высота(star);
    // At a right angle to the radius, which is the way the stack moves as the angle grows.
    stack.угол = angle + Math.PI / 2;
    stack.вираж = BANK_AT_STAR;
    stack.размер = SIZE_AT_STAR;
  }
}

/** Adds the ship to its group among those from `first` on, or opens a new one. */
function join(
  ship: Ship,
  first: number,
  starId: StarId | null,
  fromId: StarId | null,
  toId: StarId | null,
  twentieth: number,
): Group {
  const { ownerId } = ship;
  const kind = kindOf(ship);
  const hullId = ship.blueprintSnapshot?.hullId ?? 1;
  for (let i = groupCount - 1; i >= first; i--) {
    const group = groups[i];
    if (
      group.ownerId === ownerId &&
      group.kind === kind &&
      group.fromId === fromId &&
      group.toId === toId &&
      group.twentieth === twentieth
    ) {
      group.n++;
      // The stack shows its highest hull number, whichever ship came first.
      if (hullId > group.hullId) group.hullId = hullId;
      return group;
    }
  }
  // The record may come from an earlier frame, so every field is set anew except share, which
  // groupFlying fills and star groups don't use.
  const group = keptAt(groups, groupCount++);
  group.ownerId = ownerId;
  group.kind = kind;
  group.n = 1;
  group.hullId = hullId;
  group.starId = starId;
  group.fromId = fromId;
  group.toId = toId;
  group.twentieth = twentieth;
  return group;
}

function kindOf(ship: Ship): Kind {
  if (ship.colonizer) return 'colonizer';
  return isScoutShip(ship) ? 'scout' : 'combat';
}

/** The next stack, with what it has from its group. A tap may keep its request, so that is never changed. */
function take(owner: Player, { kind, n, hullId, starId, fromId, toId }: Group): Slot {
  stacks[stackCount] ??= { course: { x1: 0, z1: 0, h1: 0, x2: 0, z2: 0, h2: 0 } } as Slot;
  const slot = stacks[stackCount++];
  slot.owner = owner;
  slot.colonizer = kind === 'colonizer';
  slot.n = n;
  slot.hullId = hullId;
  // The request is replaced only when it names something else. The tap records compare it by
  // identity, so a new object each frame would make them new each frame too.
  if (!isSame(slot.запись, owner.id, starId, fromId, toId)) {
    slot.запись = starId
      ? { ownerId: owner.id, starId }
      : { ownerId: owner.id, fromId: fromId!, toId: toId! };
  }
  return slot;
}

function isSame(
  request: FleetViewRequest | undefined,
  ownerId: Seat,
  starId: StarId | null,
  fromId: StarId | null,
  toId: StarId | null,
): boolean {
  if (request?.ownerId !== ownerId) return false;
  // A request of the other sort fails here by itself, as it lacks the fields compared.
  return starId ? request.starId === starId : request.fromId === fromId && request.toId === toId;
}
