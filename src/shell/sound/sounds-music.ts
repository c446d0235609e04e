/** The music: a calm theme, and a threat track while the player's colonies are in danger or a battle is shown. */

import { byId, onClick, setText } from '../../client/page-elements';
import { atWar } from '../../rules/fleet';
import { G, getPlayer, playerColonies, saveSettings, settings, моёМесто } from '../../rules/state';
import { ARE_FILES_LOCAL, playMusicFile } from './file-players';
import { newPiece, type Piece, playPiece, stopPiece } from './piece';
import { isAsleep, speakers, wakeSpeakers } from './speakers';

type Track = 'theme' | 'threat';

/** The track that is meant, also while music is off. */
export let musicState: Track = 'theme';
/** A battle is on screen, and its result is still open. */
let __идётБой = false;
let waitsForLine = false;

/** The page's elements that name the files, and play them where these are local. */
const PLAYERS: Readonly<Record<Track, string>> = { theme: 'bg-music', threat: 'threat-music' };
const pieces: Partial<Record<Track, Piece>> = {};
let output: GainNode | null = null;

/** Time constants of the music's volume. */
const FOLLOWS_SLIDER = 0.03;
const GIVES_WAY = 0.1;
const COMES_BACK = 1;

/**
 * The platform may refuse music before a touch, or take it away for a call: every touch asks for it again, also one that
 * a button keeps to itself.
 */
export function wireMusic(): void {
  updateMusicIcon();
  onClick('btn-music-toggle', toggleMusic);
  for (const touch of ['click', 'touchend', 'keydown'])
    document.addEventListener(touch, tryPlayMusic, { capture: true, passive: true });
}

/** Nothing is played before the line is free, unless the player asks for it. */
export async function holdMusic(lineIsFree: Promise<void>): Promise<void> {
  waitsForLine = true;
  await lineIsFree;
  waitsForLine = false;
  playCurrentTrack();
}

/** Goes on from where the track stands. */
export function playCurrentTrack(): void {
  if (settings.musicOn && musicVolume() && !waitsForLine) void changeTo(musicState);
}

export function tryPlayMusic(): void {
  void wakeSpeakers();
  playCurrentTrack();
}

export function toggleMusic(): void {
  settings.musicOn = !settings.musicOn;
  saveSettings(settings);
  // Who asks for music gets it at once.
  waitsForLine = false;
  if (settings.musicOn) playCurrentTrack();
  else stopMusic();
  updateMusicIcon();
}

export function updateMusicIcon(): void {
  const button = byId('btn-music-toggle');
  setText(button, settings.musicOn ? '🔊' : '🔇');
  button?.setAttribute('aria-pressed', String(settings.musicOn));
}

export function applyMusicVolume(): void {
  if (output) {
    const { gain, context } = output;
    gain.cancelScheduledValues(context.currentTime);
    gain.setTargetAtTime(musicVolume(), context.currentTime, FOLLOWS_SLIDER);
  } else if (!playerOf('theme')?.played.length) return;
  if (musicVolume()) playCurrentTrack();
  else stopMusic();
}

/** A battle's result has a fanfare, and with it the danger is over. */
export function giveWayToFanfare(seconds: number): void {
  __идётБой = false;
  updateThreatMusic();
  if (!output) return;
  const { gain, context } = output;
  gain.cancelScheduledValues(context.currentTime);
  gain.setTargetAtTime(0, context.currentTime, GIVES_WAY);
  gain.setTargetAtTime(musicVolume(), context.currentTime + seconds, COMES_BACK);
}

/** The threat always starts from its beginning; the theme goes on where it was left. */
export function updateThreatMusic(): void {
  if (!settings.musicOn) return;
  const wanted = isThreatened() ? 'threat' : 'theme';
  if (wanted === musicState) return;
  musicState = wanted;
  const { threat } = pieces;
  if (wanted === 'threat' && threat && !threat.run) threat.next = 0;
  if (wanted === 'threat' && ARE_FILES_LOCAL) playerOf(wanted)?.load();
  playCurrentTrack();
}

/** Back to the theme, when the threat plays. */
export function returnToTheme(): void {
  if (musicState !== 'threat') return;
  musicState = 'theme';
  playCurrentTrack();
}

/** A battle is shown, or an enemy fleet is on its way to one of the player's colonies. */
export function isThreatened(): boolean {
  if (!G || G.over) return false;
  if (__идётБой) return true;
  if (!G.ships) return false;
  const seat = моёМесто();
  const colonies = new Set(playerColonies(seat).map((star) => star.id));
  return G.ships.some(({ ownerId, travel }) => {
    if (ownerId === seat || !travel || !colonies.has(travel.toId)) return false;
    const owner = getPlayer(ownerId);
    return owner !== null && (owner.isPirate === true || atWar(ownerId, seat));
  });
}

/** The battle screen tells when its ships stand on the field, and when it closes. */
export function бойНачался(): void {
  __идётБой = true;
  updateThreatMusic();
}

export function бойКончился(): void {
  __идётБой = false;
  updateThreatMusic();
}

/** The other track leaves only when this one is heard, so that nothing is silent between them. */
async function changeTo(track: Track): Promise<void> {
  const player = playerOf(track);
  if (ARE_FILES_LOCAL) playMusicFile(isAsleep ? null : player, musicVolume());
  // What changes while nobody listens would all be heard at once later.
  const context = isAsleep ? null : speakers();
  if (!context || !player) return;
  output ??= openOutput(context);
  pieces[track] ??= newPiece(player.src);
  const isHeard = await playPiece(pieces[track], output);
  const other = pieces[track === 'theme' ? 'threat' : 'theme'];
  if (isHeard && track === musicState && other) stopPiece(other);
}

function playerOf(track: Track): HTMLAudioElement | null {
  return byId<HTMLAudioElement>(PLAYERS[track]);
}

function stopMusic(): void {
  if (ARE_FILES_LOCAL) playMusicFile(null);
  for (const piece of Object.values(pieces)) stopPiece(piece);
}

function openOutput(context: AudioContext): GainNode {
  const gain = new GainNode(context, { gain: musicVolume() });
  gain.connect(context.destination);
  return gain;
}

function musicVolume(): number {
  return ((settings.volMaster ?? 0) / 100) * ((settings.volMusic ?? 0) / 100);
}
