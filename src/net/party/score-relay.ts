/**
 * Hands the final score that the room's server has signed to the studio's site, with the player's own key: the
 * server never has that key, and without it the signature is worth nothing.
 */
import { pause } from '../../client/pause';
import { neighbours } from '../../client/rooms';
import type { CertifiedScore } from '../../client/rooms/account-room';
import { t } from '../../lang';
import { type GameState, gameYear, humanPlayer, withG } from '../../rules/state';
import { parseMessage, сетьОтправить } from '../link';
import type { ClientMessage, ServerMessage, SignedScore } from '../messages';
import { сетьСообщение } from '../notices';

const TRIES = 3;
const BETWEEN_TRIES = 4000;
export const SCORE_COMES_WITHIN = 10_000;

/** Of the party that has ended: when its score comes, another one may be open, or none yet. */
let подробности: CertifiedScore['подробности'];
/** As its last state has it. Nothing once the signed one is here. */
let awaitedScore: number | null = null;

/** Rooms change often while the site takes its time. */
let naming: Promise<boolean> | null = null;

/**
 * So that the server signs the final score for this player's account. The name alone gives no rights. The site may
 * have been out of reach when it was last asked for the name. Answers whether it has told it.
 */
export function сетьНазватьсяКабинетом(): Promise<boolean> {
  naming ??= nameAccount().finally(() => {
    naming = null;
  });
  return naming;
}

async function nameAccount(): Promise<boolean> {
  const user = neighbours.КАБИНЕТ?.человек ?? (await neighbours.кабинетКтоЯ?.());
  if (!user?.id) return false;
  сетьОтправить({ вид: 'кабинет', кто: String(user.id) });
  return true;
}

/** The server signs no score before it knows whose it is, and the site may not have told that until now. */
export async function claimScore(party: GameState): Promise<void> {
  const { race, score } = withG(party, humanPlayer);
  подробности = { раса: race, год: gameYear(party.turn) };
  awaitedScore = Math.round(score);
  if (!neighbours.кабинетКлюч?.()) return;
  if (await inTries(сетьНазватьсяКабинетом)) return;
  // The site may have refused the key: then nobody is signed in here any more.
  if (awaitedScore !== null && neighbours.кабинетКлюч()) tellFailure(awaitedScore);
}

/** The party's link may have ended before the score came. Then one more, to this address, brings that and nothing else. */
export async function fetchScore(address: string): Promise<void> {
  const user = neighbours.КАБИНЕТ?.человек;
  if (awaitedScore === null || !user) return;
  const score = await inTries(() => scoreFrom(address, String(user.id)));
  if (score) await relayScore(score);
  else tellFailure(awaitedScore);
}

export async function relayScore({ счёт, ts, nonce, подпись }: SignedScore): Promise<void> {
  awaitedScore = null;
  const { кабинетОтправитьИтог: upload, кабинетЗаписатьОтправку: note } = neighbours;
  if (!upload) return;
  note?.('идёт', счёт, { год: подробности?.год });
  // The signature holds for five minutes only, so nothing is kept for later.
  const answer = await inTries(async () => {
    const { ok, verified } = (await upload({ счёт, ts, nonce, подпись, подробности })) ?? {};
    return ok ? { verified } : null;
  });
  if (!answer) return tellFailure(счёт);
  note?.(answer.verified ? 'засчитано' : 'безПодписи', счёт);
  сетьСообщение(t(answer.verified ? 'kab.scoreSent' : 'kab.scoreUnverified'));
}

function scoreFrom(address: string, кто: string): Promise<SignedScore | null> {
  return new Promise((done) => {
    const socket = new WebSocket(address);
    const late = setTimeout(() => socket.close(), SCORE_COMES_WITHIN);
    socket.onopen = () => socket.send(JSON.stringify({ вид: 'кабинет', кто } satisfies ClientMessage));
    socket.onmessage = ({ data }) => {
      const message = parseMessage<ServerMessage>(data);
      if (message?.вид !== 'заверено') return;
      done(message);
      socket.close();
    };
    socket.onclose = () => {
      clearTimeout(late);
      done(null);
    };
  });
}

async function inTries<Answer>(ask: () => Promise<Answer | null>): Promise<Answer | null> {
  for (let tries = 0; tries < TRIES; tries++) {
    if (tries > 0) await pause(BETWEEN_TRIES);
    const answer = await ask().catch(() => null);
    if (answer) return answer;
  }
  return null;
}

function tellFailure(score: number): void {
  neighbours.кабинетЗаписатьОтправку?.('неУшло', score);
  сетьСообщение(t('kab.scoreFail'));
}
