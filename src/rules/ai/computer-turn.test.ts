/*
 * Checks the decisions of a computer power on a tiny galaxy of two owned stars, rebuilt before
 * each test. Most tests set money, population or ships directly on the shared home star and
 * player, run one decision function or a whole turn, and then read the changed state. The expected
 * numbers follow from the constants in the tested modules, so tuning a share, weight or threshold
 * there usually means recalculating them here. Tests of a single step call it directly, which
 * keeps the other steps of the turn from disturbing the result.
 */
import { beforeEach, expect, test } from 'vitest';
import { colonyPopCap, colonyResCap, economyOutputV2 } from '../economy';
import { defaultBlueprints, setDiploState } from '../fleet';
import { FRIGATE, openGalaxy, park, SETTLERS } from '../fleet/galaxy.fixture';
import { G, type Player, type Star, withRandom } from '../state';
import { aiBudgetShares, aiManageEconomy, aiКопитНаТерраформ, потолокСодержания } from './budget';
import { queueBestForAI } from './build-choice';
import { runAITurn } from './computer-turn';
import { aiShipBudget, aiTrimFleet, aiWantWarships, bestBlueprintFor } from './fleet-size';
import { чистыйДоходДержавы } from './income';
import { aiUpgradeBlueprint } from './ship-designer';

let home: Star;
let computer: Player;

// Both variables point into the new global state, so a test may change them freely. The blueprints
// are set here because ship choices read them from the player.
beforeEach(() => {
  [home] = openGalaxy([
    { x: 0, owner: 1 },
    { x: 3000, owner: 2 },
  ]);
  computer = G.players[1];
  computer.blueprints = defaultBlueprints('terran');
  home.colony!.popMax = 40;
});

// The 20 people of the PROM row: 10 farm, 1 of the other 10 mines, and 9 * 1.8 / 2.8 = 5.8 rounds
// to 6 in industry, leaving 3 for science. In the NAUCH row one worker remains after mining, and
// the minimum of one in industry beats the weight of science. In the first row a single non-farmer
// is too few for a miner.
test.each([
  ['UNIV', 'СТАНД', 4, { farm: 3, mine: 0, ind: 1, sci: 0 }],
  ['UNIV', 'СТАНД', 6, { farm: 4, mine: 1, ind: 1, sci: 0 }],
  ['UNIV', 'СТАНД', 10, { farm: 7, mine: 1, ind: 1, sci: 1 }],
  ['PROM', 'БОГАТ', 20, { farm: 10, mine: 1, ind: 6, sci: 3 }],
  ['NAUCH', 'БЕДНАЯ', 12, { farm: 10, mine: 1, ind: 1, sci: 0 }],
] as const)('labour of a %s power on a %s world of %i', (spec, richness, pop, alloc) => {
  computer.spec = spec;
  home.resource = richness;
  // A preset spec keeps chooseSpec from running and fixes the food bonus that the farmer count
  // depends on.
  Object.assign(home.colony!, { pop, spec: 'yard' });
  runAITurn(computer);
  expect(home.colony!.alloc).toEqual(alloc);
});

// Population equals the cap, so nobody farms for growth. A harvest factor below 1 raises the
// number of farmers; one above 1 is capped, so hard needs as many as normal.
test.each([
  ['easy', 6],
  ['normal', 5],
  ['hard', 5],
] as const)('a power on %s has %i of ten people farm, and feeds them all', (difficulty, farm) => {
  computer.difficulty = difficulty;
  Object.assign(home.colony!, { pop: 10, popMax: 10, spec: 'yard' });
  runAITurn(computer);
  expect(home.colony!.alloc.farm).toBe(farm);
  expect(economyOutputV2(home.colony!).foodNet).toBeGreaterThanOrEqual(0);
});

// Five farmers feed ten people without growth, and full stores need no miner. The other five split
// evenly: 2.5 rounds up to 3 in industry, and science gets 2.
test('a full store needs no miner, a full world no growth', () => {
  const colony = home.colony!;
  const full = colonyResCap(colony);
  Object.assign(colony, {
    res: { metal: full, crystal: full, gas: full },
    pop: 10,
    popMax: 10,
    spec: 'yard',
  });
  expect(colonyPopCap(colony)).toBe(10);
  runAITurn(computer);
  expect(colony.alloc).toEqual({ farm: 5, mine: 0, ind: 3, sci: 2 });
});

// At peace the upkeep share is (0.28 - 0.04) * 0.97 = 0.2328. Under attack, at war and with a
// warlike direction it is (0.28 + 0.08 + 0.09 + 0.05) * 1.054 = 0.527. The last factor is the
// boldness, 0.85 + 0.12 * aggression.
test('shares of the budget follow situation, war, direction and difficulty', () => {
  expect(aiBudgetShares(computer).содержание).toBeCloseTo(0.2328);
  expect(aiBudgetShares(computer).стройкаФлота).toBeCloseTo(0.1358);
  setDiploState(2, 1, 'war');
  const [raider] = park(2, home);
  // A ship of an enemy flying at the home star is what turns the situation to defence.
  raider.travel = { fromId: home.id, toId: home.id, progress: 0, dist: 50 };
  Object.assign(computer, { spec: 'VOEN', difficulty: 'hard' });
  expect(aiBudgetShares(computer).содержание).toBeCloseTo(0.527);
  expect(aiBudgetShares(computer).стройкаФлота).toBeCloseTo(0.5375);
});

// 1400 lies below the threshold of 1500 and adds nothing; 3500 lies 2000 above it, and 2000 / 200
// years gives 10.
test('surplus money raises the upkeep the power accepts', () => {
  computer.money = 1400;
  const usual = потолокСодержания(computer);
  computer.money = 3500;
  expect(потолокСодержания(computer) - usual).toBeCloseTo(10);
});

