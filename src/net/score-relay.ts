/**
 * Hands the final score that the room's server has signed to the studio's site, with the player's own key: the
 * server never has that key, and without it the signature is worth nothing.
 */
import { pause } from '../client/pause';
import { neighbours } from '../client/rooms';
import { t } from '../lang';
import { currentYear, G, humanPlayer } from '../rules/state';
import type { SignedScore } from './messages';
import { сетьСообщение } from './session';

const TRIES = 3;
const BETWEEN_TRIES = 4000;

export async function relayScore({ счёт, ts, nonce, подпись }: SignedScore): Promise<void> {
  const { кабинетОтправитьИтог: upload, кабинетЗаписатьОтправку: note } = neighbours;
  if (!upload) return;
  const год = G ? currentYear() : null;
  const подробности = { раса: G ? (humanPlayer()?.race ?? null) : null, год };
  note?.('идёт', счёт, { год });
  // The signature holds for five minutes only, so nothing is kept for later.
  for (let tries = 0; tries < TRIES; tries++) {
    if (tries > 0) await pause(BETWEEN_TRIES);
    const answer = await upload({ счёт, ts, nonce, подпись, подробности }).catch(() => null);
    if (!answer?.ok) continue;
    note?.(answer.verified ? 'засчитано' : 'безПодписи', счёт);
    сетьСообщение(t(answer.verified ? 'kab.scoreSent' : 'kab.scoreUnverified'));
    return;
  }
  note?.('неУшло', счёт);
  сетьСообщение(t('kab.scoreFail'));
}
