/*
 * Runs galactic events on a small test party and checks their effect on stars, colonies, ships and
 * messages. Most tests put a hand-made event into `G.galacticEvents` and call
 * `processGalacticEvents` once for each year; those for new events fix the random draws and call
 * `spawnGalacticEvent`. Both work on the shared state `G`, which is set up again before each test.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import { G, makeColony, withRandom } from '../state';
import { processGalacticEvents, spawnGalacticEvent } from './galactic-events';
import { freeStars, homeOf, openTestParty, park } from './party.fixture';
import type { RefugeeWave, Supernova } from './threat-records';

/**
 * `started` is read from `G.turn` at the moment of the call, so a test that sets the year
 * afterwards leaves it unchanged.
 */
const birth = (yearsLeft: number) => ({ yearsLeft, total: 10, started: G.turn, x: 0, y: 0 });
const supernovaAt = (starId: string, years: number): Supernova => ({
  kind: 'supernova',
  ...birth(years),
  r: 120,
  starId,
});
const texts = () => G.toastQueue.map(({ text }) => text);

beforeEach(() => {
  // The party has to be opened first, since the lines below empty its events, messages and zones
  // so that the tests see just their own.
  openTestParty();
  G.galacticEvents = [];
  G.toastQueue = [];
  G.galaxy.zones = [];
});

describe('a new event', () => {
  it('comes from year 60 on, always of a kind that is not running, and never a third', () => {
    G.turn = 59;
    withRandom(() => 0, spawnGalacticEvent);
    expect(G.galacticEvents).toEqual([]);
    G.turn = 60;
    // The first four draws are scripted and any further one is 0.5.
    const draws = [0, 0, 0.999, 0];
    withRandom(() => draws.shift() ?? 0.5, spawnGalacticEvent);
    expect(G.galacticEvents).toMatchObject([{ kind: 'supernova', yearsLeft: 10, total: 10, started: 60 }]);
    withRandom(() => 0.02, spawnGalacticEvent);
    expect(G.galacticEvents[1]?.kind).not.toBe('supernova');
    withRandom(() => 0.02, spawnGalacticEvent);
    expect(G.galacticEvents.length).toBeLessThanOrEqual(2);
  });

  it('never dooms the only colony of a human', () => {
    // With the human's home as the sole star there is nothing else to strike, so even draws of 0
    // must start no event.
    G.galaxy.stars = [homeOf(0)];
    withRandom(() => 0, spawnGalacticEvent);
    expect(G.galacticEvents).toEqual([]);
  });
});

describe('a supernova', () => {
  it('burns the colony and what is parked there; computer fleets leave in time', () => {
    const star = homeOf(1);
    const [guest] = park(0, star, 1);
    const [own] = park(1, star, 1);
    G.galacticEvents = [supernovaAt(star.id, 4)];
    // The first year brings the countdown from 4 to 3. The computer's ship sets off, so the
    // warning counts the guest's ship alone.
    processGalacticEvents();
    expect(own.travel).not.toBeNull();
    expect(texts()).toEqual([`⚠ КОРАБЛЕЙ У СИСТЕМЫ ${star.name}: 1 — ДО ВЗРЫВА 3 ГОДА`]);
    // Three more years bring the countdown to 0 and the star explodes. Its owner is out of the
    // game along with the colony.
    for (let year = 0; year < 3; year++) processGalacticEvents();
    expect(star).toMatchObject({ colony: null, ownerId: null, resource: 'БЕДНАЯ', anomaly: null });
    expect(G.ships).not.toContain(guest);
    expect(G.players[1].alive).toBe(false);
    expect(G.galacticEvents).toEqual([]);
  });

  it('is quenched by a stabiliser', () => {
    const star = homeOf(0);
    // Building 39 is the stabiliser. With one year left, the next step would otherwise be the
    // explosion.
    star.colony!.buildings.push(39);
    const ships = park(0, star, 2);
    G.galacticEvents = [supernovaAt(star.id, 1)];
    processGalacticEvents();
    expect(star.colony).not.toBeNull();
    expect(G.ships).toEqual(expect.arrayContaining(ships));
  });
});

it('a storm wears parked ships, never the last of their hull', () => {
  const star = freeStars()[0];
  const [whole, wreck] = park(0, star, 2);
  Object.assign(whole, { hp: 100, maxHp: 100 });
  wreck.hp = 1;
  // The storm is centred on the star and has no speed, so the ships stay inside it. One year costs
  // the whole ship 6 of its 100 points, while the wreck stays at 1.
  G.galacticEvents = [{ kind: 'ionstorm', ...birth(5), x: star.x, y: star.y, r: 300, vx: 0, vy: 0 }];
  processGalacticEvents();
  expect([whole.hp, wreck.hp]).toEqual([94, 1]);
});

describe('refugees', () => {
  function waveWithGuests(guests: number): {
    wave: RefugeeWave;
    host: NonNullable<ReturnType<typeof makeColony>>;
  } {
    const source = homeOf(1);
    const target = freeStars()[0];
    target.ownerId = 0;
    // The guests are part of the population: 20 with 10 guests means 10 residents.
    target.colony = { ...makeColony(target, 0), pop: 20, refugees: guests };
    // One year is left, so the first call to `processGalacticEvents` ends the wave unless the test
    // sets `yearsLeft` higher.
    const wave: RefugeeWave = {
      kind: 'refugees',
      ...birth(1),
      srcId: source.id,
      srcOwner: 1,
      targetIds: [target.id],
    };
    G.turn = 100;
    G.galacticEvents = [wave];
    return { wave, host: target.colony };
  }

  it('partly go home when the wave ends', () => {
    const { host } = waveWithGuests(10);
    const home = homeOf(1).colony!;
    const before = home.pop;
    processGalacticEvents();
    // Of the 10 guests 5 return, 3 settle and 2 die. The host goes from 20 to 13, and the settlers
    // no longer count as refugees.
    expect([home.pop - before, host.pop, host.refugees]).toEqual([5, 13, 0]);
    expect(G.messages[0].text).toContain(
      '5 млн вернулись домой, 3 млн осели на новых мирах, 2 млн не пережили',
    );
  });

  it('come and go without a change to anybody’s work', () => {
    const { wave, host } = waveWithGuests(0);
    const alloc = { farm: 7, ind: 5, sci: 2, mine: 0 };
    // The host gets a copy of `alloc`, so the expected figures can't change along with the colony.
    // They add up to the 14 people who live there at the start.
    Object.assign(host, { pop: 14, alloc: { ...alloc } });
    // The loop itself moves just the year; `yearsLeft` falls inside `processGalacticEvents`, which
    // is what ends the loop.
    for (wave.yearsLeft = 12; wave.yearsLeft > 0; G.turn++) processGalacticEvents();
    expect(host).toMatchObject({ pop: 15, alloc });
  });

  it('have nowhere to return to once strangers hold their home', () => {
    const { host } = waveWithGuests(10);
    // With another seat holding the home nobody returns: 8 settle and 2 die, which takes the host
    // from 20 to 18.
    homeOf(1).ownerId = 2;
    processGalacticEvents();
    expect(host.pop).toBe(18);
    expect(G.messages[0].text).toBe(
      '🚶 Волна беженцев схлынула: возвращаться было некуда — родину заняли чужие. 8 млн осели на новых мирах, 2 млн не пережили переселения.',
    );
  });
});
