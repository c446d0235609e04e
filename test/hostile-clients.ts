/** Eleven clients that mean the server harm, each bounded: they must not be felt by anybody else. */
import { connect } from 'node:net';
import { type LightSocket, openLightSocket } from './light-socket';

export interface Target {
  readonly port: number;
  /** Of a seat in one of the hostile clients' own rooms, counted from 0. */
  addressOf(room: number, seat: number): string;
  /** Of a room yet to be made. */
  readonly newRoom: string;
}

export const HOSTILE_ROOMS = 2;
const SEATS = 4;
const ROOM_MAKERS = 2;
/** Just below what the server takes for a flood. */
const MESSAGE_EVERY = 55;
const ROOM_EVERY = 100;
const FLOOD_EVERY = 2000;
const FLOOD_LINKS = 400;
const FLOOD_HANGS_UP_AFTER = 300;
/** Every address of this kind is the machine itself; the players come from another one. */
const FLOOD_FROM = '127.0.0.9';

/** An order that costs the server much and changes nothing. */
const ORDER = JSON.stringify({ вид: 'приказ', приказ: { что: 'снятьОчередь', звезда: 'none' } });
const FILES = 'GET /index.html HTTP/1.1\r\nHost: game\r\n\r\n'.repeat(500);
const ASK = JSON.stringify({ вид: 'дайСостояние' });

export async function harmRooms({ port, addressOf, newRoom }: Target): Promise<{ end(): void }> {
  const sockets: LightSocket[] = [];
  const timers: NodeJS.Timeout[] = [];
  const open = async (address: string) => {
    const socket = await openLightSocket(port, address, () => {});
    sockets.push(socket);
    return socket;
  };
  for (let i = 0; i < HOSTILE_ROOMS * SEATS; i++) {
    const socket = await open(addressOf(Math.floor(i / SEATS), i % SEATS));
    const isDeaf = i % 2 === 0;
    if (isDeaf) socket.stopReading();
    timers.push(setInterval(() => socket.send(isDeaf ? ASK : ORDER), MESSAGE_EVERY));
  }
  for (let i = 0; i < ROOM_MAKERS; i++) {
    timers.push(setInterval(() => void open(newRoom).catch(() => {}), ROOM_EVERY));
  }
  timers.push(setInterval(() => floodWithRequests(port), FLOOD_EVERY));
  return {
    end() {
      timers.forEach(clearInterval);
      for (const socket of sockets) socket.end();
    },
  };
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
