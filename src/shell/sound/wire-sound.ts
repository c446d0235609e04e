/** Puts the game's sounds and music in place, and tells the other rooms of them. */
import { neighbours } from '../../client/rooms';
import type { SoundRoom } from '../../client/rooms/sound-room';
import { host } from '../../rules/host';
import { ARE_FILES_LOCAL } from './file-players';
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
      if (ARE_FILES_LOCAL) playCurrentTrack();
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
