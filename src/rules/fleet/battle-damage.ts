/** How damage reaches a ship in the round battle, and the effects that last as long as one battle. */
import { BEAM_ARMOR_PIERCE, PIERCE_STEEPNESS } from '../content';
import { pick } from '../state';
import { type BattleShooter, попаданиеВЖурнал } from './battle-journal';
import type { BattleJournal } from './battle-records';
import { shipArmorRating } from './blueprint-figures';
import type { Ship } from './fleet-records';

/** Most of a ship's armour that corrosion can eat. */
export const РАЗЪЕДАНИЕ_ПРЕДЕЛ = 0.6;
/** Share of a ship's spores that burns each round. */
const СПОРЫ_ЗА_РАУНД = 0.5;
const SPORES_GONE = 0.05;
const EXPERIENCE_LIMIT = 20;

/** A mine field goes off in chunks of this share of its damage. */
const MINE_CHUNK = 0.4;
const MINE_CHUNKS_LIMIT = 500;

/** What one shot does through armour: about 45% of itself when it equals the rating. */
export function damageThroughArmor(shot: number, rating: number, cls?: string): number {
  if (rating <= 0) return shot;
  const effective = cls === 'beam' ? rating * (1 - BEAM_ARMOR_PIERCE) : rating;
  return shot * (shot / (shot + effective)) ** PIERCE_STEEPNESS;
}

/** The armour rating that corrosion has left. Whoever asks for every shot passes the ship's full rating. */
export function бронеЗащита(ship: Ship, extraRating = 0, full = shipArmorRating(ship)): number {
  return full * (1 - Math.min(РАЗЪЕДАНИЕ_ПРЕДЕЛ, ship.разъедено ?? 0)) + extraRating;
}

/** Deals damage to the shield first, then to the hull, which may fall below 0. */
export function нанестиУрон(
  ship: Ship,
  damage: number,
  journal?: BattleJournal | null,
  source?: BattleShooter | null,
): void {
  if (!(damage > 0)) return;
  let rest = damage;
  if (ship.shield && ship.shield > 0) {
    const absorbed = Math.min(ship.shield, damage);
    ship.shield -= absorbed;
    rest -= absorbed;
  }
  ship.hp -= rest;
  попаданиеВЖурнал(journal, ship, source, 'shot');
}

/** Burns the spores at the start of a round; neither shield nor armour helps. */
export function догоретьСпорам(ships: readonly Ship[], journal?: BattleJournal | null): void {
  for (const ship of ships) {
    if (!ship.споры || ship.споры <= 0 || ship.hp <= 0) continue;
    const burnt = ship.споры * СПОРЫ_ЗА_РАУНД;
    ship.hp -= burnt;
    попаданиеВЖурнал(journal, ship, null, 'spore');
    ship.споры -= burnt;
    if (ship.споры < SPORES_GONE) ship.споры = 0;
  }
}

/** Spreads the damage of a mine field over the ships at random, past shield and armour. */
export function applyDamage(ships: readonly Ship[], total: number, journal?: BattleJournal | null): void {
  let rest = total;
  for (let chunks = 0; rest > 1 && chunks < MINE_CHUNKS_LIMIT; chunks++) {
    const alive = livingShips(ships);
    if (!alive.length) return;
    const target = pick(alive);
    const chunk = Math.min(rest, target.hp, total * MINE_CHUNK + 1);
    target.hp -= chunk;
    rest -= chunk;
    попаданиеВЖурнал(journal, target, null, 'mine');
  }
}

export function livingShips(ships: readonly Ship[]): Ship[] {
  return ships.filter((ship) => ship.hp > 0);
}

/** Whether a ship is left that can carry on a battle. Settlers can't; an unarmed warship can. */
export function canFightOn(ships: readonly Ship[]): boolean {
  return ships.some((ship) => !ship.colonizer && ship.hp > 0);
}

/** Adds experience to warships. */
export function датьОпыт(ships: readonly Ship[], gained: number): void {
  for (const ship of ships) {
    if (!ship.colonizer) ship.exp = Math.min(EXPERIENCE_LIMIT, (ship.exp ?? 0) + gained);
  }
}

export function очиститьЭффектыБоя(ships: readonly Ship[]): void {
  for (const ship of ships) {
    delete ship.shield;
    delete ship.shieldMax;
    delete ship.споры;
    delete ship.разъедено;
  }
}
