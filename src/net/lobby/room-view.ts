/** What the room's screen shows, worked out from what the server and the host have said. */
import { t } from '../../lang';
import { type Race, raceById } from '../../rules/content';
import { ПРЕДЕЛ_ДЕРЖАВ } from '../../rules/party';
import { isLinkComing, сетьИдёт } from '../link';
import type { RoomPlayer, RoomSettings, RoomState } from '../messages';
import { playerColour } from '../player-colour';
import { СЕТЬ } from '../session-record';
import { настройкиКомнаты } from './room-summary';

export interface RoomView {
  readonly players: readonly RoomPlayer[];
  /** Nothing until the server has told of this client. */
  readonly me: RoomPlayer | undefined;
  readonly isHost: boolean;
  readonly settings: RoomSettings;
  /** What is chosen reaches the room. */
  readonly isLinked: boolean;
  readonly isLinkComing: boolean;
  /** People and computer powers. */
  readonly occupied: number;
  /** The race on the card: my own, or the first one while I have none. */
  readonly race: Race;
  readonly spec: string;
  /** Why the party can't begin yet, as the key of a text. */
  readonly obstacle: string | null;
}

/** Computer powers have no names. By these numbers their rows are still told apart when one of them has left. */
const botRows = Array.from({ length: ПРЕДЕЛ_ДЕРЖАВ }, (_, place) => place);

export function botRowAt(place: number): number {
  return botRows[place];
}

export function placeOfBot(row: string): number {
  return botRows.indexOf(Number(row));
}

/** The number is free again, behind all that are in use. */
export function freeBotRow(place: number): void {
  botRows.push(...botRows.splice(place, 1));
}

export function viewRoom(room: RoomState | null): RoomView {
  const players = (room?.игроки ?? []).filter(({ жив }) => жив !== false);
  const me = players.find(({ id }) => id === СЕТЬ.я);
  const settings = настройкиКомнаты(room, players.length);
  const race = raceById(me?.раса || 'terran');
  return {
    players,
    me,
    isHost: СЕТЬ.ведущий,
    settings,
    isLinked: сетьИдёт(),
    isLinkComing: isLinkComing(),
    occupied: players.length + settings.боты.length,
    race,
    spec: me?.spec || race.spec,
    obstacle:
      players.length < 2 ? 'net.needSecond' : players.every(({ готов }) => готов) ? null : 'net.waiting',
  };
}

/** The first other player who holds the race. */
export function holderOf({ players, me }: RoomView, raceId: string): { name: string; colour: string } | null {
  const holder = players.find((player) => player !== me && player.раса === raceId);
  return holder ? { name: holder.имя || t('net.someone'), colour: playerColour(holder.цвет) } : null;
}
