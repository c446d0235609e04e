/** Rooms of four people and two computer powers, a hundred years into their parties, as a server that starts finds them. */
import { packForStore } from '../server/party/hosted-party';
import type { Member, Room, RunningParty } from '../server/rooms/room';
import { claimRoom, storeRoom } from '../server/rooms/room-store';
import { takeLease } from '../server/server-lease';
import type { Settings } from '../server/server-settings';
import { openDatabase } from '../server/store/database';
import { fingerprint } from '../server/store/secrets';
import type { GameState } from '../src/rules';
import { playParty } from './headless';

export const PEOPLE = 4;
const COMPUTERS = 2;
const AGE = 100;
/** Of different ages too: in some years parties are stored, or told in full. */
const DIFFERENT_PARTIES = 15;

/** An order that a player may give at any time. */
export const someOrder = () =>
  JSON.stringify({ вид: 'приказ', приказ: { что: 'хозяйство', пределКонвоев: Math.random() * 100 } });

export async function storeAgedRooms(settings: Settings, amount: number): Promise<void> {
  const database = await openDatabase(settings);
  const lease = await takeLease(database, { address: 'before', length: 1e6, onDoubt() {}, onLoss() {} });
  const agedParties = Array.from({ length: DIFFERENT_PARTIES }, (_, i) => agedParty(i + 1, AGE + i));
  for (let i = 0; i < amount; i++) {
    const { turn, text } = agedParties[i % agedParties.length];
    const members = Array.from(
      { length: PEOPLE },
      (_, seat): Member => ({
        id: `${i}-${seat}`,
        address: '',
        token: fingerprint(tokenOf(i, seat)),
        name: `P${seat}`,
        race: '',
        spec: '',
        color: '',
        isReady: true,
        link: null,
        lostAt: null,
        playedAt: Date.now(),
        account: null,
        orders: [],
        newsSeen: 0,
        pauseSpent: 0,
      }),
    );
    const party = {
      id: `load-${i}`,
      nonces: members.map(({ id }) => id),
      turn,
      scores: null,
    } as unknown as RunningParty;
    const room = { code: codeOf(i), address: '', members, host: members[0], settings: {}, party };
    await claimRoom(database, lease.id, room as unknown as Room);
    await storeRoom(database, lease.id, room as unknown as Room, text);
  }
  await lease.end();
  await database.close();
}

function agedParty(seed: number, years: number): { turn: number; text: Uint8Array } {
  const party: GameState = playParty({
    size: 'medium',
    opponents: PEOPLE + COMPUTERS - 1,
    seed,
    years,
    onlyComputers: true,
    playOn: true,
  });
  party.over = false;
  party.сетеваяИгра = true;
  for (const player of party.players.slice(0, PEOPLE)) player.isAI = false;
  return { turn: party.turn, text: packForStore({ state: party, news: [], lastNews: 0 }) };
}

export function addressOf(room: number, seat: number, version: string): string {
  const query = new URLSearchParams({
    имя: `P${seat}`,
    кто: tokenOf(room, seat),
    версия: version,
    код: codeOf(room),
  });
  return `/?${query}`;
}

/** The address of a room's players, or of each of them. Every one of this kind is the machine itself. */
export function householdOf(room: number, seat = 0): string {
  return `127.${1 + seat}.${room >> 8}.${room & 255 || 255}`;
}

function codeOf(room: number): string {
  return room
    .toString(26)
    .padStart(4, '0')
    .replace(/./g, (digit) => String.fromCharCode(65 + Number.parseInt(digit, 26)));
}

function tokenOf(room: number, seat: number): string {
  return `load-${room}-${seat}`;
}
