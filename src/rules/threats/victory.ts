/** The score of a power, and the yearly question whether the party is over. */
import { caps, countedText, msg, коротСпец } from '../../lang';
import { victoryModeById } from '../content';
import type { VictoryMode } from '../content/rows';
import { yearsText } from '../economy';
import { finishGame } from '../party';
import {
  G,
  GAME_START_YEAR,
  gameYear,
  getPlayer,
  notify,
  type Player,
  playerColonies,
  playerShips,
  type WinReason,
  вестьИгроку,
  людскиеМеста,
  реликвийНужно,
  реликвийУ,
} from '../state';
import { realPlayers } from './pirates';

/**
 * Reaching the share exactly is enough: with 8 colonised stars a power needs 6 of them, as 6 / 8 =
 * 0.75.
 */
export const ПРЕВОСХОДСТВО_ДОЛЯ = 0.75; // of the colonised stars
export const ПРЕВОСХОДСТВО_СЧЁТ = 2; // times the runner-up's score
export const ПРЕВОСХОДСТВО_ЛЕТ = 15;
/** Longest party in years; 0 is no limit. */
export const ПРЕДЕЛ_ЛЕТ: number = 0;

/**
 * Least number of colonised stars before either run is judged. Neither is ever 0, so the divisions
 * by the colonised count stay defined.
 */
export const LEAST_COLONISED = { domination: 6, supremacy: 8 } as const;
/**
 * Matched by equality against the years left, so a notice appears only if the check runs in
 * exactly that year.
 */
const TIMED_NOTICES = [25, 5] as const;
const LIMIT_NOTICES = [50, 10] as const;

/** An ending: its winner, or nobody. */
interface Ending {
  /**
   * Undefined when the last powers fell together; the party then finishes with a null winner.
   */
  readonly winner: Player | undefined;
  readonly reason: WinReason;
}

/**
 * A colony with pop 5 and two buildings gives 50 + 30 + 60 = 140. With a ship of cost 40 (20), one
 * completed science (70), theory level 1 (45) and one doctrine (120) the score is 395. Rounding
 * comes last, so halves from ship costs add up first.
 */
export function computeScore(player: Player): number {
  const colonies = playerColonies(player.id).reduce(
    (sum, { colony }) => sum + colony!.pop * 10 + colony!.buildings.length * 15 + 60,
    0,
  );
  const ships = playerShips(player.id).reduce((sum, { stats }) => sum + stats.cost * 0.5, 0);
  const practice = (player.sciCompleted?.length ?? 0) * 70;
  const theory = (player.theoryLevel || 0) * 45;
  return Math.round(colonies + ships + practice + theory + (player.doctrines?.length ?? 0) * 120);
}

/**
 * Meant to run once a year: each call may lengthen the runs by one and send notices. The endings
 * below read the stored power.score and do not call computeScore.
 */
export function checkVictory(): void {
  const living = realPlayers().filter(({ alive }) => alive);
  const mode = victoryModeById(G.victory);
  // The order is the precedence, and the first ending that is not null stops the chain. The checks
  // after it do not run, so their runs and notices stand still. After lastPower at least two
  // powers live, so ranking(living)[0] exists in the later checks.
  const ending =
    lastPower(living) ??
    fallenHumans(living) ??
    MODE_ENDINGS[mode.id]?.(living, mode) ??
    supremacy(living) ??
    timeUp(living);
  if (ending) finishGame(ending.winner?.id ?? null, ending.reason);
}

/**
 * A mode without an entry yields undefined, which passes on to supremacy just as null does.
 */
const MODE_ENDINGS: Readonly<
  Partial<Record<VictoryMode['id'], (living: readonly Player[], mode: VictoryMode) => Ending | null>>
> = {
  domination,
  // If two powers reach the goal in the same year, the earlier one in the list wins, not the
  // stronger one.
  science: (living, { theory = 0 }) =>
    wonBy(
      living.find((power) => (power.theoryLevel || 0) >= theory),
      'science',
    ),
  economy: (living, { score = 0 }) =>
    wonBy(
      living.find((power) => (power.score || 0) >= score),
      'economy',
    ),
  timed,
  relics: (living, mode) => {
    const needed = реликвийНужно(mode);
    return wonBy(
      living.find(({ id }) => реликвийУ(id) >= needed),
      'relics',
    );
  },
};

function wonBy(winner: Player | undefined, reason: WinReason): Ending | null {
  return winner ? { winner, reason } : null;
}

function lastPower(living: readonly Player[]): Ending | null {
  return living.length <= 1 ? { winner: living[0], reason: 'conquest' } : null;
}

