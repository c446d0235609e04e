/** What a room's server and its clients tell each other: one JSON object in each text frame, named by `вид`. */
import type { Order } from '../rules/party';
import type { Difficulty } from '../rules/state/party-records';

/** A connection's public name. Never the secret by which a seat is found again. */
export type PlayerId = string;
export type LinkQuality = 'есть' | 'плохая' | 'нет';

export interface RoomPlayer {
  readonly id: PlayerId;
  readonly имя: string;
  readonly ведущий: boolean;
  readonly готов: boolean;
  /** Race, development direction and colour: empty before a choice. */
  readonly раса: string;
  readonly spec: string;
  readonly цвет: string;
  readonly связь: LinkQuality;
  /** False for one whom the room no longer counts. */
  readonly жив: boolean;
  /** The years wait until this player is there and sees the galaxy. */
  readonly isAwaited?: boolean;
}

export interface BotSeat {
  /** Left to chance when absent. */
  readonly раса: string | null;
  readonly сложность: Difficulty;
}

export interface RoomSettings {
  size: string;
  victory: string;
  difficulty: Difficulty;
  боты: BotSeat[];
  /** Humans, computer seats and free ones. */
  мест: number;
  seed?: number;
  /** Other humans and computer seats, only at the start. */
  opponents?: number;
}

export interface SharedPause {
  /** Who holds it. Empty while nobody is there for whom the years run. */
  readonly кто: PlayerId;
  readonly имя: string;
  /** Milliseconds left; nothing when it lasts until all who are awaited are back. */
  readonly осталось: number | null;
  /** Milliseconds until an ask to go on takes effect; nothing when nobody has asked. */
  readonly просьбаОсталось: number | null;
}

export interface RoomState {
  readonly игроки: readonly RoomPlayer[];
  /** Empty until the host has announced any. */
  readonly настройки: Partial<RoomSettings>;
  readonly пауза: SharedPause | null;
}

export interface RoomListEntry {
  readonly код: string;
  /** The host's name. */
  readonly ведущий: string;
  readonly игроков: number;
  readonly началась: boolean;
  /** The turn of a running party. */
  readonly год?: number;
  readonly настройки: Partial<RoomSettings>;
  readonly расы: readonly string[];
}

/** A final score as the server signs it for a player's studio account. */
export interface SignedScore {
  readonly счёт: number;
  readonly ts: number;
  readonly nonce: string;
  readonly подпись: string;
  /** For which it is signed. */
  readonly account?: string;
}

export type ClientMessage =
  /** The number of the last news that have arrived. */
  | { вид: 'пульс'; news?: number }
  | { вид: 'дайСостояние' }
  /** The party is on screen: the first year may begin. */
  | { вид: 'mapDrawn' }
  /** The id of the player's studio account. */
  | { вид: 'кабинет'; кто: string }
  | { вид: 'пауза'; надо: boolean }
  /** Numbers only grow, and each is carried out once, so an order may be sent again. */
  | { вид: 'приказ'; приказ: Order; number?: number }
  | { вид: 'объявить'; настройки: RoomSettings }
  | { вид: 'раса'; раса: string; spec: string; цвет: string; имя: string }
  | { вид: 'готов'; готов: boolean }
  | { вид: 'выгнать'; кто: PlayerId }
  | { вид: 'старт'; настройки: RoomSettings };

export type ServerMessage =
  /** Answers the one from the client: the link works both ways. */
  | { вид: 'пульс' }
  | { вид: 'ты'; id: PlayerId; код: string; ведущий: boolean }
  | ({ вид: 'комната' } & RoomState)
  | PartyStart
  /** The party's text and its turn. */
  | { вид: 'состояние'; данные: string; год?: number }
  | { вид: 'событие'; что: 'год'; данные: { turn: number } }
  | { вид: 'паузаТикает'; осталось: number | null; просьбаОсталось: number | null }
  | { вид: 'просьбаПродолжить'; имя: string; черезМс: number }
  | { вид: 'снятиеПаузы'; черезМс: number; причина?: 'времяВышло' }
  | { вид: 'отказПаузы' }
  | { вид: 'новыйВедущий'; кто: PlayerId; имя: string }
  | { вид: 'отказПриказа'; почему: string; number?: number }
  | { вид: 'отказ'; причина: Refusal }
  | { вид: 'выгнали' }
  | { вид: 'конец' }
  | ({ вид: 'заверено' } & SignedScore);

/** The party begins, or a player has come back to it. */
export interface PartyStart {
  вид: 'начали';
  /** In seat order. */
  игроки: readonly RoomPlayer[];
  твоёМесто?: number;
  /** This connection only watches. */
  зритель: boolean;
  состояние: string;
}

/**
 * Why a connection is turned away for good: the code is of another version, no seat is free, there is no such room,
 * there is no place for another one, the player's seat went to a newer connection of the same player, or the host has
 * removed the player more than once.
 */
export type Refusal = 'версия' | 'полно' | 'noRoom' | 'busy' | 'replaced' | 'removed';

/** Seats of a room: humans, computer powers and free ones. */
export const FEWEST_SEATS = 2;
export const USUAL_SEATS = 4;

/** The lists of a party whose entries a player is told once. */
export const NEWS_LISTS = ['battleReports', 'toastQueue', 'forcedEvents'] as const;

/** What a socket that only watches the rooms receives. */
export type WatcherMessage = { вид: 'список'; комнаты: readonly RoomListEntry[] };
