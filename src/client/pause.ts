/**
 * Waits by a timer; a negative wait counts as zero.
 */
export function pause(milliseconds: number): Promise<void> {
  return new Promise((done) => setTimeout(done, Math.max(0, milliseconds)));
}
