import { afterEach, expect, test, vi } from 'vitest';
import { allowancesByName } from '../allowances';
import type { PartyAnswer, PartyTask } from '../party/party-tasks';
import type { RoomServices } from './kept-room';
import type { Member, Room } from './room';
import { endParty, giveOrder, startParty } from './running-party';

afterEach(() => void vi.useRealTimers());

test('a party whose room is lost while it is made never begins', async () => {
  const asked: PartyTask['what'][] = [];
  let made: (answer: PartyAnswer) => void;
  const ask = (_: string, { what }: PartyTask) => {
    asked.push(what);
    return new Promise<PartyAnswer>((resolve) => {
      if (what === 'create') made = resolve;
    });
  };
  const services = {
    settings: { yearLength: 1 },
    threads: { has: () => true, ask },
  } as unknown as RoomServices;
  const members = ['ANNA', 'BORIS'].map((name) => ({ name, link: null }) as Member);
  const room = { members, settings: {}, emptySince: 0, party: null } as unknown as Room;
  const starts = startParty(services, room);
  endParty(services, room.party!);
  made!({} as PartyAnswer);
  await starts;
  expect(asked).toEqual(['create', 'close']);
});

test('an address whose orders take a second of the threads’ time waits for more, and no other one does', async () => {
  vi.useFakeTimers();
  const carriedOut: number[] = [];
  const ask = async (_: string, { number = 0 }: { number?: number }) => {
    carriedOut.push(number);
    return { took: 300 };
  };
  const threadTime = allowancesByName(100, 1000);
  const services = { threads: { has: () => true, ask }, threadTime } as unknown as RoomServices;
  const members = ['home', 'home', 'elsewhere'].map(
    (address) => ({ address, orders: [] }) as unknown as Member,
  );
  const room = { members, party: { isOpen: true } } as unknown as Room;
  const order = (member: Member, number: number) =>
    void giveOrder(services, room, member, { что: 'convoys' }, number);
  for (let i = 1; i <= 50; i++) for (const member of members.slice(0, 2)) order(member, i);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(carriedOut.length).toBeLessThan(30);
  order(members[2], 100);
  await vi.advanceTimersByTimeAsync(0);
  expect(carriedOut.at(-1)).toBe(100);
});
