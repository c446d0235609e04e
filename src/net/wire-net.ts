/** Gives the other rooms what network play offers them. */
import { neighbours } from '../client/rooms';
import type { NetRoom } from '../client/rooms/net-room';
import { keepUnreadNews } from './kept/unread-news';
import { checkLink, сетьИдёт } from './link';
import { wayBackAfterUpdate, лоббиЗакрыть, открытьСетевоеЛобби } from './lobby/lobby';
import { сетьЗначокПолосы, сетьПодписьЗначка, сетьПривязатьЗначок } from './party/party-chip';
import { collectScores, сетьНазватьсяКабинетом } from './party/score-relay';
import { сетьПоставитьПаузу } from './party/shared-pause';
import { sendOrdersAtOnce } from './party/unanswered-orders';
import { leaveEndedParty, сетьВыйти } from './session';
import { countTimeAlone } from './session/way-back';
import { СЕТЬ } from './session-record';

export function wireNet(): void {
  // Fills the shared object in place, so whoever already holds a reference to it sees these
  // entries once this has run; satisfies checks the list against NetRoom at compile time.
  Object.assign(neighbours, {
    СЕТЬ,
    collectScores,
    keepUnreadNews,
    leaveEndedParty,
    wayBackAfterUpdate,
    лоббиЗакрыть,
    открытьСетевоеЛобби,
    сетьВыйти,
    сетьЗначокПолосы,
    сетьИдёт,
    сетьНазватьсяКабинетом,
    сетьПодписьЗначка,
    сетьПоставитьПаузу,
    сетьПривязатьЗначок,
  } satisfies NetRoom);
  // Fires both on hiding and on showing the page, and the time alone is counted in either case.
  document.addEventListener('visibilitychange', () => {
    countTimeAlone();
    // Browsers may slow or freeze a hidden page, so orders go out now, and the link is checked on
    // return.
    if (document.hidden) sendOrdersAtOnce();
    else checkLink();
  });
}
