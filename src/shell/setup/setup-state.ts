/** The choices of the setup screen, and what the device remembers of them. */

import { byId } from '../../client/page-elements';
import type { PreviewCounts } from '../../hud/new-party/galaxy-preview';
import {
  RACES,
  type Race,
  type RaceId,
  raceById,
  SPECS,
  type SpecCode,
  VICTORY_MODES,
} from '../../rules/content';
import { clamp, SIZE_ORDER, saveSettings, settings, случайноеСемя } from '../../rules/state';
import { расаОткрыта } from '../../rules/threats';
import { SETUP_DEFAULT, type SetupPreset } from './setup-choices';

type Writable<Record> = { -readonly [Field in keyof Record]: Record[Field] };

export interface SetupState extends Writable<SetupPreset> {
  race: RaceId;
  /** A locked race whose card is being looked at. */
  смотрим: RaceId | null;
  color: string;
  spec: SpecCode;
  seed: number;
}

export const MOST_OPPONENTS = 6;
/** The name that parties once had before a race gave it. */
const OLD_DEFAULT_NAME = 'МОЯ КОРПОРАЦИЯ';

export let setupState: SetupState;
export let предпросмотрГалактики: PreviewCounts | null = null;

export function rememberPreview(counts: PreviewCounts | null): void {
  предпросмотрГалактики = counts;
}

/** Starts from the last choices of this device, as far as they still hold. */
export function openSetupState(): void {
  const race = startRace();
  const remembered = settings.lastRace === race.id;
  const spec = Object.hasOwn(SPECS, settings.lastSpec ?? '') ? (settings.lastSpec as SpecCode) : 'UNIV';
  const opponents = Math.round(Number(settings.lastOpponents)) || SETUP_DEFAULT.opponents;
  setupState = {
    race: race.id,
    смотрим: null,
    color: (remembered && settings.lastColor) || race.color,
    spec: race.schools.includes(spec) ? spec : race.spec,
    opponents: clampOpponents(opponents),
    size: SIZE_ORDER.find((size) => size === settings.lastSize) ?? SETUP_DEFAULT.size,
    difficulty: SETUP_DEFAULT.difficulty,
    victory: VICTORY_MODES.find(({ id }) => id === settings.lastVictory)?.id ?? SETUP_DEFAULT.victory,
    seed: случайноеСемя(),
  };
}

export function clampOpponents(n: number): number {
  return clamp(n, 1, MOST_OPPONENTS);
}

export function setupRace(): Race {
  return raceById(setupState.race);
}

export function typedName(): string {
  return byId<HTMLInputElement>('inp-corpname')?.value.trim() ?? '';
}

export function powerName(): string {
  return typedName() || setupRace().name;
}

/** The name the player gave once; a race's name or the old default is none. */
export function rememberedName(): string {
  const name = settings.lastCorpName ?? '';
  return name !== OLD_DEFAULT_NAME && !isRaceName(name) ? name : '';
}

export function rememberChoices(): void {
  const { spec, race, color, victory, opponents, size } = setupState;
  Object.assign(settings, {
    lastCorpName: isRaceName(typedName()) ? '' : typedName(),
    lastSpec: spec,
    lastRace: race,
    lastColor: color,
    lastVictory: victory,
    lastOpponents: opponents,
    lastSize: size,
    gameSpeed: 1,
  });
  saveSettings(settings);
}

function isRaceName(name: string): boolean {
  return RACES.some((race) => race.name.toUpperCase() === name.toUpperCase());
}

function startRace(): Race {
  const wanted = settings.lastRace ?? 'terran';
  return (
    RACES.find(({ id }) => id === wanted && расаОткрыта(id)) ??
    RACES.find(({ id }) => расаОткрыта(id)) ??
    RACES[0]
  );
}
