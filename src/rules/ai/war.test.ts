/*
 * Plays the computer powers' war decisions on tiny galaxies with a handful of stars in a row. Most
 * tests build a position with openGalaxy and park, run one decision function, and then read the
 * orders from the ships or the plan from the player. All of it works on the shared state G, so the
 * order of calls within a test matters. Where a test swaps G for a parsed copy, objects taken
 * earlier no longer belong to the running game, and later steps must read through G again.
 */
import { expect, test } from 'vitest';
import { setDiploState } from '../fleet';
import { FRIGATE, idsOf, openGalaxy, PIRATES, park, SETTLERS } from '../fleet/galaxy.fixture';
import { G, type GameState, mulberry32, random, setG, withRandom } from '../state';
import { ииПрогнозШтурма } from './assault-forecast';
import { aiConsiderFleetMoves } from './fleet-missions';
import { ииПутьСбора } from './gather-route';
import { aiDiplomacy, offerToHuman } from './relations-review';
import { ииПоложение } from './situation';
import { trustFactor, ииНуждаЗвезды } from './strength';
import { ииКулак } from './strike-fleet';
import { ииПереток } from './transfers';

/** Two colonies of power 1 within a jump of each other, and an enemy colony behind the second. */
function openFront(enemyPop = 10) {
  const [rear, front, enemy] = openGalaxy([
    { x: 0, owner: 1 },
    { x: 100, owner: 1 },
    { x: 200, owner: 2, pop: enemyPop },
  ]);
  for (const star of [rear, front, enemy]) star.explored[1] = true;
  setDiploState(1, 2, 'war');
  return { rear, front, enemy };
}

/**
 * One entry for each ship of power 1, in the order of G.ships; null means that it has no flight.
 */
const targets = () =>
  G.ships.filter(({ ownerId }) => ownerId === 1).map(({ travel }) => travel?.toId ?? null);

test('ships gather first and leave together, also after a save', () => {
  const { rear, front, enemy } = openFront();
  park(1, front, 3);
  park(1, rear, 7);
  aiConsiderFleetMoves(G.players[1]);
  // The ships at the front were parked first, so the three nulls are theirs. The seven from the
  // rear fly to join them.
  expect(targets()).toEqual([null, null, null, ...Array(7).fill(front.id)]);

  // The round trip through JSON makes every object new, so the plan can carry on only by what
  // survives as plain data, such as ids.
  setG(JSON.parse(JSON.stringify(G)) as GameState);
  G.turn += 3;
  aiConsiderFleetMoves(G.players[1]);
  expect(G.players[1].aiПлан).toMatchObject({ phase: 'gather', почему: 'ещё собираются' });
  expect(targets().slice(0, 3)).toEqual([null, null, null]);
  // Lands the whole fleet at the front by hand, since nothing in this test moves ships along.
  for (const ship of G.ships) Object.assign(ship, { travel: null, locationStarId: front.id });
  aiConsiderFleetMoves(G.players[1]);
  expect(targets()).toEqual(Array(10).fill(enemy.id));
  expect(G.players[1].aiПлан).toMatchObject({ phase: 'attack', attackIds: idsOf(G.ships) });

  // Others gather meanwhile, and wait until the wave is over.
  const [late] = park(1, front);
  // Even a hundred turns later the running wave keeps its phase, and the latecomer gets no order.
  G.turn += 100;
  aiConsiderFleetMoves(G.players[1]);
  expect(late.travel).toBeNull();
  expect(G.players[1].aiПлан).toMatchObject({ phase: 'attack' });
  // Removing the wave's ships ends it, and the next pass gathers anew with the one that waited.
  G.ships = [late];
  aiConsiderFleetMoves(G.players[1]);
  expect(G.players[1].aiПлан).toMatchObject({ phase: 'gather', shipIds: [late.id] });
});

test('a weak wave stays, peace drops the plan, a threatened colony calls everybody', () => {
  const { rear, front, enemy } = openFront();
  park(1, front, 3);
  park(2, enemy, 10);
  aiConsiderFleetMoves(G.players[1]);
  expect(G.players[1].aiПлан).toMatchObject({ почему: 'слабее обороны цели', топчемся: 1 });
  const [raider] = park(2, enemy);
  // One enemy in flight towards an own colony is enough: the ships at the front turn to the rear
  // and the plan is dropped.
  raider.travel = { fromId: enemy.id, toId: rear.id, progress: 0, dist: 200 };
  aiConsiderFleetMoves(G.players[1]);
  expect(targets()).toEqual([rear.id, rear.id, rear.id]);
  expect(G.players[1].aiПлан).toBeNull();
  // With the raider gone a plan arises again, so that the peace below has something to clear.
  G.ships = park(1, front);
  aiConsiderFleetMoves(G.players[1]);
  expect(G.players[1].aiПлан).toBeTruthy();
  setDiploState(1, 2, 'peace');
  aiConsiderFleetMoves(G.players[1]);
  expect(G.players[1].aiПлан).toBeNull();
});

