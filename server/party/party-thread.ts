/** One of the threads that run the parties. A party lives in one thread from its start to its end. */
import { parentPort } from 'node:worker_threads';
import { markerTexts, setTextPort } from '../../src/lang';
import type { Seat } from '../../src/rules';
import {
  carryOut,
  createParty,
  type HostedParty,
  liveYear,
  openParty,
  packParty,
  silenceHost,
  textsFor,
} from './hosted-party';
import type { AnswerMessage, PartyAnswer, PartyTask, TaskMessage } from './party-tasks';

/** In the years between, clients count on by themselves. */
const YEARS_PER_STATE = 3;

const parties = new Map<string, HostedParty>();
const waiting: TaskMessage[] = [];

silenceHost();
setTextPort(markerTexts);

parentPort!.on('message', (message: TaskMessage) => {
  waiting.push(message);
  if (waiting.length === 1) setImmediate(performNext);
});

/** A player who has given an order waits for its answer, so orders pass by the years of other parties. */
function performNext(): void {
  const firstOrder = waiting.findIndex(({ task }) => task.what === 'order');
  const [{ id, party, task }] = waiting.splice(Math.max(0, firstOrder), 1);
  if (waiting.length) setImmediate(performNext);
  try {
    reply({ id, answer: perform(party, task) });
  } catch (error) {
    reply({ id, failure: error instanceof Error ? (error.stack ?? error.message) : String(error) });
  }
}

function perform(name: string, task: PartyTask): PartyAnswer {
  if (task.what === 'create') parties.set(name, createParty(task.options));
  if (task.what === 'open') parties.set(name, openParty(task.stored));
  const party = parties.get(name);
  if (!party) throw new Error(`No party ${name} in this thread`);
  switch (task.what) {
    case 'year': {
      liveYear(party);
      const isDue = party.state.over || party.state.turn % YEARS_PER_STATE === 0;
      return tell(party, isDue ? task.tell : []);
    }
    case 'order': {
      const { refusal, isDone } = carryOut(party, task.seat, task.name, task.data, task.number);
      return { ...tell(party, isDone ? task.tell : []), refusal, isDone };
    }
    case 'text':
      return tell(party, task.tell);
    case 'store':
      return { ...tell(party, []), stored: packParty(party) };
    case 'close':
      parties.delete(name);
  }
  return tell(party, []);
}

function tell(party: HostedParty, seats: readonly Seat[]): PartyAnswer {
  const { turn, over, players } = party.state;
  return {
    turn,
    scores: over ? players.map(({ score }) => Math.round(score)) : undefined,
    texts: seats.length ? textsFor(party, seats) : undefined,
  };
}

function reply(message: AnswerMessage): void {
  const { texts, stored } = message.answer ?? {};
  const bytes = [texts?.common, ...(texts?.news.values() ?? []), stored];
  parentPort!.postMessage(
    message,
    bytes.flatMap((each) => (each ? [each.buffer as ArrayBuffer] : [])),
  );
}
