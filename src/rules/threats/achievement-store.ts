/** What the player has reached over all parties, and the races it opens. */
import { ДОСТИЖЕНИЯ, РАСЫ_СРАЗУ } from '../content';
import type { AchievementCondition } from '../content/rows';
import { OTHERS_ACHIEVEMENTS_KEY, ДОСТИЖЕНИЯ_КЛЮЧ } from '../party';
import type { WinReason } from '../state/party-records';
import { readRecord, writeRecord } from './stored-records';
import type { AchievementRow, AchievementStore, AchievementSummary, Earned } from './threat-records';

const ALL_PATHS = [
  'conquest',
  'domination',
  'science',
  'economy',
  'relics',
] as const satisfies readonly WinReason[];

/** By their accounts. */
type SetAside = Readonly<Record<string, Earned>>;

/**
 * The account that is signed in in this window, null for nobody, and nothing until that is known. Another window may have
 * signed in somebody else since.
 */
let windowAccount: string | null | undefined;

export function пустаяКопилка(): AchievementStore {
  return {
    открыто: [],
    сводка: {
      партий: 0,
      побед: 0,
      пути: {},
      теория: 0,
      казна: 0,
      колоний: 0,
      дредноутов: 0,
      реликвий: 0,
      лет: 0,
      боёв: 0,
      кораблей: 0,
      зданий: 0,
      основано: 0,
      доктрин: 0,
      терраформ: 0,
      разломов: 0,
      адмиралов: 0,
      пиратов: 0,
      артефактов: 0,
      флот: 0,
      население: 0,
      доход: 0,
      победБезПотерь: false,
      победБезВойн: false,
    },
  };
}

/** The stored record; an empty one when there is none or it can't be read. */
export function загрузитьДостижения(): AchievementStore {
  try {
    return readStore();
  } catch {
    return пустаяКопилка();
  }
}

/** A refused write loses only that write. */
export function сохранитьДостижения(store: AchievementStore): void {
  try {
    const account = accountAside(readShownStore());
    if (account) writeSetAside({ ...readSetAside(), [account]: earnedIn(store) });
    else writeShownStore(store);
  } catch {}
}

/** The same as `загрузитьДостижения`, but a store that can't be read at all throws, so that nobody writes over it. */
export function readStore(): AchievementStore {
  const shown = readShownStore();
  const account = accountAside(shown);
  // What is earned from now on may be another player's.
  if (windowAccount === null && shown.owner && !shown.asLeft)
    return wholeStore({ ...shown, asLeft: earnedIn(shown) });
  if (!account) return shown;
  const asLeft = shown.owner === account ? shown.asLeft : null;
  return { ...wholeStore(readSetAside()[account] ?? asLeft), owner: account };
}

/** The record that the device shows to whoever is not signed in, and to its owner. */
export function readShownStore(): AchievementStore {
  return wholeStore(readRecord(ДОСТИЖЕНИЯ_КЛЮЧ, isStore));
}

/** False when the device has not taken it. */
export function writeShownStore(store: AchievementStore): boolean {
  return writeRecord(ДОСТИЖЕНИЯ_КЛЮЧ, store, isStore);
}

/** Those of accounts that the device doesn't show. */
export function readSetAside(): SetAside {
  return readRecord(OTHERS_ACHIEVEMENTS_KEY, isSetAside) ?? {};
}

export function writeSetAside(others: SetAside): boolean {
  return writeRecord(OTHERS_ACHIEVEMENTS_KEY, others, isSetAside);
}

/** Null when nobody is signed in. */
export function noteWindowAccount(account: string | null): void {
  windowAccount = account;
}

