/** The yearly turn of a computer power: every decision a human would take, through the same rules. */
import { msg, tИмя } from '../../lang';
import {
  COLONY_SPECS,
  type ColonySpecId,
  colonyTraitEff,
  FARM_BASE,
  FARM_BUILDING_WEIGHT,
  RESOURCES,
  resourceYieldOf,
  SPEC_FROM_POP,
  type SpecCode,
} from '../content';
import {
  buildingEff,
  colonyPopCap,
  colonyResCap,
  colonySpecAvailable,
  colonySpecEff,
  harvestFactor,
  planetAffinity,
} from '../economy';
import { addMessage, catBonus, clamp, doctrineEff, G, getDifficulty, playerColonies } from '../state';
import type { Alloc, Colony, Player, Star } from '../state/party-records';
import { aiManageEconomy, aiУскорить } from './budget';
import { queueBestForAI } from './build-choice';
import { aiConsiderFleetMoves } from './fleet-missions';
import { aiModernizeFleet, aiRenewFleet, aiTrimFleet } from './fleet-size';
import { aiDiplomacy } from './relations-review';
import { aiUpgradeBlueprint } from './ship-designer';
import { ииКулак } from './strike-fleet';
import { ииПереток } from './transfers';

const FOOD_SCIENCE = 3;
const RICHNESS = { БОГАТ: 1.3, СТАНД: 1, БЕДНАЯ: 0.75 } as const;
/**
 * Every resource must reach this share of the cap before mining stops; a single short one keeps
 * the miners at work.
 */
const STORE_FULL = 0.9;
const DESIGN_EVERY = 8;

/**
 * Directions missing from these two tables weigh 1, so a power found in neither splits its workers
 * evenly.
 */
const INDUSTRY_WEIGHT: Readonly<Record<string, number>> = { VOEN: 1.5, PROM: 1.8 };
const SCIENCE_WEIGHT: Readonly<Record<string, number>> = { NAUCH: 1.8 };
/**
 * Order within a list counts: chooseSpec takes the first entry that is allowed and not yet used by
 * another colony.
 */
const PREFERRED_SPECS: Readonly<Record<SpecCode, readonly ColonySpecId[]>> = {
  VOEN: ['fort', 'yard'],
  NAUCH: ['lab', 'farm'],
  PROM: ['forge', 'yard'],
  UNIV: ['forge', 'farm'],
  PACIF: ['farm', 'lab'],
  ENGIN: ['forge', 'yard'],
  ANALIT: ['lab', 'fort'],
  FANAT: ['fort', 'yard'],
};

/** The order matters: each step sees the money and the ships that the steps before it left. */
export function runAITurn(player: Player): void {
  const colonies = playerColonies(player.id);
  aiManageEconomy(player);
  ииКулак(player);
  ииПереток(player);
  aiУскорить(player);
  aiTrimFleet(player);
  aiRenewFleet(player);
  aiModernizeFleet(player);
  for (const star of colonies) {
    const colony = star.colony!;
    // Labour is split anew each turn from the current population. A spec chosen on the next line
    // therefore affects the split only from the following turn.
    colony.alloc = splitLabour(colony, star, player);
    if (!colony.spec && colony.pop >= SPEC_FROM_POP) chooseSpec(colony, star, player, colonies);
    // A running job is left alone; only an empty queue leads to a new choice.
    if (!colony.queue) queueBestForAI(colony, player);
  }
  aiDiplomacy(player);
  // An aggression of 1.5 or more moves the fleet on every second turn, less on every third.
  const moveEvery = getDifficulty(player).aggression >= 1.5 ? 2 : 3;
  if (G.turn % moveEvery === 0) aiConsiderFleetMoves(player);
  if (G.turn % DESIGN_EVERY === 0) aiUpgradeBlueprint(player);
}

