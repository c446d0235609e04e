/** What must hold in every party after every year, whatever its powers did. */
import { type GameState, migrateParty, partyText, type Ship, type Star } from '../src/rules';

/** The truths that this party breaks, each with the place where it does. */
export function brokenTruths(party: GameState): string[] {
  return [
    ...findNoNumbers(party),
    ...party.players.flatMap(({ id }, seat) => (id === seat ? [] : [`player ${id} sits at seat ${seat}`])),
    ...party.galaxy.stars.flatMap(brokenStar),
    ...party.ships.flatMap((ship) => brokenShip(ship, party)),
    ...(new Set(party.ships.map(({ id }) => id)).size === party.ships.length
      ? []
      : ['two ships share an id']),
    ...(party.messages.length > 150 ? ['the log is too long'] : []),
  ];
}

/** A party read back and stored again must give the same text, however often. */
export function changesWhenStored(party: GameState): boolean {
  const stored = partyText(migrateParty(JSON.parse(partyText(party))));
  return partyText(migrateParty(JSON.parse(stored))) !== stored;
}

function brokenStar({ id, ownerId, colony }: Star): string[] {
  if (!colony) return ownerId === null ? [] : [`${id} has an owner and no colony`];
  const { farm, ind, sci, mine } = colony.alloc;
  return [
    colony.ownerId !== ownerId && `the colony at ${id} belongs to ${colony.ownerId}, the star to ${ownerId}`,
    !(colony.pop >= 1) && `${colony.pop} people live at ${id}`,
    farm + ind + sci + mine > colony.pop && `more work than live at ${id}`,
    Math.min(farm, ind, sci, mine) < 0 && `fewer than nobody works at ${id}`,
    new Set(colony.buildings).size < colony.buildings.length && `a building stands twice at ${id}`,
  ].filter((fault) => fault !== false);
}

function brokenShip(ship: Ship, { players, galaxy }: GameState): string[] {
  const isStar = (id: string | null) => galaxy.stars.some((star) => star.id === id);
  const { travel, locationStarId } = ship;
  const placed = travel
    ? locationStarId === null && isStar(travel.fromId) && isStar(travel.toId)
    : isStar(locationStarId);
  return [
    !placed && `${ship.id} is neither parked nor flying`,
    !(ship.hp > 0 && ship.hp <= ship.maxHp) && `${ship.id} has ${ship.hp} of ${ship.maxHp} hit points`,
    !players[ship.ownerId]?.alive && `${ship.id} belongs to nobody alive`,
  ].filter((fault) => fault !== false);
}

/** Numbers that a save would lose. Colonies refer back to their stars, which are read anyway. */
export function findNoNumbers(value: unknown, path = 'party'): string[] {
  if (typeof value === 'number') return Number.isFinite(value) ? [] : [`${path} is ${value}`];
  if (typeof value !== 'object' || value === null) return [];
  return Object.entries(value).flatMap(([key, each]) =>
    key === 'starRef' ? [] : findNoNumbers(each, `${path}.${key}`),
  );
}
