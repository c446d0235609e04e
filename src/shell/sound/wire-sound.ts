/** Puts the game's sounds and music in place, and tells the other rooms of them. */
import { neighbours } from '../../client/rooms';
import type { SoundRoom } from '../../client/rooms/sound-room';
import { host } from '../../rules/host';
import { завестиЗвуки, звук } from './sounds';
import {
  applyMusicVolume,
  holdMusic,
  playCurrentTrack,
  returnToTheme,
  toggleMusic,
  updateThreatMusic,
  wireMusic,
  бойКончился,
  бойНачался,
} from './sounds-music';
import { wireClickSounds, wireVibration } from './sounds-press';
import { putSpeakersToSleep } from './speakers';

export function wireSound(): void {
  host.звук = звук;
  Object.assign(neighbours, {
    applyMusicVolume,
    holdMusic,
    playCurrentTrack,
    putSpeakersToSleep(asleep) {
      putSpeakersToSleep(asleep);
      playCurrentTrack();
    },
    returnToTheme,
    toggleMusic,
    updateThreatMusic,
    завестиЗвуки,
    бойКончился,
    бойНачался,
  } satisfies SoundRoom);
  wireClickSounds();
  wireMusic();
  wireVibration();
}
