import { constants, inflateRawSync } from 'node:zlib';
import { expect, test } from 'vitest';
import { mulberry32, withRandom } from '../../src/rules';
import { createParty, type HostedParty, liveYear, storedText, textsFor } from './hosted-party';
import { PARTY_END } from './party-tasks';

const YEARS = 60;

/** Each party with chance of its own, so that it can be played again. */
function begin(seed: number) {
  const party = createParty({ size: 'small', opponents: 3, seed, места: [{}, { раса: 'krogan' }] });
  const chance = mulberry32(seed);
  return { party, live: () => withRandom(chance, () => liveYear(party)) };
}

test('parties that share a thread don’t touch each other', () => {
  const alone = [3, 4].map((seed) => {
    const { party, live } = begin(seed);
    for (let year = 0; year < YEARS; year++) live();
    return storedText(party);
  });
  const together = [3, 4].map(begin);
  for (let year = 0; year < YEARS; year++) for (const { live } of together) live();
  expect(together.map(({ party }) => storedText(party))).toEqual(alone);
});

test('every seat is told its own news, once, however long it was away', () => {
  const { party } = begin(5);
  const tell = (text: string, кому?: number) =>
    party.state.toastQueue.push({ text, kind: 'good', data: { кому } });
  tell('for all');
  tell('for "krogan" \\ only', 1);
  liveYear(party);
  const told = (seat: number) => read(party, seat).toastQueue.map(({ text }) => text);
  expect(told(0)).toContain('for all');
  expect(told(0)).toEqual([]);
  liveYear(party);
  expect(told(1).slice(0, 2)).toEqual(['for all', 'for "krogan" \\ only']);
  expect({ ...read(party, 1) }).toEqual(JSON.parse(storedText(party)));
});

function read(party: HostedParty, seat: number): HostedParty['state'] {
  const { common, news } = textsFor(party, [seat]);
  const packed = Buffer.concat([common, news.get(seat) ?? Buffer.alloc(0)]);
  const json = inflateRawSync(packed, { finishFlush: constants.Z_SYNC_FLUSH }).toString();
  return JSON.parse(JSON.parse(json + PARTY_END));
}
