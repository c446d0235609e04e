/** A tapped fleet is flown up to while the screen goes black, and on the black screen its own view opens. */

import { UI } from '../client/interface-state';
import { isShown } from '../client/page-elements';
import { neighbours } from '../client/rooms';
import type { FleetViewRequest } from '../client/rooms/viewer-room';
import { isGameOutOfReach } from '../client/windows';
import { COLONIZER_HULL, type ModelHandle, модельКорабля } from '../render3d';
import type { Ship } from '../rules/fleet';
import { clamp, G, getPlayer, getStar, type Point } from '../rules/state';
import { startFlight } from './flights';
import { mapCentre } from './scroll-camera';

const DURATION = 620;
const CLOSER = 2.2;
const FARTHEST = 0.3;
const NEAREST = 3.2;
/** The veil closes in the last part of the flight, and opens again over the fleet view. */
const VEIL_FROM = 0.55;
const VEIL_STAYS = 120;
const VEIL_OPENS = 320;

export function наехатьНаФлот(request: FleetViewRequest): void {
  const target = placeOf(request);
  const ships = fleetShips(request);
  if (!neighbours.открытьОсмотрФлота || !target || !ships.length) return;
  // Their files load during the flight.
  for (const ship of ships) модельКорабляФлота(ship)?.(0);
  const veil = document.createElement('div');
  veil.className = 'approach-veil';
  document.body.append(veil);
  const from = { ...mapCentre(), scale: UI.camera.scale };
  const to = { ...target, scale: clamp(from.scale * CLOSER, FARTHEST, NEAREST) };
  startFlight({
    duration: DURATION,
    from,
    to,
    passing: (time) => veil.classList.toggle('closed', time > VEIL_FROM),
    overtaken: () => veil.remove(),
    arrived: () => {
      // The player may have opened something else on the way, such as the battle in the corner, or left the map.
      if (isShown('screen-game') && !isGameOutOfReach()) neighbours.открытьОсмотрФлота?.(request);
      setTimeout(() => veil.classList.remove('closed'), VEIL_STAYS);
      setTimeout(() => veil.remove(), VEIL_STAYS + VEIL_OPENS);
    },
  });
}

/** The fleet view shows every ship of the power at that star or on that route, of whatever kind. */
export function fleetShips({ ownerId, starId, fromId, toId }: FleetViewRequest): Ship[] {
  return G.ships.filter(({ ownerId: owner, locationStarId, travel }) => {
    if (owner !== ownerId) return false;
    return starId ? !travel && locationStarId === starId : travel?.fromId === fromId && travel?.toId === toId;
  });
}

function placeOf(request: FleetViewRequest): Point | null {
  if (request.starId) return getStar(request.starId) ?? null;
  const from = getStar(request.fromId);
  const to = getStar(request.toId);
  if (!from || !to) return null;
  const travel = fleetShips(request)[0]?.travel;
  const share = travel?.dist ? travel.progress / travel.dist : 0.5;
  return { x: from.x + (to.x - from.x) * share, y: from.y + (to.y - from.y) * share };
}

export function модельКорабляФлота({ ownerId, colonizer, blueprintSnapshot }: Ship): ModelHandle | null {
  const owner = getPlayer(ownerId);
  const hull = colonizer ? COLONIZER_HULL : blueprintSnapshot.hullId;
  return модельКорабля(owner?.race, hull, owner?.isPirate, owner?.isSwarm);
}