// Three hulls allow just one sale before the floor of two is reached. The cheap ship is parked
// second, so the result shows that price decides and not the order of the list. The tax moves by
// one step of 5 however far away its target is.
test('a debt sells the cheapest parked ships, but two hulls stay', () => {
  computer.money = -10;
  home.colony!.tax = 0;
  const cheap = { ...FRIGATE, weaponCount: 3 };
  const [first] = park(1, home);
  const [second] = park(1, home, 1, cheap);
  const [third] = park(1, home);
  aiManageEconomy(computer);
  expect(G.ships).toEqual([first, third]);
  expect(G.ships).not.toContain(second);
  expect(home.colony!.tax).toBe(5);
});

test('a fleet beyond its means loses its weakest parked ships', () => {
  computer.money = -1;
  const ships = park(1, home, 12);
  // Ten ships are in flight and can't be sold, so the cut falls on the two parked ones even though
  // the whole fleet is counted.
  for (const ship of ships.slice(0, 10))
    ship.travel = { fromId: home.id, toId: home.id, progress: 0, dist: 9 };
  aiTrimFleet(computer);
  expect(G.ships).toEqual(ships.slice(0, 10));
});

test('warships are chosen by worth, within the budget, and scouts never count', () => {
  const [strong, equal, weak] = [13, 13, 4].map((weaponCount, i) => ({
    ...FRIGATE,
    id: `${i}`,
    weaponCount,
  }));
  // The two strong designs are equal in worth, and the first in the list wins because a later one
  // must be strictly better. With a budget of 70 only the weak one is affordable.
  computer.blueprints = [weak, strong, equal];
  expect(bestBlueprintFor(computer, false)).toBe(strong);
  expect(bestBlueprintFor(computer, false, 70)).toBe(weak);
  computer.blueprints = [{ ...FRIGATE, weaponCount: 3 }];
  expect(bestBlueprintFor(computer, false)).toBeNull();
  // 80% of 50 is 40, which the minimum budget lifts to 60. The wanted fleet then rests on the
  // floor: the lesser of 2 for peace and one colony plus 3.
  computer.money = 50;
  expect(aiShipBudget(computer)).toBe(60);
  home.colony!.tax = 0;
  expect(aiWantWarships(computer)).toBe(2);
});

// At 300 the terraform price is not yet reached, and saving blocks all later wishes. At 400 the
// job can be paid, and its wish is tried before the saving check ends the choice.
test('a power saving to raise a poor world leaves its colonies idle', () => {
  const colony = home.colony!;
  home.resource = 'БЕДНАЯ';
  Object.assign(computer, { theoryLevel: 18, money: 300 });
  Object.assign(colony, { tax: 100, pop: 20 });
  expect(aiКопитНаТерраформ(computer)).toBe(true);
  // With both stars explored and owned, neither a scout nor a colonizer is wanted, so an empty
  // queue can only come from the saving.
  home.explored[1] = true;
  G.galaxy.stars[1].explored[1] = true;
  queueBestForAI(colony, computer);
  expect(colony.queue).toBeNull();
  computer.money = 400;
  queueBestForAI(colony, computer);
  expect(colony.queue?.kind).toBe('terra');
});

// Turns 89 and 90 lie on either side of the early limit. From 90 on a colony ship needs warships
// first, and one existing settler is already enough.
test.each([
  { turn: 89, settlers: 1, warships: 0, sendsMore: true },
  { turn: 89, settlers: 2, warships: 0, sendsMore: false },
  { turn: 90, settlers: 0, warships: 0, sendsMore: false },
  { turn: 90, settlers: 0, warships: 2, sendsMore: true },
  { turn: 90, settlers: 1, warships: 2, sendsMore: false },
])('a power with $settlers settlers and $warships warships in turn $turn', (row) => {
  const [capital, free] = openGalaxy([{ x: 0, owner: 1 }, { x: 200 }]);
  const player = G.players[1];
  player.blueprints = defaultBlueprints('terran');
  free.explored[1] = true;
  park(1, capital, row.settlers, SETTLERS);
  park(1, capital, row.warships);
  G.turn = row.turn;
  // A draw of 0.99 fails every random wish, so rows without a colonizer take a repeatable path.
  withRandom(
    () => 0.99,
    () => queueBestForAI(capital.colony!, player),
  );
  expect(capital.colony!.queue?.kind === 'colonizer').toBe(row.sendsMore);
});

test('the designer keeps scouts, frigates and settlers, and renews the rest', () => {
  computer.money = 5000;
  computer.sciCompleted = ['hull:6', 'hull:2', 'engine:1', 'weapon:3'];
  expect(чистыйДоходДержавы(computer)).toBeGreaterThan(0);
  aiUpgradeBlueprint(computer);
  const first = computer.blueprints.map(({ id }) => id);
  aiUpgradeBlueprint(computer);
  const second = computer.blueprints.map(({ id }) => id);
  expect(first.slice(0, 3)).toEqual(['bp_scout', 'bp_frigate', 'bp_colony']);
  expect(first.slice(3, -1)).toEqual([...first.slice(3, -1)].sort());
  expect(first.slice(3, -1).every((id) => id.startsWith('bp_eco_'))).toBe(true);
  // Between two passes only the last design changes its id; the ones before it must stay, order
  // included.
  expect(second.slice(0, -1)).toEqual(first.slice(0, -1));
  expect(second.at(-1)).not.toBe(first.at(-1));
});
