/** Brings a party saved under the earlier balance to the present economy, once, without taking away what it had. */
import {
  ARMORS,
  BUILDINGS,
  CAT_LEVEL_STEP,
  ECONOMY_V2,
  ENGINES,
  HULLS,
  researchItemKey,
  WEAPONS,
  оружиеДоступно,
} from '../content';
import { measureBlueprint } from '../fleet';
import type { Ship } from '../fleet/fleet-records';
import type { Colony, GameState, Player, ResearchRef } from '../state';
import { clamp, getPlayer, withG } from '../state';
import type { BuildJob } from './colony-records';
import { economyProjectV2, findDesign } from './projects';

const TRANSITION_YEARS = 30;
/** A science field's step and its points at the top level under the earlier balance. */
const OLD_FIELD_STEP = 7;
const OLD_FIELD_TOP = 252;
/** Ships were sold at this share of their price. */
const OLD_PAID_SHARE = 1.1 * 0.65;
const FALLBACK_YEARS = 3;

/** The version is written last, so a party whose conversion failed half-way is never taken for a converted one. */
export function migrateEconomyV2(party: GameState): void {
  if (party.balanceVersion === ECONOMY_V2.version) return;
  withG(party, () => {
    for (const player of party.players) convertResearch(player);
    for (const ship of party.ships) convertShip(ship);
    for (const star of party.galaxy.stars) {
      const { colony } = star;
      if (!colony) continue;
      colony.starRef = star;
      colony.balanceLegacyPop = colony.pop;
      if (colony.queue) convertJob(colony, colony.queue);
    }
  });
  party.economyTransitionUntil = (party.turn ?? 1) + TRANSITION_YEARS;
  party.balanceVersion = ECONOMY_V2.version;
}

/** What the old theory level had opened stays open, and what had needed none is known. */
function convertResearch(player: Player): void {
  const known = new Set(player.sciCompleted);
  const open = new Set(player.legacyUnlockedV2);
  const tables: readonly [ResearchRef['type'], readonly { id: number; legacyTreq: number }[]][] = [
    ['building', BUILDINGS],
    ['hull', HULLS],
    ['engine', ENGINES],
    ['armor', ARMORS],
    ['weapon', WEAPONS],
  ];
  for (const [type, rows] of tables) {
    for (const { id, legacyTreq } of rows) {
      if (type === 'weapon' && !оружиеДоступно(id, player.race)) continue;
      const key = researchItemKey(type, id);
      if (legacyTreq === 0) known.add(key);
      if (legacyTreq <= (player.theoryLevel ?? 0)) open.add(key);
    }
  }
  player.sciCompleted = [...known];
  player.legacyUnlockedV2 = [...open];
  player.catPoints = (player.catPoints ?? [0, 0, 0, 0, 0]).map(
    (points) => (clamp(points, 0, OLD_FIELD_TOP) * CAT_LEVEL_STEP) / OLD_FIELD_STEP,
  );
  player.sciElapsed = 0;
}

function convertShip(ship: Ship): void {
  ship.paidCredits ??= Math.max(0, (ship.stats?.cost ?? 0) * OLD_PAID_SHARE);
  const figures = measureBlueprint(ship.blueprintSnapshot);
  if (!figures || !ship.stats) return;
  ship.stats.cost = figures.cost;
  ship.stats.upkeep = figures.upkeep;
}

/** The old job measured its progress against its price: it keeps that share of the new work. */
function convertJob(colony: Colony, job: BuildJob): void {
  const price = Math.max(1, job.cost ?? 1);
  const project = economyProjectV2(colony, job.kind, job.refId, job.blueprintId);
  job.elapsed = 0;
  job.work = project?.work ?? price;
  job.minYears = project?.minYears ?? FALLBACK_YEARS;
  if (!project) return;
  colony.stock = Math.floor(project.work * clamp((colony.stock || 0) / price, 0, 1));
  const blueprint = findDesign(getPlayer(colony.ownerId), job.blueprintId);
  if (blueprint && (job.kind === 'ship' || job.kind === 'colonizer'))
    job.blueprintSnapshot = { ...blueprint };
}
