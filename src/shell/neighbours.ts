/**
 * What the shell asks of the other client rooms. Each room puts its functions in when the client starts;
 * an absent one means that the shell goes on without it.
 */
import type { Markup } from '../lang';
import type { BattleReport } from '../rules/fleet';
import type { Star } from '../rules/state';

export interface PanelOptions {
  /** Names the open panel in the interface state; the title when absent. */
  readonly key?: string;
}

/** How the years of a network party pass: the room's server counts them. */
export interface NetworkYears {
  /** The shared pause, while one is on. */
  readonly пауза?: unknown;
  /** Seconds left until a lifted pause ends. */
  readonly отсчёт?: number | null;
  /** Wall-clock time at which the last year arrived. */
  readonly годПришёл?: number | null;
  /** The measured length of a year in milliseconds. */
  readonly шагГода?: number;
}

export interface Neighbours {
  // The galaxy map.
  fitMap?: () => void;
  handleMapTap?: (event: PointerEvent | TouchEvent | MouseEvent) => void;
  introFlyTo?: (star: Star) => void;
  renderMap?: () => void;
  renderMinimapIfOpen?: () => void;
  setZoomAt?: (scale: number, x: number, y: number) => void;
  sizeMapCanvas?: () => void;
  toggleMinimapOverlay?: () => void;
  closeMinimapOverlay?: () => void;
  двигатьФон?: () => void;
  карта3Dвключена?: () => boolean;
  плавныйЗум?: (scale: number, x: number, y: number, milliseconds?: number) => void;
  прогретьПоверхности?: () => void;
  уровеньУкрашений?: () => number;
  /** Surface pictures of worlds by kind, while they are held. */
  planetSurfaces?: Readonly<Record<string, CanvasImageSource | null>>;
  /** One frame of a spin set; the first call builds the set, or asks for its picture. */
  starSpinFrame?: (code: string, frame: number) => CanvasImageSource | null;
  planetSpinFrame?: (kind: string, frame: number) => CanvasImageSource | null;
  цельЗума?: () => number;

  // The heads-up display and the windows over it.
  cancelSendMode?: () => void;
  closeStarTooltip?: () => void;
  closeTopOverlay?: () => boolean;
  flushEventToasts?: () => void;
  openAboutPanel?: () => void;
  openHelpPanel?: () => void;
  renderGalacticBar?: () => void;
  showHintNear?: (element: Element, text: string, key: string) => void;
  showModeBar?: (text: Markup) => void;
  showStarTooltip?: (star: Star) => void;
  showToast?: (text: string) => void;
  switchTab?: (name: string) => void;
  syncOverlayHistory?: () => void;
  updateTopbar?: () => void;
  подогретьЗначкиКораблей?: () => void;
  показатьВстречу?: () => void;
  применитьОбликРасы?: (raceId: string | null) => void;
  trophyIcon?: (size: number, place: number) => Markup;
  собратьСнаряд?: (weaponKind: string, colour: string, path: number) => Element;

  // The management panels.
  closePanel?: () => void;
  openPanel?: (title: string, body: Markup, options?: PanelOptions) => void;
  openColoniesList?: () => void;
  openFleetPanel?: () => void;
  openShipyard?: () => void;
  openSciencePanel?: () => void;
  openLogPanel?: () => void;
  openScorePanel?: () => void;
  openTradePanel?: () => void;
  openDiploPanel?: () => void;
  openTaxPanel?: () => void;
  значокХроники?: (kind: string) => Markup;

  // The battle screen.
  showBattleReport?: (
    report: BattleReport,
    onClose: () => void,
    options?: { readonly вУглу?: boolean },
  ) => void;
  showGameOverOverlay?: () => void;
  отчётСоСвоейСтороны?: (report: BattleReport) => BattleReport;

  /** Answers whether a ship was in focus. */
  снятьФокусБоя?: () => boolean;

  // The fleet view.
  /** Answers whether a ship was in focus. */
  снятьФокусФлота?: () => boolean;

  // Network play and the studio account.
  СЕТЬ?: NetworkYears;
  открытьСетевоеЛобби?: () => void;
  сетьПоставитьПаузу?: (wanted: boolean) => void;
  сетьНазватьсяКабинетом?: () => void;
  /** Leaves the room for good: no reconnection follows. */
  сетьВыйти?: () => void;
  лоббиЗакрыть?: () => void;
  kabinet?: () => Markup;
  завестиКабинет?: () => void;
  кабинетВершина?: () => Promise<unknown>;
  кабинетКлюч?: () => string | null;
  кабинетКтоЯ?: () => Promise<unknown>;
  кабинетСвестиДостижения?: () => Promise<unknown>;
  наполнитьОбщийЗал?: () => void;
}

export const neighbours: Neighbours = {};
