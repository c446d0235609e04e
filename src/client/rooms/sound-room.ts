/** What sounds and music offer, besides the single sounds that everybody plays through the host of the rules. */
export interface SoundRoom {
  playCurrentTrack(): void;
  /** On a slow line no music is played before it is free. */
  holdMusic(lineIsFree: Promise<void>): void;
  /** Lets come what a party may sound at any moment. */
  завестиЗвуки(): void;
  returnToTheme(): void;
  toggleMusic(): void;
  /** Chooses the track that fits the party's danger. */
  updateThreatMusic(): void;
  /** Takes the settings over. */
  applyMusicVolume(): void;
  /** A page that the player has left is silent, and goes on where it was when he is back. */
  putSpeakersToSleep(asleep: boolean): void;
  /** The battle screen tells when a battle comes on screen and when it goes: the music follows. */
  бойНачался(): void;
  бойКончился(): void;
}
