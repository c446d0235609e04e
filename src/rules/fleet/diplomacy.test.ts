/*
 * Checks how relations between seats change and what they leave behind in G: contacts, treaties,
 * betrayals, pending offers, pauses between talks and remembered defeats. The tests start from a
 * small galaxy, set G.turn by hand instead of playing years, call the rules and read the records
 * back. Offers and talks count in shown years, which here run 2499 ahead of the turn, so turn 111
 * is year 2610.
 */
import { beforeEach, expect, test } from 'vitest';
import { msg, tИмя } from '../../lang';
import { G, withRandom } from '../state';
import { markContact, refreshContacts } from './contacts';
import { forgetDefeat, rememberDefeat, провалыУМира } from './defeat-memory';
import {
  atWar,
  diploKey,
  diploTreaty,
  haveMet,
  setDiploState,
  истечьПредложения,
  переговорыЖдать,
  переговорыЗасечь,
} from './diplomacy';
import { openGalaxy, PIRATES, park } from './galaxy.fixture';
import { refuseOffer } from './offers';

// Seat 0 holds the first star and seat 1 the second; seats 2, 3 and the pirates own none.
beforeEach(() => {
  openGalaxy([{ x: 0, owner: 0 }, { x: 400, owner: 1 }, { x: 800 }]);
});

test('pirates are met and at war with everybody, and never recorded', () => {
  // A seat is at peace with itself even if it is a pirate, because diploState compares the seats
  // before it looks for outlaws.
  expect([haveMet(PIRATES, 1), atWar(1, PIRATES), atWar(PIRATES, PIRATES)]).toEqual([true, true, false]);
  markContact(0, PIRATES);
  setDiploState(1, PIRATES, 'peace');
  expect([G.contacts, G.diplo ?? {}]).toEqual([{}, {}]);
});

test('peace becomes a treaty once, and breaking it is a betrayal', () => {
  const colony = G.galaxy.stars[0].colony!;
  colony.morale = 5;
  setDiploState(0, 1, 'war');
  // The peace before this war was only the default one, without a treaty, so no betrayal is
  // counted.
  expect(G.players[0].betrayals).toBeUndefined();
  setDiploState(1, 0, 'peace');
  expect(diploTreaty(0, 1)).toBe(true);
  // The peace keeps the turn of the last war as its grudge.
  expect(G.diplo![diploKey(1, 0)]).toMatchObject({ state: 'peace', grudge: 1 });
  const lines = G.messages.length;
  setDiploState(0, 1, 'peace');
  expect(G.messages.length).toBe(lines);
  setDiploState(0, 1, 'war');
  expect(G.players[0].betrayals).toBe(1);
  // Breaking the treaty costs 8 morale, and 5 - 8 is clamped to 0.
  expect(colony.morale).toBe(0);
});

test('a first contact waits for the human who made it', () => {
  const [, foreign, free] = G.galaxy.stars;
  foreign.explored[0] = true;
  park(2, free);
  park(3, free);
  refreshContacts();
  // The second pass must add neither a contact nor a waiting meeting.
  refreshContacts();
  expect(Object.keys(G.contacts).sort()).toEqual(['0|1', '2|3']);
  expect(G.встречиЖдут).toEqual([{ место: 0, кто: 1, год: 1 }]);
});

test('each of two people who meet finds the other in the chronicle', () => {
  G.players[1].isAI = false;
  markContact(0, 1);
  const about = (seat: number) => msg('chron.contact', { кто: tИмя(G.players[seat].name) });
  expect(G.хроника?.map(({ кому, text }) => [кому, text])).toEqual([
    [0, about(1)],
    [1, about(0)],
  ]);
});

test('unpaid tribute means war, an old peace offer is withdrawn, peace cancels what waits', () => {
  const offer = { toId: 0, sum: 0, year: 2600 };
  G.diploOffers = [
    { ...offer, fromId: 1, kind: 'tribute' },
    { ...offer, fromId: 2, kind: 'peace' },
  ];
  // Year 2609: the offers are 9 years old, one short of the limit.
  G.turn = 110;
  истечьПредложения();
  expect(G.diploOffers).toHaveLength(2);
  G.turn = 111;
  истечьПредложения();
  expect(G.diploOffers).toEqual([]);
  expect([atWar(0, 1), atWar(0, 2)]).toEqual([true, false]);

  // An expired tribute demand to a dead power is dropped without starting a war.
  G.players[3].alive = false;
  G.diploOffers = [{ ...offer, fromId: 1, toId: 3, kind: 'tribute' }];
  истечьПредложения();
  expect([G.diploOffers, atWar(1, 3)]).toEqual([[], false]);

  const other = { ...offer, fromId: 2, kind: 'tribute' } as const;
  G.diploOffers = [{ ...offer, fromId: 1, kind: 'tribute' }, other];
  setDiploState(0, 1, 'peace');
  expect(G.diploOffers).toEqual([other]);
});

test('a person whose offer of peace is refused is told so', () => {
  G.players[2].isAI = false;
  const offer = { fromId: 0, toId: 2, kind: 'peace', sum: 0, year: 2500 } as const;
  // Taking the toasts out of the queue leaves it empty for the next look.
  const told = () => G.toastQueue.splice(0).map(({ text, data }) => [text, data.кому]);
  const name = G.players[2].name;
  G.diploOffers = [offer];
  refuseOffer(offer);
  expect(told()).toEqual([[msg('diplo.rejectsPeace', { кто: name }), 0]]);
});

test('talks pause for the drawn years; a bare year of old parties means twenty', () => {
  G.turn = 31;
  expect(
    withRandom(
      () => 0.999,
      () => переговорыЗасечь(0, 1),
    ),
  ).toBe(20);
  // A bare number is the year of the last talks, here the same year as turn 31, so both pairs have
  // 20 - 15 = 5 years left at turn 46.
  G.переговоры![diploKey(0, 2)] = 2530;
  G.turn = 46;
  expect([переговорыЖдать(1, 0), переговорыЖдать(0, 2), переговорыЖдать(0, 3)]).toEqual([5, 5, 0]);
  G.turn = 51;
  expect(переговорыЖдать(0, 1)).toBe(0);
});

test('failed attacks fade one by one', () => {
  const star = G.galaxy.stars[0];
  const attacker = G.players[1];
  const remembered = (turn: number) => {
    G.turn = turn;
    return провалыУМира(attacker, star.id);
  };
  G.turn = 100;
  rememberDefeat(attacker, star);
  rememberDefeat(attacker, star);
  // One defeat fades after 120 full years: 119 years leave 2, 120 leave 1, and 240 leave 0.
  expect([219, 220, 340].map(remembered)).toEqual([2, 1, 0]);
  // By now one of the two has faded, so the new defeat stores 1 + 1 = 2 and restarts the count of
  // years from 230.
  G.turn = 230;
  rememberDefeat(attacker, star);
  expect(remembered(349)).toBe(2);
  forgetDefeat(attacker, star);
  expect(remembered(230)).toBe(0);
  // Forgetting clears the memory of this star, not the attacker's running total.
  expect(attacker.defeats).toBe(3);
});
