/** Puts the server's party on screen: a new one by the loading road, and one that is there already at once. */
import { neighbours } from '../../client/rooms';
import { t } from '../../lang';
import { G } from '../../rules/state';
import { forgetGathering, notePlayedRoom, rememberRoom, rememberSeat } from '../kept/last-room';
import { keepUnreadNews, takeUnreadNews } from '../kept/unread-news';
import { heartbeatAnswered, сетьИдёт, сетьОтправить } from '../link';
import type { PartyStart } from '../messages';
import { showLostLink } from '../notices';
import { keepChipDrawn } from '../party/party-chip';
import { сетьПерехватитьДействия } from '../party/sent-orders';
import { openState, takeSeat, сетьПринятьСостояние } from '../party/server-states';
import { forgetYears } from '../party/server-years';
import { СЕТЬ } from '../session-record';
import { countTimeAlone, isPlaying, returnByPress, сетьВернутьсяСама } from './way-back';

export async function сетьНачатьПартию({ игроки, твоёМесто, зритель, состояние }: PartyStart): Promise<void> {
  // Whoever numbers orders also answers heartbeats, and a link may die before its first answer.
  if (состояние.includes('"ordersDone"')) heartbeatAnswered();
  neighbours.лоббиЗакрыть?.();
  neighbours.releaseOverlayHistory?.();
  СЕТЬ.наОбновление = null;
  forgetGathering(СЕТЬ.код);
  СЕТЬ.мест = игроки.map(({ id }) => id);
  СЕТЬ.зритель = зритель === true;
  const seat = твоёМесто ?? Math.max(0, СЕТЬ.мест.indexOf(СЕТЬ.я ?? ''));
  takeSeat(seat);
  // A seat of the same number may belong to another party.
  СЕТЬ.вернулисьБезЗаставки = isPlaying() && G.сетьМоёМесто === seat;
  if (СЕТЬ.вернулисьБезЗаставки) {
    const { turn } = JSON.parse(состояние);
    сетьПринятьСостояние({ данные: состояние, год: turn });
  } else {
    await load(состояние);
  }
  neighbours.stopAutoPlay?.();
  сетьПерехватитьДействия();
  keepChipDrawn();
  сетьОтправить({ вид: 'mapDrawn' });
}

async function load(first: string): Promise<void> {
  Object.assign(СЕТЬ, { грузимся: true, свежееСостояние: first });
  forgetYears();
  const { код } = СЕТЬ;
  rememberRoom(код);
  if (СЕТЬ.я) rememberSeat(СЕТЬ.я);
  const open = () => {
    const newest = СЕТЬ.свежееСостояние ?? first;
    // First of all: a party that can't be read must not leave the client deaf to later states.
    СЕТЬ.грузимся = false;
    СЕТЬ.свежееСостояние = null;
    openState(newest);
    notePlayedRoom(код);
    countTimeAlone();
    // At once: the next state takes the place of this one, and the server forgets what has arrived.
    takeUnreadNews();
    neighbours.flushEventToasts?.();
    keepUnreadNews();
  };
  await neighbours.startWithLoading?.(open, true);
  СЕТЬ.грузимся = false;
  if (сетьИдёт()) return;
  // A link lost while there was no party yet has led nowhere.
  сетьВернутьсяСама();
  // Nor could its player be shown the way back then.
  if (СЕТЬ.ушёлСам && !G?.over) showLostLink(t('net.noLink'), returnByPress);
}