test.each([
  [6, 'прогноз плохой'],
  [7, null],
])('%i damaged ships before a mine field', (count, reason) => {
  const { front, enemy } = openFront();
  enemy.colony!.buildings = [16];
  park(2, enemy);
  const wave = park(1, front, count);
  for (const ship of wave) ship.hp = ship.maxHp / 2;
  // The forecast promises victory with six ships as well as with seven. The smaller wave is
  // therefore held back for another reason than expected defeat.
  expect(ииПрогнозШтурма(wave, enemy, G.players[1]).победа).toBe(true);
  aiConsiderFleetMoves(G.players[1]);
  expect(G.players[1].aiПлан?.почему).toBe(reason);
});

test.each([
  [true, 'attack'],
  [undefined, 'gather'],
])('a wave at its target that is yet to arrive (%s) goes on to %s', (isYetToArrive, phase) => {
  const { front, enemy } = openFront();
  const wave = park(1, enemy, 4);
  for (const ship of wave) ship.isYetToArrive = isYetToArrive;
  const attackIds = idsOf(wave);
  // The plan is written by hand to start in the middle of an attack, with the wave already at its
  // target.
  G.players[1].aiПлан = { targetId: enemy.id, stagingId: front.id, phase: 'attack', attackIds, turn: 1 };
  aiConsiderFleetMoves(G.players[1]);
  expect(G.players[1].aiПлан?.phase).toBe(phase);
  // In the gather case at least one ship must have received a destination; in the attack case none
  // may.
  expect(targets().every((target) => target === null)).toBe(phase === 'attack');
});

test('a wave may camp at a free star on its way, until another power takes it', () => {
  const [home, stop, enemy] = openGalaxy([{ x: 0, owner: 1 }, { x: 150 }, { x: 300, owner: 2, pop: 1 }]);
  for (const star of [home, stop, enemy]) star.explored[1] = true;
  setDiploState(1, 2, 'war');
  const wave = park(1, home, 10);
  const player = G.players[1];
  aiConsiderFleetMoves(player);
  // The enemy lies 300 away, too far for one jump, so the wave first goes to the free star at 150.
  expect(targets()).toEqual(Array(10).fill(stop.id));
  aiConsiderFleetMoves(player);
  expect(player.aiПлан).toMatchObject({ stagingId: stop.id, phase: 'gather' });
  for (const ship of wave) Object.assign(ship, { travel: null, locationStarId: stop.id });
  // Saved just before the attack order, so the same moment can be played again with another owner
  // of the stop.
  const saved = JSON.stringify(G);
  aiConsiderFleetMoves(player);
  expect(targets()).toEqual(Array(10).fill(enemy.id));

  setG(JSON.parse(saved) as GameState);
  // The star is reached through G because the earlier variable still points into the replaced
  // state.
  G.galaxy.stars[1].ownerId = 3;
  aiConsiderFleetMoves(G.players[1]);
  expect(G.players[1].aiПлан?.stagingId).not.toBe(stop.id);
});

test('a forecast leaves no trace, also when it fails', () => {
  const { front, enemy } = openFront();
  // Seven ships with a different weapon each, so the forecast runs through more than one kind of
  // gun.
  const ships = [100, 104, 106, 108, 110, 112, 114].flatMap((weaponId) =>
    park(1, front, 1, { ...FRIGATE, weaponId, weaponCount: 2 }),
  );
  park(2, enemy, 3);
  enemy.colony!.buildings = [17];
  const before = JSON.stringify(G);
  // Returns the first number drawn after the work. Had the work used up draws from this generator,
  // the number would differ from that of an empty run.
  const drawAfter = (work: () => void) =>
    withRandom(mulberry32(5), () => {
      work();
      return random();
    });
  const untouched = drawAfter(() => {});
  const forecast = () => ииПрогнозШтурма(ships, enemy, G.players[1]);
  expect(drawAfter(forecast)).toBe(untouched);
  expect(forecast()).toEqual(forecast());
  // A ship without stats and a null ship make the forecast throw. Random numbers and game state
  // must be intact even then.
  const broken = [{ ...ships[0], blueprintSnapshot: null as never, stats: null as never }, null as never];
  expect(drawAfter(() => expect(() => ииПрогнозШтурма(broken, enemy, G.players[1])).toThrow())).toBe(
    untouched,
  );
  expect(JSON.stringify(G)).toBe(before);
});

