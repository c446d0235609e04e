/**
 * The room in which the players of a party gather. Nothing is decided here: each press is told to the server, and
 * the screen follows what the server says. Only the host's own settings are shown at once.
 */
import { onceReleased } from '../../client/held-press';
import { translatedText } from '../../client/translated-text';
import { крутитьФлагман, пуститьВыстрелы } from '../../hud/new-party/flagship';
import { рисоватьГалактику } from '../../hud/new-party/galaxy-preview';
import { SIZE_LABEL, SIZE_NOTE } from '../../hud/new-party/galaxy-sizes';
import { msg, t, tИмя } from '../../lang';
import { type RaceId, raceById, type SpecCode } from '../../rules/content';
import { ПРЕДЕЛ_ДЕРЖАВ } from '../../rules/party';
import { SIZE_ORDER, случайноеСемя } from '../../rules/state';
import { type BotSeat, FEWEST_SEATS, type RoomSettings, type RoomState } from '../messages';
import { сетьСообщение } from '../notices';
import { comeBack, сетьВыйти, сетьОтправить } from '../session';
import { СЕТЬ } from '../session-record';
import { выбратьРасуБота } from './bot-race';
import { ЛОББИ, лоббиИмя, открытьСетевоеЛобби } from './lobby';
import { openNetworkPage, redrawParts } from './network-page';
import { ROOM_FRAME, roomParts } from './room-markup';
import { freeBotRow, placeOfBot, type RoomView, viewRoom } from './room-view';

/** Until then the server may still tell how the room was before its host changed it. */
const ANSWERED_WITHIN = 2000;

/**
 * Opens the room's page and ties it to the session's news. Older room pages go first, so that
 * page-wide lookups such as the one in ready() don't find a stale copy. The update hook is set
 * last, followed by one redraw that fills the empty frame.
 */
export function показатьКомнату(): void {
  for (const old of document.querySelectorAll('.scrim.net-room')) old.remove();
  // A room that has a galaxy tells it. In a new one nobody should know already where everything lies.
  if (ЛОББИ.настройки) ЛОББИ.настройки = { ...ЛОББИ.настройки, seed: undefined };
  // The view is replaced at every redraw, which is why the actions get a function that returns it
  // and not the value itself.
  let view = viewRoom(null);
  /** A slider under the finger must not be replaced. */
  let isSliding = false;
  /** Changes of the host's that the server may not have answered yet. */
  let underWay = 0;

  const redraw = (room: RoomState | null) => {
    // The hook and the timers outlive the page, so news for a closed one must end here. News that
    // come while the slider moves are passed over too; the announcement after it draws the latest
    // state.
    if (!page.isConnected || isSliding) return;
    // While a change is under way the host's own settings cover those in the room, or an older
    // answer would make a control jump back. The assertion holds because announce stores the
    // settings before it raises the count.
    view = viewRoom(room && underWay && СЕТЬ.ведущий ? { ...room, настройки: ЛОББИ.настройки! } : room);
    if (view.isHost) ЛОББИ.настройки = view.settings;
    const drawn = redrawParts(page, roomParts(view));
    page.querySelector('.setup-plate')?.toggleAttribute('inert', !view.isLinked);
    // Until the server holds the seed, the galaxy lives on this device only.
    if (view.isHost && room?.настройки?.seed == null) {
      сетьОтправить({ вид: 'объявить', настройки: view.settings });
    }
    // Replacing the card's markup throws away its canvas, so the ship must be started again, but
    // only then: otherwise it would jump at every piece of news.
    if (drawn.includes('card') && view.me?.раса) {
      крутитьФлагман(page.querySelector<HTMLCanvasElement>('#net-ship'), view.race.id);
      пуститьВыстрелы(page.querySelector<HTMLElement>('.rd-ship'));
    }
    if (drawn.includes('galaxy')) drawGalaxy(page, view.settings.size);
  };

  // The order matters: the settings are stored and the count raised before the redraw, which reads
  // both. The session's room is replaced by a changed copy, so that the host sees the result
  // without waiting for the server.
  const announce = (changes: Partial<RoomSettings>) => {
    if (!view.isHost) return;
    const настройки = { ...view.settings, ...changes };
    ЛОББИ.настройки = настройки;
    сетьОтправить({ вид: 'объявить', настройки });
    if (СЕТЬ.комната) СЕТЬ.комната = { ...СЕТЬ.комната, настройки };
    // A count and not a flag, since changes overlap. With presses at 0 and 1500 ms, the first
    // timer leaves 1 at 2000 ms, and only the second, at 3500 ms, lets the server's settings show
    // again.
    underWay++;
    setTimeout(() => {
      underWay--;
      СЕТЬ.наОбновление?.(СЕТЬ.комната);
    }, ANSWERED_WITHIN);
    redraw(СЕТЬ.комната);
  };

  const page = openNetworkPage('net-room', ROOM_FRAME, {
    ...ownChoices(() => view),
    ...hostChoices(() => view, announce),
    copy: copyCode,
    comeBack: () => void returnToRoom(),
    leave() {
      сетьВыйти();
      открытьСетевоеЛобби();
    },
  });
  // The direction cards are marked by data-spec, which the general listener for data-do doesn't
  // look at.
  page.addEventListener('click', ({ target }) => {
    const card = (target as Element).closest<HTMLElement>('[data-spec]');
    if (card) chooseDirection(view, card.dataset.spec as SpecCode, card.dataset.ok === '1');
  });
  page.addEventListener('input', ({ target }) => {
    isSliding = true;
    showSize(page, target as HTMLInputElement);
  });
  // Both the change event and the lifted pointer lead here; the first clears the flag, and the
  // second finds nothing to do. The flag must fall before announce, whose redraw would otherwise
  // return at once. A value that names no step becomes 'medium'.
  const stopSliding = () => {
    if (!isSliding) return;
    isSliding = false;
    const slider = page.querySelector<HTMLInputElement>('[data-do="size"]');
    announce({ size: SIZE_ORDER[Number(slider?.value)] ?? 'medium' });
  };
  page.addEventListener('change', stopSliding);
  // A knob pushed back to where it was brings no change.
  for (const end of ['pointerup', 'pointercancel']) {
    page.addEventListener(end, () => setTimeout(stopSliding));
  }

  СЕТЬ.наОбновление = () => onceReleased('.net-room', () => redraw(СЕТЬ.комната));
  redraw(СЕТЬ.комната);
}

