/**
 * The link to a room. Phones lose it often: within a party it comes back by itself, and the server keeps the seat.
 * Several sockets may be on their way at once, but only the one that the session holds may change it.
 */
import { neighbours } from '../client/rooms';
import { t } from '../lang';
import { G } from '../rules/state';
import { forgetGathering, heldSeat } from './kept/last-room';
import { сетьМояПримета } from './kept/player-token';
import { lastNewsSeen } from './kept/unread-news';
import { hideLostLink, showLostLink } from './lost-link';
import type { ClientMessage, ServerMessage, WatcherMessage } from './messages';
import { stopResumeCountdown, сетьНарисоватьПолосу } from './party/shared-pause';
import { giveUpOrders, sendOrdersAgain } from './party/unanswered-orders';
import { dropWaitingStates } from './party-states';
import { сетьПисьмо } from './server-messages';
import { СЕТЬ } from './session-record';

const CONNECT_WITHIN = 6000;
const HEARTBEAT = 5000;
/** A link is taken for dead when so many heartbeats in a row, and the last one for so long, go without a sign. */
const MOST_MISSED = 2;
const LAST_SIGN_WITHIN = 2000;
/** A phone that wakes up needs a moment until its network does. */
const WAKES_WITHIN = 5000;
const RETURN_EVERY = 3000;
const MOST_RETURNS = 60;
/** Tells the room that the player has not left by choice. */
const LINK_LOST = 4000;
const WATCHER_ANSWERS_WITHIN = 5000;

/** Changes when the player enters or leaves a room: a socket of an earlier visit is of no use any more. */
let visit = 0;
let lastAttempt = 0;
let сетьПульсТаймер: ReturnType<typeof setInterval> | undefined;
let missed = 0;
let lastSign: ReturnType<typeof setTimeout> | undefined;
let сетьЗритель: WebSocket | null = null;
/** Rooms change often while the site takes its time. */
let naming: Promise<boolean> | null = null;

/** Enters a room, or makes one without a code. Fails when the server can't be reached. */
export function сетьПодключиться(адрес: string, имя: string, код: string | null): Promise<void> {
  сетьВыйти();
  СЕТЬ.ушёлСам = false;
  return openLink(адрес, имя, код);
}

export function сетьИдёт(): boolean {
  return СЕТЬ.вкл && СЕТЬ.сокет?.readyState === WebSocket.OPEN;
}

/** What meets a broken link is lost; callers that care ask first. */
export function сетьОтправить(message: ClientMessage): void {
  if (сетьИдёт()) СЕТЬ.сокет?.send(JSON.stringify(message));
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
  if (СЕТЬ.answeringServer === СЕТЬ.адрес) lastSign = setTimeout(() => loseLink(socket), within);
}

function signOfLife(): void {
  missed = 0;
  clearTimeout(lastSign);
}

/** Also tells the server which news it need not keep any longer. */
export function showLife(): void {
  сетьОтправить({ вид: 'пульс', news: СЕТЬ.newsSeen });
}

/** A page that was asleep takes a link for open that its server has long given up. */
export function checkLink(): void {
  const { сокет } = СЕТЬ;
  if (!сокет || !сетьИдёт()) return;
  showLife();
  signOfLife();
  awaitSign(сокет, WAKES_WITHIN);
}

/** Leaves the room or the party by choice. */
export function сетьВыйти(): void {
  visit++;
  const { сокет, я } = СЕТЬ;
  giveUpOrders(сетьИдёт());
  // Whoever has not got in yet may still want to.
  if (я) forgetGathering();
  stopReturn();
  stopPulse();
  stopResumeCountdown();
  clearInterval(СЕТЬ.полосаТаймер);
  Object.assign(СЕТЬ, {
    ушёлСам: true,
    сокет: null,
    вкл: false,
    я: null,
    код: null,
    комната: null,
    пауза: null,
    pausedSince: null,
    ведущий: false,
    newsSeen: undefined,
  });
  сокет?.close();
  сетьНарисоватьПолосу();
}

/** Within a party only: in a lobby or a room the player decides where to go. */
export function сетьВернутьсяСама(): void {
  const { ушёлСам, возврат, адрес, код } = СЕТЬ;
  if (ушёлСам || возврат || !G?.сетеваяИгра || !адрес || !код) return;
  сетьСообщение(t('net.reconnecting'));
  showLostLink(t('net.reconnecting'), false);
  let tries = 0;
  let isTrying = false;
  СЕТЬ.возврат = setInterval(() => {
    if (сетьИдёт()) {
      stopReturn();
      сетьСообщение(t('net.backAgain'));
    } else if (++tries > MOST_RETURNS) {
      stopReturn();
      сетьСообщение(t('net.lostForGood'));
      showLostLink(t('net.noLink'), true);
      giveUpOrders(false);
    } else if (!isTrying) {
      // One at a time: the server would take a second one for another window, which ends the first.
      isTrying = true;
      openLink(адрес, СЕТЬ.имяИгрока || t('net.nameless'), код)
        .catch(() => {
          if (СЕТЬ.возврат) сетьПоказатьСвязь();
        })
        .finally(() => {
          isTrying = false;
        });
    }
  }, RETURN_EVERY);
}

