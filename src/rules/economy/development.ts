/** The developments of a colony that go level by level: how far each may go, what a level costs, when it opens. */
import { msg, t } from '../../lang';
import {
  CLONE_THEORY,
  TERRAFORM_THEORY,
  МАКС_УРОВЕНЬ_ДОМОВ,
  МАКС_УРОВЕНЬ_КЛОНОВ,
  МАКС_УРОВЕНЬ_ТЕРРАФОРМА,
  МАКС_УРОВЕНЬ_ТОРГОВЛИ,
  РОСТ_ЦЕНЫ_ТЕРРАФОРМА,
  ЦЕНА_ТЕРРАФОРМА,
} from '../content';
import type { Colony } from '../state';
import { colonyStar, getPlayer } from '../state';
import type { DevelopmentKind, ProjectKind } from './colony-records';

/** The colony's present level of a development; 0 for any other project. */
export function developmentLevel(colony: Colony, kind: ProjectKind): number {
  switch (kind) {
    case 'houses':
      return colony.housesLevel || 0;
    case 'trade':
      return colony.tradeLevel || 0;
    case 'clone':
      return colony.cloneLevel || 0;
    case 'terra':
      return colony.terraLevel || 0;
    default:
      return 0;
  }
}

export function isDevelopment(kind: ProjectKind): kind is DevelopmentKind {
  return kind === 'houses' || kind === 'trade' || kind === 'clone' || kind === 'terra';
}

/** The highest level of a development; other projects have none. */
export function пределРазвития(kind: ProjectKind): number {
  switch (kind) {
    case 'houses':
      return МАКС_УРОВЕНЬ_ДОМОВ;
    case 'trade':
      return МАКС_УРОВЕНЬ_ТОРГОВЛИ;
    case 'clone':
      return МАКС_УРОВЕНЬ_КЛОНОВ;
    case 'terra':
      return МАКС_УРОВЕНЬ_ТЕРРАФОРМА;
    default:
      return Number.POSITIVE_INFINITY;
  }
}

/** The level the colony will have once everything it has ordered is built. */
export function уровеньСОчередью(colony: Colony | null | undefined, kind: ProjectKind): number {
  return colony ? developmentLevel(colony, kind) + orderedOfKind(colony, kind) : 0;
}

/** How many projects of this kind run or wait at the colony. */
export function orderedOfKind(colony: Colony, kind: ProjectKind): number {
  let ordered = colony.queue?.kind === kind ? 1 : 0;
  for (const waiting of colony.queued ?? []) if (waiting?.kind === kind) ordered++;
  return ordered;
}

export function можноЕщёРазвитие(colony: Colony | null | undefined, kind: ProjectKind): boolean {
  return уровеньСОчередью(colony, kind) < пределРазвития(kind);
}

/** The price of a level. `shift` counts the levels ordered before it, so each is paid as the level it will be. */
export function ценаЗакладки(colony: Colony, kind: ProjectKind, shift = 0): number | undefined {
  const j = shift + developmentLevel(colony, kind);
  switch (kind) {
    case 'houses':
      return Math.round(60 + 35 * j + 8 * j * j);
    case 'trade':
      return Math.round(80 + 45 * j + 10 * j * j);
    case 'clone':
      return Math.round(140 + 60 * j + 15 * j * j);
    case 'terra':
      return Math.round(ЦЕНА_ТЕРРАФОРМА + j * РОСТ_ЦЕНЫ_ТЕРРАФОРМА);
    default:
      return undefined;
  }
}

export function canTerraform(colony: Colony): boolean {
  return terraformBlockReason(colony) === null;
}

export function terraformBlockReason(colony: Colony): string | null {
  if (!colonyStar(colony)) return t('refuse.systemUnknown');
  if (developmentLevel(colony, 'terra') >= МАКС_УРОВЕНЬ_ТЕРРАФОРМА) return t('col.terraMax');
  return theoryBlockReason(colony, TERRAFORM_THEORY);
}

export function canClone(colony: Colony): boolean {
  return cloneBlockReason(colony) === null;
}

/** Only the theory that cloning asks for: its highest level is a matter of the queue. */
export function cloneBlockReason(colony: Colony): string | null {
  return theoryBlockReason(colony, CLONE_THEORY);
}

function theoryBlockReason(colony: Colony, needed: number): string | null {
  const reached = getPlayer(colony.ownerId)?.theoryLevel ?? 0;
  return reached >= needed ? null : msg('refuse.theoryNeeded', { нужен: needed, сейчас: reached });
}
