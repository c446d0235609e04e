/**
 * A game that is opened from local files may not read its sounds as data, and its audio graph gets only silence from
 * them. There the browser's plain players play them.
 */

export const ARE_FILES_LOCAL = globalThis.location?.protocol === 'file:';

const effects = new Map<string, HTMLAudioElement[]>();

/** At most `most` of one effect sound at once: then the one that has played longest begins anew. */
export function playEffectFile(address: string, most: number, volume: number, playbackRate: number): void {
  const players = effects.get(address) ?? [];
  effects.set(address, players);
  let player = players.find(({ paused }) => paused);
  if (!player && players.length < most) {
    player = new Audio(address);
    players.push(player);
  }
  player ??= players.reduce((far, other) => (other.currentTime >= far.currentTime ? other : far));
  Object.assign(player, { currentTime: 0, volume, playbackRate, preservesPitch: false });
  player.play().catch(() => {});
}

/** Lets one of the page's music players go on from where it stands, or none. */
export function playMusicFile(wanted: HTMLAudioElement | null, volume = 0): void {
  for (const player of document.querySelectorAll('audio')) if (player !== wanted) player.pause();
  if (!wanted) return;
  wanted.volume = volume;
  wanted.play().catch(() => {});
}
