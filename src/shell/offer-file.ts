/** Some browsers fetch the file only after the press has returned. */
const KEPT_FOR = 4000;

/** Hands the player a file to keep. */
export function offerFile(name: string, text: string, mediaType: string): void {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(new Blob([text], { type: mediaType }));
  link.download = name;
  link.click();
  setTimeout(() => URL.revokeObjectURL(link.href), KEPT_FOR);
}
