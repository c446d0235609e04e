/** The party of a room from its start to its end: its years, and the orders of its players. */
import { randomUUID } from 'node:crypto';
import type { OrderRefusal } from '../../src/rules';
import { newNonce } from '../site/score-table';
import { askParty, keepParty, keepSoon, type RoomServices } from './kept-room';
import { send } from './links';
import { yearClock } from './party-clock';
import { tellChange, tellSoon, tellYear } from './party-telling';
import type { Member, NumberedOrder, Room, RunningParty, SentOrder } from './room';
import { readRoomSettings } from './room-settings';
import { noteYear, stopTime } from './when-years-run';

/** One press can order about every ship. Whoever orders more has to wait. */
const MOST_WAITING_ORDERS = 400;
const ORDER_FAILED: OrderRefusal = 'приказ не удалось выполнить';

export function newRunningParty(
  services: RoomServices,
  room: Room,
  stored?: Partial<RunningParty>,
): RunningParty {
  const { yearLength } = services.settings;
  // Parties that come back together share out the time, or all their years would fall on one moment.
  const firstYear = stored ? Math.random() * yearLength : yearLength;
  return {
    id: randomUUID(),
    address: room.address,
    nonces: room.members.map(newNonce),
    turn: 1,
    fallen: [],
    scores: null,
    ...stored,
    clock: yearClock(yearLength, firstYear, () => liveYear(services, room)),
    isPlayed: false,
    pause: null,
    held: null,
    awaited: new Set(),
    resume: undefined,
    isOpen: true,
    opening: undefined,
    tellAt: 0,
    telling: undefined,
    isTelling: false,
    keeping: undefined,
  };
}

/** Makes the party as the host's settings want it. When that fails, the room stays as it was. */
export async function startParty(services: RoomServices, room: Room): Promise<void> {
  const { size, victory, difficulty, seed, боты } = readRoomSettings(room.settings, room.members);
  const party = newRunningParty(services, room);
  room.party = party;
  try {
    await services.threads.ask(party, {
      what: 'create',
      options: {
        size,
        victory,
        difficulty,
        seed,
        боты,
        opponents: room.members.length - 1 + боты.length,
        места: room.members.map(({ name, race, spec, color }) => ({
          имя: name,
          раса: race || undefined,
          spec: spec || undefined,
          цвет: color || undefined,
        })),
      },
    });
  } catch (error) {
    console.error('A party could not be made:', error);
    endParty(services, party);
    room.party = null;
    return;
  }
  // Another server may have the room by now.
  if (!party.isOpen) return;
  tellSoon(services, room);
  party.awaited = new Set(room.members);
  noteYear(room);
  void keepParty(services, room);
}

/** The orders of one player are carried out one after another, so that they never crowd out those of the others. */
export async function giveOrder(
  services: RoomServices,
  room: Room,
  member: Member,
  order: SentOrder,
  number?: number,
): Promise<void> {
  const { orders } = member;
  if (!room.party?.isOpen) return;
  if (orders.length >= MOST_WAITING_ORDERS) {
    send(member.link, { вид: 'отказПриказа', почему: ORDER_FAILED, number });
    return;
  }
  orders.push({ order, number });
  if (orders.length > 1) return;
  while (orders.length) {
    await carryOut(services, room, member, orders[0]);
    orders.shift();
  }
}

export function endParty({ threads }: Pick<RoomServices, 'threads'>, party: RunningParty): void {
  party.isOpen = false;
  stopTime(party);
  clearTimeout(party.telling);
  clearTimeout(party.keeping);
  void threads.ask(party, { what: 'close' }).catch(() => {});
}

async function carryOut(
  services: RoomServices,
  room: Room,
  member: Member,
  { order: { что, ...data }, number }: NumberedOrder,
): Promise<void> {
  const seat = room.members.indexOf(member);
  const answer = await askParty(services, room, { what: 'order', seat, name: что, data, number });
  // The player gives the order again where the party goes on.
  if (!room.party?.isOpen) return;
  const refusal = answer ? answer.refusal : ORDER_FAILED;
  if (refusal) send(member.link, { вид: 'отказПриказа', почему: refusal, number });
  if (!answer?.isDone) return;
  keepSoon(services, room);
  tellChange(services, room);
}

/** When it fails, the party is as it was before the year, which is tried again when the next one is due. */
async function liveYear(services: RoomServices, room: Room): Promise<void> {
  const party = room.party!;
  const answer = await askParty(services, room, { what: 'year' });
  if (!answer) return;
  if (answer.scores) {
    party.scores = answer.scores;
    stopTime(party);
  }
  noteYear(room);
  tellYear(services, room);
  if (party.scores) void keepParty(services, room);
  else keepSoon(services, room);
}