function ownChoices(view: () => RoomView) {
  return {
    race(id: string) {
      const race = raceById(id);
      const { spec } = view();
      // The direction is kept if the new race has it among its schools; otherwise the race's own
      // default goes with the choice.
      tellChoice(view(), race.id, race.schools.includes(spec as SpecCode) ? spec : race.spec);
    },
    ready() {
      const { me } = view();
      if (me?.раса) сетьОтправить({ вид: 'готов', готов: !me.готов });
      // What is missing lies farther down the page.
      else
        document
          .querySelector('[data-part="races"]')
          ?.scrollIntoView({ behavior: 'smooth', block: 'center' });
    },
  };
}

function hostChoices(view: () => RoomView, announce: (changes: Partial<RoomSettings>) => void) {
  // The list is copied with one entry changed, because announce takes whole fields, not single
  // bots.
  const changeBot = (place: number, changes: Partial<BotSeat>) =>
    announce({ боты: view().settings.боты.map((bot, i) => (i === place ? { ...bot, ...changes } : bot)) });
  return {
    moreSeats() {
      const { мест } = view().settings;
      if (мест >= ПРЕДЕЛ_ДЕРЖАВ) сетьСообщение(msg('net.tooMany', { предел: ПРЕДЕЛ_ДЕРЖАВ }));
      else announce({ мест: мест + 1 });
    },
    fewerSeats() {
      const { settings, players } = view();
      const мест = settings.мест - 1;
      if (мест < FEWEST_SEATS) return;
      // People are never pushed out by fewer seats, but bots are, from the end of the list. Going
      // from 6 seats to 5 with 3 people and 3 bots leaves slice(0, 2), so the last bot goes.
      if (мест < players.length) сетьСообщение(t('net.seatsBusy'));
      else announce({ мест, боты: settings.боты.slice(0, мест - players.length) });
    },
    addBot() {
      const { settings, occupied } = view();
      if (occupied >= settings.мест) сетьСообщение(t('net.noFreeSeat'));
      else announce({ боты: [...settings.боты, { раса: null, сложность: 'normal' }] });
    },
    botOut(row: string) {
      // The button holds a row number, which has to become a place in the list before the filter
      // can drop the right bot.
      const place = placeOfBot(row);
      freeBotRow(place);
      announce({ боты: view().settings.боты.filter((_, i) => i !== place) });
    },
    botLevel(choice: string) {
      const [row, level] = choice.split(':');
      changeBot(placeOfBot(row), { сложность: level as BotSeat['сложность'] });
    },
    botRace(row: string) {
      const { settings, players } = view();
      выбратьРасуБота(placeOfBot(row), settings.боты, players, (боты) => announce({ боты }));
    },
    reseed: () => announce({ seed: случайноеСемя() }),
    victory: (id: string) => announce({ victory: id }),
    kick: (id: string) => сетьОтправить({ вид: 'выгнать', кто: id }),
    start() {
      const { settings, players, obstacle } = view();
      if (obstacle) return;
      // The starting host isn't an opponent: 3 people and 2 bots make 4. The seed already on show
      // is kept, and a new one is drawn only if there is none.
      const opponents = players.length - 1 + settings.боты.length;
      const seed = settings.seed ?? случайноеСемя();
      сетьОтправить({ вид: 'старт', настройки: { ...settings, seed, opponents } });
    },
  };
}

