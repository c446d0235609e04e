/**
 * Every window that can lie over a screen, from the top down: the one place that says how it is found, how it closes
 * and whether the years wait for it.
 */
import { isPressing } from './held-press';
import { UI } from './interface-state';
import { isTyping } from './keys';
import { byId, isShown } from './page-elements';
import { neighbours } from './rooms';

export interface GameWindow {
  isOpen(): boolean;
  /** Answers whether there was something to close. */
  close(): boolean;
  /** No year passes while it is open. */
  readonly holdsYears: boolean;
  /** A press there is no press outside: the window itself, and a layer around it that closes it when clicked. */
  readonly area?: string;
}

const scrim = (kind: string): GameWindow => ({
  isOpen: () => exists(`.scrim.${kind}`),
  close: () => remove(`.scrim.${kind}`),
  holdsYears: true,
});

export const WINDOWS = {
  /** Nobody can do anything until the party is there, and nothing below hears that he tried. */
  loading: { isOpen: () => isShown('screen-loading'), close: () => true, holdsYears: true },
  lobbyDialog: scrim('lobby-dialog'),
  /** It lies on the room and is of its kind, so it goes with it. */
  botRace: scrim('net-bot-race'),
  /** Leaving a room leads back to the list of rooms. */
  room: {
    ...scrim('net-room'),
    close() {
      neighbours.сетьВыйти?.();
      remove('.scrim.net-room');
      neighbours.открытьСетевоеЛобби?.();
      return true;
    },
  },
  lobby: {
    ...scrim('net-lobby'),
    close() {
      neighbours.сетьВыйти?.();
      if (neighbours.лоббиЗакрыть) neighbours.лоббиЗакрыть();
      else remove('.scrim.net-lobby');
      return true;
    },
  },
  /** It lies on the setup screen. */
  brief: { ...scrim('setup-brief'), close: () => press('brief-back') },
  question: { ...scrim('question'), close: () => press('answer-no'), area: '.question' },
  page: {
    isOpen: () => isShown('screen-page'),
    close: () => press('set-back') || press('btn-page-back'),
    holdsYears: false,
  },
  setup: {
    isOpen: () => isShown('screen-setup'),
    close: () => press('btn-setup-back'),
    holdsYears: false,
  },
  shipViewer: {
    isOpen: () => isShown('ship-viewer'),
    close: () => press('sv-close'),
    holdsYears: true,
    area: '#ship-viewer',
  },
  /** The close look at one ship of a battle. */
  battleFocus: {
    isOpen: () => exists('#battle-screen :is(.bship-info.focus, .battle-inspect)'),
    close: () => neighbours.снятьФокусБоя?.() === true,
    holdsYears: false,
  },
  /** No window that a back press closes. */
  battle: {
    isOpen: () => exists('#battle-screen:not(.в-углу)'),
    close: () => false,
    holdsYears: true,
    area: '#battle-screen',
  },
  fleetViewer: {
    isOpen: () => isShown('fleet-viewer'),
    close: () => neighbours.снятьФокусФлота?.() || press('fv-close'),
    holdsYears: true,
    area: '#fleet-viewer',
  },
  /** Once read it lets the party go on. */
  newsCard: {
    ...scrim('stage-scrim'),
    close() {
      document.querySelector<HTMLElement>('.stage-scrim')?.click();
      return true;
    },
    area: '.stage-scrim',
  },
  panel: {
    isOpen: () => UI.activePanel !== null,
    close() {
      neighbours.closePanel?.();
      return true;
    },
    holdsYears: true,
    area: '#panel, #panel-scrim',
  },
  minimap: {
    isOpen: () => exists('#minimap-overlay.open'),
    close() {
      neighbours.closeMinimapOverlay?.();
      return true;
    },
    holdsYears: false,
    area: '#minimap-overlay',
  },
  starCard: {
    isOpen: () => UI.tooltipOpen,
    close() {
      neighbours.closeStarTooltip?.();
      return true;
    },
    holdsYears: false,
    area: '.star-tooltip',
  },
  /** Questions and other cards that must be answered: no back press closes them. The first story lies over nothing. */
  card: {
    isOpen: () => exists('.scrim:not(#panel-scrim, .galaxy-intro)'),
    close: () => false,
    holdsYears: true,
    area: '.overlay-card',
  },
} satisfies Record<string, GameWindow>;

const ALL: readonly GameWindow[] = Object.values(WINDOWS);

export function anyWindowOpen(which?: (window: GameWindow) => boolean): boolean {
  return ALL.some((window) => which?.(window) !== false && window.isOpen());
}

/** What changed on the map or its panels now would be a surprise later: they are covered, or lie still under a veil. */
export function isGameOutOfReach(): boolean {
  const { loading, battle, fleetViewer, shipViewer, card } = WINDOWS;
  return [loading, battle, fleetViewer, shipViewer, card].some((window) => window.isOpen());
}

/** Whatever opens by itself waits until then: no press that is under way could be meant for it. */
export function isPlayerFree(): boolean {
  return !(document.hidden || UI.isArriving || isPressing() || isTyping() || isGameOutOfReach());
}

/** A veil dims all of the map. */
export function isGameVeiled(): boolean {
  return WINDOWS.shipViewer.isOpen() || exists('.scrim:not(.hidden)');
}

/** Closes the topmost window that a press can close; answers whether there was one. Behind a battle nobody sees any. */
export function closeTopWindow(): boolean {
  const { battle, battleFocus, shipViewer } = WINDOWS;
  const seen = battle.isOpen() ? [shipViewer, battleFocus] : ALL;
  return seen.some((window) => window.isOpen() && window.close());
}

export const WINDOW_AREAS: string = ALL.flatMap(({ area }) => area ?? []).join(', ');

function exists(selector: string): boolean {
  return document.querySelector(selector) !== null;
}

function remove(selector: string): boolean {
  const element = document.querySelector(selector);
  element?.remove();
  return element !== null;
}

function press(id: string): boolean {
  const button = byId(id);
  button?.click();
  return button !== null;
}
