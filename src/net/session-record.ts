/**
 * What this client knows of its link to a room and of the room's party: one record for the whole run. Anybody may read
 * it, and its headings say who writes.
 */
import type { NetworkYears } from '../client/rooms/net-room';
import { USUAL_NETWORK_YEAR } from '../client/year-time';
import type { PlayerId, RoomState, SharedPause } from './messages';

type Writable<T> = { -readonly [Field in keyof T]: T[Field] };

export interface Session extends Writable<NetworkYears> {
  // The link (`link.ts`).
  сокет: WebSocket | null;
  /** The link is up. */
  вкл: boolean;

  // Where the player wants to be (`session/wanted-room.ts`).
  адрес: string | null;
  имяИгрока?: string;
  /** That of a new room comes from the server. */
  код: string | null;
  /** The player left by choice, or the party is over: nothing leads back. */
  ушёлСам?: boolean;

  // The room (`session/`, and the room's screen in `lobby/`).
  я: PlayerId | null;
  ведущий: boolean;
  комната: RoomState | null;
  /** Hears how the room stands, and of a lost link: whoever waits to be let in, and then the room's screen. */
  наОбновление: ((room: RoomState | null) => void) | null;
  /** The running return after a lost link. */
  возврат?: ReturnType<typeof setInterval> | null;
  /** The players of the party, in seat order. */
  мест?: readonly PlayerId[];
  зритель?: boolean;

  // The start of the party (`session/party-start.ts`, `party/server-states.ts`).
  /** The party is being loaded, and the newest state that has come meanwhile. */
  грузимся?: boolean;
  свежееСостояние?: string | null;

  // The running party (`party/`).
  пауза: SharedPause | null;
  отсчёт: number | null;
  годПришёл: number | null;
  шагГода: number;
  времяСнимка?: number;
  /** The turn of the last state. */
  последнийГод: number | null;
  последнийСнимок?: number;
  просилСнимок?: number;
  перехвачено?: boolean;
  полосаТаймер?: ReturnType<typeof setInterval>;

  // For whoever looks into a running client.
  отправлено: number;
  снимковПринято: number;
  отставаний: number;
  последнийОтказ?: string;
  последняяОшибка?: string;
  вернулисьБезЗаставки?: boolean;
}

export const СЕТЬ: Session = {
  сокет: null,
  вкл: false,
  я: null,
  код: null,
  ведущий: false,
  комната: null,
  пауза: null,
  отсчёт: null,
  адрес: null,
  последнийГод: null,
  годПришёл: null,
  шагГода: USUAL_NETWORK_YEAR,
  наОбновление: null,
  отправлено: 0,
  снимковПринято: 0,
  отставаний: 0,
};
