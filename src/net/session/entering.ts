/** Enters a room, and says who hears of its link from then on, also when the link is lost and opened again. */
import { type LinkEvents, openLink } from '../link';
import { dropWaitingStates } from '../party/server-states';
import { sendOrdersAgain } from '../party/unanswered-orders';
import { сетьВыйти } from './leaving';
import { сетьПисьмо } from './server-messages';
import { сетьВернутьсяСама, сетьПоказатьСвязь } from './way-back';

const EVENTS: LinkEvents = {
  asked: dropWaitingStates,
  opened: sendOrdersAgain,
  heard: сетьПисьмо,
  lost() {
    сетьПоказатьСвязь();
    сетьВернутьсяСама();
  },
};

/** Without a code a room is made. Fails when the server can't be reached. */
export function сетьПодключиться(адрес: string, имя: string, код: string | null): Promise<void> {
  сетьВыйти();
  return openLink(адрес, имя, код, EVENTS);
}
