import { expect, test, vi } from 'vitest';
import { memoryStore } from '../../../test/headless';
import { markupText, t } from '../../lang';
import { markContact, refuseOffer, setDiploState } from '../../rules/fleet';
import { host } from '../../rules/host';
import { newGame, orderEnvironment, ПРИКАЗЫ_ИГРЫ } from '../../rules/party';
import { G, type Seat } from '../../rules/state';
import { relationCard } from './diplomacy-panel';

test('an offer is shown as sent to its sender alone, and only until it is answered', () => {
  // Without a screen there are no pictures of stations.
  vi.spyOn(console, 'warn').mockReturnValue();
  host.store = memoryStore();
  newGame({ size: 'small', opponents: 2, seed: 5, места: [{}, {}], живыхМест: 2 });
  markContact(0, 1);
  setDiploState(0, 1, 'war');
  const card = (me: Seat) => markupText(relationCard(G.players[me], G.players[1 - me]));
  const isWaiting = () => [0, 1].map((seat) => card(seat).includes(t('diplo.awaitingPerson')));
  expect(isWaiting()).toEqual([false, false]);
  ПРИКАЗЫ_ИГРЫ.дипломатия(0, { кому: 1, состояние: 'peace' }, orderEnvironment());
  expect(isWaiting()).toEqual([true, false]);
  refuseOffer(G.diploOffers![0]);
  expect(isWaiting()).toEqual([false, false]);
  vi.restoreAllMocks();
});
