/**
 * The records of an open party that the state itself creates. Their field names are the save format and the
 * network format: they never change. Records that other rooms create are typed there.
 */

import type { AttackPlan, StrikeFleet } from '../ai/attack-records';
import type { PlanetKind } from '../content/rows';
import type {
  BookedCash,
  BuildJob,
  Convoy,
  Market,
  QueuedProject,
  Resources,
} from '../economy/colony-records';
import type {
  BattleReport,
  Blueprint,
  DiploOffer,
  DiploRecord,
  PendingMeeting,
  Ship,
  Talks,
} from '../fleet/fleet-records';
import type { AchievementCounters, AchievementRow, GalacticEvent, Zone } from '../threats/threat-records';

export interface RefusedOrder {
  readonly number: number;
  readonly why: string;
}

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
  /** Kept with those that wait until its outcome has been seen. */
  battleOnScreen?: BattleReport;
  toastQueue: NewsItem[];
  seed?: number;
  /** Absent in old parties, which keep the older weight of mounts. */
  физикаМассы?: boolean;
  /** Absent in old parties, which keep the round battle. */
  бойТиками?: boolean;

  хроника?: ChronicleEntry[];
  forcedEvents?: NewsItem[];
  winReason?: WinReason;
  /** A party can be loaded again after its end: its win counts once, and so does its defeat. */
  countedEnds?: ('won' | 'lost')[];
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
  convoysBySeat?: Record<string, boolean>;
  convoyLimit?: number;
  convoyLimitМеста?: Record<string, number>;
  autoStaff?: boolean;
  autoStaffМеста?: Record<string, boolean>;
  /** Turn of the last request for peace, by the power asked. */
  нашиПредложения?: Record<string, number>;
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
  /** The number of each seat's last order that has been carried out or refused. */
  ordersDone?: Record<string, number>;
  /** The last ones of each seat that were refused, or carried out only in part. */
  refusedOrders?: Record<string, readonly RefusedOrder[]>;
  /** The number of the last news that a room's server has sent along. */
  lastNews?: number;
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
  /** Remembered failed attacks, and the turn of the last one, by star. */
  failedAttacks?: Record<StarId, number>;
  failedAtYear?: Record<StarId, number>;
  defeats?: number;
  lastDefeatTurn?: number;
  betrayals?: number;
  aiПлан?: AttackPlan | null;
  кулак?: StrikeFleet;
  domYears?: number;
  летПревосходства?: number;
  /** The equipment the swarm’s designs were grown for. */
  __эпоха?: string;
  corpName?: string;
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

/** How a star and its worlds look. */
export interface StarVisual {
  /** Kind of the main world: that of the first orbiting world. */
  kind: PlanetKind;
  /** Colours of the kind drawn first, which may differ from `kind`. */
  colors: readonly string[];
  radius: number;
  trait: string | null;
  hasRing: boolean;
  ringTilt: number;
  ringHue: string;
  ringWidth: number;
  moons: Moon[];
  asteroids: Asteroid[];
  /** Inner first. */
  planets: OrbitWorld[];
  asteroidBelt: AsteroidBelt | null;
  isGas: boolean;
  bandPhase: number;
  rotSpeed: number;
  twinklePhase: number;
  spinSpeed: number;
  flareAngle: number;
  /** Chooses the star's surface picture among those of its class. */
  surfaceRoll: number;
  tempColor: string | null;
  /** Spectral class letter in lower case. */
  tempCode?: string;
  lum?: Luminosity;
}

export type Luminosity = 'V' | 'IV' | 'III';

export interface Moon {
  dist: number;
  size: number;
  speed: number;
  phase: number;
}

export interface Asteroid {
  angle: number;
  dist: number;
  size: number;
  phase: number;
}

export interface OrbitWorld {
  dist: number;
  size: number;
  kind: PlanetKind;
  colors: readonly string[];
  speed: number;
  phase: number;
  hasRing: boolean;
}

export interface AsteroidBelt {
  dist: number;
  particles: { angle: number; jitter: number; size: number; speed: number }[];
}

/** A star's description, in the language in force when it was made. */
export interface StarLore {
  spectral: string;
  tempName: string;
  tempColor: string;
  planetType: string;
  traitId: string | null;
  description: string;
}

/** Whom and what an entry of the event log concerns. */
export interface MessageContext {
  pid?: Seat | null;
  starId?: StarId | null;
  /** A power's inner affairs, which other powers never read. */
  internal?: boolean;
}

export interface LogMessage extends MessageContext {
  turn: number;
  text: string;
  /** Common to all seats. */
  общая?: boolean;
}

export type NewsKind =
  | 'battle'
  | 'war'
  | 'peace'
  | 'neutral'
  | 'capture_win'
  | 'capture_loss'
  | 'elimination'
  | 'mutiny'
  | 'research'
  | 'artifact'
  | 'colony'
  | 'contact'
  | 'event'
  | 'pop_up'
  | 'pop_down'
  | 'building'
  | 'ship'
  | 'crew'
  | 'star'
  | 'level_up'
  | 'good'
  | 'default';

export interface ChronicleEntry {
  turn: number;
  kind: NewsKind;
  text: string;
  /** Weight: how much the entry matters in a short retelling. */
  w: number;
  кому: Seat | null;
}

export type NewsSign = 'storm' | 'nova' | 'raid' | 'crust' | 'people' | 'mood' | 'science' | 'money';

export interface NewsData {
  /** The seat the news is for; absent means every seat. */
  кому?: Seat;
  /** Shown as a card even with notifications off. */
  всегда?: boolean;
  /** Never shown as a forced card. */
  безКарточки?: boolean;
  /** Kept out of the chronicle. */
  безХроники?: boolean;
  /** What it is about, where the kind alone would get a picture of something else. */
  sign?: NewsSign;
  [more: string]: unknown;
}

export interface NewsItem {
  text: string;
  kind: NewsKind;
  data: NewsData;
  /** The turn in which it came; missing in older parties. */
  год?: number;
}

/** The powers of one year, kept every fifth year for the charts. */
export interface HistoryRow {
  /** The shown year. */
  year: number;
  rows: { id: Seat; colonies: number; pop: number; ships: number; sci: number; score: number }[];
}
