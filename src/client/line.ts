/**
 * Who may use the line to the server: what the player waits for has it to itself, and music, effects, what later
 * windows show and the copy for the time without a network come when it is free.
 */
import { pause } from './pause';

/** Milliseconds after the player's last touch. */
const REST = 3000;
const LOOKS_EVERY = 500;
const TOUCHES = ['pointerdown', 'pointermove', 'keydown', 'wheel'];

let awaited = 0;
let touched = 0;
let whenFree: (() => void)[] = [];

export function watchTouches(): void {
  const touch = () => {
    touched = performance.now();
  };
  for (const kind of TOUCHES) addEventListener(kind, touch, { passive: true, capture: true });
}

/** Keeps the line for this arrival. */
export async function withLine<Result>(arrival: Promise<Result>): Promise<Result> {
  awaited++;
  try {
    return await arrival;
  } finally {
    awaited--;
    if (isLineFree()) {
      for (const goOn of whenFree) goOn();
      whenFree = [];
    }
  }
}

export function isLineFree(): boolean {
  return awaited === 0;
}

/** The player waits for nothing, and does nothing that could make him wait in a moment. */
export function isPlayerResting(): boolean {
  return isLineFree() && !document.hidden && performance.now() - touched > REST;
}

export function lineToBeFree(): Promise<void> {
  return new Promise((goOn) => {
    if (isLineFree()) goOn();
    else whenFree.push(goOn);
  });
}

export async function playerToRest(): Promise<void> {
  while (!isPlayerResting()) await pause(LOOKS_EVERY);
}
