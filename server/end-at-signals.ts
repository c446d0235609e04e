/** How a server's program ends: whoever tells it to, and however often, it hands its parties over first. */
import { isatty } from 'node:tty';
import type { GameServer } from './game-server';

/** Until then all signals belong to one stop: it is told to every process, and some of them pass it on. */
const LONG_END = 3000;

/** Answers with the way to end it without a signal. */
export function endAtSignals(server: GameServer): () => void {
  let isEnding = false;
  const end = async () => {
    if (isEnding) return;
    isEnding = true;
    // Whoever reads them, such as `tee`, has been told to end as well.
    for (const output of [process.stdout, process.stderr]) output.on('error', () => {});
    setTimeout(offerHaste, LONG_END);
    await server.close();
    process.exit();
  };
  process.on('SIGINT', end).on('SIGTERM', end);
  // A terminal that closes ends what runs at it, but not what `nohup` has taken away. Node forgets that difference.
  process.on('SIGHUP', [0, 1, 2].some(isatty) ? end : () => {});
  return end;
}

function offerHaste(): void {
  console.log('The parties are still being stored. Ctrl+C ends the server without that.');
  process.on('SIGINT', () => process.exit(1));
}
