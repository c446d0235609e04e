/** Answering what another power has offered or demanded. */
import { msg, t, tИмя } from '../../lang';
import { yearWord } from '../economy';
import { G, getPlayer } from '../state';
import type { Seat } from '../state/party-records';
import { setDiploState, tellPerson, переговорыЖдать } from './diplomacy';
import type { DiploOffer } from './fleet-records';

/** What one power has waiting for another. A declaration of war asks for no answer. */
export function findOffer(fromId: Seat, toId: Seat): DiploOffer | undefined {
  return G.diploOffers?.find(
    (offer) => offer.kind !== 'war' && offer.fromId === fromId && (offer.toId ?? 0) === toId,
  );
}

/** Makes peace, at the price of the tribute if one is demanded; false when the money is short. */
export function acceptOffer(offer: DiploOffer): boolean {
  const payer = getPlayer(offer.toId ?? 0);
  const from = getPlayer(offer.fromId);
  if (!payer || !from) return false;
  if (offer.kind === 'tribute') {
    if (payer.money < offer.sum) return false;
    payer.money -= offer.sum;
    from.money += offer.sum;
  }
  dropOffer(offer);
  setDiploState(payer.id, from.id, 'peace', acceptanceReason(offer));
  return true;
}

export function acceptanceReason({ kind }: DiploOffer): string {
  return t(kind === 'tribute' ? 'diplo.tributePaid' : 'diplo.bothAgreed');
}

/** A tribute refused means war. */
export function refuseOffer(offer: DiploOffer): void {
  const { fromId, toId = 0 } = offer;
  dropOffer(offer);
  if (offer.kind === 'tribute') setDiploState(toId, fromId, 'war', t('diplo.tributeUnpaid'));
  else tellPerson(fromId, peaceRefusal(toId, fromId));
}

/** What a power that won't have peace answers to the one who has asked. */
export function peaceRefusal(refusing: Seat, asking: Seat): string {
  const кто = tИмя(getPlayer(refusing)?.name);
  const лет = переговорыЖдать(refusing, asking);
  if (!лет) return msg('diplo.rejectsPeace', { кто });
  return msg('diplo.rejectsPeaceWhy', { кто, лет, годслово: yearWord(лет) });
}

function dropOffer({ fromId, toId }: DiploOffer): void {
  const isSame = (offer: DiploOffer) => offer.fromId === fromId && (offer.toId ?? 0) === (toId ?? 0);
  G.diploOffers = (G.diploOffers ?? []).filter((offer) => !isSame(offer));
}
