import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { ServerMessage } from '../../src/net/messages';
import { packPiece } from '../party/packed-messages';
import type { RoomServices } from './kept-room';
import { newLink } from './links';
import { tellChange } from './party-telling';
import type { Member, Room, RunningParty } from './room';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('whoever doesn’t keep up is sent one state for all that were missed', async () => {
  const heard: ServerMessage[] = [];
  const socket = {
    readyState: 1,
    bufferedAmount: 1e7,
    extensions: '',
    send: (text: string) => heard.push(JSON.parse(String(text))),
  };
  const link = newLink(socket as never, null as never);
  let turn = 0;
  const ask = async () => ({ turn, texts: { common: packPiece('"{'), news: new Map(), lastNews: 0 } });
  const services = { threads: { has: () => true, ask } } as unknown as RoomServices;
  const party = { isOpen: true, scores: null, tellAt: 0, awaited: new Set() } as unknown as RunningParty;
  const room = { members: [{ link, newsSeen: 0 } as Member], party } as Room;
  const change = async () => {
    turn++;
    tellChange(services, room);
    await vi.advanceTimersByTimeAsync(1000);
  };
  link.knows = 'party';
  for (let i = 0; i < 20; i++) await change();
  expect(heard).toEqual([]);
  socket.bufferedAmount = 0;
  await change();
  expect(heard).toEqual([{ вид: 'состояние', год: 21, данные: '{}' }]);
});
