/** What this client knows of its link to a room and of the room's party: one record for the whole run. */
import type { NetworkYears } from '../client/rooms/net-room';
import { USUAL_NETWORK_YEAR } from '../client/year-time';
import type { Seat } from '../rules/state';
import type { PlayerId, RoomState, SharedPause } from './messages';

type Writable<T> = { -readonly [Field in keyof T]: T[Field] };

export interface Session extends Writable<NetworkYears> {
  сокет: WebSocket | null;
  /** The link is up. */
  вкл: boolean;
  я: PlayerId | null;
  /** The room's code. */
  код: string | null;
  ведущий: boolean;
  комната: RoomState | null;
  пауза: SharedPause | null;
  отсчёт: number | null;
  адрес: string | null;
  /** The turn of the last state. */
  последнийГод: number | null;
  годПришёл: number | null;
  шагГода: number;
  /** The room screen's redraw. */
  наОбновление: ((room: RoomState | null) => void) | null;

  имяИгрока?: string;
  /** The player left by choice, so nothing leads back. */
  ушёлСам?: boolean;
  /** The running return after a lost link. */
  возврат?: ReturnType<typeof setInterval> | null;
  /** The players of the party, in seat order. */
  мест?: readonly PlayerId[];
  зритель?: boolean;
  /** The own seat, as the server named it. */
  seat?: Seat;
  /** The party is being loaded, since when, and the newest state that has come meanwhile. */
  грузимся?: boolean;
  грузимсяС?: number;
  свежееСостояние?: string | null;
  времяСнимка?: number;
  последнийСнимок?: number;
  просилСнимок?: number;
  перехвачено?: boolean;
  полосаТаймер?: ReturnType<typeof setInterval>;
  /** The last turn whose arrival was marked, by a state or by a year's number alone. */
  markedTurn?: number;
  /** A shared pause lay in the current year, which then says nothing of the length of years. */
  yearWasPaused?: boolean;
  pausedSince?: number | null;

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
