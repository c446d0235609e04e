/** What a finished project gives its colony, and who hears of it. */
import { msg, t, tИмя } from '../../lang';
import { buildingName, ПРИБАВКА_ТЕРРАФОРМА } from '../content';
import { makeShip, measureBlueprint } from '../fleet';
import type { Colony, NewsData, NewsKind, Player, Richness, Star } from '../state';
import { addMessage, buildingOf, colonyStar, G, setRichness, вестьИгроку } from '../state';
import { достижПлюс } from '../threats';
import { playFor, startWaiting } from './build-queue';
import { colonyName, colonyPopCap } from './colony-figures';
import type { BuildJob, ProjectKind } from './colony-records';
import { findDesign } from './projects';

type Slots = Record<string, string | number>;
type Finish = (colony: Colony, player: Player, job: BuildJob) => void;

/**
 * Each kind of project must have an entry, or the record does not compile. A colonizer is finished
 * like any ship, because what sets it apart comes from its blueprint.
 */
const FINISH: Readonly<Record<ProjectKind, Finish>> = {
  building: finishBuilding,
  ship: finishShip,
  colonizer: finishShip,
  clone: finishClone,
  houses: finishHouses,
  trade: finishTrade,
  terra: finishTerraforming,
};

const RICHNESS_TEXT: Readonly<Record<Richness, string>> = {
  БОГАТ: 'star.resRich',
  СТАНД: 'star.resStd',
  БЕДНАЯ: 'star.resPoor',
};

/** Finishes the running job once its work and its minimum years are done, and starts the next project. */
export function completeQueue(colony: Colony, player: Player): boolean {
  const job = colony.queue;
  // Work and years are separate conditions and both must hold; reaching the exact number is
  // enough. A job of 90 work and 4 years with all 90 done in its second year still waits.
  if (!job || colony.stock < job.work || job.elapsed < job.minYears) return false;
  FINISH[job.kind]?.(colony, player, job);
  playFor(player, job.kind === 'ship' ? 'ship-ready' : 'build-done');
  // The slot is freed before `startNext`, which may put the next project there; clearing it
  // afterwards would wipe that project out. Work beyond what the job needed is not carried over.
  colony.queue = null;
  colony.stock = 0;
  startNext(colony, player);
  return true;
}

function startNext(colony: Colony, player: Player): void {
  const next = colony.queued?.shift();
  // The project has already left the list, so one that cannot start is not tried again but paid
  // back. Only one is tried per finished job; the rest keep waiting.
  if (!next || startWaiting(colony, next)) return;
  // A project waits with its price already paid, and that sum is returned whole. Rounding is for
  // the message only.
  const refund = next.paid ?? 0;
  player.money += refund;
  const text = msg('log.queueRefund', { где: colonyName(colony), сумма: Math.round(refund) });
  addMessage(text, { pid: colony.ownerId, starId: colony.starId });
  вестьИгроку(colony.ownerId, text, 'default');
}

function finishBuilding(colony: Colony, player: Player, job: BuildJob): void {
  // The job holds just the id of the building, so the row is looked up now and its effects are
  // those of the current table.
  const building = buildingOf(job.refId);
  if (!building) return;
  colony.buildings.push(building.id);
  if (building.eff.стабильноеСветило) calmStar(colony);
  достижПлюс('зданий', 1, player.id);
  report(colony, player, 'log.built.building', { что: buildingName(building) });
  announce(colony, 'log.buildDone', { что: buildingName(building) }, 'building', { cat: building.cat });
}

/** A stabiliser ends the countdown of a star that was about to explode. */
function calmStar(colony: Colony): void {
  const events = G.galacticEvents ?? [];
  // Keeps every event except a supernova at this colony's own star; other stars keep their
  // countdowns.
  const left = events.filter((event) => event.kind !== 'supernova' || event.starId !== colony.starId);
  // Equal lengths mean that nothing was removed, and then no message is sent.
  if (left.length === events.length) return;
  G.galacticEvents = left;
  const text = msg('log.novaStopped', { где: colonyName(colony) });
  addMessage(text, { pid: colony.ownerId, starId: colony.starId });
  вестьИгроку(colony.ownerId, text, 'capture_win');
}

