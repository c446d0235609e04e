/** Who holds a colony and who is still in the party: capture, giving a colony up, and the fall of a power. */
import { msg, tИмя } from '../../lang';
import { OCCUPATION_YEARS } from '../content';
import {
  addMessage,
  buildingOf,
  G,
  getPlayer,
  markNearby,
  notify,
  playerColonies,
  shipsAt,
  trimAllocToPop,
  вестьИгроку,
  моёМесто,
} from '../state';
import type { NewsItem, Player, Seat, Star } from '../state/party-records';
import { countBlemish, pirateRaid, ройНабег } from '../threats';
import { forgetDefeat } from './defeat-memory';

export const POP_KEPT = 0.6;
export const MORALE_AFTER_CAPTURE = 30;
export const BUILDING_REFUND = 0.25;
export const REFUND_PER_PERSON = 6;

/** Hands a beaten colony to the victor. Pirates and the swarm raid it instead and never take it. */
export function captureColony(star: Star, newOwner: Player): void {
  if (newOwner.isPirate) {
    const raiders = shipsAt(star.id).filter((ship) => ship.ownerId === newOwner.id);
    if (newOwner.isSwarm) ройНабег(star, raiders);
    else pirateRaid(star, raiders);
    return;
  }
  const colony = star.colony;
  if (!colony) return;
  const formerOwner = star.ownerId;
  if (formerOwner === моёМесто() && newOwner.id !== formerOwner) countBlemish('потеряноКолоний');
  forgetDefeat(newOwner, star);

  colony.pop = Math.max(1, Math.round(colony.pop * POP_KEPT));
  trimAllocToPop(colony);
  colony.ownerId = newOwner.id;
  colony.morale = MORALE_AFTER_CAPTURE;
  colony.occupied = OCCUPATION_YEARS;
  colony.queue = null;
  colony.stock = 0;
  star.ownerId = newOwner.id;
  star.explored[newOwner.id] = true;
  markNearby(star, newOwner.id);

  вестьИгроку(newOwner.id, msg('log.weTook', { где: star.name }), 'capture_win');
  const loss = msg('log.theyTook', { кто: tИмя(newOwner.name), где: star.name });
  вестьИгроку(formerOwner, loss, 'capture_loss');
  if (formerOwner !== null) checkElimination(formerOwner);
}

/** Gives up a colony for part of what went into it; null when it is the power's last. */
export function abandonColony(star: Star): { выручка: number; население: number } | null {
  const { colony } = star;
  const owner = getPlayer(star.ownerId);
  if (!colony || !owner || playerColonies(owner.id).length < 2) return null;
  const invested = colony.buildings.reduce((sum, id) => sum + (buildingOf(id)?.cost ?? 0), 0);
  const выручка = Math.round(invested * BUILDING_REFUND + colony.pop * REFUND_PER_PERSON);
  const население = colony.pop;
  owner.money += выручка;
  star.colony = null;
  star.ownerId = null;

  const line = msg('log.colonyLeft', { где: star.name, сколько: население, сумма: выручка });
  addMessage(line, { pid: owner.id, starId: star.id });
  вестьИгроку(owner.id, msg('log.abandoned', { где: star.name, сколько: выручка }), 'capture_loss');
  return { выручка, население };
}

/** A power without colonies falls, and its ships with it. */
export function checkElimination(seat: Seat): void {
  const player = getPlayer(seat);
  if (!player?.alive || playerColonies(seat).length) return;
  player.alive = false;
  const shipsBefore = G.ships.length;
  G.ships = G.ships.filter((ship) => ship.ownerId !== seat);
  G.diploOffers = G.diploOffers?.filter(({ fromId, toId = 0 }) => fromId !== seat && toId !== seat);

  addMessage(msg('log.raceDead', { кто: player.name }));
  const text = msg('log.raceDead', { кто: tИмя(player.name) });
  notify(text, 'elimination', { флот: shipsBefore - G.ships.length });
  const data = { raceId: player.race, кто: player.name };
  const card: NewsItem = { text, kind: 'elimination', data };
  G.forcedEvents ??= [];
  const isWaiting = G.forcedEvents.some(({ kind, data }) => kind === card.kind && data?.кто === player.name);
  if (!isWaiting) G.forcedEvents.push(card);
}