/** Of a record whose owner has signed out. Whoever signs in next takes it along, also what the owner had as well. */
export function earnedSinceLeft({ asLeft, sinceLeft, открыто, сводка }: AchievementStore): Earned | null {
  if (sinceLeft || !asLeft) return sinceLeft ?? null;
  // Nothing has been counted yet, or by an earlier version of the game, which left only the difference.
  const before = asLeft.сводка;
  const { пути, ...figures } = сводка;
  const raised = Object.entries(figures).filter(
    ([name, value]) => value !== before[name as keyof AchievementSummary],
  );
  const isNew = (path: string) => !(path in before.пути);
  return {
    открыто: открыто.filter((id) => !asLeft.открыто.includes(id)),
    сводка: {
      ...пустаяКопилка().сводка,
      ...Object.fromEntries(raised),
      партий: сводка.партий - before.партий,
      побед: сводка.побед - before.побед,
      пути: Object.fromEntries(Object.entries(пути).filter(([path]) => isNew(path))),
    },
  };
}

export function условиеВыполнено(
  condition: AchievementCondition | null | undefined,
  summary: AchievementSummary | null | undefined,
): boolean {
  if (!condition || !summary) return false;
  switch (condition.вид) {
    case 'победаПутём':
      return summary.пути[condition.путь] === true;
    case 'всеПути':
      return ALL_PATHS.every((path) => summary.пути[path]);
    case 'победаБезПотерь':
      return summary.победБезПотерь;
    case 'победаБезВойн':
      return summary.победБезВойн;
    default:
      return (summary[condition.вид] || 0) >= condition.сколько;
  }
}

/** Opens what has become due and returns it. */
export function openDue({ открыто, сводка }: AchievementStore): AchievementRow[] {
  const due = ДОСТИЖЕНИЯ.filter(
    ({ id, условие }) => !открыто.includes(id) && условиеВыполнено(условие, сводка),
  );
  открыто.push(...due.map(({ id }) => id));
  return due;
}

/** Whether a race may be chosen for a new party. */
export function расаОткрыта(raceId: string | null | undefined): boolean {
  if (!raceId || РАСЫ_СРАЗУ.some((race) => race === raceId)) return true;
  const store = загрузитьДостижения();
  return ДОСТИЖЕНИЯ.some((task) => task.раса === raceId && isDone(task, store));
}

export function заданиеДляРасы(raceId: string): AchievementRow | undefined {
  return ДОСТИЖЕНИЯ.find(({ раса }) => раса === raceId);
}

export function достиженияСписком(): (AchievementRow & { сделано: boolean })[] {
  const store = загрузитьДостижения();
  return ДОСТИЖЕНИЯ.map((task) => ({ ...task, сделано: isDone(task, store) }));
}

function isDone({ id, условие }: AchievementRow, { открыто, сводка }: AchievementStore): boolean {
  return открыто.includes(id) || условиеВыполнено(условие, сводка);
}

/** This window's account, if another window has signed it out or somebody else in: then the device doesn't show its record. */
function accountAside({ owner, asLeft }: AchievementStore): string | null | undefined {
  const isShown = !owner || (owner === windowAccount && !asLeft);
  return isShown ? undefined : windowAccount;
}

function earnedIn({ открыто, сводка }: AchievementStore): Earned {
  return { открыто, сводка };
}

function wholeStore(stored: Partial<AchievementStore> | null | undefined): AchievementStore {
  const empty = пустаяКопилка();
  return {
    открыто: Array.isArray(stored?.открыто) ? [...stored.открыто] : [],
    сводка: { ...empty.сводка, ...soundFigures(stored?.сводка), пути: { ...stored?.сводка?.пути } },
    owner: stored?.owner,
    asLeft: stored?.asLeft,
    sinceLeft: stored?.sinceLeft,
  };
}

function isSetAside(value: unknown): value is SetAside {
  return isStore(value);
}

function isStore(value: unknown): value is AchievementStore {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

/** A figure that is none would hold every greater one back for good. */
function soundFigures(summary: Partial<AchievementSummary> | undefined): Partial<AchievementSummary> {
  const isSound = (value: unknown) => typeof value === 'boolean' || Number.isFinite(value);
  return Object.fromEntries(Object.entries(summary ?? {}).filter(([, value]) => isSound(value)));
}
