/** One of the threads that run the parties. A party lives in one thread from its start to its end. */
import { parentPort } from 'node:worker_threads';
import { markerTexts, setTextPort } from '../../src/lang';
import { oneByOne } from '../turns';
import {
  carryOut,
  createParty,
  type HostedParty,
  liveYear,
  openParty,
  packForStore,
  silenceHost,
  textsFor,
} from './hosted-party';
import type { AnswerMessage, PartyAnswer, PartyTask, TaskMessage } from './party-tasks';

/** What players wait for. A party's years are few enough to hold up nobody. */
const URGENT: readonly PartyTask['what'][] = ['year', 'order', 'text'];

const parties = new Map<string, HostedParty>();
const takeTurn = oneByOne();

silenceHost();
setTextPort(markerTexts);

parentPort!.on('message', (message: TaskMessage) => {
  const { address, party, task } = message;
  takeTurn([address, party], () => answer(message), URGENT.includes(task.what));
});

function answer({ id, party, task }: TaskMessage): void {
  try {
    reply({ id, answer: perform(party, task) });
  } catch (error) {
    reply({ id, failure: error instanceof Error ? (error.stack ?? error.message) : String(error) });
  }
}

function perform(name: string, task: PartyTask): PartyAnswer {
  if (task.what === 'create') parties.set(name, createParty(task.options));
  if (task.what === 'open') parties.set(name, openParty(task.stored, task.opening));
  const party = parties.get(name);
  if (!party) throw new Error(`No party ${name} in this thread`);
  const result = carriedOut(party, task);
  if (task.what === 'close') parties.delete(name);
  const { turn, over, players } = party.state;
  const fallen = players.flatMap(({ id, alive }) => (alive ? [] : [id]));
  return {
    ...result,
    turn,
    fallen,
    scores: over ? players.map(({ score }) => Math.round(score)) : undefined,
  };
}

function carriedOut(party: HostedParty, task: PartyTask): Partial<PartyAnswer> {
  switch (task.what) {
    case 'year':
      liveYear(party);
      return {};
    case 'order':
      return carryOut(party, task.seat, task.name, task.data, task.number);
    case 'text':
      return { texts: textsFor(party, task.listeners) };
    case 'store':
      return { stored: packForStore(party) };
    default:
      return {};
  }
}

function reply(message: AnswerMessage): void {
  const { texts, stored } = message.answer ?? {};
  const bytes = [texts?.common, ...(texts?.news.values() ?? []), stored];
  parentPort!.postMessage(
    message,
    bytes.flatMap((each) => (each ? [each.buffer as ArrayBuffer] : [])),
  );
}
