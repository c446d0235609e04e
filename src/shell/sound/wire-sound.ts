/** Puts the game's sounds and music in place, and tells the other rooms of them. */
import { neighbours } from '../../client/rooms';
import type { SoundRoom } from '../../client/rooms/sound-room';
import { host } from '../../rules/host';
import { loadEffects, звук } from './sounds';
import {
  loadMusic,
  loadTrack,
  musicPlayers,
  playCurrentTrack,
  returnToTheme,
  toggleMusic,
  updateThreatMusic,
  wireMusic,
  бойКончился,
  бойНачался,
} from './sounds-music';
import { wireClickSounds, wireVibration } from './sounds-press';

export function wireSound(): void {
  host.звук = звук;
  Object.assign(neighbours, {
    loadMusic,
    loadPartySounds: () => {
      loadEffects();
      loadTrack('threat');
    },
    musicPlayers,
    playCurrentTrack,
    returnToTheme,
    toggleMusic,
    updateThreatMusic,
    бойКончился,
    бойНачался,
  } satisfies SoundRoom);
  wireClickSounds();
  wireMusic();
  wireVibration();
}
