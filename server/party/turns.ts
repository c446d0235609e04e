/**
 * Who is next in a thread that several parties share. Parties take turns by the time that each has used, so one that
 * asks for much waits for itself, and the others don't wait for it.
 */

export interface Turns<Task> {
  /** Somebody waits for an urgent task, so it may go ahead a little. */
  add(party: string, task: Task, isUrgent: boolean): void;
  /** Takes the task whose turn it is; nothing when none waits. */
  next(): Task | undefined;
  /** How long a task of the party has taken. */
  count(party: string, milliseconds: number): void;
}

interface Line<Task> {
  readonly tasks: { readonly task: Task; readonly isUrgent: boolean }[];
  used: number;
}

/** Milliseconds by which a party with an urgent task may have used more than the others and still go first. */
const HEAD_START = 20;

export function taskTurns<Task>(): Turns<Task> {
  const lines = new Map<string, Line<Task>>();
  /** What the party that has used least had used. Whoever asks for nothing can't save up for later. */
  let level = 0;
  const place = ({ tasks, used }: Line<Task>) => used - (tasks[0].isUrgent ? HEAD_START : 0);

  return {
    add(party, task, isUrgent) {
      const line = lines.get(party) ?? { tasks: [], used: level };
      if (!line.tasks.length) line.used = Math.max(line.used, level);
      line.tasks.push({ task, isUrgent });
      lines.set(party, line);
    },
    next() {
      const waiting = [...lines.values()].filter(({ tasks }) => tasks.length);
      if (!waiting.length) return undefined;
      level = Math.max(level, Math.min(...waiting.map(({ used }) => used)));
      for (const [party, { tasks, used }] of lines) if (!tasks.length && used <= level) lines.delete(party);
      return waiting.reduce((best, each) => (place(each) < place(best) ? each : best)).tasks.shift()?.task;
    },
    count(party, milliseconds) {
      const line = lines.get(party);
      if (line) line.used += milliseconds;
    },
  };
}
