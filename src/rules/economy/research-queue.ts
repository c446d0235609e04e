/** Practical research: what is known, what is open, the queue, and how long an item takes. */
import {
  ECONOMY_V2,
  findPracticalItem,
  PRACTICAL_POOL,
  type ResearchItem,
  researchItemKey,
  ОЧЕРЕДЬ_НАУКИ,
  оружиеДоступно,
} from '../content';
import type { Player, ResearchRef } from '../state';
import { researchCostFor } from '../state';

type ResearchType = ResearchRef['type'];

const TREQ_PER_EXTRA_YEAR = 20;

/** What is outside the research pool has always been known. */
export function isResearched(player: Player, type: ResearchType, id: number): boolean {
  return !findPracticalItem(type, id) || player.sciCompleted.includes(researchItemKey(type, id));
}

export function isPracticalUnlocked(player: Player, type: ResearchType, id: number): boolean {
  const item = findPracticalItem(type, id);
  return !item || isOpen(player, item);
}

/** Whether the power could research this item now. */
export function isResearchable(player: Player, item: ResearchItem): boolean {
  return isOpen(player, item) && !player.sciCompleted.includes(researchItemKey(item.type, item.id));
}

/** Whether anything is left to research at the present theory level. */
export function hasResearchWork(player: Player): boolean {
  return PRACTICAL_POOL.some((item) => isResearchable(player, item));
}

/** Starts an open, unresearched item from zero. Choosing the running one again keeps its progress. */
export function setActiveResearch(player: Player, type: ResearchRef['type'], id: number): void {
  if (player.sciActive?.type === type && player.sciActive.id === id) return;
  if (!findPracticalItem(type, id)) return;
  if (!isPracticalUnlocked(player, type, id) || isResearched(player, type, id)) return;
  player.sciActive = { type, id };
  player.sciProgress = 0;
  player.sciElapsed = 0;
}

/** The power knows the item from now on. Nobody goes on researching what is known. */
export function learn(player: Player, { type, id }: ResearchRef): void {
  if (!isResearched(player, type, id)) player.sciCompleted.push(researchItemKey(type, id));
  const isKnown = (ref: ResearchRef) => isResearched(player, ref.type, ref.id);
  if (player.sciQueued) player.sciQueued = player.sciQueued.filter((ref) => !isKnown(ref));
  if (!player.sciActive || !isKnown(player.sciActive)) return;
  player.sciActive = null;
  player.sciProgress = 0;
  player.sciElapsed = 0;
  подтянутьНауку(player);
}

/** The practical queue itself: callers change it in place. */
export function очередьНауки(player: Player): ResearchRef[] {
  player.sciQueued ??= [];
  return player.sciQueued;
}

export function изОчередиНауки(player: Player, place: number): boolean {
  const queue = очередьНауки(player);
  if (!(place in queue)) return false;
  queue.splice(place, 1);
  return true;
}

/** Puts an item into the queue; false when it cannot be researched, is there already or the queue is full. */
export function вОчередьНауки(player: Player, type: ResearchType, id: number): boolean {
  const item = findPracticalItem(type, id);
  if (!item || !isResearchable(player, item)) return false;
  const queue = очередьНауки(player);
  const same = (ref: ResearchRef) => ref.type === type && ref.id === id;
  if ((player.sciActive && same(player.sciActive)) || queue.some(same)) return false;
  if (queue.length + (player.sciActive ? 1 : 0) >= ОЧЕРЕДЬ_НАУКИ) return false;
  queue.push({ type, id });
  return true;
}

/** With nothing under research, the first item of the queue that still can be becomes active. */
export function подтянутьНауку(player: Player): void {
  const queue = очередьНауки(player);
  while (!player.sciActive && queue.length) {
    const { type, id } = queue.shift()!;
    setActiveResearch(player, type, id);
  }
}

/** The least number of years an item takes, however many points flow in. */
export function researchMinYearsV2(item: ResearchItem | null | undefined): number {
  return ECONOMY_V2.researchMinimumYears + Math.floor((item?.treq ?? 0) / TREQ_PER_EXTRA_YEAR);
}

/** Years left on the active item; infinite without practice points. */
export function researchYearsLeftV2(
  player: Player,
  item: ResearchItem | null | undefined,
  practicePerYear: number,
): number {
  const missing = Math.max(0, researchCostFor(player, item) - (player.sciProgress || 0));
  const byPoints = practicePerYear > 0 ? Math.ceil(missing / practicePerYear) : Number.POSITIVE_INFINITY;
  return Math.max(byPoints, researchMinYearsV2(item) - (player.sciElapsed ?? 0));
}

function isOpen(player: Player, { type, id, treq }: ResearchItem): boolean {
  if (type === 'weapon' && !оружиеДоступно(id, player.race)) return false;
  return player.theoryLevel >= treq || Boolean(player.legacyUnlockedV2?.includes(researchItemKey(type, id)));
}
