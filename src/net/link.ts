/**
 * The link to a room's server. It knows nobody who uses it: whoever enters a room says once who hears of the link, and
 * when it is opened again, the same ones do. Several sockets may be on their way at once, but only the one that the
 * record holds may change it.
 */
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
  lost(): void;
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

/** Changes when the player enters or leaves a room: a socket of an earlier visit is of no use any more. */
export let roomVisit = 0;
let events: Partial<LinkEvents> = {};
let lastAttempt = 0;
let сетьПульсТаймер: ReturnType<typeof setInterval> | undefined;
let missed = 0;
let lastSign: ReturnType<typeof setTimeout> | undefined;
/** The address of the server that has been heard to answer a heartbeat. Not every server does. */
let answeringServer: string | null = null;

export async function openLink(
  адрес: string,
  имя: string,
  код: string | null,
  toldOf: Partial<LinkEvents> = events,
): Promise<void> {
  const ownVisit = roomVisit;
  events = toldOf;
  Object.assign(СЕТЬ, { ушёлСам: false, адрес, имяИгрока: имя, код });
  events.asked?.();
  const socket = new WebSocket(partyAddress(адрес, имя, код));
  await new Promise<void>((done, fail) => {
    const late = setTimeout(() => {
      fail(new Error('The server has not answered'));
      socket.close();
    }, CONNECT_WITHIN);
    socket.onopen = () => {
      clearTimeout(late);
      if (ownVisit !== roomVisit || сетьИдёт()) {
        fail(new Error('Another link is in use'));
        socket.close();
        return;
      }
      СЕТЬ.сокет = socket;
      СЕТЬ.вкл = true;
      сетьПульс();
      events.opened?.();
      done();
    };
    socket.onmessage = ({ data }) => {
      if (СЕТЬ.сокет !== socket) return;
      signOfLife();
      receive(data);
    };
    socket.onclose = () => {
      clearTimeout(late);
      fail(new Error('The link has closed'));
      loseLink(socket);
    };
  });
}

/** By choice, so that nothing leads back. */
export function closeLink(): void {
  roomVisit++;
  stopPulse();
  const { сокет } = СЕТЬ;
  Object.assign(СЕТЬ, { ушёлСам: true, сокет: null, вкл: false, код: null });
  сокет?.close();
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

/** Waits for answers too: a network that dies silently leaves the socket open for minutes. */
function сетьПульс(): void {
  stopPulse();
  сетьПульсТаймер = setInterval(() => {
    const { сокет } = СЕТЬ;
    if (!сокет || !сетьИдёт()) return;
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

function partyAddress(адрес: string, имя: string, код: string | null): string {
  const version = globalThis.ОБНОВЛЕНИЕ?.версия;
  const seat = СЕТЬ.я ?? heldSeat();
  const news = lastNewsSeen(код, seat);
  // By the clock, numbers also grow over a reload.
  lastAttempt = Math.max(Date.now(), lastAttempt + 1);
  const query = new URLSearchParams({
    имя,
    кто: сетьМояПримета(),
    ...(version && { версия: version }),
    ...(код && { код }),
    // A request that a bad link delivers late must not take the place of a later one.
    attempt: String(lastAttempt),
    ...(код && seat && { seat }),
    ...(news && { news: String(news) }),
  });
  // Only forms write a space as a plus.
  return `${socketAddress(адрес)}/?${String(query).replaceAll('+', '%20')}`;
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
