/** Some browsers fetch the file only after the press has returned. */
const KEPT_FOR = 4000;

/** Apple's browsers alone know it: whether the game was opened from the home screen, where nothing can be downloaded. */
declare global {
  interface Navigator {
    readonly standalone?: boolean;
  }
}

/** Hands the player a file to keep. Answers false when he has turned it down. */
export async function offerFile(name: string, text: string, mediaType: string): Promise<boolean> {
  const file = new File([text], name, { type: mediaType });
  if (navigator.standalone && navigator.canShare?.({ files: [file] })) {
    try {
      await navigator.share({ files: [file] });
      return true;
    } catch (failure) {
      if ((failure as Error).name === 'AbortError') return false;
    }
  }
  const link = document.createElement('a');
  link.href = URL.createObjectURL(file);
  link.download = name;
  link.click();
  setTimeout(() => URL.revokeObjectURL(link.href), KEPT_FOR);
  return true;
}