function finishShip(colony: Colony, player: Player, job: BuildJob): void {
  // The snapshot taken with the order comes first, so editing or deleting the design meanwhile
  // does not change the ship. The player's list is asked only when the job has no snapshot.
  const blueprint = job.blueprintSnapshot ?? findDesign(player, job.blueprintId);
  if (!blueprint || !measureBlueprint(blueprint)) return;
  const ship = makeShip(player.id, blueprint, colony.starId);
  ship.paidCredits = job.cost;
  G.ships.push(ship);
  const { name, hullId, colonizer } = blueprint;
  report(colony, player, 'log.built.ship', { что: tИмя(name) });
  announce(colony, 'log.shipDone', { что: tИмя(name) }, 'ship', { hullId, colonizer });
  достижПлюс('кораблей', 1, player.id);
}

/** One new inhabitant, if there is room; a colony above its cap loses nobody. */
function finishClone(colony: Colony, player: Player): void {
  // The level rises even when the colony is full and nobody is added.
  colony.cloneLevel = (colony.cloneLevel ?? 0) + 1;
  if (colony.pop < colonyPopCap(colony)) colony.pop++;
  report(colony, player, 'log.built.clone', { ур: colony.cloneLevel });
  announce(colony, 'log.cloneDone', {}, 'pop_up');
}

function finishHouses(colony: Colony, player: Player): void {
  colony.housesLevel = (colony.housesLevel || 0) + 1;
  report(colony, player, 'log.built.houses', { ур: colony.housesLevel });
  announce(colony, 'log.housesDone', {}, 'building', { cat: 'FARM' });
}

function finishTrade(colony: Colony, player: Player): void {
  colony.tradeLevel = (colony.tradeLevel || 0) + 1;
  report(colony, player, 'log.built.trade', { ур: colony.tradeLevel });
  announce(colony, 'log.tradeDone', {}, 'building', { cat: 'ECON' });
}

function finishTerraforming(colony: Colony, player: Player): void {
  const star = colonyStar(colony);
  if (!star) return;
  // Must be read before the richness, level and maximum change, since the message compares the cap
  // before with the cap after.
  const before = colonyPopCap(colony);
  const wasRich = raiseRichness(star);
  colony.terraLevel = (colony.terraLevel || 0) + 1;
  // Each level multiplies the already rounded result of the one before, so the order of rounding
  // is part of the outcome.
  colony.popMax = Math.round(colony.popMax * ПРИБАВКА_ТЕРРАФОРМА);
  достижПлюс('терраформ', 1, player.id);

  // Read after `raiseRichness`, so the text names the class the world has now.
  const slots = { что: t(RICHNESS_TEXT[star.resource]), before, after: colonyPopCap(colony) };
  // A world already at the top class cannot rise, but its room for people still grows, hence the
  // different wording.
  const log = msg(wasRich ? 'log.habitatImproved' : 'log.terraformed', {
    кто: player.name,
    где: star.name,
    ...slots,
  });
  addMessage(log, { pid: colony.ownerId, starId: colony.starId });
  announce(colony, wasRich ? 'log.habitatDone' : 'log.terraDone', slots, 'colony');
}

/** Raises a world by one class and tells whether it already had the highest. */
function raiseRichness(star: Star): boolean {
  // Remembered before the change, because afterwards a standard world that rose looks the same as
  // one that was rich already.
  const wasRich = star.resource === 'БОГАТ';
  setRichness(star, star.resource === 'БЕДНАЯ' ? 'СТАНД' : 'БОГАТ');
  return wasRich;
}

/** A log entry that only the owner reads. */
function report(colony: Colony, player: Player, key: string, slots: Slots): void {
  // The caller's slots are spread last and may replace the player or the place.
  addMessage(msg(key, { кто: player.name, где: colonyName(colony), ...slots }), {
    pid: colony.ownerId,
    starId: colony.starId,
    internal: true,
  });
}

/**
 * The other half of `report`: that one writes the log, this one sends the owner a piece of news
 * with its kind and optional data.
 */
function announce(colony: Colony, key: string, slots: Slots, kind: NewsKind, data?: NewsData): void {
  вестьИгроку(colony.ownerId, msg(key, { где: colonyName(colony), ...slots }), kind, data);
}