/** Farmers for the people and their growth, then miners while there is room, and the rest by the power's direction. */
function splitLabour(colony: Colony, star: Star, player: Player): Alloc {
  const { pop } = colony;
  // A quarter more people are fed in advance, at least one, but none at the population cap. With
  // 10 people below the cap, no flat food, a factor of 1 and 2 food per farmer, 12.5 / 2 rounds up
  // to 7 farmers; at the cap 5 are enough.
  const growth = pop >= colonyPopCap(colony) ? 0 : Math.max(1, pop / 4);
  // A harvest that the difficulty cuts must still feed everybody. A richer one goes into growth.
  const missing = (pop + growth) / Math.min(1, harvestFactor(player)) - buildingEff(colony, 'flatFood');
  // Flat food from buildings can push the need below zero, and a bad harvest can push it above the
  // population; the clamp covers both.
  const farm = clamp(Math.ceil(missing / foodPerFarmer(colony, star, player)), 0, pop);
  let rest = pop - farm;
  const mine = minersOf(rest, colony, star);
  rest -= mine;
  const industry = INDUSTRY_WEIGHT[player.spec] ?? 1;
  const science = SCIENCE_WEIGHT[player.spec] ?? 1;
  // Without the check for zero, the minimum of one would put a worker in industry who doesn't
  // exist and make science -1.
  const ind = rest ? Math.max(1, Math.round((rest * industry) / (industry + science))) : 0;
  return { farm, mine, ind, sci: rest - ind };
}

function foodPerFarmer(colony: Colony, star: Star, player: Player): number {
  // These bonuses add up among themselves, while buildings and richness multiply the sum.
  const bonus =
    1 +
    catBonus(player, FOOD_SCIENCE) +
    doctrineEff(player, 'food') +
    colonySpecEff(colony, 'food') +
    colonyTraitEff(colony, 'food');
  const buildings = 1 + buildingEff(colony, 'farmBonus') * FARM_BUILDING_WEIGHT;
  // The floor of 0.5 also protects the division in splitLabour, since penalties could otherwise
  // bring the yield to zero or below.
  return Math.max(0.5, FARM_BASE * buildings * (RICHNESS[star.resource] ?? 1) * bonus);
}

function minersOf(workers: number, colony: Colony, star: Star): number {
  const isStoreFull = RESOURCES.every(({ id }) => (colony.res[id] ?? 0) >= STORE_FULL * colonyResCap(colony));
  if (isStoreFull || workers < 2) return 0;
  const kind = star.visual?.kind ?? 'rocky';
  const generosity = RESOURCES.reduce((sum, { id }) => sum + resourceYieldOf(kind, id), 0) / RESOURCES.length;
  // An average yield of 1 gives 0.26, so 10 workers send 3 to the mines. The bounds keep the share
  // between 8% and 35%.
  const share = clamp(0.18 * generosity + 0.08, 0.08, 0.35);
  return clamp(Math.round(workers * share), 1, workers);
}

/** The planet's calling first, then what suits the power, and rather one that no other colony has. */
function chooseSpec(colony: Colony, star: Star, player: Player, colonies: readonly Star[]): void {
  const allowed = COLONY_SPECS.map(({ id }) => id).filter((id) => colonySpecAvailable(colony, id));
  const preferred = PREFERRED_SPECS[player.spec as SpecCode] ?? ['forge'];
  // Wishes may contain the same id twice, which is harmless because only the first match is used.
  // The filter drops a missing calling and anything the colony can't take yet.
  const wishes = [planetAffinity(colony).native, ...preferred, ...allowed].filter(
    (id): id is ColonySpecId => id !== null && allowed.includes(id),
  );
  // Read from the live colonies on each call, so a spec given earlier in the same turn already
  // counts as taken.
  const taken = new Set(colonies.map((own) => own.colony?.spec));
  // When every wish is taken, the first one is repeated rather than leaving the colony without a
  // spec.
  const chosen = wishes.find((id) => !taken.has(id)) ?? wishes[0];
  if (!chosen) return;
  colony.spec = chosen;
  const name = COLONY_SPECS.find(({ id }) => id === chosen)!.name;
  const line = msg('log.spec', { кто: player.name, где: star.name, что: tИмя(name) });
  addMessage(line, { pid: player.id, starId: star.id, internal: true });
}
