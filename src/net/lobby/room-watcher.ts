/** A socket of its own brings the lobby the open games, and every change of them. */
import { parseMessage, socketAddress } from '../link';
import type { WatcherMessage } from '../messages';

const ANSWERS_WITHIN = 5000;

let сетьЗритель: WebSocket | null = null;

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
    const message = parseMessage<WatcherMessage>(data);
    if (message?.вид === 'список') tell(message.комнаты);
  };
  watcher.onerror = () => tell(null);
  setTimeout(() => {
    if (watcher.readyState >= WebSocket.CLOSING) tell(null);
  }, ANSWERS_WITHIN);
}

export function сетьЗакрытьСписок(): void {
  const watcher = сетьЗритель;
  сетьЗритель = null;
  watcher?.close();
}