test('an undefended colony falls without loss', () => {
  const { front, enemy } = openFront();
  enemy.colony!.pop = 0;
  const ships = park(1, front, 2);
  expect(ииПрогнозШтурма(ships, enemy, G.players[1])).toEqual({ победа: true, потери: 0 });
});

test('the quickest way leads over known free stars, never over foreign colonies', () => {
  const [from, free, foreign, to] = openGalaxy([
    { x: 0, owner: 1 },
    { x: 150 },
    { x: 160, owner: 2 },
    { x: 300 },
  ]);
  const [ship] = park(1, from);
  const player = G.players[1];
  // The target is beyond one jump, and the free star in between is not yet explored, so there is
  // no route.
  expect(ииПутьСбора(from, to, ship, player)).toBeNull();
  // Knowing the foreign star does not help either: stopovers must have no owner.
  foreign.explored[1] = true;
  expect(ииПутьСбора(from, to, ship, player)).toBeNull();
  free.explored[1] = true;
  // Two jumps of 150 take 17 years each, rounded up separately, which makes 34.
  expect(ииПутьСбора(from, to, ship, player)).toEqual({ следующий: free, лет: 34 });
  expect(ииПутьСбора(from, from, ship, player)).toEqual({ следующий: from, лет: 0 });
});

test('settlers head for different free stars, and settle where they stand', () => {
  const [home, near, far] = openGalaxy([{ x: 0, owner: 1 }, { x: 100 }, { x: 200 }]);
  for (const star of [home, near, far]) star.explored[1] = true;
  const settlers = park(1, home, 2, SETTLERS);
  aiConsiderFleetMoves(G.players[1]);
  // Both start at the same colony, yet the second takes the farther star because the first already
  // heads for the near one.
  expect(settlers.map(({ travel }) => travel?.toId)).toEqual([near.id, far.id]);
  G.ships = park(1, near, 1, SETTLERS);
  aiConsiderFleetMoves(G.players[1]);
  expect(near.ownerId).toBe(1);
});

test('a colony ship without any future is sold after fifteen passes', () => {
  const [home] = openGalaxy([{ x: 0, owner: 1 }, { x: 5000 }]);
  park(1, home, 1, SETTLERS);
  // The turn stands still here, so it is the passes that count, not the years.
  for (let pass = 0; pass < 14; pass++) aiConsiderFleetMoves(G.players[1]);
  expect(G.ships).toHaveLength(1);
  aiConsiderFleetMoves(G.players[1]);
  expect(G.ships).toHaveLength(0);
});

test('a lone warship is not spent on scouting; of two that have arrived the weaker goes', () => {
  const [home, unknown] = openGalaxy([{ x: 0, owner: 1 }, { x: 100 }]);
  home.explored[1] = true;
  const [strong] = park(1, home);
  aiConsiderFleetMoves(G.players[1]);
  expect(strong.travel).toBeNull();
  const [weak] = park(1, home, 1, { ...FRIGATE, weaponCount: 5 });
  // While the second ship is yet to arrive, the first still counts as the only one, and neither
  // leaves.
  weak.isYetToArrive = true;
  aiConsiderFleetMoves(G.players[1]);
  expect([strong.travel, weak.travel]).toEqual([null, null]);
  weak.isYetToArrive = undefined;
  aiConsiderFleetMoves(G.players[1]);
  expect([strong.travel, weak.travel?.toId, weak.зачем]).toEqual([null, unknown.id, 'разведка']);
});

test('the situation of a power', () => {
  const { rear, front, enemy } = openFront();
  const player = G.players[1];
  expect(ииПоложение(player).вид).toBe('угроза');
  // Four warships meet the minimum for a campaign, which outranks a hostile neighbour.
  park(1, front, 4);
  expect(ииПоложение(player).вид).toBe('поход');
  const [settlers] = park(2, enemy, 1, SETTLERS);
  const flight = { fromId: enemy.id, toId: rear.id, progress: 0, dist: 200 };
  // A colony ship in flight is no attack, so the situation stays the same.
  settlers.travel = flight;
  expect(ииПоложение(player).вид).toBe('поход');
  const [pirate] = park(PIRATES, enemy);
  pirate.travel = flight;
  // Only the pirate is counted, although the settlers fly the same way.
  expect(ииПоложение(player)).toEqual({ вид: 'оборона', угроза: rear, летит: 1 });
});

