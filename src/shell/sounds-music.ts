/** The two music tracks: the theme, and the threat. */

export let musicState: 'theme' | 'threat' = 'theme';

/** Back to the theme, when the threat plays. */
export function returnToTheme(): void {
  musicState = 'theme';
}

export function playCurrentTrack(): void {}

export function toggleMusic(): void {}
