/** A socket of its own brings the lobby the open games, and every change of them, for as long as the lobby is open. */
import { parseMessage, socketAddress } from '../link';
import type { WatcherMessage } from '../messages';

/**
 * A phone that has slept or changed its network may keep a dead socket open for minutes. So whoever hears nothing for a
 * while asks anew; only an answer that doesn't come tells that there is no link.
 */
const ANSWERS_WITHIN = 8000;
const ASKS_AGAIN_AFTER = 2000;
/** All whom a server has left with its end come back to the next one, and not at the same moment. */
const ASKS_AGAIN_WITHIN = 4000;

let сетьЗритель: WebSocket | null = null;
let nextLook: ReturnType<typeof setTimeout> | undefined;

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
  сетьЗритель = watcher;
  let isAnswered = false;
  const lookAgainAfter = (wait: number) => {
    clearTimeout(nextLook);
    nextLook = setTimeout(() => {
      if (!isAnswered) куда(null);
      сетьСмотретьСписок(адрес, куда);
    }, wait);
  };
  lookAgainAfter(ANSWERS_WITHIN);
  watcher.onmessage = ({ data }) => {
    const message = parseMessage<WatcherMessage>(data);
    if (сетьЗритель !== watcher || message?.вид !== 'список') return;
    isAnswered = true;
    lookAgainAfter(ANSWERS_WITHIN);
    куда(message.комнаты);
  };
  watcher.onclose = () => {
    if (сетьЗритель !== watcher) return;
    lookAgainAfter(ASKS_AGAIN_AFTER + Math.random() * ASKS_AGAIN_WITHIN);
    куда(null);
  };
}

export function сетьЗакрытьСписок(): void {
  const watcher = сетьЗритель;
  сетьЗритель = null;
  clearTimeout(nextLook);
  watcher?.close();
}
