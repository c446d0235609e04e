/** The arithmetic of research that the yearly step, computer players, formulas and screens share. */
import {
  CAT_LEVEL_STEP,
  type ResearchItem,
  SCI_FOCUS_MAX,
  SCI_FOCUS_PER_YEAR,
  SCI_NEGLECT_GRACE,
  TECH_CAT_EFFECT,
  TECH_LEVELS,
  TECH_PACE_SCALE,
  THEORY_YEAR_BASE,
  THEORY_YEAR_STEP,
  type TheoryLevel,
} from '../content';
import { doctrineEff } from './effects';
import { clamp } from './numbers';
import { currentYear, GAME_START_YEAR } from './open-party';
import type { Player, SciNeglect } from './party-records';

const TOP_FIELD_LEVEL = 9;
const PRICE_WITHOUT_ITEM = 30;
/** Long neglect never costs more than this share of all science. */
const WORST_STAGNATION = 0.25;
const STAGNATION_PER_YEAR = 0.01;
/** Weight of a field that holds up the next theory level of a computer power. */
const URGENT_FIELD = 3;

/** Points needed in total for this field level. */
export function catLevelTotal(level: number): number {
  return (CAT_LEVEL_STEP * level * (level - 1)) / 2;
}

export function catLevelFromPoints(points: number): number {
  let level = 1;
  while (level < TOP_FIELD_LEVEL && points >= catLevelTotal(level + 1)) level++;
  return level;
}

/** Share of the way to the next field level; 1 at the top. */
export function catLevelProgress(points: number): number {
  const level = catLevelFromPoints(points);
  if (level >= TOP_FIELD_LEVEL) return 1;
  const from = catLevelTotal(level);
  return clamp((points - from) / Math.max(1, catLevelTotal(level + 1) - from), 0, 1);
}

/** What a science field gives the power: nothing at level 1. */
export function catBonus(player: Player | null | undefined, field: number): number {
  if (!player?.catPoints) return 0;
  return (catLevelFromPoints(player.catPoints[field] ?? 0) - 1) * TECH_CAT_EFFECT[field].per;
}

export function techTotal(player: Player): number {
  return Math.floor(player.theoryLevel || 0);
}

/** The first shown year in which this theory level may be taken. */
export function theoryUnlockYear(level: number): number {
  return (
    GAME_START_YEAR + Math.round(THEORY_YEAR_BASE * level + (THEORY_YEAR_STEP * level * (level + 1)) / 2)
  );
}

/** Years until the calendar lets the power take its next theory level. */
export function theoryYearsLeft(player: Player): number {
  const next = nextLevel(player);
  return next ? Math.max(0, theoryUnlockYear(next.i) - currentYear()) : 0;
}

/** How many of this year's theory points don't fit below the next level while it waits for its year. */
export function theoryOverflow(player: Player, points: number): number {
  const next = nextLevel(player);
  if (!next) return points;
  if (theoryYearsLeft(player) <= 0) return 0;
  const room = Math.max(0, next.cost * TECH_PACE_SCALE - (player.theoryProgress || 0));
  return Math.max(0, points - room);
}

/** Computer powers fund most the fields that hold up their next theory level. */
export function aiBalanceTheory(player: Player): void {
  const next = nextLevel(player);
  player.catAlloc = player.catPoints.map((points, field) =>
    next && next.i > 1 && catLevelFromPoints(points) < next.req[field] ? URGENT_FIELD : 1,
  );
}

/** Points this power needs to research the item. */
export function researchCostFor(player: Player, item: ResearchItem | null | undefined): number {
  if (!item) return PRICE_WITHOUT_ITEM;
  return Math.max(1, Math.round(item.cost * clamp(1 + doctrineEff(player, 'resCost'), 0.7, 1.5)));
}

/** Called for each theory level gained: no free item comes with it. */
export function tryBreakthrough(_player: Player): void {}

export function sciNeglect(player: Player): SciNeglect {
  player.sciNeglect ??= noNeglect();
  return player.sciNeglect;
}

/** Factor on all science for a half that was starved for long. */
export function sciStagnationMult(player: Player): number {
  const { theory, practice } = player.sciNeglect ?? { theory: 0, practice: 0 };
  const years = Math.max(0, theory - SCI_NEGLECT_GRACE) + Math.max(0, practice - SCI_NEGLECT_GRACE);
  return 1 - Math.min(WORST_STAGNATION, STAGNATION_PER_YEAR * years);
}

/** The extra share for one half of science while the other is starved. It starts at once. */
export function sciFocusBonus(player: Player, kind: 'theory' | 'practice'): number {
  if (!player.sciNeglect) return 0;
  const years = kind === 'practice' ? player.sciNeglect.theory : player.sciNeglect.practice;
  return Math.min(SCI_FOCUS_MAX, years * SCI_FOCUS_PER_YEAR);
}

function nextLevel(player: Player): TheoryLevel | undefined {
  return TECH_LEVELS[techTotal(player) + 1];
}

export function noNeglect() {
  return { theory: 0, practice: 0, warnedT: false, warnedP: false };
}
