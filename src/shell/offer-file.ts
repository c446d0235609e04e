/** Some browsers fetch the file only after the press has returned. */
const KEPT_FOR = 4000;

/** Apple's browsers alone know it: whether the game was opened from the home screen, where nothing can be downloaded. */
declare global {
  interface Navigator {
    readonly standalone?: boolean;
  }
}

/**
 * Hands the player a file to keep. Where he is asked for a place first, the answer tells whether he has taken it. Fails
 * when the browser refuses.
 */
export function offerFile(name: string, text: string, mediaType: string): Promise<boolean> | undefined {
  const file = new File([text], name, { type: mediaType });
  if (navigator.standalone && navigator.canShare?.({ files: [file] })) return shareFile(file);
  const link = document.createElement('a');
  link.href = URL.createObjectURL(file);
  link.download = name;
  link.click();
  setTimeout(() => URL.revokeObjectURL(link.href), KEPT_FOR);
}

async function shareFile(file: File): Promise<boolean> {
  try {
    await navigator.share({ files: [file] });
    return true;
  } catch (failure) {
    if ((failure as Error).name === 'AbortError') return false;
    throw failure;
  }
}
