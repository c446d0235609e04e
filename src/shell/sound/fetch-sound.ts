/** A line that needs longer for a part of the music than the part is heard can't play it. */
const LONGEST_WAIT = 30_000;

/** The file, or the bytes from one place to another. A line can die without a word: then this fails, to be tried anew. */
export async function fetchSound(address: string, from = 0, end?: number): Promise<ArrayBuffer> {
  const limit = new AbortController();
  const timer = setTimeout(() => limit.abort(), LONGEST_WAIT);
  try {
    const headers = end === undefined ? undefined : { range: `bytes=${from}-${end - 1}` };
    const answer = await fetch(address, { headers, signal: limit.signal });
    if (!answer.ok) throw new Error(`${address}: ${answer.status}`);
    const bytes = await answer.arrayBuffer();
    // Not every server knows parts.
    return end === undefined || answer.status === 206 ? bytes : bytes.slice(from, end);
  } finally {
    clearTimeout(timer);
  }
}
