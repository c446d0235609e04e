import type { Markup } from '../../lang';
import type { Colony, StarId } from '../../rules/state';
import type { PanelKey } from '../interface-state';

export interface PanelOptions {
  readonly key: PanelKey;
  /** Wires the controls of this drawing. The signal ends its listeners and loops at redraw and close. */
  readonly wire?: (root: HTMLElement, signal: AbortSignal) => void;
  /** Opens the panel as it is now once more: so it follows the years and states that pass while it is open. */
  readonly redraw: () => void;
}

/** What the management panels offer the other rooms. */
export interface PanelRoom {
  openPanel(title: string, body: Markup, options: PanelOptions): void;
  closePanel(): void;
  openColoniesList(): void;
  openColonyDetail(starId: StarId): void;
  openFleetPanel(): void;
  openFleetPicker(starId: StarId): void;
  openShipyard(): void;
  openSciencePanel(): void;
  openLogPanel(): void;
  openScorePanel(): void;
  openTradePanel(): void;
  openDiploPanel(): void;
  openTaxPanel(): void;
  /** Draws the open panel anew when a new year or state has changed what it shows. */
  redrawPanel(): void;
  /** A colony's present work in words, as plain text. */
  queueLabel(colony: Colony): string;
  значокХроники(kind: string): Markup;
  /** The weightiest lines of the party's chronicle with `short`, else the latest. */
  хроникаHtml(count: number, short?: boolean): Markup;
}