test('need counts what can strike here; quiet stars send rested ships there', () => {
  const { rear, front, enemy } = openFront();
  // The enemy now stands 150 from the front and 250 from the rear, so its ships can strike only
  // the front.
  enemy.x = 250;
  const player = G.players[1];
  park(2, enemy, 2);
  // Two enemy ships of strength 33 each make the need of 66.
  expect([rear, front].map((star) => ииНуждаЗвезды(star, player))).toEqual([0, 66]);
  const ships = park(1, rear, 5);
  G.turn = 5;
  ииПереток(player);
  // Two ships cover the need of 66 exactly, which is also the most that one pass may move.
  expect(ships.map(({ travel }) => travel?.toId)).toEqual([
    front.id,
    front.id,
    undefined,
    undefined,
    undefined,
  ]);
  expect(ships[0]).toMatchObject({ перевезёнВ: 5, зачем: 'переток' });
});

test('a threatened power gets a free ship every third year, by difficulty', () => {
  openFront();
  const player = G.players[1];
  player.blueprints = [FRIGATE];
  player.difficulty = 'easy';
  ииКулак(player);
  expect(G.ships).toHaveLength(0);
  player.difficulty = 'normal';
  // The first call grants a ship; the next two come one and two years later and are refused. After
  // the third step of the turn three years have passed, so the call below the loop succeeds.
  for (let year = 0; year < 3; year++) {
    ииКулак(player);
    G.turn++;
  }
  expect(G.ships).toHaveLength(1);
  expect(G.ships[0]).toMatchObject({ кулак: true, paidCredits: 0 });
  ииКулак(player);
  expect(G.ships).toHaveLength(2);
});

test.each([
  ['their own', 1, 'front'],
  ['free', null, 'front'],
  ["an enemy's by now", 2, 'rear'],
] as const)('a free ship comes to where the attack gathers if that star is %s', (_, ownerId, place) => {
  const { enemy, ...stars } = openFront();
  const player = G.players[1];
  player.blueprints = [FRIGATE];
  // The plan names the front as gathering place; only its owner changes between the cases.
  player.aiПлан = { targetId: enemy.id, stagingId: stars.front.id, shipIds: [], turn: 1 };
  stars.front.ownerId = ownerId;
  ииКулак(player);
  expect(G.ships).toMatchObject([{ locationStarId: stars[place].id }]);
});

test('a broken word is remembered', () => {
  openFront();
  const trust = [0, 1, 2, 3, 4].map((betrayals) => {
    G.players[1].betrayals = betrayals;
    return trustFactor(1);
  });
  // Each betrayal costs a quarter. The fourth would bring trust to 0, but it stops at 0.25.
  expect(trust).toEqual([1, 0.75, 0.5, 0.25, 0.25]);
});

/** The review with every chance drawn in its favour. */
function review(turn: number): void {
  G.turn = turn;
  // A draw of 0 lies below every positive chance, so only the fixed conditions decide.
  withRandom(
    () => 0,
    () => aiDiplomacy(G.players[1]),
  );
}

test('an offer waits for the human; war needs no answer', () => {
  const [home] = openGalaxy([
    { x: 0, owner: 1 },
    { x: 200, owner: 0 },
  ]);
  // The review skips powers that have not met, so the contact is entered by hand.
  G.contacts = { '0|1': 1 };
  park(1, home, 9);
  // Turn 84 is a review year, but one short of the 85 turns of grace. Turn 90 is past them, yet
  // not divisible by 7. Turn 91 is the first to meet both conditions.
  review(84);
  review(90);
  expect(G.diplo).toBeUndefined();
  review(91);
  expect(G.diplo!['0|1'].state).toBe('war');
  // By turn 133 the war has lasted 42 years, more than the 40 after which a power may tire of it.
  review(133);
  expect(G.diplo!['0|1'].state).toBe('war');
  expect(G.diploOffers).toMatchObject([{ fromId: 1, toId: 0, kind: 'peace', sum: 0, year: 2632 }]);
});

test('few offers wait at a time', () => {
  openFront();
  G.turn = 100;
  // The second offer of power 1 is refused because its first still waits. Power 3 fails because
  // two offers already fill the limit.
  for (const from of [1, 1, 2, 3]) offerToHuman(G.players[from], 'tribute');
  expect(G.diploOffers).toMatchObject([
    { fromId: 1, sum: 140 },
    { fromId: 2, sum: 140 },
  ]);
});
