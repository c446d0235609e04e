/**
 * Hands the final score that the room's server has signed to the studio's site, with the player's own key: the
 * server never has that key, and without it the signature is worth nothing. What the site has not counted is asked for
 * again, from the room's server, until it has.
 */
import { pause } from '../../client/pause';
import { neighbours } from '../../client/rooms';
import { t } from '../../lang';
import { type GameState, gameYear, humanPlayer, withG } from '../../rules/state';
import { type DueScore, dueScoreOf, dueScores, forgetDueScore, noteDueScore } from '../kept/due-scores';
import { parseMessage, сетьИдёт, сетьОтправить } from '../link';
import type { ClientMessage, PlayerId, Refusal, ServerMessage, SignedScore } from '../messages';
import { сетьСообщение } from '../notices';
import { СЕТЬ } from '../session-record';

const TRIES = 3;
const BETWEEN_TRIES = 4000;
export const SCORE_COMES_WITHIN = 10_000;
/** The whole party comes before it. */
const FETCHED_WITHIN = 30_000;
/** The site takes a signature for five minutes. What it says of an older one, from before a phone slept, means nothing. */
const SIGNATURE_LASTS = 4 * 60_000;
/** While the game runs, and each time for twice as long. Every start asks at once. */
const FIRST_WAIT = 60_000;
const LONGEST_WAIT = 3600_000;
/** Then the server has no such seat any more. */
const GONE: readonly Refusal[] = ['noRoom', 'полно', 'removed'];

/** Rooms change often while the site takes its time. */
let naming: Promise<string | null> | null = null;
let asking: Promise<void> | null = null;
let nextTime: ReturnType<typeof setTimeout> | undefined;
let wait = FIRST_WAIT;
/** Of the party that has just ended. Nobody may be signed in here then, while its server knows who has played. */
let ended: DueScore | undefined;
/** Those whose scores are just being handed in. */
const busySeats = new Set<PlayerId>();

/**
 * So that the server signs the final score for this player's account. The name alone gives no rights. The site may
 * have been out of reach when it was last asked for the name. Answers what it has told.
 */
export function сетьНазватьсяКабинетом(): Promise<string | null> {
  naming ??= nameAccount().finally(() => {
    naming = null;
  });
  return naming;
}

async function nameAccount(): Promise<string | null> {
  const кто = await presentAccount();
  if (кто) сетьОтправить({ вид: 'кабинет', кто });
  return кто;
}

async function presentAccount(): Promise<string | null> {
  const user = neighbours.КАБИНЕТ?.человек ?? (await neighbours.кабинетКтоЯ?.());
  return user?.id ? String(user.id) : null;
}

/** The server signs no score before it knows whose it is, and the site may not have told that until now. */
export async function claimScore(party: GameState, address: string): Promise<void> {
  const seat = СЕТЬ.я ?? '';
  // Some phones take long to open the browser's database, and the page may just have been loaded anew.
  if (!neighbours.кабинетКлюч?.()) await neighbours.deviceKeyRead;
  const { race, score } = withG(party, humanPlayer);
  const подробности = { раса: race, год: gameYear(party.turn) };
  ended = { seat, address, score: Math.round(score), подробности, endedAt: Date.now() };
  if (!neighbours.кабинетКлюч?.()) return;
  noteDueScore(ended);
  wait = FIRST_WAIT;
  if (!(await inTries(сетьНазватьсяКабинетом))) tellFailure(seat);
}

/** From the servers of their rooms, whose links have ended. */
export function collectScores(): Promise<void> {
  asking ??= collect().finally(() => {
    asking = null;
  });
  return asking;
}

async function collect(): Promise<void> {
  clearTimeout(nextTime);
  if (!neighbours.кабинетКлюч?.() || !dueScores().length) return;
  const own = await inTries(сетьНазватьсяКабинетом);
  for (const { seat } of dueScores()) await fetchScore(seat, own);
  if (!dueScores().length) return;
  nextTime = setTimeout(collectScores, wait);
  wait = Math.min(2 * wait, LONGEST_WAIT);
}

async function fetchScore(seat: PlayerId, own: string | null): Promise<void> {
  const due = dueScoreOf(seat);
  // The open link brings it, or has just done so.
  if (!due || busySeats.has(seat) || (сетьИдёт() && СЕТЬ.я === seat)) return;
  // It waits for its owner to sign in here again.
  if (due.account && due.account !== own) return;
  const asked = Date.now();
  const score = own && (await inTries(() => scoreFrom(due, own)));
  if (score && score !== 'gone') return relayScore(score, seat, asked);
  tellFailure(seat);
  if (score) forgetDueScore(seat);
}

