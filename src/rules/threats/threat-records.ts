/** Records of the galaxy's weather, its events, and of what outlives a party. Field names are the save format. */
import type { Achievement } from '../content/rows';
import type { Seat, StarId, WinReason } from '../state/party-records';

export interface Circle {
  x: number;
  y: number;
  r: number;
}

export interface Blob {
  dx: number;
  dy: number;
  r: number;
}

interface ZoneBase {
  id: string;
  x: number;
  y: number;
  /** Phase of the map's animation; no rule reads it. */
  seed: number;
}

export interface Nebula extends ZoneBase {
  kind: 'nebula';
  /** Radius of the circle that holds all blobs. */
  r: number;
  hue: 'violet' | 'teal' | 'ochre';
  blobs: Blob[];
}

export interface IonBelt extends ZoneBase {
  kind: 'ionbelt';
  /** Half axes of the ellipse, and the angle of the longer one. */
  a: number;
  b: number;
  rot: number;
  /** Drift in map units a year. */
  vx: number;
  vy: number;
}

export type Zone = Nebula | IonBelt;
export type ZoneKind = Zone['kind'];

interface EventBase {
  yearsLeft: number;
  total: number;
  started: number;
  x: number;
  y: number;
}

export interface Supernova extends EventBase {
  kind: 'supernova';
  r: number;
  starId: StarId;
}

export interface IonStorm extends EventBase {
  kind: 'ionstorm';
  r: number;
  vx: number;
  vy: number;
}

export interface RefugeeWave extends EventBase {
  kind: 'refugees';
  srcId: StarId;
  srcOwner: Seat | null;
  /** One to three receiving stars, the nearest first. */
  targetIds: StarId[];
}

export type GalacticEvent = Supernova | IonStorm | RefugeeWave;
export type GalacticEventKind = GalacticEvent['kind'];

/** Best values of one party, marked once a year. */
export type BestValue =
  | 'теория'
  | 'казна'
  | 'колоний'
  | 'дредноутов'
  | 'реликвий'
  | 'флот'
  | 'население'
  | 'доход'
  | 'доктрин'
  | 'лет';

/** Deeds of one party, credited as they happen. */
export type Deed =
  | 'боёв'
  | 'кораблей'
  | 'зданий'
  | 'основано'
  | 'терраформ'
  | 'адмиралов'
  | 'пиратов'
  | 'артефактов'
  | 'разломов';

/** Counters of the open party for the local seat; a missing one counts as 0. */
export type AchievementCounters = Partial<
  Record<BestValue | Deed | 'потеряноКолоний' | 'войнОбъявлено', number>
> & {
  /** Stands for the account that was last signed in when they were counted, without its name: saves are passed on. */
  account?: number;
};

export type AchievementRow = Achievement;

/** What the player has reached over all parties: `партий` and `побед` add up, the rest are single-party bests. */
export type AchievementSummary = Record<BestValue | Deed | 'партий' | 'побед', number> & {
  пути: Partial<Record<WinReason, boolean>>;
  победБезПотерь: boolean;
  победБезВойн: boolean;
};

export interface Earned {
  открыто: string[];
  сводка: AchievementSummary;
}

export interface AchievementStore extends Earned {
  /** The studio account whose record this is. Nobody's yet on a device that has never been signed in. */
  owner?: string;
  /** What it held when its owner signed out. */
  asLeft?: Earned;
  /** What has been earned since then, counted from nothing: much of it the owner may have had already. */
  sinceLeft?: Earned;
}

export interface HallOfFameEntry {
  name: string;
  spec: string;
  race: string | null;
  score: number;
  year: number;
  won: boolean;
  /** Wall-clock milliseconds. */
  date: number;
  хроника: HallChronicleLine[];
}

export interface HallChronicleLine {
  год: number;
  kind: string;
  text: string;
}

export interface HallStats {
  games: number;
  wins: number;
  losses: number;
  best: number;
  longest: number;
  favourite: string | null;
}
