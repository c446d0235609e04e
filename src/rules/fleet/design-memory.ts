/** Answers about designs, remembered by their content: the same few designs are asked about thousands of times. */
const MOST_ENTRIES = 20000;

export function remember<Answer>(memory: Map<string, Answer>, key: string, work: () => Answer): Answer {
  const known = memory.get(key);
  if (known !== undefined) return known;
  const answer = work();
  if (memory.size >= MOST_ENTRIES) memory.clear();
  memory.set(key, answer);
  return answer;
}
