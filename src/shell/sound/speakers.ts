/** The page's way to the device's loudspeakers: one audio context for all effects and all music. */
import { ARE_FILES_LOCAL } from './file-players';

/** An open line to the loudspeakers costs a phone its charge also while nothing is heard. */
const RESTS_AFTER = 3000;

let context: AudioContext | null = null;
export let isAsleep = false;
let sounding = 0;
let rest: ReturnType<typeof setTimeout> | undefined;

/** Nothing among local files, and where the browser has no such thing. */
export function speakers(): AudioContext | null {
  if (ARE_FILES_LOCAL) return null;
  if (context) return context;
  try {
    context = new AudioContext();
    if (isAsleep) suspend();
  } catch {}
  return context;
}

/**
 * Lets sounds be heard. A browser may refuse before the player's first touch, and a phone takes the loudspeakers away
 * for a call, so every touch asks again.
 */
export async function wakeSpeakers(): Promise<void> {
  if (isAsleep || !context) return;
  restSoon();
  if (context.state !== 'running') await context.resume().catch(() => {});
}

/** Keeps the loudspeakers awake until this has ended. */
export function hear(source: AudioScheduledSourceNode): void {
  sounding++;
  source.addEventListener('ended', () => {
    sounding--;
    restSoon();
  });
  void wakeSpeakers();
}

/** Everything that sounds stops where it is, and goes on from there. */
export function putSpeakersToSleep(asleep: boolean): void {
  isAsleep = asleep;
  if (!asleep) void wakeSpeakers();
  else suspend();
}

function restSoon(): void {
  clearTimeout(rest);
  rest = setTimeout(() => {
    if (!sounding) suspend();
  }, RESTS_AFTER);
}

function suspend(): void {
  context?.suspend().catch(() => {});
}
