/**
 * The records of an open party that the state itself creates. Their field names are the save format and the
 * network format: they never change. Records that other rooms create are typed there.
 */
import type { AchievementCounters, AchievementRow, GalacticEvent, Zone } from '../threats/records';
import type { BookedCash, BuildJob, Convoy, Market, QueuedProject, Resources } from '../economy/records';
import type { BattleReport, Blueprint, DiploOffer, DiploRecord, PendingMeeting, Ship, Talks } from '../fleet/records';
import type { AttackPlan, StrikeFleet } from '../ai/records';

export type StarId = string;
/** A power's number: its `id` and its index in `G.players`. */
export type Seat = number;
export type Difficulty = 'easy' | 'normal' | 'hard';
export type Richness = 'СТАНД' | 'БОГАТ' | 'БЕДНАЯ';
export type WinReason =
  | 'conquest'
  | 'eliminated'
  | 'domination'
  | 'science'
  | 'economy'
  | 'timed'
  | 'relics'
  | 'supremacy'
  | 'timeup';
/** Practical research: the item's kind and the id of the part it opens. */
export interface ResearchRef {
  type: 'building' | 'hull' | 'engine' | 'armor' | 'weapon';
  id: number;
}

export interface GameState {
  balanceVersion?: string;
  /** Count of game years from 1; the shown year is 2499 + turn. */
  turn: number;
  victory: string;
  /** Pairs of powers that have met, by `diploKey`. */
  contacts: Record<string, boolean | number>;
  convoyShips: Convoy[];
  galacticEvents: GalacticEvent[];
  history: HistoryRow[];
  встречиЖдут: PendingMeeting[];
  sizeKey?: string;
  difficulty: Difficulty;
  galaxy: Galaxy;
  players: Player[];
  ships: Ship[];
  messages: LogMessage[];
  selectedStarId: StarId | null;
  activeHuman: number;
  over: boolean;
  winnerId: Seat | null;
  battleReports: BattleReport[];
  toastQueue: NewsItem[];
  seed?: number;
  /** Absent in old parties, which keep the older weight of mounts. */
  физикаМассы?: boolean;
  /** Absent in old parties, which keep the round battle. */
  бойТиками?: boolean;

  хроника?: ChronicleEntry[];
  forcedEvents?: NewsItem[];
  winReason?: WinReason;
  новыеДостижения?: AchievementRow[];
  /** Stars that saw a battle this year. A saved party holds a plain record here: read it as empty. */
  __боиХода?: Set<StarId>;

  diplo?: Record<string, DiploRecord>;
  переговоры?: Record<string, Talks>;
  diploOffers?: DiploOffer[];
  последняяДракаДержав?: number;
  __номерБоя?: number;
  __встречныйБой?: boolean;
  market?: Market;
  convoyCost?: number;
  convoyCostПоМестам?: Record<string, number>;
  economyTransitionUntil?: number;
  convoys?: boolean;
  convoyLimit?: number;
  convoyLimitМеста?: Record<string, number>;
  autoStaff?: boolean;
  autoStaffМеста?: Record<string, boolean>;
  нашиПредложения?: unknown[];
  pirateCooldownUntil?: number;
  мирЛет?: number;
  разломГод?: number;
  разломОткрыт?: boolean | number;
  разломЗакрыт?: boolean | number;
  ройСледующаяВолна?: number;
  достиж?: AchievementCounters;
  pendingEvents?: NewsItem[];
  сетеваяИгра?: boolean;
  сетьМоёМесто?: Seat;
}

export interface Galaxy {
  w: number;
  h: number;
  stars: Star[];
  links: StarLane[];
  zones: Zone[];
}

export interface StarLane {
  a: StarId;
  b: StarId;
}

export interface Star {
  x: number;
  y: number;
  id: StarId;
  name: string;
  /** Set exactly when the star holds a colony. */
  ownerId: Seat | null;
  colony: Colony | null;
  resource: Richness;
  explored: Record<string, boolean>;
  /** Relic ids start at 0: only null means none. */
  artefact: number | null;
  artefactClaimedBy: Seat | null;
  anomaly: string | null;
  barrenCrust: boolean;
  visual: StarVisual;
  lore: StarLore;
  traitKnown?: boolean;
  surveyProgress?: number;
  разлом?: boolean | number;
  гнездо?: boolean | number;
  __подсказкаКолонии?: boolean;
}

export interface Player {
  id: Seat;
  isAI: boolean;
  isPirate?: boolean;
  isSwarm?: boolean;
  difficulty?: Difficulty | null;
  name: string;
  /** Development direction. */
  spec: string;
  race: string | null;
  color: string;
  money: number;
  research: number;
  alive: boolean;
  blueprints: Blueprint[];
  score: number;
  /** Research keys: kind, colon, part id. */
  sciCompleted: string[];
  sciActive: ResearchRef | null;
  sciProgress: number;
  theorySplit: number;
  catAlloc: number[];
  catPoints: number[];
  theoryLevel: number;
  theoryProgress: number;
  doctrines: string[];
  sciNeglect?: SciNeglect;
  debtYears?: number;
  sciQueued?: ResearchRef[];
  sciElapsed?: number;
  sciIdle?: boolean;
  theoryHeld?: number;
  наукаПростойСказано?: number;
  legacyUnlockedV2?: string[];
  failedAttacks?: number;
  failedAtYear?: number;
  defeats?: number;
  lastDefeatTurn?: number;
  betrayals?: number;
  aiПлан?: AttackPlan | null;
  кулак?: StrikeFleet;
  domYears?: number;
  летПревосходства?: number;
}

export interface SciNeglect {
  theory: number;
  practice: number;
  warnedT: boolean;
  warnedP: boolean;
}

export interface Alloc {
  farm: number;
  ind: number;
  sci: number;
  mine: number;
}

export interface Colony {
  starId: StarId;
  ownerId: Seat;
  pop: number;
  popMax: number;
  alloc: Alloc;
  res: Resources;
  buildings: number[];
  trait: string | null;
  traitKnown: boolean;
  queue: BuildJob | null;
  tax: number;
  morale: number;
  foodStock: number;
  stock: number;
  housesLevel: number;
  tradeLevel: number;
  /** Colony specialisation, chosen once. */
  spec: string | null;
  queued: QueuedProject[];
  terraLevel: number;
  oreBonus: number;
  strikeYears: number;
  surveyYears?: number;
  lastEconomy?: BookedCash;
  lastInd?: number;
  lastFood?: number;
  последнийРост?: number;
  cloneLevel?: number;
  balanceLegacyPop?: number;
  occupied?: number;
  refugees?: number;
  /** Only in memory, never saved; readers fall back to `starId`. */
  starRef?: Star;
}
