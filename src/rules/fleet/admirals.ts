/** Seasoned crews get a commander, once in a ship's life. */
import { caps, msg, t, tИмя, tКомандир } from '../../lang';
import {
  ADMIRAL_EXP,
  ADMIRAL_FIRST,
  ADMIRAL_LAST,
  ADMIRAL_TRAITS,
  type Admiral,
  admiralEff,
  admiralTrait,
} from '../content';
import { addMessage, clamp, getPlayer, pick, вестьИгроку } from '../state';
import { достижПлюс } from '../threats';
import type { Ship } from './fleet-records';

/** Called after every battle with the surviving ships of the winner. */
export function checkAdmiralPromotion(ships: readonly Ship[]): void {
  for (const ship of ships) {
    if (!ship || ship.hp <= 0 || ship.admiral || ship.colonizer || (ship.exp || 0) < ADMIRAL_EXP) continue;
    ship.admiral = rollAdmiral();
    applyAdmiralToShip(ship);
    достижПлюс('адмиралов', 1, ship.ownerId);
    if (!getPlayer(ship.ownerId)?.isPirate) announceAdmiral(ship);
  }
}

export function rollAdmiral(): Admiral {
  const first = pick(ADMIRAL_FIRST);
  const last = pick(ADMIRAL_LAST);
  return { name: `${first} ${last}`, trait: pick(ADMIRAL_TRAITS).id };
}

/** Adds the admiral's bonus to the hit points; once, at promotion. */
export function applyAdmiralToShip(ship: Ship): void {
  const bonus = admiralEff(ship, 'hp');
  if (!bonus) return;
  ship.maxHp = Math.round(ship.maxHp * (1 + bonus));
  // The last half of a hit point must not be rounded away.
  ship.hp = clamp(Math.round(ship.hp * (1 + bonus)), 1, ship.maxHp);
}

function announceAdmiral(ship: Ship): void {
  const name = tКомандир(ship.admiral!.name);
  const trait = tИмя(admiralTrait(ship.admiral!)?.name ?? '');
  const line = { корабль: tИмя(ship.name) || t('log.aShip'), кто: name, черта: trait };
  // It names no power: any other reader would take the crew for his own.
  addMessage(msg('log.admiralPromoted', line), {
    pid: ship.ownerId,
    starId: ship.locationStarId,
    internal: true,
  });
  вестьИгроку(ship.ownerId, msg('log.newAdmiral', { кто: caps(name), что: caps(trait) }), 'crew');
}
