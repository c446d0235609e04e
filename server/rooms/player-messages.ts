/** What players say in a room. Nothing in a message is taken on trust: neither its form nor its sender's rights. */
import type { ClientMessage } from '../../src/net/messages';
import { isPlainRecord } from '../../src/rules';
import type { RoomServices } from './kept-room';
import { send } from './links';
import { sendScore, tellChange, tellSoon } from './party-telling';
import { type Member, type Room, type SentOrder, tellRoom } from './room';
import { readName, readNumber, readRaceChoice, readWishes } from './room-settings';
import { giveOrder, startParty } from './running-party';
import { setPause } from './shared-pause';
import { noteMapDrawn } from './when-years-run';

export interface Speaker {
  readonly services: RoomServices;
  readonly room: Room;
  readonly member: Member;
  /** Takes a player out of a room whose party has not begun. */
  sendAway(member: Member): void;
}

type Fields = Readonly<Record<string, unknown>>;
type Handlers = Readonly<Record<ClientMessage['вид'], (speaker: Speaker, message: Fields) => unknown>>;

const FEWEST_HUMANS = 2;
const LONGEST_ID = 60;

const handlers: Handlers = {
  // Every message counts as a sign of life; this one is only that, in both directions, and tells which news arrived.
  пульс({ member }, { news }) {
    member.newsSeen = readNumber(news) ?? member.newsSeen;
    if (member.greetings) member.greetings--;
    send(member.link, { вид: 'пульс' });
  },
  дайСостояние({ services, room, member }) {
    if (member.link) member.link.isDue = true;
    tellSoon(services, room);
  },
  кабинет({ services, room, member }, { кто }) {
    if ((typeof кто !== 'string' && typeof кто !== 'number') || String(кто).length > LONGEST_ID) return;
    // Whoever looks in at a party that is over may be another person with the same device.
    if (!room.party?.scores || !member.account) member.account = String(кто);
    sendScore(services, room, member);
  },
  mapDrawn: ({ room, member }) => noteMapDrawn(room, member),
  пауза({ services, room, member }, { надо }) {
    const before = room.party?.pause;
    setPause(room, member, надо === true);
    // Its players want to look at the party, which they may last have been told two years ago.
    if (!before && room.party?.pause) tellChange(services, room);
  },
  приказ({ services, room, member }, { приказ, number }) {
    if (isOrder(приказ)) return giveOrder(services, room, member, приказ, readNumber(number));
  },
  объявить(speaker, { настройки }) {
    if (mayPrepare(speaker)) announce(speaker.room, настройки);
  },
  раса({ room, member }, choice) {
    if (room.party) return;
    Object.assign(member, readRaceChoice(choice));
    if (choice.имя) member.name = readName(choice.имя);
    tellRoom(room);
  },
  готов({ room, member }, { готов }) {
    if (room.party) return;
    member.isReady = готов === true;
    tellRoom(room);
  },
  выгнать(speaker, { кто }) {
    const unwanted = speaker.room.members.find(({ id }) => id === кто);
    if (!mayPrepare(speaker) || !unwanted || unwanted === speaker.member) return;
    speaker.sendAway(unwanted);
  },
  async старт(speaker, { настройки }) {
    const { room, services } = speaker;
    if (!mayPrepare(speaker)) return;
    if (room.members.length < FEWEST_HUMANS || !room.members.every(({ isReady }) => isReady)) return;
    announce(room, настройки);
    await startParty(services, room);
  },
};

export async function hear(speaker: Speaker, text: string): Promise<void> {
  const message = parse(text);
  const kind = message?.вид;
  if (!message || typeof kind !== 'string' || !Object.hasOwn(handlers, kind)) return;
  await handlers[kind as ClientMessage['вид']](speaker, message);
}

function mayPrepare({ room, member }: Speaker): boolean {
  return room.host === member && !room.party;
}

function announce(room: Room, settings: unknown): void {
  room.settings = readWishes(settings, room);
  tellRoom(room);
}

function isOrder(value: unknown): value is SentOrder {
  return isPlainRecord(value) && typeof value.что === 'string';
}

function parse(text: string): Fields | null {
  try {
    const value: unknown = JSON.parse(text);
    return isPlainRecord(value) ? value : null;
  } catch {
    return null;
  }
}
