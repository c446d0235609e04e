/*
 * Checks pirates and the swarm from the rift against a small real party, by setting the shared
 * state G directly and then calling the yearly rules. Chance is fixed through withRandom wherever
 * a draw would sway the result: a constant 0 passes the chance checks of the pirates, 0.9 fails
 * their burning, and a seeded generator repeats one swarm. Many expected numbers follow from the
 * turn and from limits in the rules, so a change of balance there shows up here.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import { G, mulberry32, playerShips, withRandom } from '../state';
import { freeStars, homeOf, openTestParty, park } from './party.fixture';
import { pirateRaid, pirateShipsAlive, pirateSide, pirateTurn, spawnPirates } from './pirates';
import { звёздыРазлома, пораРою, проверитьЗакрытиеРазлома, ройГода } from './rift';
import { ройКорабли, ройСторона, чертежиРоя } from './swarm-designs';
import { ройНабег } from './swarm-raids';
import { силаДержавы, цельВолны } from './swarm-waves';

// Each test gets a new party at turn 100, so changes to G don't leak into the next one.
beforeEach(() => openTestParty());

describe('pirates', () => {
  it('come as a capped band, then not again for a century', () => {
    G.turn = 29;
    withRandom(() => 0, spawnPirates);
    expect(pirateShipsAlive()).toEqual([]);
    G.turn = 300;
    // Five ships at one star count as a single band. At turn 300 a raid would bring five more, but
    // the cap on ships leaves room for two, hence seven.
    park(pirateSide()!.id, freeStars()[0], 5);
    withRandom(() => 0, spawnPirates);
    expect(pirateShipsAlive()).toHaveLength(7);
    // Experience is 2 + floor(300 / 120) = 4.
    expect(pirateShipsAlive()[6].exp).toBe(4);
    expect(G.pirateCooldownUntil).toBe(400);
    // With the old ships gone, only the cooldown until 400 can keep a new band away at 399.
    G.ships = [];
    G.turn = 399;
    withRandom(() => 0, spawnPirates);
    expect(G.ships).toEqual([]);
  });

  it('come also when a newer version has given them weapons that this one lacks', () => {
    const comeIn = (turn: number) => {
      G.turn = turn;
      withRandom(() => 0, spawnPirates);
    };
    // The first band makes sure that the pirates have designs to spoil.
    comeIn(300);
    for (const design of pirateSide()!.blueprints) design.weaponId = 999;
    G.ships = [];
    // The cooldown set at 300 ends at 400, and that very turn is open again.
    comeIn(400);
    expect(pirateShipsAlive()).not.toEqual([]);
  });

  it('fly at a colony in reach, but first arrive where they have fought their way to', () => {
    const home = homeOf(1);
    // Each head counts double in the worth of prey, so 40 people outweigh guards, defence and
    // distance.
    home.colony!.pop = 40;
    const near = freeStars().sort(
      (a, b) => Math.hypot(a.x - home.x, a.y - home.y) - Math.hypot(b.x - home.x, b.y - home.y),
    )[0];
    // The nearest free star keeps the colony within the ship's reach.
    const [ship] = park(pirateSide()!.id, near, 1);
    ship.isYetToArrive = true;
    pirateTurn();
    expect(ship.travel).toBeNull();
    ship.isYetToArrive = undefined;
    pirateTurn();
    expect(ship.travel?.toId).toBe(home.id);
  });

  it('plunder and withdraw, but never burn the space base', () => {
    const star = homeOf(0);
    const owner = G.players[0];
    owner.money = 1000;
    star.colony!.buildings = [5];
    star.colony!.pop = 1;
    const band = park(pirateSide()!.id, star, 2);
    withRandom(
      () => 0,
      () => pirateRaid(star, band),
    );
    // A quarter of 1000 would be 250, but the limit at turn 100 is 40 + 100 / 4 = 65, which leaves
    // 935.
    expect(owner.money).toBe(935);
    expect(star.colony).toMatchObject({ buildings: [5], pop: 1, ownerId: 0 });
    expect(band.every(({ travel }) => travel)).toBe(true);
    // A debt gives no loot, and must not shrink by a negative one.
    owner.money = -40;
    pirateRaid(star, []);
    expect(owner.money).toBe(-40);
  });

  it('are no loss to a player whose neighbour they plunder', () => {
    G.messages = [];
    // The neighbour goes first because messages pile up: none after his raid, exactly one after
    // the human's own. At 0.9 no building burns, so no other message interferes.
    for (const seat of [1, 0]) {
      const star = homeOf(seat);
      star.explored[0] = true;
      withRandom(
        () => 0.9,
        () => pirateRaid(star, []),
      );
      expect(G.messages).toHaveLength(seat === 0 ? 1 : 0);
    }
  });
});

describe('the rift', () => {
  const enemies = () => {
    G.diplo = { '0|1': { state: 'war', since: 1, grudge: 1 } };
  };

  // Columns: turn, year of the last battle between powers, whether two are at war, and whether the
  // rift may open. In the third row 1560 - 1501 is 59 years, one short of sixty.
  it.each([
    ['never before its time', 1499, 0, false, false],
    ['after sixty quiet years', 1500, 0, true, true],
    ['not while powers fight', 1560, 1501, true, false],
    ['when few powers are left in peace', 1500, 1499, false, true],
    ['in the end whatever happens', 2000, 1999, true, true],
  ])('opens %s', (_, turn, lastBattle, war, expected) => {
    G.turn = turn;
    G.последняяДракаДержав = lastBattle;
    if (war) enemies();
    expect(пораРою()).toBe(expected);
  });

  it('pours out a swarm the size of a fleet, and closes when it is dead and its stars are held', () => {
    G.turn = 1500;
    for (const seat of [0, 1, 2]) park(seat, homeOf(seat), 20);
    withRandom(mulberry32(3), ройГода);
    const swarm = ройСторона()!;
    expect(swarm.id).toBe(4);
    const wave = ройКорабли().length;
    expect(wave).toBeGreaterThan(0);
    // A wave ends in one of two ways: at 14 ships, or earlier once its strength reaches the goal.
    expect(wave <= 14 && (wave === 14 || силаДержавы(swarm.id) >= цельВолны())).toBe(true);

    const stars = звёздыРазлома();
    expect(stars.filter(({ гнездо }) => гнездо)).toHaveLength(1);
    // Holding the star is not enough while the swarm lives, so the first check leaves the rift
    // open.
    park(2, stars[1], 2);
    проверитьЗакрытиеРазлома();
    expect(G.разломОткрыт).toBe(true);
    G.ships = G.ships.filter(({ ownerId }) => ownerId !== swarm.id);
    проверитьЗакрытиеРазлома();
    expect([G.разломОткрыт, G.разломЗакрыт, звёздыРазлома().length]).toEqual([false, true, 0]);
    // Once closed, the rift sends nothing, even at a turn when its time would long have come.
    G.turn = 2100;
    ройГода();
    expect(playerShips(swarm.id)).toEqual([]);
  });

  it('grows ships after the best that powers fly', () => {
    G.turn = 1500;
    ройГода();
    const swarm = ройСторона()!;
    expect(чертежиРоя(swarm).map(({ name }) => name)).toEqual(['ПОЖИРАТЕЛЬ', 'РАЗОРИТЕЛЬ']);
    const [dreadnought] = park(0, homeOf(0), 1, 7);
    // The weapon is changed on the flying ship's own snapshot, and all the swarm's designs take it
    // over. The heavier hull also adds a third design.
    dreadnought.blueprintSnapshot.weaponId = 12;
    expect(чертежиРоя(swarm).map(({ name, weaponId }) => [name, weaponId])).toEqual([
      ['ПОЖИРАТЕЛЬ', 12],
      ['РАЗОРИТЕЛЬ', 12],
      ['ПОГЛОТИТЕЛЬ', 12],
    ]);
  });

  // Losses grow more slowly than the band: one, two and three people for 1, 3 and 9 raiders.
  it.each([
    [1, 9],
    [3, 8],
    [9, 7],
  ])('%i raiders leave %i of ten people', (raiders, left) => {
    const star = homeOf(0);
    star.colony!.pop = 10;
    ройНабег(star, park(1, star, raiders));
    expect(star.colony!.pop).toBe(left);
  });
});
