/** Founding a colony: a colony ship parked at a free star is used up. */
import { msg, tИмя } from '../../lang';
import { ARTEFACTS } from '../content';
import { host } from '../host';
import { addMessage, makeColony, markNearby, removeShip, вестьИгроку, моёМесто } from '../state';
import type { Player, Seat, Star } from '../state/party-records';
import { достижПлюс } from '../threats';
import type { Ship } from './fleet-records';

/** Ship and star may be named by a remote player, so everything about them is checked here. */
export function tryColonize(ship: Ship, star: Star, player: Player): boolean {
  const isReady = ship.colonizer && !ship.travel && ship.locationStarId === star.id;
  if (star.ownerId !== null || !isReady || ship.ownerId !== player.id) return false;

  if (player.id === моёМесто()) host.звук?.('colony');
  star.ownerId = player.id;
  star.colony = makeColony(star, player.id);
  достижПлюс('основано', 1, player.id);
  star.explored[player.id] = true;
  markNearby(star, player.id);
  removeShip(ship.id);
  addMessage(msg('log.colony.new', { кто: player.name, где: star.name }), {
    pid: player.id,
    starId: star.id,
  });
  вестьИгроку(player.id, msg('log.newColony', { где: star.name }), 'colony');
  claimRelic(star, player);
  return true;
}

/** Told even with news switched off: the ship waits for the player's order. */
export function announceSettlers(star: Star, seat: Seat): void {
  вестьИгроку(seat, msg('log.colonizerArrived', { где: star.name }), 'colony', { всегда: true });
}

/** The first to come takes the relic of a star. */
export function claimRelic(star: Star, player: Player): void {
  if (star.artefact === null || star.artefactClaimedBy !== null) return;
  star.artefactClaimedBy = player.id;
  const relic = ARTEFACTS.find(({ id }) => id === star.artefact);
  const line = { кто: tИмя(player.name), что: tИмя(relic?.name ?? ''), где: star.name };
  addMessage(msg('log.artefact', line), { pid: player.id, starId: star.id });
  вестьИгроку(player.id, msg('log.artifact', { где: star.name }), 'artifact');
  достижПлюс('артефактов', 1, player.id);
}
