/** One open battle: its record and the small look-ups that all its parts share. */

import { neighbours } from '../client/rooms';
import { tИмя } from '../lang';
import type { FighterName } from '../rules/fleet';
import { type BattleClock, later } from './clock';
import type { BattleField } from './field';
import type { OwnReport } from './own-side';
import type { BattleSide, BattleUnit, FormationSlot, Snapshot } from './records';
import type { TapePlayback } from './tape';
import type { BattleCamera, LandingPlace, LiveBeam, SceneShip, ShotSource } from './view-api';

export interface Battle {
  readonly report: OwnReport;
  readonly field: BattleField;
  readonly clock: BattleClock;
  readonly att: BattleSide;
  readonly def: BattleSide;
  readonly page: BattlePage;
  readonly camera: BattleCamera;

  /** The rules left a record of the battle: damage comes from it alone, and shots are only shown. */
  readonly точныйПовтор: boolean;
  readonly tape: TapePlayback | null;
  readonly шагПовтора: number;
  readonly battleDuration: number;
  /** What is left of every ship, in the reserve too, in hit points. */
  readonly состоянияБоя: Map<FighterName, ShipState>;

  /** The list of `всеНаПоле` for all that asks in every frame. */
  readonly onField: BattleUnit[];
  /** Whose turn it is to have its marker placed. */
  nextMarker: number;
  /** Ships that blew up before the player's eyes, for the card of an old report that names none. */
  readonly fallen: Set<Snapshot>;
  readonly живыеЛучи: Map<string, LiveBeam>;
  readonly satSources: readonly ShotSource[];
  readonly sceneShips: SceneShip[];
  /** While a ship comes down there. */
  landing: LandingPlace | null;
  /** The field's upper share that the summary leaves free. */
  freeShare: number;
  /** When the player first saw the summary; infinite before. */
  summarySince: number;
  readonly labels: Label[];
  readonly glides: Map<Placed, Glide>;
  readonly shotTimes: Map<string, number>;
  readonly dome: Dome;
  viewFlight: ViewFlight | null;
  focus: Focus | null;
  inspection: Inspection | null;

  /** Real-time steps that still wait; they end with the screen. */
  readonly timers: Set<ReturnType<typeof setTimeout>>;
  /** Ends the listeners that the screen has outside itself. */
  readonly life: AbortSignal;
}

export interface ShipState {
  readonly hp: number;
  readonly shield: number;
}

export interface BattlePage {
  readonly root: HTMLElement;
  readonly field: HTMLElement;
  readonly фон: HTMLElement;
  readonly мир: HTMLElement;
  /** Captions and silhouettes that stay flat and upright over the field. */
  readonly labels: HTMLElement;
}

/** Kept over a place of the field, whatever the camera does. */
export interface Label {
  readonly element: HTMLElement;
  readonly x: number;
  readonly y: number;
  /** Above the field's plane. */
  readonly h: number;
  /** A text must be read whole; a silhouette may stand half outside. */
  readonly keepsInside: boolean;
}

/** The colony's shield over the planet, whose store the defending ships share. */
export interface Dome {
  куполДержит: boolean;
  /** Ships that may still get a share, where no record tells it. */
  щитовВыдать: number;
  куполЭл: HTMLElement | null;
  куполБар: HTMLElement | null;
}

/** What the view shows: the field's point in its middle, and how near. */
export interface Look {
  readonly cx: number;
  readonly cy: number;
  readonly зум: number;
}

export interface ViewFlight {
  readonly from: Look;
  /** Asked in every frame: the target may be a ship that moves. */
  readonly to: () => Look;
  readonly starts: number;
  readonly ms: number;
}

export interface Focus {
  readonly unit: BattleUnit;
  дПоворот: number;
  наклон: number;
  /** The view before the first ship of this run. */
  readonly before: Look;
  readonly карточка: HTMLElement;
}

export interface Inspection {
  readonly unit: BattleUnit;
  readonly layer: HTMLElement;
  readonly end: AbortController;
}

/** Control points of a curve as style sheets write them. */
export type Curve = readonly [x1: number, y1: number, x2: number, y2: number];

/** What can glide: a ship of the fight or of the closing scenes. */
export type Placed = Partial<Pick<SceneShip, 'cx' | 'cy' | 'h' | 'курс' | 'size'>>;

export interface Glide {
  readonly who: Placed;
  readonly from: Placed;
  readonly to: Placed;
  readonly curve: Curve;
  readonly starts: number;
  readonly ms: number;
}

export interface TakenSlot extends FormationSlot {
  unit: BattleUnit;
}

/** The place in which the ship stands; nothing for one in the reserve or already destroyed. */
export function найтиНаПоле({ att, def }: Battle, id: FighterName | null): TakenSlot | null {
  if (id === null) return null;
  return findOnSide(att, id) ?? findOnSide(def, id);
}

function findOnSide({ slots }: BattleSide, id: FighterName): TakenSlot | null {
  for (const slot of slots) if (slot.unit?.snap.id === id) return slot as TakenSlot;
  return null;
}

/** Battle time: a pause holds it, and the end of the battle drops it. */
export function afterBattleTime<Subject>(
  { clock }: Battle,
  ms: number,
  run: (subject: Subject) => void,
  subject?: Subject,
): void {
  later(clock, ms, run, subject);
}

/** Real time, for what goes on when the battle is over; the end of the screen drops it. */
export function afterRealTime({ timers }: Battle, ms: number, fn: () => void): void {
  const timer = setTimeout(() => {
    timers.delete(timer);
    fn();
  }, ms);
  timers.add(timer);
}

export function part<Kind extends HTMLElement = HTMLElement>({ page }: Battle, id: string): Kind | null {
  return page.root.querySelector<Kind>(`#${id}`);
}

/** The small window beside the map. */
export function isInCorner({ page }: Battle): boolean {
  return page.root.classList.contains('в-углу');
}

export function setPhase(battle: Battle, text: string): void {
  const caption = part(battle, 'battle-phase');
  if (caption && caption.textContent !== text) caption.textContent = text;
}

export function updateCounters(battle: Battle): void {
  const { report, att, def } = battle;
  for (const [id, name, side] of [
    ['bs-att', report.attackerName, att],
    ['bs-def', report.defenderName, def],
  ] as const) {
    const caption = part(battle, id);
    const text = sideTitle(name, side.total - side.losses);
    if (caption && caption.textContent !== text) caption.textContent = text;
  }
}

export function sideTitle(name: string, ships: number): string {
  return `${tИмя(name)} (${Math.max(0, ships)})`;
}

/** Flashes, muzzle fire and flying pieces are left out on slow devices. */
export function isRichlyDrawn(): boolean {
  return (neighbours.уровеньУкрашений?.() ?? 3) >= 2;
}
