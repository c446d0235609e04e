/** What sounds and music offer, besides the single sounds that everybody plays through the host of the rules. */
export interface SoundRoom {
  playCurrentTrack(): void;
  /** Lets the theme come, so that it can begin at once. On a slow line nothing is played before `lineIsFree`. */
  loadMusic(lineIsFree?: Promise<void>): void;
  /** Lets come what a party may sound at any moment: the effects, and the threat track. */
  loadPartySounds(): void;
  returnToTheme(): void;
  toggleMusic(): void;
  /** Chooses the track that fits the party's danger. */
  updateThreatMusic(): void;
  musicPlayers(): readonly HTMLAudioElement[];
  /** The battle screen tells when a battle comes on screen and when it goes: the music follows. */
  бойНачался(): void;
  бойКончился(): void;
}
