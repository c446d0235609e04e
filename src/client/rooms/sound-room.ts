/** What sounds and music offer, besides the single sounds that everybody plays through the host of the rules. */
export interface SoundRoom {
  playCurrentTrack(): void;
  /** Lets a track come, so that it can begin at once. */
  loadTrack(track: 'theme' | 'threat'): void;
  returnToTheme(): void;
  toggleMusic(): void;
  /** Chooses the track that fits the party's danger. */
  updateThreatMusic(): void;
  musicPlayers(): readonly HTMLAudioElement[];
  /** The battle screen tells when a battle comes on screen and when it goes: the music follows. */
  бойНачался(): void;
  бойКончился(): void;
}
