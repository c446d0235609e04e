/**
 * Relations of the powers. A pair is at peace until someone declares war; a peace that was agreed on is a treaty, and
 * breaking it is a betrayal. Pirates and the swarm stand outside: always met, always at war, never recorded.
 */
import { caps, listTexts, msg, small, t, tИмя } from '../../lang';
import {
  DIPLO_STATES,
  ПЕРЕРЫВ_ПЕРЕГОВОРОВ,
  ПЕРЕРЫВ_ПЕРЕГОВОРОВ_МАКС,
  ПЕРЕРЫВ_ПЕРЕГОВОРОВ_МИН,
} from '../content';
import {
  addMessage,
  clamp,
  G,
  gameYear,
  getPlayer,
  playerColonies,
  random,
  вестьИгроку,
  моёМесто,
  хроника,
  человекНаМесте,
} from '../state';
import type { Player, Seat } from '../state/party-records';
import { countBlemish } from '../threats';
import type { DiploOffer, Relation, TalksRecord } from './fleet-records';

/** Years an offer of a computer power waits for an answer. */
export const СРОК_ПРЕДЛОЖЕНИЯ = 10;
export const BETRAYAL_MORALE = 8;

/** The key of a pair of powers in contacts, relations and talks. */
export function diploKey(a: Seat, b: Seat): string {
  return a < b ? `${a}|${b}` : `${b}|${a}`;
}

export function haveMet(a: Seat, b: Seat): boolean {
  return a === b || isOutlaw(a) || isOutlaw(b) || Boolean(G.contacts?.[diploKey(a, b)]);
}

export function diploState(a: Seat, b: Seat): Relation {
  if (a === b) return 'peace';
  if (isOutlaw(a) || isOutlaw(b)) return 'war';
  return storedRelation(a, b);
}

export function atWar(a: Seat, b: Seat): boolean {
  return diploState(a, b) === 'war';
}

export function diploTreaty(a: Seat, b: Seat): boolean {
  if (a === b) return false;
  return storedRelation(a, b) === 'peace' && Boolean(G.diplo?.[diploKey(a, b)]?.treaty);
}

/** The first pair at war among the seats, in their order; of each pair the smaller seat comes first. */
export function firstWarringPair(seats: readonly Seat[]): [Seat, Seat] | null {
  for (const a of seats) {
    for (const b of seats) if (a < b && atWar(a, b)) return [a, b];
  }
  return null;
}

/** Changes the relation of two powers. `a` acts; whether the other side agrees is settled before. */
export function setDiploState(a: Seat, b: Seat, state: Relation, reason?: string): void {
  if (a === b || isOutlaw(a) || isOutlaw(b)) return;
  if (state === 'war' && a === моёМесто()) countBlemish('войнОбъявлено');
  const key = diploKey(a, b);
  const before = G.diplo?.[key];
  const previous = storedRelation(a, b);
  const becomesTreaty = state === 'peace' && !before?.treaty;
  if (previous === state && !becomesTreaty) return;

  if (previous === 'peace' && before?.treaty && state === 'war') breakTreaty(a);
  G.diplo ??= {};
  G.diplo[key] = {
    state,
    since: G.turn,
    grudge: state === 'war' ? G.turn : (before?.grudge ?? 0),
    treaty: state === 'peace',
  };
  if (state === 'peace') dropOffersBetween(a, b);

  const actor = getPlayer(a);
  const other = getPlayer(b);
  if (actor && other) announceRelation(actor, other, state, reason);
}

/** The pair's last talks, or nothing. */
export function записьПереговоров(a: Seat, b: Seat): TalksRecord | undefined {
  const talks = G.переговоры?.[diploKey(a, b)];
  return typeof talks === 'number' ? { год: talks, перерыв: ПЕРЕРЫВ_ПЕРЕГОВОРОВ } : talks;
}

