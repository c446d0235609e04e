/** Every seventh year each computer power reviews its relations: peace, war, or a demand of tribute. */
import { t } from '../../lang';
import {
  atWar,
  diploKey,
  diploTreaty,
  haveMet,
  setDiploState,
  переговорыЖдать,
  переговорыЗасечь,
} from '../fleet';
import {
  dist,
  G,
  gameYear,
  getDifficulty,
  playerColonies,
  random,
  сложностьИгрока,
  человекНаМесте,
} from '../state';
import type { Difficulty, Player, Seat } from '../state/party-records';
import { realPlayers, ройКорабли } from '../threats';
import { playerPower, trustFactor, warshipsCurrent } from './strength';

const REVIEW_EVERY = 7;
/**
 * One pair of colonies closer than this makes two powers neighbours. Without such a pair the
 * chance of war falls to a quarter.
 */
const NEIGHBOURS_WITHIN = 900;
/** Offers that may wait for one human seat, from all powers together. */
export const ЖДУЩИХ_ПРЕДЕЛ = 2;
/** Turn before which a human seat is left alone. */
export const GRACE_YEARS: Readonly<Record<Difficulty, number>> = { easy: 150, normal: 85, hard: 45 };

/**
 * A difficulty that the table lacks falls back to the normal 85 turns.
 */
export function graceTurn(player: Player): number {
  return GRACE_YEARS[сложностьИгрока(player)] ?? GRACE_YEARS.normal;
}

/**
 * Weighs every living power it has met. The ratio is the other's power over its own, so below 1
 * the other is weaker. The floor of 1 under its own power prevents a division by zero.
 */
export function aiDiplomacy(player: Player): void {
  if (player.isPirate || G.turn % REVIEW_EVERY !== 0) return;
  const ownPower = Math.max(1, playerPower(player.id));
  for (const other of realPlayers()) {
    if (!other.alive || other === player || !haveMet(player.id, other.id)) continue;
    const ratio = playerPower(other.id) / ownPower;
    if (!atWar(player.id, other.id)) considerWar(player, other, ratio);
    else if (seeksPeace(player, other, ratio)) proposePeace(player, other);
  }
}

/** Lays an offer before a human seat, unless enough is waiting there or the pair has talked lately. */
export function offerToHuman(from: Player, kind: 'peace' | 'tribute', addressee: Seat = 0): void {
  G.diploOffers ??= [];
  // An offer without an addressee counts for seat 0, the same seat that the parameter defaults to.
  const waiting = G.diploOffers.filter(({ toId }) => (toId ?? 0) === addressee);
  if (переговорыЖдать(from.id, addressee) > 0 || waiting.length >= ЖДУЩИХ_ПРЕДЕЛ) return;
  if (waiting.some(({ fromId }) => fromId === from.id)) return;
  // On turn 100 a demand comes to 60 + 80 = 140. A peace offer carries no sum.
  const sum = kind === 'tribute' ? Math.round(60 + 0.8 * G.turn) : 0;
  G.diploOffers.push({ fromId: from.id, toId: addressee, kind, sum, year: gameYear(G.turn) });
  // Only an offer that was really laid marks the pair as having talked; the early returns above
  // leave their pause as it was.
  переговорыЗасечь(from.id, addressee);
}

/** Each ground draws its chance only when it applies. */
function seeksPeace(player: Player, other: Player, ratio: number): boolean {
  // Without a record of the pair, the years count from turn 0.
  const years = G.turn - (G.diplo?.[diploKey(player.id, other.id)]?.since ?? 0);
  const trust = trustFactor(other.id);
  const isPredator = ratio < 0.85 && getDifficulty(player).aggression >= 1;
  const isLosing = ratio > 1.6 && years > 12 && random() < 0.35 * trust;
  // After 40 years even a power that is not losing may tire. This chance is drawn only when the
  // first ground has failed.
  const isWornOut = isLosing || (years > 40 && random() < 0.1 * trust);
  return isWornOut || (isSwarmAbroad() && !isPredator && random() < 0.5 * trust);
}

function isSwarmAbroad(): boolean {
  return Boolean(G.разломОткрыт && ройКорабли().length);
}

/**
 * Between computer powers peace holds at once. A human seat merely gets an offer, and the state of
 * war stays.
 */
function proposePeace(player: Player, other: Player): void {
  if (человекНаМесте(other.id)) offerToHuman(player, 'peace', other.id);
  else setDiploState(player.id, other.id, 'peace', t('diplo.reasonExhausted'));
}

function considerWar(player: Player, other: Player, ratio: number): void {
  const isHuman = человекНаМесте(other.id);
  if (isHuman && G.turn < graceTurn(player)) return;
  const ours = playerColonies(player.id);
  const theirs = playerColonies(other.id);
  if (!ours.length || !theirs.length) return;

  const { aggression } = getDifficulty(player);
  const hasTreaty = diploTreaty(player.id, other.id);
  const areNeighbours = ours.some((own) => theirs.some((star) => dist(own, star) < NEIGHBOURS_WITHIN));
  // With aggression 1, neighbours without a treaty fight at a chance of 0.2, distant treaty
  // partners at 0.05 * 0.25 = 0.0125.
  const chance = (hasTreaty ? 0.05 : 0.2) * aggression * (areNeighbours ? 1 : 0.25);
  // A failed draw for war still leads on to the tribute test, so a much weaker human may get a
  // demand instead.
  if (ratio < 1.15 && warshipsCurrent(player) >= 2 && random() < chance) {
    setDiploState(player.id, other.id, 'war', t('diplo.reasonBorder'));
  } else if (!hasTreaty && isHuman && ratio < 0.8 && random() < 0.09 * aggression) {
    offerToHuman(player, 'tribute', other.id);
  }
}
