/** Enters a room, and says who hears of its link from then on, also when the link is lost and opened again. */
import { type LinkEvents, openLink } from '../link';
import { dropWaitingStates } from '../party/server-states';
import { sendOrdersAgain } from '../party/unanswered-orders';
import { СЕТЬ } from '../session-record';
import { сетьПисьмо } from './server-messages';
import { wantRoom } from './wanted-room';
import { isPartyLeftAlone, wantedParty, сетьВернутьсяСама, сетьПоказатьСвязь } from './way-back';

const EVENTS: LinkEvents = {
  asked: dropWaitingStates,
  opened: sendOrdersAgain,
  heard: сетьПисьмо,
  isLeftAlone: isPartyLeftAlone,
  lost() {
    if (СЕТЬ.ушёлСам) return;
    СЕТЬ.наОбновление?.(СЕТЬ.комната);
    if (!wantedParty()?.over) сетьПоказатьСвязь();
    сетьВернутьсяСама();
  },
};

/** Without a code a room is made. Fails when the server can't be reached, and answers false when it was left meanwhile. */
export function сетьПодключиться(адрес: string, имя: string, код: string | null): Promise<boolean> {
  wantRoom(адрес, имя, код);
  return openLink(EVENTS);
}
