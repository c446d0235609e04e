import { G } from './open-party';
import type { Difficulty, Player } from './party-records';

export interface DifficultyRow {
  readonly label: string;
  /** Scales the economy of computer powers. */
  readonly econ: number;
  /** Scales the damage of their ships. */
  readonly combat: number;
  /** Scales their warlike choices. */
  readonly aggression: number;
}

/** These factors never apply to human seats. */
export const DIFFICULTIES: Readonly<Record<Difficulty, DifficultyRow>> = {
  easy: { label: 'ЛЁГКАЯ', econ: 0.6, combat: 0.7, aggression: 0.45 },
  normal: { label: 'СРЕДНЯЯ', econ: 1, combat: 1, aggression: 1 },
  hard: { label: 'СЛОЖНАЯ', econ: 1.35, combat: 1.25, aggression: 1.7 },
};

export function сложностьИгрока(player: Player | null | undefined): Difficulty {
  return player?.difficulty || G?.difficulty || 'normal';
}

export function getDifficulty(player: Player | null | undefined): DifficultyRow {
  const key = сложностьИгрока(player);
  return Object.hasOwn(DIFFICULTIES, key) ? DIFFICULTIES[key] : DIFFICULTIES.normal;
}
