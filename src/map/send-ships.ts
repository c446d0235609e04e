/** The order to fly, for the ships that wait for a target: from a tap on a star and from the fleet panel alike. */
import { действия } from '../client/actions';
import { UI } from '../client/interface-state';
import { isLinkLost } from '../client/lost-link';
import { neighbours } from '../client/rooms';
import { msg, msgHtml, t } from '../lang';
import { recalcVisibility, type Star } from '../rules/state';

/** Keys of the texts that each screen words in its own way. */
export interface SendWords {
  /** The star's name follows it. */
  readonly sent: string;
  readonly tooFar: string;
}

/** Ships that can't leave go on waiting: for the link, or for a nearer star. */
export function sendWaitingShips({ id, name }: Star, words: SendWords): void {
  if (isLinkLost()) return;
  const { sent, rejected } = действия.sendFleet(UI.pendingSendShips ?? [], id);
  recalcVisibility();
  if (!sent.length && rejected.length) {
    neighbours.showModeBar?.(msgHtml(words.tooFar, { где: name }));
    return;
  }
  neighbours.cancelSendMode?.();
  neighbours.refreshStarCard?.();
  neighbours.showToast?.(outcome(sent.length, rejected.length, name, words));
}

function outcome(sent: number, rejected: number, where: string, words: SendWords): string {
  if (!sent) return t('map.noShipsSelected');
  if (!rejected) return t(words.sent) + where;
  return msg('toast.partialSend', { сколько: sent, куда: where, осталось: rejected });
}
