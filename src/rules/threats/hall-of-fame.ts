/** The best finished parties of this device, won or lost. */
import { host } from '../host';
import { HALLOFFAME_KEY } from '../party';
import { currentYear, G, humanPlayer, isPlainRecord, моёМесто, хроникаКоротко } from '../state';
import { readRecord, writeRecord } from './stored-records';
import type { HallOfFameEntry, HallStats } from './threat-records';

const KEPT = 50;
const CHRONICLE_LINES = 10;

/** Adds the party that has just ended. */
export function recordHallOfFame(): void {
  try {
    const { name, spec, race, score } = humanPlayer();
    const entry: HallOfFameEntry = {
      name,
      spec,
      race,
      score,
      year: currentYear(),
      won: G.winnerId === моёМесто(),
      date: host.now?.() ?? 0,
      хроника: хроникаКоротко(CHRONICLE_LINES),
    };
    const hall = [...readHall(), entry];
    hall.sort((a, b) => (b.score || 0) - (a.score || 0));
    writeRecord(HALLOFFAME_KEY, hall.slice(0, KEPT), isHall);
  } catch {
    // The end of a party doesn't depend on its place in the hall.
  }
}

export function loadHallOfFame(): HallOfFameEntry[] {
  try {
    return readHall();
  } catch {
    return [];
  }
}

/** Totals for the hall's screen; null while it is empty. */
export function hallStats(): HallStats | null {
  const hall = loadHallOfFame();
  if (!hall.length) return null;
  const wins = hall.filter(({ won }) => won).length;
  return {
    games: hall.length,
    wins,
    losses: hall.length - wins,
    best: Math.max(...hall.map(({ score }) => score || 0)),
    longest: Math.max(...hall.map(({ year }) => year || 0)),
    favourite: favouriteRace(hall),
  };
}

function favouriteRace(hall: readonly HallOfFameEntry[]): string | null {
  const counts = new Map<string, number>();
  for (const { race } of hall) if (race) counts.set(race, (counts.get(race) ?? 0) + 1);
  let favourite: string | null = null;
  for (const [race, count] of counts) if (count > (counts.get(favourite ?? '') ?? 0)) favourite = race;
  return favourite;
}

/** Entries that are none would break the hall's page for good. */
function readHall(): HallOfFameEntry[] {
  return (readRecord(HALLOFFAME_KEY, isHall) ?? []).filter(isPlainRecord).map((entry) => ({
    ...entry,
    name: String(entry.name ?? ''),
    score: Number(entry.score) || 0,
    year: Number(entry.year) || 0,
    хроника: Array.isArray(entry.хроника) ? entry.хроника.filter(isPlainRecord) : [],
  }));
}

function isHall(value: unknown): value is HallOfFameEntry[] {
  return Array.isArray(value);
}
