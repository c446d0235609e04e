/*
 * Checks the relation card by its rendered text: whether the line on willingness and the note
 * about an unanswered offer appear for a given pair of seats. Each test starts a new game with a
 * fixed seed on an in-memory store, lets seats 0 and 1 meet and puts them at war, since the card
 * shows willingness only in war.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { memoryStore } from '../../../test/headless';
import { markupText, t } from '../../lang';
import { markContact, refuseOffer, setDiploState } from '../../rules/fleet';
import { host } from '../../rules/host';
import { newGame, orderEnvironment, ПРИКАЗЫ_ИГРЫ } from '../../rules/party';
import { currentYear, G, type Seat } from '../../rules/state';
import { relationCard } from './diplomacy-panel';

/**
 * Players are read from G at each call, so a card rendered after an order shows the new state.
 */
const card = (me: Seat, other: Seat) => markupText(relationCard(G.players[me], G.players[other]));

// Without a screen there are no pictures of stations.
beforeEach(() => void vi.spyOn(console, 'warn').mockReturnValue());
afterEach(() => void vi.restoreAllMocks());

test('a computer power at war shows how willing it is, also while its own offer stands', () => {
  host.store = memoryStore();
  newGame({ size: 'small', opponents: 2, seed: 5 });
  markContact(0, 1);
  setDiploState(0, 1, 'war');
  G.diploOffers = [{ fromId: 1, toId: 0, kind: 'peace', sum: 0, year: currentYear() }];
  expect(card(0, 1)).toContain(t('diplo.willingness'));
});

test('an offer is shown as sent to its sender alone, and only until it is answered', () => {
  host.store = memoryStore();
  newGame({ size: 'small', opponents: 2, seed: 5, места: [{}, {}], живыхМест: 2 });
  markContact(0, 1);
  setDiploState(0, 1, 'war');
  // Index 0 is the card as seat 0 sees it, index 1 as seat 1 does. After seat 0 asks for peace,
  // [true, false] means that the sender alone sees the note.
  const isWaiting = () => [0, 1].map((seat) => card(seat, 1 - seat).includes(t('diplo.awaitingPerson')));
  expect(isWaiting()).toEqual([false, false]);
  ПРИКАЗЫ_ИГРЫ.дипломатия(0, { кому: 1, состояние: 'peace' }, orderEnvironment());
  expect(isWaiting()).toEqual([true, false]);
  refuseOffer(G.diploOffers![0]);
  expect(isWaiting()).toEqual([false, false]);
});
