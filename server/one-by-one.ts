/** Work that is done for one name at a time, such as a person or an address: whoever asks for much waits for himself. */

interface Line {
  last: Promise<unknown>;
  calls: number;
}

/** Answers nothing when too many calls of this name wait already. */
export function oneByOne(mostWaiting = Number.POSITIVE_INFINITY) {
  const lines = new Map<string, Line>();
  return async <Result>(name: string, work: () => Promise<Result>): Promise<Result | null> => {
    const line = lines.get(name) ?? { last: Promise.resolve(), calls: 0 };
    if (line.calls > mostWaiting) return null;
    lines.set(name, line);
    line.calls++;
    const working = line.last.then(work);
    line.last = working.catch(() => {});
    try {
      return await working;
    } finally {
      line.calls--;
      if (!line.calls) lines.delete(name);
    }
  };
}
