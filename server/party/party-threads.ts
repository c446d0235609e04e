/**
 * The threads among which the parties are shared out, so that a long year of one party holds up few others, and
 * never the connections.
 */
import { Worker } from 'node:worker_threads';
import { bundleForThread } from '../../build/bundle-thread';
import type { AnswerMessage, PartyAnswer, PartyName, PartyTask, TaskMessage } from './party-tasks';

export interface PartyThreads {
  /** Fails when a rule fails, and when the party's thread has ended: `open` then finds it another one. */
  ask(party: PartyName, task: PartyTask): Promise<PartyAnswer>;
  /** False once the thread of a party has ended. */
  has(party: string): boolean;
  close(): Promise<void>;
}

interface Waiting {
  resolve(answer: PartyAnswer): void;
  reject(error: Error): void;
}

interface Thread {
  readonly worker: Worker;
  readonly parties: Set<string>;
  readonly waiting: Map<number, Waiting>;
  /** When it began what it is doing now. */
  busySince: number;
}

/** No single task takes this long: the thread hangs, and its parties go on from where they were last stored. */
const HANGS_AFTER = 60_000;
const CHECK_EVERY = 10_000;

export async function startPartyThreads(count: number): Promise<PartyThreads> {
  const code = await bundleForThread('server/party/party-thread.ts');
  return shareOut(count, () => new Worker(code, { eval: true }));
}

export function shareOut(count: number, startWorker: () => Worker): PartyThreads {
  const threads = new Set<Thread>();
  let lastId = 0;
  let closing = false;
  for (let i = 0; i < count; i++) threads.add(startThread());
  const check = setInterval(endHanging, CHECK_EVERY);
  check.unref();

  return {
    ask({ id: party, address }, task) {
      const begins = task.what === 'create' || task.what === 'open';
      const thread = threadOf(party) ?? (begins ? leastBusy() : undefined);
      if (!thread) return Promise.reject(new Error(`The thread of party ${party} has ended`));
      if (task.what === 'close') thread.parties.delete(party);
      else thread.parties.add(party);
      return new Promise((resolve, fail) => {
        const id = ++lastId;
        const reject = (error: Error) => {
          if (begins) thread.parties.delete(party);
          fail(error);
        };
        // Fails for data nested too deeply, and then no answer comes.
        thread.worker.postMessage({ id, address, party, task } satisfies TaskMessage);
        if (!thread.waiting.size) thread.busySince = Date.now();
        thread.waiting.set(id, { resolve, reject });
      });
    },
    has: (party) => threadOf(party) !== undefined,
    async close() {
      closing = true;
      clearInterval(check);
      await Promise.all([...threads].map(({ worker }) => worker.terminate()));
    },
  };

  function startThread(): Thread {
    const worker = startWorker();
    const thread: Thread = { worker, parties: new Set(), waiting: new Map(), busySince: 0 };
    worker.on('message', ({ id, answer, failure }: AnswerMessage) => {
      const asked = thread.waiting.get(id);
      thread.waiting.delete(id);
      thread.busySince = Date.now();
      if (answer) asked?.resolve(answer);
      else asked?.reject(new Error(failure));
    });
    worker.on('error', (error) => console.error('A party thread has failed:', error));
    worker.on('exit', () => {
      threads.delete(thread);
      if (!closing) threads.add(startThread());
      for (const { reject } of thread.waiting.values()) reject(new Error('The party thread has ended'));
    });
    return thread;
  }

  function threadOf(party: string): Thread | undefined {
    return [...threads].find(({ parties }) => parties.has(party));
  }

  function leastBusy(): Thread {
    return [...threads].reduce((best, each) => (each.parties.size < best.parties.size ? each : best));
  }

  function endHanging(): void {
    const late = Date.now() - HANGS_AFTER;
    for (const { worker, waiting, busySince } of threads) {
      if (waiting.size && busySince < late) void worker.terminate();
    }
  }
}
