/** The page's way to the device's loudspeakers: one audio context for all effects and all music. */

let context: AudioContext | null = null;
let isAsleep = false;

/** Nothing where the browser has no such thing: then the game is silent. */
export function speakers(): AudioContext | null {
  try {
    context ??= new AudioContext();
  } catch {}
  return context;
}

/**
 * Lets sounds be heard. A browser may refuse before the player's first touch, and a phone takes the loudspeakers away
 * for a call, so every touch asks again.
 */
export async function wakeSpeakers(): Promise<void> {
  if (!isAsleep && context && context.state !== 'running') await context.resume().catch(() => {});
}

/** Everything that sounds stops where it is, and goes on from there. */
export function putSpeakersToSleep(asleep: boolean): void {
  isAsleep = asleep;
  if (!asleep) void wakeSpeakers();
  else context?.suspend().catch(() => {});
}
