import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { RoomState } from '../../src/net/messages';
import { newLink } from './links';
import { type Member, type Room, tellRoom } from './room';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('changes of a room are told at once, those without end four times a second, and the last one always', async () => {
  const heard: RoomState[] = [];
  const socket = { readyState: 1, bufferedAmount: 0, send: (text: string) => heard.push(JSON.parse(text)) };
  const member = { id: 'anna', isReady: false, link: newLink(socket as never, null as never) } as Member;
  const room = { members: [member], host: member, settings: {}, told: '' } as unknown as Room;
  const change = async (wait: number) => {
    member.isReady = !member.isReady;
    tellRoom(room);
    await vi.advanceTimersByTimeAsync(wait);
  };
  for (let i = 1; i <= 10; i++) {
    await change(0);
    expect(heard).toHaveLength(i);
  }
  for (let i = 0; i < 181; i++) await change(55);
  expect(heard.length).toBeLessThan(55);
  await vi.advanceTimersByTimeAsync(1000);
  expect(heard.at(-1)!.игроки[0].готов).toBe(member.isReady);
});