/** Starts a new pause between talks and returns its length in years. */
export function переговорыЗасечь(a: Seat, b: Seat): number {
  const span = ПЕРЕРЫВ_ПЕРЕГОВОРОВ_МАКС - ПЕРЕРЫВ_ПЕРЕГОВОРОВ_МИН + 1;
  const перерыв = ПЕРЕРЫВ_ПЕРЕГОВОРОВ_МИН + Math.floor(random() * span);
  G.переговоры ??= {};
  G.переговоры[diploKey(a, b)] = { год: gameYear(G.turn), перерыв };
  return перерыв;
}

/** Years until the pair may talk again; 0 when it may now. */
export function переговорыЖдать(a: Seat, b: Seat): number {
  const talks = записьПереговоров(a, b);
  if (!talks) return 0;
  return Math.max(0, (talks.перерыв || ПЕРЕРЫВ_ПЕРЕГОВОРОВ) - (gameYear(G.turn) - talks.год));
}

/** Withdraws the offers nobody answered in time. An unpaid tribute means war. */
export function истечьПредложения(): void {
  if (!G.diploOffers?.length) return;
  const now = gameYear(G.turn);
  const expired = G.diploOffers.filter((offer) => now - (offer.year || 0) >= СРОК_ПРЕДЛОЖЕНИЯ);
  if (!expired.length) return;
  G.diploOffers = G.diploOffers.filter((offer) => !expired.includes(offer));
  for (const offer of expired) {
    const sender = getPlayer(offer.fromId);
    const addressee = addresseeOf(offer);
    if (!sender?.alive || !getPlayer(addressee)?.alive) continue;
    if (offer.kind === 'tribute') setDiploState(sender.id, addressee, 'war', t('diplo.tributeUnpaid'));
    else if (offer.kind === 'war') setDiploState(addressee, sender.id, 'war', t('diplo.reasonBorder'));
    else addMessage(msg('diplo.offerGone', { кто: sender.name }), { pid: addressee });
  }
}

/** What became of a person's own offer: as news, and in the log for whoever is away. */
export function tellPerson(seat: Seat, text: string): void {
  if (!человекНаМесте(seat)) return;
  addMessage(text, { pid: seat });
  вестьИгроку(seat, text);
}

function isOutlaw(seat: Seat): boolean {
  return Boolean(getPlayer(seat)?.isPirate);
}

function storedRelation(a: Seat, b: Seat): Relation {
  return G.diplo?.[diploKey(a, b)]?.state === 'war' ? 'war' : 'peace';
}

function addresseeOf(offer: DiploOffer): Seat {
  return offer.toId ?? 0;
}

function breakTreaty(seat: Seat): void {
  const actor = getPlayer(seat);
  if (!actor) return;
  actor.betrayals = (actor.betrayals ?? 0) + 1;
  if (!человекНаМесте(seat)) return;
  for (const { colony } of playerColonies(seat)) {
    if (colony) colony.morale = clamp(colony.morale - BETRAYAL_MORALE, 0, 100);
  }
  addMessage(t('log.treatyBroken'), { pid: seat });
}

/** A stale tribute demand must not turn into war after the peace. */
function dropOffersBetween(a: Seat, b: Seat): void {
  if (!G.diploOffers) return;
  const key = diploKey(a, b);
  G.diploOffers = G.diploOffers.filter((offer) => diploKey(offer.fromId, addresseeOf(offer)) !== key);
}

function announceRelation(actor: Player, other: Player, state: Relation, reason?: string): void {
  const { icon, name } = DIPLO_STATES[state];
  const что = listTexts([small(name), reason], ' — ');
  const line = msg('log.diploChange', { знак: icon, кто: actor.name, скем: other.name, что });
  addMessage(line, { pid: actor.id });
  const otherIsHuman = человекНаМесте(other.id);
  if (otherIsHuman) addMessage(line, { pid: other.id });

  const names = { кто: tИмя(actor.name), кому: tИмя(other.name) };
  хроника(state, msg(`chron.${state}`, names), человекНаМесте(actor.id) || otherIsHuman ? undefined : 1);
  const news = (about: Player) => msg('log.standing', { знак: icon, кто: caps(about.name), что: name });
  вестьИгроку(actor.id, news(other), state, { безХроники: true });
  вестьИгроку(other.id, news(actor), state, { безХроники: true });
}
