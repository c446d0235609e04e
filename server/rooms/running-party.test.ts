import { expect, test } from 'vitest';
import type { PartyAnswer, PartyTask } from '../party/party-tasks';
import type { RoomServices } from './kept-room';
import type { Member, Room } from './room';
import { endParty, startParty } from './running-party';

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
