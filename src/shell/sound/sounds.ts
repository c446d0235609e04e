/** The sound effects: which there are, how loud each is, and how many of one may sound at once. */
import { clamp, settings } from '../../rules/state';
import { fetchSound } from './fetch-sound';
import { ARE_FILES_LOCAL, playEffectFile } from './file-players';
import { giveWayToFanfare } from './sounds-music';
import { hear, isAsleep, speakers, wakeSpeakers } from './speakers';

interface Effect {
  /** How many may sound at the same time. */
  readonly дорожек: number;
  readonly громкость: number;
  /** No two shots or hits are quite the same. */
  readonly varies?: true;
  /** Music in another key would spoil it. */
  readonly isFanfare?: true;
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
  laser: { дорожек: 6, громкость: 0.4, varies: true },
  missile: { дорожек: 4, громкость: 0.5, varies: true },
  hit: { дорожек: 6, громкость: 0.45, varies: true },
  shield: { дорожек: 4, громкость: 0.4, varies: true },
  explosion: { дорожек: 4, громкость: 0.6, varies: true },
  win: { дорожек: 1, громкость: 0.7, isFanfare: true },
  lose: { дорожек: 1, громкость: 0.7, isFanfare: true },
  alarm: { дорожек: 1, громкость: 0.65 },
  mutiny: { дорожек: 1, громкость: 0.6 },
  research: { дорожек: 1, громкость: 0.6 },
  artifact: { дорожек: 1, громкость: 0.65 },
  captured: { дорожек: 1, громкость: 0.7 },
  lost: { дорожек: 1, громкость: 0.7 },
} satisfies Record<string, Effect>;

export type SoundName = keyof typeof ЗВУКИ;

export const ЗВУК_ПАПКА = 'audio/sfx/';
/** Below this nothing can be heard. */
const SILENCE = 0.01;
const SLOWEST = 0.5;
const FASTEST = 2.5;
/** Milliseconds after which a sound no longer belongs to what it tells of. */
const TOO_LATE = 400;
/** Seconds within which a second one would only make the first louder. */
const AT_ONCE = 0.04;
const CUT_WITHIN = 0.03;
const PITCH_VARIES = 0.06;
const LOUDNESS_VARIES = 0.2;
/** The music needs a moment to give way. */
const FANFARE_WAITS = 0.3;
/** Share of a fanfare; then it only dies away. */
const MUSIC_BACK_AFTER = 0.7;

interface Voice {
  readonly source: AudioBufferSourceNode;
  readonly volume: GainNode;
  readonly began: number;
}

const _склад = new Map<SoundName, Promise<AudioBuffer>>();
/** In the order in which they began. */
const voices = new Map<SoundName, Voice[]>();

/** Plays an effect once; an unknown name, a refusal or a failure is silence. */
export function звук(имя: string, доля = 1, скорость = 1): void {
  if (settings.sfxOn === false || !Object.hasOwn(ЗВУКИ, имя)) return;
  const name = имя as SoundName;
  const loudness = Math.min(1, _громкостьЗвуков() * ЗВУКИ[name].громкость * доля);
  if (!(loudness > SILENCE) || isAsleep) return;
  const rate = clamp(скорость || 1, SLOWEST, FASTEST);
  const context = speakers();
  if (context) play(context, name, loudness, rate).catch(() => {});
  else if (ARE_FILES_LOCAL) playEffectFile(fileOf(name), ЗВУКИ[name].дорожек, loudness, rate);
}

/** Lets every effect come before it is needed; until then each comes when it is first played. */
export function завестиЗвуки(): void {
  const context = settings.sfxOn === false ? null : speakers();
  if (!context) return;
  for (const name of Object.keys(ЗВУКИ) as SoundName[]) load(context, name).catch(() => {});
}

export function _громкостьЗвуков(): number {
  if (settings.sfxOn === false) return 0;
  return ((settings.volMaster ?? 100) / 100) * ((settings.volSfx ?? 70) / 100);
}

async function play(context: AudioContext, name: SoundName, loudness: number, rate: number): Promise<void> {
  const asked = performance.now();
  const [buffer] = await Promise.all([load(context, name), wakeSpeakers()]);
  if (performance.now() - asked > TOO_LATE) return;
  const { дорожек, varies, isFanfare }: Effect = ЗВУКИ[name];
  const now = context.currentTime;
  const sounding = voices.get(name) ?? [];
  if (sounding.some(({ began }) => now - began < AT_ONCE)) return;
  if (sounding.length >= дорожек) cutOff(sounding.shift()!, now);
  voices.set(name, sounding);

  const playbackRate = varies ? rate * vary(PITCH_VARIES) : rate;
  const source = new AudioBufferSourceNode(context, { buffer, playbackRate });
  const volume = new GainNode(context, { gain: varies ? loudness * vary(LOUDNESS_VARIES) : loudness });
  source.connect(volume).connect(context.destination);
  const voice = { source, volume, began: now };
  sounding.push(voice);
  source.onended = () => {
    if (sounding.includes(voice)) sounding.splice(sounding.indexOf(voice), 1);
  };
  hear(source);
  if (isFanfare) giveWayToFanfare(FANFARE_WAITS + MUSIC_BACK_AFTER * buffer.duration);
  source.start(isFanfare ? now + FANFARE_WAITS : 0);
}

/** A sound that breaks off at once would crack. */
function cutOff({ source, volume }: Voice, now: number): void {
  volume.gain.setTargetAtTime(0, now, CUT_WITHIN / 5);
  source.stop(now + CUT_WITHIN);
}

const fileOf = (name: SoundName): string => `${ЗВУК_ПАПКА}${name}.mp3`;

const vary = (most: number): number => 1 + most * (2 * Math.random() - 1);

function load(context: AudioContext, name: SoundName): Promise<AudioBuffer> {
  const known = _склад.get(name);
  if (known) return known;
  const buffer = fetchEffect(context, name);
  _склад.set(name, buffer);
  buffer.catch(() => _склад.delete(name));
  return buffer;
}

async function fetchEffect(context: AudioContext, name: SoundName): Promise<AudioBuffer> {
  return context.decodeAudioData(await fetchSound(fileOf(name)));
}
