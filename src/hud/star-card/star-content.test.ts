/*
 * Checks the star card's text and buttons against a real party, by changing the state and then
 * searching the markup as a string. A new game is dealt before each test with a fixed seed, so a
 * test may bend stars, colonies and ships as it likes. Most expectations guard an edge: a rounded
 * figure, a number zero that must not pass for nothing, or a seat other than the first.
 */
import { beforeEach, expect, test } from 'vitest';
import { markupText } from '../../lang';
import { estimateColonyOutputs } from '../../rules/economy';
import { sendFleet, yearsToArrive } from '../../rules/fleet';
import { newGame } from '../../rules/party';
import { G, playerColonies, playerShips, type Star } from '../../rules/state';
import { starActions } from './star-actions';
import { knownSystem } from './star-content';

/**
 * Seats count from zero, so this is the third.
 */
const SEAT = 2;

/** The device plays the third seat of a room, so nothing may be taken from the first. */
beforeEach(() => {
  newGame({ opponents: 3, size: 'small', victory: 'conquest', race: 'terran', seed: 5 });
  G.сетеваяИгра = true;
  G.сетьМоёМесто = SEAT;
});

/**
 * The distance goes into the line under the name, which is not read here, so the 10 has no bearing
 * on any test.
 */
const said = (star: Star) => markupText(knownSystem(star, 10).body);

test('a foreign colony is known roughly from afar, and exactly with a ship there', () => {
  const [star] = playerColonies(1);
  star.colony!.pop = 13;
  // 13 rounds to 15 in steps of five. The exact tile writes population and cap as 13/cap, hence
  // the slash in the searches.
  expect(said(star)).toContain('~15');
  expect(said(star)).not.toContain('13/');
  playerShips(SEAT)[0].locationStarId = star.id;
  expect(said(star)).toContain('13/');
});

test('a colony that eats a little more than it grows is told so', () => {
  const [star] = playerColonies(SEAT);
  const colony = star.colony!;
  colony.alloc.farm = 1;
  // Leaves the balance just below zero, where one decimal shows 0.0 and only the sign and the tone
  // tell of the hunger.
  colony.pop = estimateColonyOutputs(colony).food + 0.04;
  expect(said(star)).toContain('<b class="red">−0.0</b>');
});

test('the first artefact counts like any other, also when the first seat has claimed it', () => {
  const star = G.galaxy.stars.find(({ ownerId }) => ownerId === null)!;
  // Both the artefact's number and the claiming seat are 0 here, so a plain truth test in place of
  // the comparison with null would fail one of the two checks.
  star.artefact = 0;
  expect(said(star)).toContain('✦');
  star.artefactClaimedBy = 0;
  expect(said(star)).not.toContain('✦');
});

test('offers what the seat of this device can do', () => {
  // Gives the ids in the order drawn, and null when there is no button at all, which the last
  // check relies on.
  const buttons = (star: Star) => markupText(starActions(star)).match(/tip-\w+/g);
  const [home] = playerColonies(SEAT);
  const [foreign] = playerColonies(0);
  foreign.explored[SEAT] = true;
  expect(buttons(home)).toEqual(['tip-opencolony', 'tip-sendfrom']);
  expect(buttons(foreign)).toEqual(['tip-sendhere']);
  // With every ship in flight none is parked, so the foreign star loses its button as well.
  for (const ship of playerShips(SEAT))
    ship.travel = { fromId: home.id, toId: foreign.id, progress: 0, dist: 900 };
  expect(buttons(home)).toEqual(['tip-opencolony']);
  expect(buttons(foreign)).toBeNull();
});

test('tells the way of the first ship at the nearest other star, in the years that it really takes', () => {
  const [target] = playerColonies(0);
  const [first, second] = playerShips(SEAT);
  G.galaxy.links = [];
  // Speeds this far apart make the years differ, so a hint reckoned with the wrong ship would not
  // match.
  first.stats = { ...first.stats, speed: 1 };
  second.stats = { ...second.stats, speed: 200 };
  expect(said(target)).toContain('✕');
  first.locationStarId = target.id;
  // Read before sendFleet changes the party, then compared with the years of the ship really sent.
  const hint = said(target);
  const { sent } = sendFleet([second.id], target.id);
  expect(hint).toMatch(new RegExp(`➤.* ${yearsToArrive(sent[0])} `));
});
