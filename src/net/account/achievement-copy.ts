/** The achievement record as it travels to the studio's site, and the merging of two copies: nothing is ever lost. */
import type { AchievementStore, AchievementSummary } from '../../rules/threats';
import { загрузитьДостижения, пустаяКопилка, сохранитьДостижения } from '../../rules/threats';
import { кабинетКлюч } from './device-key';
import { accountName, askSite, КАБИНЕТ } from './site-requests';

type Figure = Exclude<keyof AchievementSummary, 'пути'>;

/** One flat record, since the site merges it field by field: sets are joined, of two numbers the larger holds. */
export interface CloudAchievements {
  readonly open?: readonly string[];
  /** Ways to victory that were won. */
  readonly paths?: readonly string[];
  readonly [figure: string]: unknown;
}

/** The figures that leave the device, with their names on the way. Yes and no travel as 1 and 0. */
const КАБИНЕТ_ЧИСЛА: readonly (readonly [Figure, string])[] = [
  ['партий', 'games'],
  ['побед', 'wins'],
  ['теория', 'theory'],
  ['казна', 'money'],
  ['колоний', 'colonies'],
  ['дредноутов', 'dreadnoughts'],
  ['реликвий', 'relics'],
  ['боёв', 'battles'],
  ['кораблей', 'ships'],
  ['зданий', 'buildings'],
  ['основано', 'founded'],
  ['доктрин', 'doctrines'],
  ['терраформ', 'terraform'],
  ['адмиралов', 'admirals'],
  ['пиратов', 'pirates'],
  ['артефактов', 'artifacts'],
  ['флот', 'fleet'],
  ['население', 'population'],
  ['доход', 'income'],
  ['победБезПотерь', 'winNoLoss'],
  ['победБезВойн', 'winNoWar'],
];

export interface SyncOutcome {
  readonly было: number;
  readonly стало: number;
  readonly новых: number;
}

export type AchievementCopy = Pick<AchievementStore, 'открыто'> & {
  readonly сводка: Partial<AchievementSummary>;
};

export function кабинетВОблако(store: AchievementCopy | null): CloudAchievements {
  const { открыто, сводка } = store ?? пустаяКопилка();
  return {
    open: [...new Set(открыто)],
    paths: Object.entries(сводка.пути ?? {}).flatMap(([path, won]) => (won === true ? [path] : [])),
    ...Object.fromEntries(КАБИНЕТ_ЧИСЛА.map(([figure, name]) => [name, numberOf(сводка[figure])])),
  };
}

/** Figures that the copy lacks stay out, so that a merge keeps the device's own. */
export function кабинетИзОблака(cloud: unknown): AchievementCopy | null {
  if (cloud === null || typeof cloud !== 'object') return null;
  const { open, paths, ...figures } = cloud as CloudAchievements;
  const empty = пустаяКопилка().сводка;
  const summary: Record<string, unknown> = {
    пути: Object.fromEntries(textsOf(paths).map((path) => [path, true])),
  };
  for (const [figure, name] of КАБИНЕТ_ЧИСЛА) {
    if (figures[name] === undefined) continue;
    const value = numberOf(figures[name]);
    summary[figure] = typeof empty[figure] === 'boolean' ? value > 0 : value;
  }
  return { открыто: textsOf(open), сводка: summary };
}

export function кабинетСлитьКопилки(
  own: AchievementCopy | null,
  other: AchievementCopy | null,
): AchievementStore {
  const mine = own ?? пустаяКопилка();
  const theirs = other ?? пустаяКопилка();
  const summary: Record<string, unknown> = { ...theirs.сводка, ...mine.сводка };
  for (const figure of Object.keys(summary) as (keyof AchievementSummary)[]) {
    summary[figure] = larger(mine.сводка[figure], theirs.сводка[figure]);
  }
  summary.пути = { ...theirs.сводка.пути, ...mine.сводка.пути };
  return {
    открыто: [...new Set([...mine.открыто, ...theirs.открыто])],
    сводка: summary as unknown as AchievementSummary,
  };
}

/** Sends the own record and takes the site's in. Nothing without a key. */
export async function кабинетСвестиДостижения(): Promise<SyncOutcome | null> {
  const key = кабинетКлюч();
  const { человек } = КАБИНЕТ;
  const own = человек && accountName(человек);
  const sent = загрузитьДостижения();
  // As long as the site has not told who is signed in here, the device may show what another person has earned.
  if (!key || (sent.owner && sent.owner !== own)) return null;
  const ответ = await askSite('cloud', { метод: 'POST', тело: { data: кабинетВОблако(sent) } });
  const cloud = ответ.ok ? кабинетИзОблака(ответ.data) : null;
  // Read again: something may have been earned while the site was answering.
  const present = загрузитьДостижения();
  // And somebody else may have signed in.
  if (key !== кабинетКлюч()) return null;
  const merged = кабинетСлитьКопилки(present, cloud);
  сохранитьДостижения({ ...merged, owner: present.owner });
  const было = present.открыто.length;
  const стало = merged.открыто.length;
  return { было, стало, новых: Math.max(0, стало - было) };
}

function larger(own: unknown, other: unknown): unknown {
  if (typeof own === 'boolean' || typeof other === 'boolean') return own === true || other === true;
  if (typeof own === 'number' || typeof other === 'number') return Math.max(numberOf(own), numberOf(other));
  return own ?? other;
}

function numberOf(value: unknown): number {
  const number = Number(value ?? 0);
  return Number.isFinite(number) ? number : 0;
}

function textsOf(value: unknown): string[] {
  return Array.isArray(value) ? value.filter((each) => typeof each === 'string') : [];
}
