/**
 * The link to the room that the session's record names. There is one at a time, open or on its way, and it knows nobody
 * who uses it: whoever enters a room says who hears of the link, and when it is opened again, the same ones do.
 */
import { t } from '../lang';
import { heldSeat } from './kept/last-room';
import { сетьМояПримета } from './kept/player-token';
import { lastNewsSeen, newsSeen } from './kept/unread-news';
import type { ClientMessage, ServerMessage } from './messages';
import { СЕТЬ } from './session-record';

export interface LinkEvents {
  /** A request leaves, which says what the server need not send again. */
  asked(): void;
  opened(): void;
  heard(message: ServerMessage): void;
  /** Asked at each heartbeat: a link that serves nobody is let go as if it were lost. */
  isLeftAlone(): boolean;
  lost(): void;
}

/** A link on its way. */
interface ComingLink {
  readonly socket: WebSocket;
  readonly outcome: Promise<boolean>;
}

const CONNECT_WITHIN = 6000;
const HEARTBEAT = 5000;
/** A link is taken for dead when so many heartbeats in a row, and the last one for so long, go without a sign. */
const MOST_MISSED = 2;
const LAST_SIGN_WITHIN = 2000;
/** A phone that wakes up needs a moment until its network does. */
const WAKES_WITHIN = 5000;
/** Tells the room that the player has not left by choice. */
const LINK_LOST = 4000;

let events: Partial<LinkEvents> = {};
let coming: ComingLink | null = null;
let lastAttempt = 0;
let сетьПульсТаймер: ReturnType<typeof setInterval> | undefined;
let missed = 0;
let lastSign: ReturnType<typeof setTimeout> | undefined;
/** The address of the server that has been heard to answer a heartbeat. Not every server does. */
let answeringServer: string | null = null;

/**
 * Whoever asks while a link is on its way awaits the same one: the server would take a second one for another window of
 * this player. Fails when the server can't be reached, and answers false when the link was closed on its way.
 */
export async function openLink(toldOf = events): Promise<boolean> {
  if (сетьИдёт()) return true;
  events = toldOf;
  coming ??= connect();
  return coming.outcome;
}

export function isLinkComing(): boolean {
  return coming !== null;
}

/** By choice. A link on its way is only given up: the server keeps the seat to which it may have led already. */
export function closeLink(): void {
  stopPulse();
  const { сокет } = СЕТЬ;
  const givenUp = coming?.socket;
  coming = null;
  Object.assign(СЕТЬ, { сокет: null, вкл: false });
  сокет?.close();
  givenUp?.close(LINK_LOST);
}

export function сетьИдёт(): boolean {
  return СЕТЬ.вкл && СЕТЬ.сокет?.readyState === WebSocket.OPEN;
}

/** What meets a broken link is lost; callers that care ask first. */
export function сетьОтправить(message: ClientMessage): void {
  if (сетьИдёт()) СЕТЬ.сокет?.send(JSON.stringify(message));
}

/** Also tells the server which news it need not keep any longer. */
export function showLife(): void {
  сетьОтправить({ вид: 'пульс', news: newsSeen });
}

export function heartbeatAnswered(): void {
  answeringServer = СЕТЬ.адрес;
}

/** A page that was asleep takes a link for open that its server has long given up. */
export function checkLink(): void {
  const { сокет } = СЕТЬ;
  if (!сокет || !сетьИдёт()) return;
  showLife();
  signOfLife();
  awaitSign(сокет, WAKES_WITHIN);
}

function connect(): ComingLink {
  events.asked?.();
  const socket = new WebSocket(roomAddress());
  const outcome = new Promise<boolean>((done, fail) => {
    const end = (why: string) => {
      clearTimeout(late);
      if (coming?.socket !== socket) return done(false);
      coming = null;
      fail(new Error(why));
    };
    const late = setTimeout(() => {
      end('The server has not answered');
      socket.close(LINK_LOST);
    }, CONNECT_WITHIN);
    socket.onopen = () => {
      clearTimeout(late);
      if (coming?.socket !== socket) return socket.close(LINK_LOST);
      coming = null;
      СЕТЬ.сокет = socket;
      СЕТЬ.вкл = true;
      сетьПульс();
      events.opened?.();
      done(true);
    };
    socket.onmessage = ({ data }) => {
      if (СЕТЬ.сокет !== socket) return;
      signOfLife();
      receive(data);
    };
    socket.onclose = () => {
      end('The link has closed');
      loseLink(socket);
    };
  });
  return { socket, outcome };
}

/** Waits for answers too: a network that dies silently leaves the socket open for minutes. */
function сетьПульс(): void {
  stopPulse();
  // Until the first answer a dead link passes for one of a server that gives none.
  showLife();
  сетьПульсТаймер = setInterval(() => {
    const { сокет } = СЕТЬ;
    if (!сокет || !сетьИдёт()) return;
    if (events.isLeftAlone?.()) return loseLink(сокет);
    showLife();
    if (++missed === MOST_MISSED) awaitSign(сокет, LAST_SIGN_WITHIN);
  }, HEARTBEAT);
}

function stopPulse(): void {
  clearInterval(сетьПульсТаймер);
  signOfLife();
}

/** The silence of a server that answers no heartbeats says nothing of the link. */
function awaitSign(socket: WebSocket, within: number): void {
  if (answeringServer === СЕТЬ.адрес) lastSign = setTimeout(() => loseLink(socket), within);
}

function signOfLife(): void {
  missed = 0;
  clearTimeout(lastSign);
}

/** The closing of a dead socket takes as long as its death would. */
function loseLink(socket: WebSocket): void {
  if (СЕТЬ.сокет !== socket) return;
  Object.assign(СЕТЬ, { сокет: null, вкл: false });
  socket.close(LINK_LOST);
  events.lost?.();
}

/** A message that can't be handled is lost, and the next one is handled as ever. */
function receive(data: unknown): void {
  const message = parseMessage<ServerMessage>(data);
  if (!message) return;
  try {
    events.heard?.(message);
  } catch (error) {
    console.warn(`A message "${message.вид}" could not be handled:`, error);
  }
}

export function roomAddress(): string {
  const { адрес, имяИгрока, код } = СЕТЬ;
  const version = globalThis.ОБНОВЛЕНИЕ?.версия;
  const seat = СЕТЬ.я ?? heldSeat();
  const news = lastNewsSeen(код, seat);
  // By the clock, numbers also grow over a reload.
  lastAttempt = Math.max(Date.now(), lastAttempt + 1);
  const query = new URLSearchParams({
    имя: имяИгрока || t('net.nameless'),
    кто: сетьМояПримета(),
    ...(version && { версия: version }),
    ...(код && { код }),
    // A request that a bad link delivers late must not take the place of a later one.
    attempt: String(lastAttempt),
    ...(код && seat && { seat }),
    ...(news && { news: String(news) }),
  });
  // Only forms write a space as a plus.
  return `${socketAddress(адрес!)}/?${String(query).replaceAll('+', '%20')}`;
}

export function socketAddress(адрес: string): string {
  return адрес.replace(/^http/, 'ws');
}

export function parseMessage<Message extends object>(data: unknown): Message | null {
  try {
    const value: unknown = JSON.parse(String(data));
    return typeof value === 'object' ? (value as Message | null) : null;
  } catch {
    return null;
  }
}
