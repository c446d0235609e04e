/** One year of the open party: the place where all rules meet, in an order that is part of the rules. */
import { runAITurn } from '../ai';
import {
  advanceAIResearch,
  advanceHumanResearch,
  distributeFood,
  moveConvoys,
  processColonyEvents,
  settleYear,
} from '../economy';
import {
  ensureStockBlueprints,
  processFleetMovement,
  refreshContacts,
  repairFleets,
  resolveArrivals,
  type Ship,
  surveyStarsByShips,
  trainCrewsAtAcademies,
  истечьПредложения,
  столкновенияНаОрбитах,
  чужиеУходятСОрбит,
} from '../fleet';
import { host } from '../host';
import { G, gameYear, playerColonies, playerShips, recalcVisibility, setG, моёМесто } from '../state';
import type { HistoryRow, Player, Seat, WinReason } from '../state/party-records';
import {
  checkVictory,
  computeScore,
  pirateTurn,
  processGalacticEvents,
  realPlayers,
  recordHallOfFame,
  spawnGalacticEvent,
  spawnPirates,
  достижИтогПартии,
  достижОтметитьГод,
  дрейфПоясов,
  погодаПояса,
  ройГода,
} from '../threats';
import { copyParty } from './party-copy';
import { autosave, inheritSlot, markSaveCounted } from './saves';
import { liveColonies } from './year-ahead';

export const HISTORY_EVERY = 5;
const HISTORY_LENGTH = 400;

/** Advances the party by a year and saves it. When a rule fails, the party stays as it was before the year. */
export function endTurn(): void {
  host.звук?.('year-tick');
  if (G.over) return;
  const before = copyParty(G);
  try {
    liveYear();
  } catch (error) {
    inheritSlot(G, before);
    setG(before);
    throw error;
  }
  G.turn++;
  if (!G.over) autosave();
}

/** Ends the party. */
export function finishGame(winnerId: Seat | null, reason: WinReason): void {
  G.over = true;
  G.winnerId = winnerId;
  G.winReason = reason;
  G.новыеДостижения = [];
  const result = winnerId === моёМесто() ? 'won' : 'lost';
  if (G.countedEnds?.includes(result)) return;
  recordHallOfFame();
  G.новыеДостижения = достижИтогПартии();
  G.countedEnds = [...(G.countedEnds ?? []), result];
  markSaveCounted();
}

function liveYear(): void {
  достижОтметитьГод();
  for (const player of livingPlayers()) livePowerYear(player);
  refreshContacts();
  истечьПредложения();
  for (const player of realPlayers()) if (player.alive) ensureStockBlueprints(player);
  moveConvoys();
  const scratched = liveGalaxyYear();
  moveFleets(scratched);
  processColonyEvents();
  for (const player of livingPlayers()) settleYear(player);
  for (const player of G.players) player.score = computeScore(player);
  recalcVisibility();
  if (G.turn % HISTORY_EVERY === 0) writeHistory();
  checkVictory();
}

function livePowerYear(player: Player): void {
  if (player.isAI) runAITurn(player);
  let science = 0;
  for (const { sci } of liveColonies(player).values()) science += sci;
  distributeFood(player);
  if (player.isAI) advanceAIResearch(player, science);
  else advanceHumanResearch(player, science);
}

/** Answers the ships that only ion belts have damaged, with the hull they have left. */
function liveGalaxyYear(): Map<Ship, number> {
  spawnGalacticEvent();
  processGalacticEvents();
  дрейфПоясов();
  const scratched = погодаПояса();
  spawnPirates();
  pirateTurn();
  ройГода();
  return scratched;
}

function moveFleets(scratched: Map<Ship, number>): void {
  G.__боиХода = new Set();
  resolveArrivals(processFleetMovement());
  столкновенияНаОрбитах();
  чужиеУходятСОрбит();
  repairFleets(scratched);
  surveyStarsByShips();
  trainCrewsAtAcademies();
}

function livingPlayers(): Player[] {
  return G.players.filter(({ alive }) => alive);
}

function writeHistory(): void {
  const row: HistoryRow = { year: gameYear(G.turn), rows: realPlayers().map(historyOf) };
  G.history.push(row);
  if (G.history.length > HISTORY_LENGTH) G.history.shift();
}

function historyOf({ id, sciCompleted, theoryLevel, score }: Player): HistoryRow['rows'][number] {
  const colonies = playerColonies(id);
  return {
    id,
    colonies: colonies.length,
    pop: colonies.reduce((sum, { colony }) => sum + colony!.pop, 0),
    ships: playerShips(id).length,
    sci: sciCompleted.length + theoryLevel,
    score: Math.round(score),
  };
}
