/** A player of a network party without a screen: says what it is told to, and remembers what it hears. */
import { connect, type NetConnectOpts, type Socket } from 'node:net';
import { setTimeout as pause } from 'node:timers/promises';
import WebSocket from 'ws';
import type { ClientMessage, ServerMessage } from '../src/net/messages';
import type { GameState } from '../src/rules';
import { PATIENCE } from './patience';

type Kind = ServerMessage['вид'];
type Heard<K extends Kind> = Extract<ServerMessage, { вид: K }>;

export interface RoomClient {
  readonly socket: WebSocket;
  readonly heard: ServerMessage[];
  /** The party as last told, with the years counted on since. */
  party: GameState | null;
  seat: number;
  /** Its public name in the room. */
  id: string;
  say(message: ClientMessage): void;
  /** The next message of this kind that passes the test, or one heard before but not yet taken. */
  hear<K extends Kind>(kind: K, test?: (message: Heard<K>) => boolean): Promise<Heard<K>>;
  closed: Promise<number>;
}

export interface ClientOptions {
  readonly port: number;
  readonly name: string;
  readonly version: string;
  readonly token?: string;
  readonly code?: string;
  /** Of this machine's own ones, from which it comes. */
  readonly address?: string;
  /** The seat that its window held. */
  readonly held?: string;
  /** The number of its attempt to connect. */
  readonly attempt?: number;
  /** So many headers without a meaning follow the true ones. */
  readonly filler?: number;
}

const HEARTBEAT = 5000;
const PIECE = 500;
const BETWEEN_PIECES = 5;

export async function joinRoom({
  port,
  name,
  version,
  token = name,
  code,
  held,
  attempt,
  address,
  filler = 0,
}: ClientOptions): Promise<RoomClient> {
  const query = new URLSearchParams({
    имя: name,
    кто: token,
    версия: version,
    ...(code && { код: code }),
    ...(held && { seat: held }),
    ...(attempt && { attempt: String(attempt) }),
  });
  const socket = new WebSocket(`ws://127.0.0.1:${port}/?${query}`, {
    localAddress: address,
    finishRequest: (request) => request.setHeader('a', Array(filler).fill('b')).end(),
    ...(filler ? { createConnection: speakSlowly as typeof connect } : {}),
  });
  const waiting = new Set<() => void>();
  const heartbeat = setInterval(() => client.say({ вид: 'пульс', news: client.party?.lastNews }), HEARTBEAT);
  const client: RoomClient = {
    socket,
    heard: [],
    party: null,
    seat: -1,
    id: '',
    say(message) {
      if (socket.readyState === WebSocket.OPEN) socket.send(JSON.stringify(message));
    },
    hear: <K extends Kind>(kind: K, test: (message: Heard<K>) => boolean = () => true) =>
      new Promise<Heard<K>>((resolve, reject) => {
        const look = () => {
          const place = client.heard.findIndex((each) => each.вид === kind && test(each as Heard<K>));
          if (place < 0) return;
          clearTimeout(timer);
          waiting.delete(look);
          resolve(client.heard.splice(place, 1)[0] as Heard<K>);
        };
        const timer = setTimeout(() => {
          waiting.delete(look);
          const kinds = client.heard.map(({ вид }) => вид).join(' ');
          reject(new Error(`${name} has not heard ${kind}, only: ${kinds}`));
        }, PATIENCE);
        waiting.add(look);
        look();
      }),
    closed: new Promise((resolve) => {
      socket.on('close', (code) => {
        clearInterval(heartbeat);
        resolve(code);
      });
    }),
  };
  socket.on('message', (data) => {
    const message = JSON.parse(String(data)) as ServerMessage;
    take(client, message);
    client.heard.push(message);
    for (const look of [...waiting]) look();
  });
  await new Promise((resolve, reject) => {
    socket.once('open', resolve);
    socket.once('error', reject);
  });
  return client;
}

/** What a client's screen would show. */
function take(client: RoomClient, message: ServerMessage): void {
  if (message.вид === 'ты') client.id = message.id;
  if (message.вид === 'начали') {
    client.party = JSON.parse(message.состояние);
    client.seat = message.твоёМесто ?? -1;
    client.say({ вид: 'mapDrawn' });
  }
  if (message.вид === 'состояние') client.party = JSON.parse(message.данные);
  if (message.вид === 'событие' && client.party) client.party.turn = message.данные.turn;
}

/** Its first words, the request, leave in so many packets that no server takes them for a flood. */
function speakSlowly(options: NetConnectOpts): Socket {
  const socket = connect(options);
  const write = async (request: string) => {
    Reflect.deleteProperty(socket, 'write');
    for (let at = 0; at < request.length; at += PIECE) {
      socket.write(request.slice(at, at + PIECE));
      await pause(BETWEEN_PIECES);
    }
  };
  return Object.assign(socket, { write });
}