/** Tries once to get back into the room, or the party on screen, at the player's wish. */
export async function comeBack(): Promise<boolean> {
  const { адрес, имяИгрока, код, partyCode } = СЕТЬ;
  const room = код ?? partyCode;
  if (!адрес || !room) return false;
  СЕТЬ.ушёлСам = false;
  const ownVisit = visit;
  try {
    await openLink(адрес, имяИгрока || t('net.nameless'), room);
    hideLostLink();
    сетьСообщение(t('net.backAgain'));
    return true;
  } catch {
    // Whoever has left meanwhile is not to be told.
    return ownVisit !== visit;
  }
}

/**
 * So that the server signs the final score for this player's account. The name alone gives no rights. The site may
 * have been out of reach when it was last asked for the name. Answers whether the server was told.
 */
export function сетьНазватьсяКабинетом(): Promise<boolean> {
  naming ??= nameAccount().finally(() => {
    naming = null;
  });
  return naming;
}

async function nameAccount(): Promise<boolean> {
  const user = neighbours.КАБИНЕТ?.человек ?? (await neighbours.кабинетКтоЯ?.());
  if (!user?.id || !сетьИдёт()) return false;
  сетьОтправить({ вид: 'кабинет', кто: String(user.id) });
  return true;
}

export function сетьСообщение(text: string): void {
  neighbours.showToast?.(text);
}

function сетьПоказатьСвязь(): void {
  if (G?.сетеваяИгра || СЕТЬ.комната) сетьСообщение(t('net.lost'));
  СЕТЬ.наОбновление?.(СЕТЬ.комната);
  сетьНарисоватьПолосу();
}

/** Tells every new list of rooms, or nothing when the server can't be reached. */
export function сетьСмотретьСписок(
  адрес: string,
  куда: (rooms: WatcherMessage['комнаты'] | null) => void,
): void {
  сетьЗакрытьСписок();
  let watcher: WebSocket;
  try {
    watcher = new WebSocket(`${socketAddress(адрес)}/?${new URLSearchParams({ список: '1' })}`);
  } catch {
    куда(null);
    return;
  }
  const tell = (rooms: WatcherMessage['комнаты'] | null) => {
    if (сетьЗритель === watcher) куда(rooms);
  };
  сетьЗритель = watcher;
  watcher.onmessage = ({ data }) => {
    const message = parse<WatcherMessage>(data);
    if (message?.вид === 'список') tell(message.комнаты);
  };
  watcher.onerror = () => tell(null);
  setTimeout(() => {
    if (watcher.readyState >= WebSocket.CLOSING) tell(null);
  }, WATCHER_ANSWERS_WITHIN);
}

export function сетьЗакрытьСписок(): void {
  const watcher = сетьЗритель;
  сетьЗритель = null;
  watcher?.close();
}

async function openLink(адрес: string, имя: string, код: string | null): Promise<void> {
  const ownVisit = visit;
  Object.assign(СЕТЬ, { адрес, имяИгрока: имя, код });
  dropWaitingStates();
  const socket = new WebSocket(partyAddress(адрес, имя, код));
  await new Promise<void>((done, fail) => {
    const late = setTimeout(() => {
      fail(new Error('The server has not answered'));
      socket.close();
    }, CONNECT_WITHIN);
    socket.onopen = () => {
      clearTimeout(late);
      if (ownVisit !== visit || сетьИдёт()) {
        fail(new Error('Another link is in use'));
        socket.close();
        return;
      }
      СЕТЬ.сокет = socket;
      СЕТЬ.вкл = true;
      сетьПульс();
      sendOrdersAgain();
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

/** The closing of a dead socket takes as long as its death would. */
function loseLink(socket: WebSocket): void {
  if (СЕТЬ.сокет !== socket) return;
  Object.assign(СЕТЬ, { сокет: null, вкл: false });
  socket.close(LINK_LOST);
  сетьПоказатьСвязь();
  сетьВернутьсяСама();
}

/** A message that can't be handled is lost, and the next one is handled as ever. */
function receive(data: unknown): void {
  const message = parse<ServerMessage>(data);
  if (!message) return;
  try {
    сетьПисьмо(message);
  } catch (error) {
    console.warn(`A message "${message.вид}" could not be handled:`, error);
  }
}

function partyAddress(адрес: string, имя: string, код: string | null): string {
  const version = globalThis.ОБНОВЛЕНИЕ?.версия;
  const seat = СЕТЬ.я ?? heldSeat();
  const newsSeen = СЕТЬ.newsSeen ?? lastNewsSeen(код, seat);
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
    ...(newsSeen && { news: String(newsSeen) }),
  });
  // Only forms write a space as a plus.
  return `${socketAddress(адрес)}/?${String(query).replaceAll('+', '%20')}`;
}

function socketAddress(адрес: string): string {
  return адрес.replace(/^http/, 'ws');
}

function stopReturn(): void {
  clearInterval(СЕТЬ.возврат ?? undefined);
  СЕТЬ.возврат = null;
  hideLostLink();
}

function parse<Message extends object>(data: unknown): Message | null {
  try {
    const value: unknown = JSON.parse(String(data));
    return typeof value === 'object' ? (value as Message | null) : null;
  } catch {
    return null;
  }
}
