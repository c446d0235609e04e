import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { ServerMessage } from '../../src/net/messages';
import { packPiece } from '../party/packed-messages';
import type { RoomServices } from './kept-room';
import { newLink } from './links';
import { tellChange, tellYear } from './party-telling';
import type { Member, Room, RunningParty } from './room';

let heard: ServerMessage[];
let socket: { bufferedAmount: number };
let services: RoomServices;
let room: Room;

beforeEach(() => {
  vi.useFakeTimers();
  heard = [];
  const open = {
    readyState: 1,
    bufferedAmount: 0,
    extensions: '',
    send: (text: string) => heard.push(JSON.parse(String(text))),
  };
  socket = open;
  const link = newLink(open as never, null as never);
  link.knows = 'party';
  const party = {
    isOpen: true,
    scores: null,
    turn: 0,
    tellAt: 0,
    awaited: new Set(),
  } as unknown as RunningParty;
  room = { members: [{ link, newsSeen: 0 } as Member], party } as Room;
  const ask = async () => ({
    turn: party.turn,
    texts: { common: packPiece('"{'), news: new Map(), lastNews: 0 },
  });
  services = { threads: { has: () => true, ask } } as unknown as RoomServices;
});
afterEach(() => void vi.useRealTimers());

const change = async (wait: number) => {
  tellChange(services, room);
  await vi.advanceTimersByTimeAsync(wait);
};

test('whoever doesn’t keep up is sent one state for all that were missed', async () => {
  socket.bufferedAmount = 1e7;
  for (let i = 0; i < 20; i++) await change(1000);
  expect(heard).toEqual([]);
  socket.bufferedAmount = 0;
  room.party!.turn = 21;
  await change(1000);
  expect(heard).toEqual([{ вид: 'состояние', год: 21, данные: '{}' }]);
});

test('orders are told at once, those without end twice a second, and a year waits for none of them', async () => {
  for (let i = 1; i <= 3; i++) {
    await change(100);
    expect(heard).toHaveLength(i);
  }
  for (let i = 0; i < 180; i++) await change(55);
  expect(heard.length).toBeGreaterThan(18);
  expect(heard.length).toBeLessThan(26);

  heard = [];
  room.party!.turn = 3;
  tellYear(services, room);
  await vi.advanceTimersByTimeAsync(1);
  expect(heard).toMatchObject([{ год: 3 }]);
  await vi.advanceTimersByTimeAsync(3000);
  await change(0);
  expect(heard).toHaveLength(2);
});
