/** Takes in what the server tells of the party: now and then all of it, and in the years between only their number. */
import { onceReleased } from '../../client/held-press';
import { UI } from '../../client/interface-state';
import { neighbours } from '../../client/rooms';
import { USUAL_NETWORK_YEAR } from '../../client/year-time';
import { holdFlights } from '../../map/flown-share';
import { истечьПредложения } from '../../rules/fleet';
import { withoutHost } from '../../rules/host';
import { G, type GameState, type Seat, setG } from '../../rules/state';
import { keepUnreadNews, noteNewsSeen } from '../kept/unread-news';
import { showLife, сетьОтправить } from '../link';
import { NEWS_LISTS, type ServerMessage } from '../messages';
import { readParty } from '../party-states';
import { СЕТЬ } from '../session-record';
import { markedTurn, stateShown, yearArrived } from './server-years';
import { aheadOfServer, redoOrders, takeAnswers } from './unanswered-orders';

type Told<Kind extends ServerMessage['вид']> = Extract<ServerMessage, { вид: Kind }>;

const SILENCE = 15_000;
const SILENT_YEARS = 5;
const BETWEEN_REQUESTS = 5000;
const LONGEST_ERROR = 200;

/** As the server named it. */
let ownSeat: Seat = 0;
/** The state that waits for a slider to be let go. */
let held: string | null = null;
/** States that newer ones have replaced before they were shown. Their news don't come again. */
let skipped: string[] = [];

export function takeSeat(seat: Seat): void {
  ownSeat = seat;
}

export function сетьПринятьСостояние({ данные, год }: Pick<Told<'состояние'>, 'данные' | 'год'>): void {
  if (год !== undefined && год !== СЕТЬ.последнийГод) {
    СЕТЬ.последнийГод = год;
    yearArrived(год);
  }
  // The party that is being loaded opens with the newest.
  if (СЕТЬ.грузимся) {
    skip(СЕТЬ.свежееСостояние);
    СЕТЬ.свежееСостояние = данные;
    return;
  }
  // A party played alone is never replaced, and then saved, by one of the server's.
  if (G && !G.сетеваяИгра) return;
  skip(held);
  held = данные;
  // A slider under the finger shows what the player is about to order.
  onceReleased('input[type="range"]', showHeldState);
}

/** Also at once, when there is nothing left to order. */
export function showHeldState(): void {
  const text = held;
  held = null;
  if (text === null) return;
  try {
    apply(text);
    СЕТЬ.снимковПринято++;
    СЕТЬ.последнийСнимок = Date.now();
  } catch (error) {
    СЕТЬ.последняяОшибка = String((error as Error)?.message ?? error).slice(0, LONGEST_ERROR);
    console.warn('сеть: состояние не применилось —', error);
  }
}

/** Puts a state of the server's on screen in place of the one before, with all news since then. */
export function openState(text: string): void {
  const party = readParty(text, ownSeat);
  const earlier = skipped.map((each) => readParty(each, ownSeat));
  for (const list of NEWS_LISTS) {
    Object.assign(party, {
      [list]: [...earlier, party].flatMap((each): readonly object[] => each[list] ?? []),
    });
  }
  skipped = [];
  setG(party);
  takeAnswers(party);
  redoOrders();
  stateShown(party.turn);
  const lastNews = party.lastNews ?? earlier.at(-1)?.lastNews;
  if (!lastNews) return;
  noteNewsSeen(lastNews);
  showLife();
}

/** As the server last told it, also while it is being loaded. */
export function newestParty(): GameState {
  const { грузимся, свежееСостояние } = СЕТЬ;
  return грузимся && свежееСостояние ? readParty(свежееСостояние, ownSeat) : G;
}

/** On a new link the server sends again what has not been shown by then. */
export function dropWaitingStates(): void {
  held = null;
  skipped = [];
}

function skip(text: string | null | undefined): void {
  if (text?.includes('"lastNews"')) skipped.push(text);
}

export function сетьСобытие({ что, данные }: Told<'событие'>): void {
  if (что !== 'год' || !G?.сетеваяИгра || !данные) return;
  yearArrived(данные.turn);
  сетьПроверитьОтставание();
  passYears(данные.turn);
  neighbours.updateTopbar?.();
  if (UI.activePanel === 'diplo') neighbours.redrawPanel?.();
}

/** The last year may have ended the offers that were left unanswered. All else waits for the next state. */
function passYears(turn: number): void {
  if (turn > G.turn) {
    G.turn = turn - 1;
    withoutHost(() => aheadOfServer(истечьПредложения));
  }
  G.turn = turn;
}

/** Asks for the whole party when states have stopped coming. */
function сетьПроверитьОтставание(): void {
  const now = Date.now();
  const longest = Math.max(SILENCE, SILENT_YEARS * (СЕТЬ.шагГода || USUAL_NETWORK_YEAR));
  if (now - (СЕТЬ.последнийСнимок ?? 0) < longest || now - (СЕТЬ.просилСнимок ?? 0) < BETWEEN_REQUESTS)
    return;
  СЕТЬ.просилСнимок = now;
  СЕТЬ.отставаний++;
  сетьОтправить({ вид: 'дайСостояние' });
}

function apply(text: string): void {
  const before = G;
  const flyOn = holdFlights();
  openState(text);
  flyOn();
  if (before?.сетеваяИгра) {
    // Years may have gone by while it waited for a slider.
    passYears(markedTurn ?? G.turn);
    // What the player has selected and not yet read is the screen's own.
    G.selectedStarId = before.selectedStarId;
    G.pendingEvents = before.pendingEvents;
    // The server tells of each battle once, and some still wait for the one on screen.
    G.battleReports = [...before.battleReports, ...G.battleReports];
    G.battleOnScreen = before.battleOnScreen;
  }
  neighbours.flushEventToasts?.();
  neighbours.refreshAfterYear?.();
  keepUnreadNews();
}
