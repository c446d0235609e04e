/**
 * Hands the final score that the room's server has signed to the studio's site, with the player's own key: the
 * server never has that key, and without it the signature is worth nothing.
 */
import { pause } from '../../client/pause';
import { neighbours } from '../../client/rooms';
import { t } from '../../lang';
import { currentYear, G, humanPlayer } from '../../rules/state';
import { сетьИдёт, сетьОтправить } from '../link';
import type { SignedScore } from '../messages';
import { сетьСообщение } from '../notices';

const TRIES = 3;
const BETWEEN_TRIES = 4000;

/** Rooms change often while the site takes its time. */
let naming: Promise<boolean> | null = null;

/**
 * So that the server signs the final score for this player's account. The name alone gives no rights. The site may
 * have been out of reach when it was last asked for the name. Answers whether the server was told.
 */
export function сетьНазватьсяКабинетом(): Promise<boolean> {
  naming ??= nameAccount().finally(() => {
    naming = null;
  });
  return naming;
}

async function nameAccount(): Promise<boolean> {
  const user = neighbours.КАБИНЕТ?.человек ?? (await neighbours.кабинетКтоЯ?.());
  if (!user?.id || !сетьИдёт()) return false;
  сетьОтправить({ вид: 'кабинет', кто: String(user.id) });
  return true;
}

/** The server signs no score before it knows whose it is, and the site may not have told that until now. */
export async function claimScore(): Promise<void> {
  if (!neighbours.кабинетКлюч?.()) return;
  if (await inTries(сетьНазватьсяКабинетом)) return;
  // The site may have refused the key: then nobody is signed in here any more.
  if (neighbours.кабинетКлюч() && G?.сетеваяИгра) tellFailure(Math.round(humanPlayer().score));
}

export async function relayScore({ счёт, ts, nonce, подпись }: SignedScore): Promise<void> {
  const { кабинетОтправитьИтог: upload, кабинетЗаписатьОтправку: note } = neighbours;
  if (!upload) return;
  const год = G ? currentYear() : null;
  const подробности = { раса: G ? (humanPlayer()?.race ?? null) : null, год };
  note?.('идёт', счёт, { год });
  // The signature holds for five minutes only, so nothing is kept for later.
  const answer = await inTries(async () => {
    const { ok, verified } = (await upload({ счёт, ts, nonce, подпись, подробности })) ?? {};
    return ok ? { verified } : null;
  });
  if (!answer) return tellFailure(счёт);
  note?.(answer.verified ? 'засчитано' : 'безПодписи', счёт);
  сетьСообщение(t(answer.verified ? 'kab.scoreSent' : 'kab.scoreUnverified'));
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
