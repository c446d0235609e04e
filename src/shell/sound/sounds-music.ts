/** The music: a calm theme, and a threat track while the player's colonies are in danger or a battle is shown. */

import { byId, onClick, setText } from '../../client/page-elements';
import { atWar } from '../../rules/fleet';
import { G, getPlayer, playerColonies, saveSettings, settings, моёМесто } from '../../rules/state';

/** The track that is meant, also while music is off. */
export let musicState: 'theme' | 'threat' = 'theme';
/** A battle is on screen. */
let __идётБой = false;
let waitsForLine = false;

/** The platform may refuse music before the first touch, so that touch starts it. */
export function wireMusic(): void {
  updateMusicIcon();
  onClick('btn-music-toggle', toggleMusic);
  document.addEventListener('click', tryPlayMusic, { once: true });
  document.addEventListener('touchstart', tryPlayMusic, { once: true, passive: true });
}

export async function loadMusic(lineIsFree?: Promise<void>): Promise<void> {
  if (!lineIsFree) return loadTrack('theme');
  waitsForLine = true;
  await lineIsFree;
  waitsForLine = false;
  playCurrentTrack();
}

/** Until then a track leaves the line to what is waited for. Who plays no music is sent none. */
export function loadTrack(track: typeof musicState): void {
  const loaded = player(track);
  if (loaded && settings.musicOn) loaded.preload = 'auto';
}

/** Goes on from where the track stands. */
export function playCurrentTrack(): void {
  if (settings.musicOn && !waitsForLine)
    player(musicState)
      ?.play()
      .catch(() => {});
}

export function tryPlayMusic(): void {
  playCurrentTrack();
}

export function toggleMusic(): void {
  settings.musicOn = !settings.musicOn;
  saveSettings(settings);
  // Who asks for music gets it at once.
  waitsForLine = false;
  if (settings.musicOn) playCurrentTrack();
  else for (const track of musicPlayers()) track.pause();
  updateMusicIcon();
}

export function updateMusicIcon(): void {
  const button = byId('btn-music-toggle');
  setText(button, settings.musicOn ? '🔊' : '🔇');
  button?.setAttribute('aria-pressed', String(settings.musicOn));
}

/** The threat always starts from its beginning; the theme goes on where it was left. */
export function updateThreatMusic(): void {
  if (!settings.musicOn) return;
  const wanted = isThreatened() ? 'threat' : 'theme';
  if (wanted === musicState) return;
  player(musicState)?.pause();
  const threat = player('threat');
  if (wanted === 'threat' && threat) threat.currentTime = 0;
  musicState = wanted;
  playCurrentTrack();
}

/** Back to the theme, when the threat plays. */
export function returnToTheme(): void {
  if (musicState !== 'threat') return;
  player('threat')?.pause();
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

/** The players of both tracks, as far as the page has them. */
export function musicPlayers(): HTMLAudioElement[] {
  return [player('theme'), player('threat')].filter((track) => track !== null);
}

function player(track: typeof musicState): HTMLAudioElement | null {
  return byId<HTMLAudioElement>(track === 'threat' ? 'threat-music' : 'bg-music');
}
