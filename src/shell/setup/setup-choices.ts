/** What can be chosen for a new party: sizes, difficulties, ready-made sets. */
import type { VictoryMode } from '../../rules/content';
import type { Difficulty, SizeKey } from '../../rules/state';

/**
 * Shown only through translatedText, both in the brief and on the setup screen.
 */
export const DIFF_TITLE: Readonly<Record<Difficulty, string>> = {
  easy: '🌱 МОЖНО РАЗВИВАТЬСЯ СПОКОЙНО',
  normal: '⚔ РАВНАЯ БОРЬБА',
  hard: '🔥 ВЫЖИВАНИЕ',
};

/**
 * The numbers are written into the sentences by hand, while the chips of the brief read
 * DIFFICULTIES and GRACE_YEARS. A change of those rules has to be repeated here.
 */
export const DIFF_NOTE: Readonly<Record<Difficulty, string>> = {
  easy: 'Соперники слабее в экономике на 40% и в бою на 30%, нападают редко. Не трогают вас первые 150 лет.',
  normal: 'Равные условия. Боты не трогают вас первые 85 лет.',
  hard: 'Экономика соперников +35%, корабли сильнее на четверть, агрессия почти вдвое. Фора всего 45 лет.',
};

export interface SetupPreset {
  readonly size: SizeKey;
  readonly opponents: number;
  readonly difficulty: Difficulty;
  readonly victory: VictoryMode['id'];
}

/**
 * The keys are what the chips on the page carry in data-preset.
 */
export const SETUP_PRESETS: Readonly<Record<string, SetupPreset>> = {
  fast: { size: 'small', opponents: 2, difficulty: 'normal', victory: 'timed' },
  long: { size: 'huge', opponents: 5, difficulty: 'normal', victory: 'conquest' },
  duel: { size: 'tiny', opponents: 1, difficulty: 'hard', victory: 'conquest' },
  chaos: { size: 'large', opponents: 6, difficulty: 'hard', victory: 'domination' },
};

/**
 * Equal to none of the sets above, so no chip is lit for it. It is what a second press on a lit
 * chip returns to.
 */
export const SETUP_DEFAULT: SetupPreset = {
  size: 'medium',
  opponents: 3,
  difficulty: 'normal',
  victory: 'conquest',
};

/** The ready-made set that these choices amount to, whoever made them. */
export function matchingPreset(choices: SetupPreset): string | null {
  // Goes through the fields of the preset, so a larger object such as the setup state can be
  // passed and its race or seed is ignored.
  const same = (preset: SetupPreset) =>
    (Object.keys(preset) as (keyof SetupPreset)[]).every((field) => preset[field] === choices[field]);
  return Object.keys(SETUP_PRESETS).find((key) => same(SETUP_PRESETS[key])) ?? null;
}
