/** The sound effects: which there are, how loud each is, and how many of one may sound at once. */
import { clamp, settings } from '../../rules/state';

interface Effect {
  /** Tracks that may sound at the same time. */
  readonly дорожек: number;
  readonly громкость: number;
}

export const ЗВУКИ = {
  click: { дорожек: 3, громкость: 0.35 },
  'fleet-send': { дорожек: 2, громкость: 0.55 },
  'build-start': { дорожек: 2, громкость: 0.5 },
  'build-done': { дорожек: 2, громкость: 0.6 },
  'ship-ready': { дорожек: 2, громкость: 0.6 },
  colony: { дорожек: 1, громкость: 0.7 },
  'year-tick': { дорожек: 2, громкость: 0.25 },
  denied: { дорожек: 2, громкость: 0.45 },
  laser: { дорожек: 6, громкость: 0.4 },
  missile: { дорожек: 4, громкость: 0.5 },
  hit: { дорожек: 6, громкость: 0.45 },
  shield: { дорожек: 4, громкость: 0.4 },
  explosion: { дорожек: 4, громкость: 0.6 },
  win: { дорожек: 1, громкость: 0.7 },
  lose: { дорожек: 1, громкость: 0.7 },
  alarm: { дорожек: 1, громкость: 0.65 },
  mutiny: { дорожек: 1, громкость: 0.6 },
  research: { дорожек: 1, громкость: 0.6 },
  artifact: { дорожек: 1, громкость: 0.65 },
  captured: { дорожек: 1, громкость: 0.7 },
  lost: { дорожек: 1, громкость: 0.7 },
} as const satisfies Record<string, Effect>;

export type SoundName = keyof typeof ЗВУКИ;

export const ЗВУК_ПАПКА = 'audio/sfx/';
/** Below this nothing can be heard. */
const SILENCE = 0.01;
const SLOWEST = 0.5;
const FASTEST = 2.5;

const _склад = new Map<string, HTMLAudioElement[]>();

/** Plays an effect once; an unknown name, a refusal or a failure is silence. */
export function звук(имя: string, доля = 1, скорость = 1): void {
  if (settings.sfxOn === false || !Object.hasOwn(ЗВУКИ, имя)) return;
  const effect = ЗВУКИ[имя as SoundName];
  const volume = _громкостьЗвуков() * effect.громкость * доля;
  if (!(volume > SILENCE)) return;
  try {
    завестиЗвуки();
    const track = freeTrack(_склад.get(имя)!, effect.дорожек);
    track.currentTime = 0;
    track.volume = clamp(volume, 0, 1);
    // A faster shot shall sound higher, too.
    track.preservesPitch = false;
    track.playbackRate = clamp(скорость || 1, SLOWEST, FASTEST);
    track.play().catch(() => {});
  } catch {}
}

/** At the first effect of the run. In the menu only that one's file is asked for. */
export function завестиЗвуки(): void {
  if (_склад.size) return;
  for (const name of Object.keys(ЗВУКИ)) {
    const track = new Audio();
    track.preload = 'none';
    track.src = `${ЗВУК_ПАПКА}${name}.mp3`;
    _склад.set(name, [track]);
  }
}

/** Lets every effect's file come. */
export function loadEffects(): void {
  if (settings.sfxOn === false) return;
  завестиЗвуки();
  for (const [track] of _склад.values()) track.preload = 'auto';
}

export function _громкостьЗвуков(): number {
  if (settings.sfxOn === false) return 0;
  return ((settings.volMaster ?? 100) / 100) * ((settings.volSfx ?? 70) / 100);
}

/**
 * A silent track, a new copy, or the one that has played longest. Copies share the loaded file and are made only
 * when they are needed: phones allow a page no more than a few dozen players.
 */
function freeTrack(tracks: HTMLAudioElement[], limit: number): HTMLAudioElement {
  const silent = tracks.find((track) => track.paused || track.ended);
  if (silent) return silent;
  if (tracks.length < limit) {
    const copy = tracks[0].cloneNode() as HTMLAudioElement;
    tracks.push(copy);
    return copy;
  }
  return tracks.reduce((longest, track) => (track.currentTime >= longest.currentTime ? track : longest));
}
