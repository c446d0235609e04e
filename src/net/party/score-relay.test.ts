/** The score of a party that is over, whose room's server signs it as often as it is asked. */
import { beforeEach, expect, test, vi } from 'vitest';
import { memoryStore } from '../../../test/headless';
import { pause } from '../../client/pause';
import { neighbours } from '../../client/rooms';
import { t } from '../../lang';
import { host } from '../../rules/host';
import type { GameState } from '../../rules/state';
import { claimScore, collectScores, relayScore } from './score-relay';

const MINUTE = 60_000;
const PARTY = { сетеваяИгра: true, turn: 301, players: [{ score: 7 }] } as unknown as GameState;
const ADDRESS = 'ws://server/?код=ABCD';

const toasts: string[] = [];
/** Whom the site names as the owner of this device's key. Nobody while it is out of reach. */
let signedIn: string | null;
let links = 0;

const sign = () => ({ счёт: 7, ts: Date.now(), nonce: 'once', подпись: 'signed', account: 'anna' });

class RoomSocket {
  onopen?: () => void;
  onmessage?: (event: { data: string }) => void;
  onclose?: () => void;

  constructor() {
    links++;
    setTimeout(() => this.onopen?.());
  }
  send(): void {
    setTimeout(() => this.onmessage?.({ data: JSON.stringify({ вид: 'заверено', ...sign() }) }));
  }
  close(): void {
    this.onclose?.();
  }
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('WebSocket', RoomSocket);
  host.store = memoryStore();
  toasts.length = 0;
  links = 0;
  signedIn = 'anna';
  Object.assign(neighbours, {
    deviceKeyRead: undefined,
    showToast: (text: string) => toasts.push(text),
    кабинетКлюч: () => 'key',
    кабинетКтоЯ: async () => signedIn && { id: signedIn },
    async кабинетОтправитьИтог({ ts }: { ts: number }) {
      if (!signedIn) throw new TypeError('Failed to fetch');
      return { ok: true, verified: signedIn === 'anna' && Date.now() - ts < 5 * MINUTE };
    },
  });
  return () => vi.useRealTimers();
});

test('a score is asked for until the site has counted it, and its failure is told once', async () => {
  signedIn = null;
  void claimScore(PARTY, ADDRESS);
  await vi.advanceTimersByTimeAsync(10_000);
  void collectScores();
  await vi.advanceTimersByTimeAsync(10 * MINUTE);
  expect([toasts, links]).toEqual([[t('kab.scoreFail')], 0]);
  signedIn = 'anna';
  await vi.advanceTimersByTimeAsync(10 * MINUTE);
  expect([toasts.slice(1), links]).toEqual([[t('kab.scoreSent')], 1]);
  await vi.advanceTimersByTimeAsync(100 * MINUTE);
  expect([toasts.length, links]).toEqual([2, 1]);
});

test('a signature that has grown old while the phone slept is replaced by a new one', async () => {
  void claimScore(PARTY, ADDRESS);
  signedIn = null;
  void relayScore(sign());
  await vi.advanceTimersByTimeAsync(1000);
  vi.setSystemTime(Date.now() + 6 * MINUTE);
  signedIn = 'anna';
  await vi.advanceTimersByTimeAsync(10_000);
  expect([toasts, links]).toEqual([[t('kab.scoreSent')], 1]);
});

test('so is one that has lain unread with a page that slept', async () => {
  void claimScore(PARTY, ADDRESS);
  const score = sign();
  vi.setSystemTime(Date.now() + 6 * MINUTE);
  void relayScore(score);
  await vi.advanceTimersByTimeAsync(1000);
  expect([toasts, links]).toEqual([[t('kab.scoreSent')], 1]);
});

test('a party may end before the device has found the key', async () => {
  let key: string | null = null;
  const deviceKeyRead = pause(9000).then(() => {
    key = 'key';
  });
  Object.assign(neighbours, {
    deviceKeyRead,
    кабинетКлюч: () => key,
    кабинетКтоЯ: async () => key && { id: 'anna' },
  });
  void claimScore(PARTY, ADDRESS);
  void relayScore(sign());
  await vi.advanceTimersByTimeAsync(10_000);
  void collectScores();
  await vi.advanceTimersByTimeAsync(1000);
  expect(toasts).toContain(t('kab.scoreSent'));
});

test('a score waits for the one who has earned it while another person is signed in', async () => {
  signedIn = 'boris';
  void claimScore(PARTY, ADDRESS);
  void relayScore(sign());
  await vi.advanceTimersByTimeAsync(10 * MINUTE);
  expect([toasts, links]).toEqual([[], 0]);
  signedIn = 'anna';
  void collectScores();
  await vi.advanceTimersByTimeAsync(1000);
  expect([toasts, links]).toEqual([[t('kab.scoreSent')], 1]);
});

test('and while nobody is', async () => {
  Object.assign(neighbours, { кабинетКлюч: () => null });
  signedIn = null;
  void claimScore(PARTY, ADDRESS);
  await vi.advanceTimersByTimeAsync(0);
  void relayScore(sign());
  await vi.advanceTimersByTimeAsync(MINUTE);
  expect([toasts, links]).toEqual([[], 0]);
  Object.assign(neighbours, { кабинетКлюч: () => 'key' });
  signedIn = 'anna';
  void collectScores();
  await vi.advanceTimersByTimeAsync(1000);
  expect([toasts, links]).toEqual([[t('kab.scoreSent')], 1]);
});

test('nor does a score that is being handed in go with the key of another person', async () => {
  const keys: (string | null)[] = [];
  const upload = neighbours.кабинетОтправитьИтог!;
  neighbours.кабинетОтправитьИтог = async (score) => {
    keys.push(signedIn);
    if (keys.length === 1) throw new TypeError('Failed to fetch');
    return upload(score);
  };
  void claimScore(PARTY, ADDRESS);
  void relayScore(sign());
  await vi.advanceTimersByTimeAsync(1000);
  signedIn = 'boris';
  await vi.advanceTimersByTimeAsync(MINUTE);
  expect([toasts, keys]).toEqual([[], ['anna']]);
  signedIn = 'anna';
  void collectScores();
  await vi.advanceTimersByTimeAsync(1000);
  expect([toasts, keys]).toEqual([[t('kab.scoreSent')], ['anna', 'anna']]);
});
