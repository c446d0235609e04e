/** The records of colonies' economy, construction and trade. Field names are the save and network format. */
import type { ResourceId } from '../content/rows';
import type { Blueprint } from '../fleet/fleet-records';
import type { Seat, StarId } from '../state/party-records';

/** Amounts of the three raw materials. */
export type Resources = Record<ResourceId, number>;

/** Colony developments, built level by level. */
export type DevelopmentKind = 'houses' | 'trade' | 'clone' | 'terra';
export type ProjectKind = 'building' | 'ship' | 'colonizer' | DevelopmentKind;

/** The running construction project of a colony. */
export interface BuildJob {
  kind: ProjectKind;
  refId: number | null;
  blueprintId: string | null;
  /** Credits paid, returned when the job is cancelled or becomes impossible. */
  cost: number;
  /** Units of industry the job needs. */
  work: number;
  minYears: number;
  elapsed: number;
  /** The design as it was at the start: later edits never change a ship under construction. */
  blueprintSnapshot: Blueprint | null;
  /** Set once the job has been rushed. */
  ускорено?: boolean;
  /** Credits paid for rushing, returned together with `cost`. */
  доплата?: number;
  /** In a network party, the number of the order that asked for it: it tells two jobs alike apart. */
  order?: number;
}

/** A project paid in advance, waiting behind the running job. */
export interface QueuedProject {
  kind: ProjectKind;
  refId: number | null;
  blueprintId: string | null;
  /** Absent in parties from before prepayment: such a project is charged when it starts. */
  paid?: number;
  order?: number;
}

/** What a project is known by, in whatever copy of the party. */
export type ProjectName = Pick<BuildJob, 'kind' | 'refId' | 'blueprintId' | 'order'>;

export interface ProjectWork {
  work: number;
  minYears: number;
}

export interface ColonyCash {
  gross: number;
  net: number;
  maintenance: number;
  tax: number;
  /** Credits for industry that was sold. */
  trade: number;
  /** The industry that was sold. */
  freeInd: number;
}

/** A colony's cash as booked in the year `turn`. */
export interface BookedCash extends ColonyCash {
  turn: number;
}

/** What a colony yields in a year. */
export interface ColonyOutput extends ColonyCash {
  food: number;
  foodNet: number;
  ind: number;
  sci: number;
  /** Morale efficiency factor. */
  eff: number;
  /** Occupation factor. */
  occ: number;
  pop: number;
  money: number;
}

export interface ColonyYearResult {
  food: number;
  ind: number;
  sci: number;
  money: number;
  gross: number;
  maintenance: number;
}

export interface FoodForecast {
  net: number;
  stock: number;
  threshold: number;
  atCap: boolean;
  yearsToGrow: number | null;
  yearsToStarve: number | null;
}

/** Where the people and the money of a doomed colony went. */
export interface EvacuationResult {
  людей: number;
  денег: number;
  некуда: number;
}

/** The free traders' market, one for the whole galaxy. */
export interface Market {
  stock: Partial<Resources>;
  lastTurn: number;
  /** Units sold to the traders and not yet absorbed. */
  glut: Partial<Resources>;
}

/** The market as one power finds it. */
export interface MarketView {
  /** Share of all colonies held by the power's bloc, 0..1. */
  сила: number;
  предел: number;
  купить: number;
  продать: number;
  запас: Partial<Resources>;
  затоваривание: Partial<Resources>;
}

export interface TradePartner {
  id: string;
  имя: string;
  цвет: string;
  свои: boolean;
  купить: number;
  продать: number;
  запас: Resources;
  примечание: string;
}

export type TradeResult =
  { ok: true; count: number; цена?: number; выручка?: number; партнёр: string } | { ok: false; why: string };

export interface TrendLabel {
  знак: string;
  текст: string;
  цвет: string;
}

export interface MapPoint {
  x: number;
  y: number;
}

/** A transport between stars: food relief, construction supply or bought goods. */
export interface Convoy {
  ownerId: Seat;
  /** None for goods that come out of empty space, from `fromPoint`. */
  fromId: StarId | null;
  fromPoint?: MapPoint | null;
  toId: StarId;
  /** Food on board. */
  cargo: number;
  resId?: ResourceId;
  /** Goods credited on arrival when `trade` is set; otherwise credited at departure and only shown. */
  resAmount?: number;
  trade?: boolean;
  dist: number;
  progress: number;
  phase: 'out' | 'back';
  speed: number;
}

export interface SupplyEstimate {
  нехватка: Partial<Resources>;
  цена: number;
}

export interface ScienceWarning {
  kind: 'theory' | 'practice';
  years: number;
  left: number;
  active: boolean;
}
