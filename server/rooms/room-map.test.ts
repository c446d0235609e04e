import { beforeEach, expect, test } from 'vitest';
import type { Member } from './room';
import { openRoomMap, type RoomMap } from './room-map';

const host = { id: 'anna', address: '', lostAt: null } as unknown as Member;

/** Whether each code that was asked for is free: the database says so late. */
let answers: ((isFree: boolean) => void)[];
let lease: { id: string; isHeld(): boolean };
let rooms: RoomMap;

beforeEach(() => {
  answers = [];
  lease = { id: 'here', isHeld: () => true };
  const execute = () =>
    new Promise((resolve) => answers.push((isFree) => resolve({ rowsAffected: Number(isFree) })));
  rooms = openRoomMap({ database: { execute }, lease, settings: { mostRooms: 1 } } as never);
});

test('a room is open once its code is its own, and takes its place before', async () => {
  const made = rooms.make(host);
  expect(await rooms.make(host)).toBe('busy');
  // The code is that of a party which rests.
  answers[0](false);
  await expect.poll(() => answers.length).toBe(2);
  expect(rooms.all()).toEqual([]);
  answers[1](true);
  const room = await made;
  expect(rooms.all()).toEqual([room]);
});

test('a room never opens whose code another server may have taken meanwhile', async () => {
  const made = rooms.make(host);
  lease.id = 'struck off, and back as another';
  answers[0](true);
  await expect(made).rejects.toThrow();
  expect(rooms.all()).toEqual([]);
});
