/** What each message of a room's server does on this client. */
import { neighbours } from '../../client/rooms';
import { msg, t } from '../../lang';
import { humanPlayer } from '../../rules/state';
import { forgetWayTo, rememberGathering } from '../kept/last-room';
import { noteLetIn, restartForUpdate } from '../kept/update-return';
import { heartbeatAnswered, сетьОтправить } from '../link';
import type { Refusal, ServerMessage } from '../messages';
import { hideLostLink, showLostLink, сетьСообщение } from '../notices';
import { сетьНарисоватьПолосу } from '../party/party-chip';
import { relayScore, сетьНазватьсяКабинетом } from '../party/score-relay';
import { сетьПринятьСостояние, сетьСобытие } from '../party/server-states';
import { pauseTicks, takePause, сетьОтсчётПоехали, сетьПрименитьПаузу } from '../party/shared-pause';
import { giveUpOrders, takeRefusal } from '../party/unanswered-orders';
import { СЕТЬ } from '../session-record';
import { endParty } from './party-end';
import { сетьНачатьПартию } from './party-start';
import { wantNoRoom } from './wanted-room';
import { returnByPress } from './way-back';

type Handlers = {
  readonly [Kind in ServerMessage['вид']]: (message: Extract<ServerMessage, { вид: Kind }>) => void;
};

const REFUSALS: Readonly<Record<Refusal, string>> = {
  версия: 'net.oldVersion',
  полно: 'net.roomFull',
  noRoom: 'net.roomGone',
  busy: 'net.serverBusy',
  replaced: 'net.playedElsewhere',
  removed: 'net.kicked',
};

/** Where the player can do something about it, or time will. */
const MAY_CHANGE: readonly Refusal[] = ['replaced', 'busy'];

/** No later try leads into this room. */
const GONE: readonly Refusal[] = ['noRoom', 'removed'];

const HANDLERS: Handlers = {
  пульс: heartbeatAnswered,
  ты({ id, код, ведущий }) {
    Object.assign(СЕТЬ, { я: id, код, ведущий: ведущий === true });
    rememberGathering(код);
    noteLetIn();
    hideLostLink();
  },
  комната(room) {
    void сетьНазватьсяКабинетом();
    СЕТЬ.комната = room;
    takePause(room.пауза ?? null);
    СЕТЬ.ведущий = room.игроки.some(({ id, ведущий }) => id === СЕТЬ.я && ведущий);
    сетьПрименитьПаузу();
    СЕТЬ.наОбновление?.(room);
    сетьНарисоватьПолосу();
  },
  начали: (start) => void сетьНачатьПартию(start),
  состояние: сетьПринятьСостояние,
  событие: сетьСобытие,
  паузаТикает: pauseTicks,
  просьбаПродолжить({ имя, черезМс }) {
    сетьСообщение(msg('net.askResume', { кто: имя, сек: Math.round(черезМс / 1000) }));
  },
  снятиеПаузы: ({ черезМс, причина }) => сетьОтсчётПоехали(черезМс, причина),
  отказПаузы: () =>
    сетьСообщение(t(humanPlayer()?.alive === false ? 'end.playerFellDraw' : 'net.pauseSpent')),
  новыйВедущий({ кто, имя }) {
    СЕТЬ.ведущий = кто === СЕТЬ.я;
    сетьСообщение(msg('net.newHost', { кто: имя }));
    сетьНарисоватьПолосу();
  },
  отказПриказа({ почему = '', number }) {
    takeRefusal(почему, number);
    // Some orders are shown as done before the server has judged them.
    сетьОтправить({ вид: 'дайСостояние' });
  },
  отказ({ причина }) {
    if (!Object.hasOwn(REFUSALS, причина)) return;
    сетьСообщение(t(REFUSALS[причина]));
    giveUpOrders(false);
    if (GONE.includes(причина)) forgetWayTo(СЕТЬ.код);
    if (причина === 'версия') restartForUpdate();
    // Trying again at once would only be refused again.
    leaveRoom();
    showLostLink(t(REFUSALS[причина]), MAY_CHANGE.includes(причина) ? returnByPress : undefined);
  },
  выгнали() {
    сетьСообщение(t('net.kicked'));
    forgetWayTo(СЕТЬ.код);
    leaveRoom();
  },
  конец: endParty,
  заверено: (score) => void relayScore(score),
};

export function сетьПисьмо(message: ServerMessage): void {
  if (Object.hasOwn(HANDLERS, message.вид)) (HANDLERS[message.вид] as (told: ServerMessage) => void)(message);
}

/** Whoever waits in a room is led back to the list of rooms, and whoever is in a party, or on the way into it, stays. */
function leaveRoom(): void {
  wantNoRoom();
  if (СЕТЬ.наОбновление) neighbours.открытьСетевоеЛобби?.();
}
