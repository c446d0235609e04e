/** A hand-made party for tests: one star for each colony given, 400 map units apart on a line. */
import type { Colony, GameState, Player, Star } from '../state';
import { makeColony, setG } from '../state';

/**
 * Both ids are also the places in the players list, so G.players[HUMAN] finds the power.
 */
export const HUMAN = 0;
export const COMPUTER = 1;

/**
 * Returns the very stars and colonies that G holds, so a test may change them directly. Star i
 * stands at x = 500 + 400 * i.
 */
export function openSmallParty(colonies: readonly Partial<Colony>[]): { colonies: Colony[]; stars: Star[] } {
  const stars = colonies.map((fields, i) => starWithColony(`star_${i}`, i * 400, fields));
  const party: Partial<GameState> = {
    balanceVersion: 'economy-2.0',
    turn: 1,
    difficulty: 'normal',
    galaxy: { w: 4000, h: 3000, stars, links: [], zones: [] },
    players: [power(HUMAN, false), power(COMPUTER, true)],
    ships: [],
    convoyShips: [],
    galacticEvents: [],
    contacts: {},
    messages: [],
    toastQueue: [],
    battleReports: [],
    хроника: [],
  };
  setG(party as GameState);
  return { stars, colonies: stars.map((star) => star.colony!) };
}

/**
 * Both powers start alike except for id, name and isAI.
 */
function power(id: number, isAI: boolean): Player {
  return {
    id,
    isAI,
    name: `ДЕРЖАВА ${id}`,
    spec: 'UNIV',
    race: null,
    color: '#ffffff',
    money: 1000,
    research: 0,
    alive: true,
    blueprints: [],
    score: 0,
    sciCompleted: [],
    sciActive: null,
    sciProgress: 0,
    theorySplit: 50,
    catAlloc: [1, 1, 1, 1, 1],
    catPoints: [0, 0, 0, 0, 0],
    theoryLevel: 0,
    theoryProgress: 0,
    doctrines: [],
  };
}

/**
 * The owner is settled once, so star and colony agree on it even when the fields name another
 * power.
 */
function starWithColony(id: string, x: number, fields: Partial<Colony>): Star {
  const ownerId = fields.ownerId ?? HUMAN;
  const star = {
    id,
    name: id.toUpperCase(),
    x: 500 + x,
    y: 1000,
    ownerId,
    resource: 'СТАНД',
    explored: {},
    lore: { description: '' },
    artefact: null,
    artefactClaimedBy: null,
    anomaly: null,
    barrenCrust: false,
    visual: { kind: 'rocky', trait: null, planets: [] },
  } as unknown as Star;
  // Later spreads win: these values replace those of makeColony, and the caller's fields replace
  // both. The merge is shallow, so a given alloc or res must be complete. The default alloc adds
  // up to pop: 3 + 4 + 2 + 1 = 10.
  star.colony = {
    ...makeColony(star, ownerId),
    pop: 10,
    popMax: 11,
    alloc: { farm: 3, ind: 4, sci: 2, mine: 1 },
    res: { metal: 0, crystal: 0, gas: 0 },
    traitKnown: true,
    tax: 30,
    ...fields,
  };
  return star;
}
