/** Clients that mean the server harm, each bounded: they must not be felt by anybody else. */
import { connect } from 'node:net';
import { setTimeout as pause } from 'node:timers/promises';
import { packPiece } from '../server/party/packed-messages';
import { type LightSocket, openLightSocket } from './light-socket';

export interface Target {
  readonly port: number;
  /** Of a seat in one of the hostile clients' own rooms, counted from 0. */
  addressOf(room: number, seat: number): string;
  /** Of a room yet to be made. */
  readonly newRoom: string;
  /** Hears how many states a player has been told whose friends they are. */
  onSecond(states: number): void;
}

export const HOSTILE_ROOMS = 2;
const SEATS = 4;
const ROOM_MAKERS = 2;
const PACKERS = 20;
/** Just below what the server takes for a flood. */
const MESSAGE_EVERY = 55;
const HEARTBEAT_EVERY = 5000;
const ROOM_EVERY = 100;
const FORM_EVERY = 500;
const FLOOD_EVERY = 2000;
const FLOOD_LINKS = 400;
const FLOOD_HANGS_UP_AFTER = 300;
/** Every address of this kind is the machine itself; the players come from other ones. */
const HARM_FROM = '127.0.0.8';
const FLOOD_FROM = '127.0.0.9';
/** Or what one does would use up what the server lets another one do. */
const ownAddress = (i: number) => `127.0.1.${i + 1}`;

const orderText = (order: object) => JSON.stringify({ вид: 'приказ', приказ: order });
/** An order that costs the server much and changes nothing. */
const ORDER = orderText({ что: 'снятьОчередь', звезда: 'none' });
/** What the others have to be told, each time. */
const SWITCHES = [true, false].map((isOn) => orderText({ что: 'convoys', isOn }));
const FILES = 'GET /index.html HTTP/1.1\r\nHost: game\r\n\r\n'.repeat(500);
const HEARTBEAT = JSON.stringify({ вид: 'пульс' });
const ASK = JSON.stringify({ вид: 'дайСостояние' });
/** A hundred bytes on their way. */
const PACKED = packPiece('x'.repeat(30_000));
/** Marks that a reader of names would put in order, which takes long. */
const FORM = `password=correct+horse&form=f&name=${'\u0301'.repeat(32_000)}${'\u0316'.repeat(32_000)}`;

export async function harmRooms({ port, addressOf, newRoom, onSecond }: Target): Promise<{ end(): void }> {
  const timers: NodeJS.Timeout[] = [];
  const sockets = new Set<LightSocket>();
  let hasEnded = false;
  let states = 0;

  /** Comes back whenever the link is cut. */
  const keepSaying = async (
    address: string,
    say: (socket: LightSocket, times: number) => void,
    from = HARM_FROM,
  ) => {
    for (let times = 0; !hasEnded; await pause(MESSAGE_EVERY)) {
      const socket = await openLightSocket(port, address, () => {}, from).catch(() => null);
      if (!socket) continue;
      sockets.add(socket);
      const timer = setInterval(() => say(socket, times++), MESSAGE_EVERY);
      await socket.closed;
      clearInterval(timer);
      sockets.delete(socket);
    }
  };
  const ways: ((socket: LightSocket, times: number) => void)[] = [
    (socket) => {
      socket.stopReading();
      socket.send(ASK);
    },
    (socket) => socket.send(ORDER),
    (socket, times) => socket.send(SWITCHES[times % 2]),
  ];
  const [friend, ...seats] = Array.from({ length: HOSTILE_ROOMS * SEATS }, (_, i) =>
    addressOf(Math.floor(i / SEATS), i % SEATS),
  );
  const hear = (beginning: string) => {
    if (beginning.includes('"состояние"')) states++;
  };
  const befriended = await openLightSocket(port, friend, hear);
  sockets.add(befriended);
  seats.forEach((address, i) => void keepSaying(address, ways[i % ways.length], ownAddress(i)));
  for (let i = 0; i < PACKERS; i++) void keepSaying('/?список=1', (socket) => socket.sendPacked(PACKED));
  const tellStates = () => {
    onSecond(states);
    states = 0;
  };
  const makeRoom = async () => {
    sockets.add(await openLightSocket(port, newRoom, () => {}, HARM_FROM));
  };
  timers.push(
    setInterval(() => befriended.send(HEARTBEAT), HEARTBEAT_EVERY),
    setInterval(tellStates, 1000),
    ...Array.from({ length: ROOM_MAKERS }, () =>
      setInterval(() => void makeRoom().catch(() => {}), ROOM_EVERY),
    ),
    ...['signin', 'signup'].map((page) => setInterval(() => sendForm(port, page), FORM_EVERY)),
    setInterval(() => floodWithRequests(port), FLOOD_EVERY),
  );
  return {
    end() {
      hasEnded = true;
      timers.forEach(clearInterval);
      for (const socket of sockets) socket.end();
    },
  };
}

function sendForm(port: number, page: string): void {
  const socket = connect({ port, host: '127.0.0.1', localAddress: HARM_FROM });
  socket.on('error', () => {});
  const head = ['Host: game', 'Sec-Fetch-Site: same-origin', `Content-Length: ${Buffer.byteLength(FORM)}`];
  socket.write([`POST /kabinet/${page} HTTP/1.1`, ...head, 'Connection: close', '', FORM].join('\r\n'));
  socket.resume();
}

/** Asks for files without end and hangs up. */
function floodWithRequests(port: number): void {
  for (let i = 0; i < FLOOD_LINKS; i++) {
    const socket = connect({ port, host: '127.0.0.1', localAddress: FLOOD_FROM });
    socket.on('error', () => {});
    socket.write(FILES);
    setTimeout(() => socket.destroy(), FLOOD_HANGS_UP_AFTER);
  }
}