/** One that nobody has `asked` for may have waited for a page that slept. */
export async function relayScore(score: SignedScore, seat = СЕТЬ.я ?? '', asked = 0): Promise<void> {
  if (busySeats.has(seat)) return;
  busySeats.add(seat);
  const isTooLate = await handIn(score, seat, asked).finally(() => busySeats.delete(seat));
  if (isTooLate) void collectScores();
}

/** Answers whether the signature may have been too old for the site. */
async function handIn({ account, ...score }: SignedScore, seat: PlayerId, asked: number): Promise<boolean> {
  const { кабинетОтправитьИтог: upload, кабинетЗаписатьОтправку: note } = neighbours;
  if (!upload) return false;
  const own = account && (await inTries(сетьНазватьсяКабинетом));
  const due = dueScoreOf(seat) ?? (ended?.seat === seat ? ended : undefined);
  // Its owner has signed out on this device, and perhaps somebody else in.
  const isOthers = (user?: string | null) =>
    account && user !== account && (user || !neighbours.кабинетКлюч?.());
  const keepForOwner = () => {
    if (due) noteDueScore({ ...due, account });
    return false;
  };
  if (isOthers(own)) return keepForOwner();
  const { счёт, ts, nonce, подпись } = score;
  const подробности = due?.подробности;
  note?.('идёт', счёт, { год: подробности?.год });
  const handOver = async () => {
    const user = account && (await presentAccount());
    if (user !== account) return isOthers(user) ? 'others' : null;
    const { ok, verified } = (await upload({ счёт, ts, nonce, подпись, подробности })) ?? {};
    return ok ? { verified } : null;
  };
  const answer = own === null ? null : await inTries(handOver);
  if (answer === 'others') return keepForOwner();
  const isTooLate = !answer?.verified && Date.now() - asked > SIGNATURE_LASTS;
  if (isTooLate && due) return true;
  if (!answer || isTooLate) {
    tellFailure(seat, счёт);
    return false;
  }
  forgetDueScore(seat);
  note?.(answer.verified ? 'засчитано' : 'безПодписи', счёт);
  сетьСообщение(t(answer.verified ? 'kab.scoreSent' : 'kab.scoreUnverified'));
  return false;
}

function scoreFrom({ address, seat }: DueScore, кто: string): Promise<SignedScore | 'gone' | null> {
  return new Promise((done) => {
    const socket = new WebSocket(ofThisVersion(address));
    const end = (answer: SignedScore | 'gone' | null) => {
      done(answer);
      socket.close();
    };
    // A dead network may take minutes to close it.
    const late = setTimeout(() => end(null), FETCHED_WITHIN);
    socket.onopen = () => socket.send(JSON.stringify({ вид: 'кабинет', кто } satisfies ClientMessage));
    socket.onmessage = ({ data }) => {
      const message = parseMessage<ServerMessage>(data);
      if (message?.вид === 'заверено') end(message);
      if (message?.вид === 'отказ' && GONE.includes(message.причина)) end('gone');
      // By now the code is that of another room.
      if (message?.вид === 'ты' && seat && message.id !== seat) end('gone');
    };
    socket.onclose = () => {
      clearTimeout(late);
      done(null);
    };
  });
}

/** The game may have been updated since the party. */
function ofThisVersion(address: string): string {
  const url = new URL(address);
  const version = globalThis.ОБНОВЛЕНИЕ?.версия;
  if (version) url.searchParams.set('версия', version);
  return url.href;
}

async function inTries<Answer>(ask: () => Promise<Answer | null>): Promise<Answer | null> {
  for (let tries = 0; tries < TRIES; tries++) {
    if (tries > 0) await pause(BETWEEN_TRIES);
    const answer = await ask().catch(() => null);
    if (answer) return answer;
  }
  return null;
}

/** Once for a party: what comes of it later is good news, or none. */
function tellFailure(seat: PlayerId, signed?: number): void {
  const due = dueScoreOf(seat);
  const score = signed ?? due?.score;
  if (score === undefined || due?.isTold) return;
  if (due) noteDueScore({ ...due, isTold: true });
  neighbours.кабинетЗаписатьОтправку?.('неУшло', score);
  сетьСообщение(t('kab.scoreFail'));
}