function chooseDirection(view: RoomView, spec: SpecCode, isOpen: boolean): void {
  if (isOpen) tellChoice(view, view.race.id, spec);
  else сетьСообщение(msg('toast.raceNoPath', { кто: tИмя(view.race.name) }));
}

/**
 * Race, direction, colour and name go in one message, so the server never gets a race with
 * another's colour. Nothing is marked here; the tile changes when the room's news come back.
 */
function tellChoice({ me }: RoomView, race: RaceId, spec: string): void {
  const { color } = raceById(race);
  сетьОтправить({ вид: 'раса', раса: race, spec, цвет: color, имя: me?.имя || лоббиИмя() });
}

async function returnToRoom(): Promise<void> {
  // The promise is kept, not awaited at once, so that the screen can be refreshed while the
  // attempt runs. Failure needs a second refresh to free the button again.
  const isBack = comeBack();
  // The button tells that a link is on its way.
  СЕТЬ.наОбновление?.(СЕТЬ.комната);
  if (await isBack) return;
  сетьСообщение(t('net.noServer'));
  СЕТЬ.наОбновление?.(СЕТЬ.комната);
}

async function copyCode(): Promise<void> {
  const код = СЕТЬ.код ?? '';
  try {
    // A browser without clipboard access throws here or rejects the promise; either way the catch
    // shows the code in a message.
    await navigator.clipboard.writeText(код);
    сетьСообщение(msg('net.copied', { код }));
  } catch {
    // The code is at least on the screen, to be read out.
    сетьСообщение(msg('net.copyFail', { код }));
  }
}

/**
 * Redraws stand still while the slider moves, so the filled share, the name, the note and the
 * picture are changed in place. The asserted elements are there whenever the galaxy part is, as
 * its markup has them for host and guest alike.
 */
function showSize(page: HTMLElement, slider: HTMLInputElement): void {
  const size = SIZE_ORDER[Number(slider.value)];
  slider.style.setProperty('--share', `${(Number(slider.value) / Number(slider.max)) * 100}%`);
  page.querySelector('[data-size-name]')!.textContent = translatedText(SIZE_LABEL[size]);
  page.querySelector('[data-size-note]')!.textContent = translatedText(SIZE_NOTE[size]);
  drawGalaxy(page, size);
}

/** On the next frame the canvas has its size. */
function drawGalaxy(page: HTMLElement, size: string): void {
  requestAnimationFrame(() => {
    // The canvas is looked up inside the frame, since a redraw may have replaced it meanwhile. The
    // size comes as an argument because the dataset holds only seed and powers: "5:3" gives seed 5
    // and 3 powers.
    const canvas = page.querySelector<HTMLCanvasElement>('[data-galaxy]');
    if (!canvas) return;
    const [seed, powers] = (canvas.dataset.galaxy ?? '').split(':').map(Number);
    рисоватьГалактику(canvas, { size, seed, держав: powers });
  });
}