/** A party goes on as long as one of its human players lives. */
function fallenHumans(living: readonly Player[]): Ending | null {
  const humans = людскиеМеста();
  // The length test matters because every() is true for an empty list: a party without human seats
  // would end at once. A seat without a player counts as fallen.
  const allFell = humans.length > 0 && humans.every((seat) => !getPlayer(seat)?.alive);
  return allFell ? { winner: ranking(living)[0], reason: 'eliminated' } : null;
}

/** Best score first; equal ones in seat order. */
export function ranking(powers: readonly Player[] = realPlayers()): Player[] {
  // Sorts a copy, since sort() would reorder the caller's list. The sort is stable, which keeps
  // equal scores in their given order.
  return [...powers].sort((a, b) => (b.score || 0) - (a.score || 0));
}

/** What a power's score stands on, in a line. */
export function holdings({ id, spec }: Player): string {
  const кораблей = playerShips(id).length;
  return msg('score.line', {
    спец: коротСпец(spec),
    колоний: playerColonies(id).length,
    кораблей,
    корслово: countedText('fv.ship', кораблей),
  });
}

function coloniesForDomination({ minColonized = 0.55 }: VictoryMode): number {
  // With 40 stars and the default share 22 must be colonised; with 8 stars the share gives 4, and
  // the least number raises it to 6.
  return Math.max(LEAST_COLONISED.domination, Math.round(G.galaxy.stars.length * minColonized));
}

/** Counts years only once the galaxy is settled; until then the runs keep their length. */
function domination(living: readonly Player[], mode: VictoryMode): Ending | null {
  const { share = 1, hold = 0 } = mode;
  const colonised = countColonised();
  if (colonised < coloniesForDomination(mode)) return null;
  for (const power of living) {
    const dominates = playerColonies(power.id).length / colonised >= share;
    // Every living power is updated before a winner is sought, so a broken run falls back to 0
    // even in a year that somebody wins.
    power.domYears = nextYearOfRun(power, power.domYears, dominates, hold);
  }
  return wonBy(
    living.find(({ domYears = 0 }) => domYears >= hold),
    'domination',
  );
}

function timed(living: readonly Player[], { years = 0 }: VictoryMode): Ending | null {
  const left = GAME_START_YEAR + years - gameYear(G.turn);
  if (TIMED_NOTICES.some((notice) => notice === left))
    notify(msg('log.timedLeft', { лет: left }), 'research');
  // Ends with one year still on the count, or fewer if that year was passed over.
  return left <= 1 ? wonBy(ranking(living)[0], 'timed') : null;
}

/** Whoever clearly outweighs everybody else wins in every mode. */
function supremacy(living: readonly Player[]): Ending | null {
  const colonised = countColonised();
  // Leaves the runs untouched below the least number, so they resume instead of starting again.
  if (colonised < LEAST_COLONISED.supremacy) return null;
  const [leader, runnerUp] = ranking(living);
  for (const power of living) {
    // Only the leader can hold a run; for the others it returns to 0. With a runner-up at 400 the
    // leader needs 800, and a tie above zero never passes.
    const isSupreme =
      power === leader &&
      playerColonies(power.id).length / colonised >= ПРЕВОСХОДСТВО_ДОЛЯ &&
      (power.score || 0) >= (runnerUp?.score || 0) * ПРЕВОСХОДСТВО_СЧЁТ;
    power.летПревосходства = nextYearOfRun(power, power.летПревосходства, isSupreme, ПРЕВОСХОДСТВО_ЛЕТ);
  }
  return wonBy(
    living.find(({ летПревосходства = 0 }) => летПревосходства >= ПРЕВОСХОДСТВО_ЛЕТ),
    'supremacy',
  );
}

function timeUp(living: readonly Player[]): Ending | null {
  if (ПРЕДЕЛ_ЛЕТ <= 0) return null;
  // Turns count from 0 here: a limit of 100 would end the party at turn 99, with notices at turns
  // 50 and 90.
  if (G.turn >= ПРЕДЕЛ_ЛЕТ - 1) return { winner: ranking(living)[0], reason: 'timeup' };
  const left = ПРЕДЕЛ_ЛЕТ - G.turn;
  if (LIMIT_NOTICES.some((notice) => notice === left)) {
    for (const seat of людскиеМеста()) вестьИгроку(seat, msg('log.timedLeft', { лет: left }), 'research');
  }
  return null;
}

function countColonised(): number {
  return G.galaxy.stars.filter(({ colony }) => colony).length;
}

/** One more year of a run, or none. Its first year is news to the power. */
function nextYearOfRun(power: Player, years: number | undefined, holds: boolean, needed: number): number {
  // A single year without the condition wipes the whole run.
  if (!holds) return 0;
  // Both undefined and 0 mean that no run is under way, so a run that broke and starts again is
  // announced again.
  if (!years) вестьИгроку(power.id, msg('log.holdToWin', { лет: caps(yearsText(needed)) }), 'capture_win');
  return (years ?? 0) + 1;
}
