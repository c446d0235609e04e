/** A power's year of research: its colonies' science becomes theory and practice. */
import { msg, t, tИмя } from '../../lang';
import { findPracticalItem, PRACTICAL_POOL, type ResearchItem, ПРОСТОЙ_НАУКИ_МОЛЧАНИЕ } from '../content';
import type { Player } from '../state';
import {
  addMessage,
  aiBalanceTheory,
  G,
  pendingDoctrineTier,
  playerColonies,
  researchCostFor,
  sciFocusBonus,
  sciStagnationMult,
  theoryOverflow,
  tryBreakthrough,
  вестьИгроку,
  человекНаМесте,
} from '../state';
import { economyOutputV2 } from './colony-output';
import { adoptDoctrinesByComputer } from './doctrines';
import {
  hasResearchWork,
  isResearchable,
  isResearched,
  learn,
  researchMinYearsV2,
  setActiveResearch,
  подтянутьНауку,
} from './research-queue';
import { neglectAfterYear, updateScienceNeglect } from './science-neglect';
import { applyTheoryPoints } from './theory';

const NEVER = -9999;

interface ResearchPoints {
  readonly theory: number;
  readonly practice: number;
}

/** The science the power makes in a year. */
export function sciPerTurn(player: Player): number {
  return scienceOfColonies(player) * sciStagnationMult(player);
}

/** The points that the coming year brings to theory and to practice. */
export function researchAhead(player: Player): ResearchPoints {
  const science = scienceOfColonies(player);
  return researchPoints({ ...player, sciNeglect: neglectAfterYear(player, science) }, science);
}

/** The research year of a power that no computer runs. */
export function advanceHumanResearch(player: Player, science: number): void {
  updateScienceNeglect(player, science);
  const { theory, practice } = researchPoints(player, science);
  const hasWork = hasResearchWork(player);
  player.sciIdle = !hasWork;
  if (applyTheoryPoints(player, theory) > 0) celebrateLevel(player);
  // In a room an item may have been queued behind one that had just ended.
  подтянутьНауку(player);
  if (!player.sciActive) {
    if (hasWork && practice > 0.01) warnOfIdleScience(player);
    return;
  }
  const active = player.sciActive;
  const item = findPracticalItem(active.type, active.id);
  if (!practise(player, item, practice)) return;
  вестьИгроку(player.id, msg('log.researched', { что: tИмя(item?.name) ?? '?' }), 'research', { item });
}

/** The research year of a computer power: half and half, without a queue and without news. */
export function advanceAIResearch(player: Player, science: number): void {
  if (!player.catPoints) return;
  player.theorySplit = 50;
  updateScienceNeglect(player, science);
  const points = science * sciStagnationMult(player);
  aiBalanceTheory(player);
  const overflow = theoryOverflow(player, points / 2);
  if (applyTheoryPoints(player, points / 2 - overflow) > 0) tryBreakthrough(player);

  if (!player.sciActive) aiPickResearch(player);
  if (player.sciActive) {
    const item = findPracticalItem(player.sciActive.type, player.sciActive.id);
    if (!item) player.sciActive = null;
    else if (practise(player, item, points / 2 + overflow)) aiPickResearch(player);
  }
  adoptDoctrinesByComputer(player);
}

/** Starts the item a computer power wants most: by its development direction, then the cheapest. */
export function aiPickResearch(player: Player): void {
  let best: ResearchItem | null = null;
  let bestGroup = 0;
  for (const item of PRACTICAL_POOL) {
    if (!isResearchable(player, item)) continue;
    const group = wishGroup(player.spec, item);
    if (!best || group < bestGroup || (group === bestGroup && item.cost < best.cost)) {
      best = item;
      bestGroup = group;
    }
  }
  if (best) setActiveResearch(player, best.type, best.id);
}

/** Smaller groups are wanted first. */
function wishGroup(spec: string, { type, cat }: ResearchItem): number {
  switch (spec) {
    case 'VOEN':
      return { weapon: 0, hull: 1, armor: 1, engine: 2, building: 3 }[type];
    case 'PROM':
      return type !== 'building' ? 2 : cat === 'IND' ? 0 : 1;
    case 'NAUCH':
      return type !== 'building' ? 2 : cat === 'SCI' ? 0 : 1;
    case 'UNIV':
      return type === 'building' ? 0 : 1;
    default:
      return 0;
  }
}

/** A year's work on the active item; true when that finishes it. Points beyond its cost are lost. */
function practise(player: Player, item: ResearchItem | null | undefined, points: number): boolean {
  const cost = researchCostFor(player, item);
  player.sciElapsed = (player.sciElapsed ?? 0) + 1;
  player.sciProgress = Math.min(cost, (player.sciProgress || 0) + points);
  const active = player.sciActive!;
  const isDone = player.sciProgress >= cost && player.sciElapsed >= researchMinYearsV2(item);
  if (!isDone && !isResearched(player, active.type, active.id)) return false;
  learn(player, active);
  return true;
}

function scienceOfColonies(player: Player): number {
  let sum = 0;
  for (const { colony } of playerColonies(player.id)) sum += economyOutputV2(colony!).sci;
  return sum;
}

/** What theory has no room for goes to practice; practice without work gives half to theory, and the rest is lost. */
function researchPoints(player: Player, science: number): ResearchPoints {
  const points = science * sciStagnationMult(player);
  const theoryShare = player.theorySplit / 100;
  const theory = points * theoryShare * (1 + sciFocusBonus(player, 'theory'));
  const practice = points * (1 - theoryShare) * (1 + sciFocusBonus(player, 'practice'));
  if (!hasResearchWork(player)) return { theory: theory + practice / 2, practice: 0 };
  const overflow = theoryOverflow(player, theory);
  return { theory: theory - overflow, practice: practice + overflow };
}

function celebrateLevel(player: Player): void {
  tryBreakthrough(player);
  вестьИгроку(player.id, msg('log.theoryUp', { ур: player.theoryLevel }), 'level_up');
  if (pendingDoctrineTier(player)) вестьИгроку(player.id, t('log.doctrineOpen'), 'level_up');
}

function warnOfIdleScience(player: Player): void {
  const since = G.turn - (player.наукаПростойСказано ?? NEVER);
  if (since < ПРОСТОЙ_НАУКИ_МОЛЧАНИЕ || !человекНаМесте(player.id)) return;
  player.наукаПростойСказано = G.turn;
  addMessage(t('log.sciIdleLog'), { pid: player.id });
  вестьИгроку(player.id, t('log.sciIdle'), 'mutiny', { всегда: true, sign: 'science' });
}
