/**
 * Whose achievements this device shows. They stay when their owner signs out, until somebody else signs in: then they
 * are set aside, and are there again when their owner comes back. What is earned while nobody is signed in belongs to
 * whoever signs in next.
 */
import { OTHERS_ACHIEVEMENTS_KEY } from '../../rules/party';
import {
  type AchievementSummary,
  readRecord,
  readStore,
  writeRecord,
  сохранитьДостижения,
} from '../../rules/threats';
import { type AchievementCopy, кабинетСлитьКопилки } from './achievement-copy';

/** By their accounts. */
type SetAside = Readonly<Record<string, AchievementCopy>>;

/** They add up over all parties. Of other figures that of the best party counts. */
const TALLIES = ['партий', 'побед'] as const satisfies readonly (keyof AchievementSummary)[];

/** For the account that has signed in. */
export function showAchievementsOf(account: string): void {
  try {
    const { owner = account, asLeft, ...shown } = readStore();
    const others = readRecord(OTHERS_ACHIEVEMENTS_KEY, isSetAside) ?? {};
    let own: AchievementCopy | null = shown;
    if (owner !== account) {
      const left = кабинетСлитьКопилки(asLeft ?? shown, others[owner] ?? null);
      writeRecord(OTHERS_ACHIEVEMENTS_KEY, { ...others, [owner]: left }, isSetAside);
      own = asLeft ? earnedSince(asLeft, shown) : null;
    }
    сохранитьДостижения({ ...кабинетСлитьКопилки(own, others[account] ?? null), owner: account });
  } catch {
    // What can't be read is not written over either.
  }
}

function earnedSince(before: AchievementCopy, now: AchievementCopy): AchievementCopy {
  const { пути, ...figures } = now.сводка;
  const raised = Object.entries(figures).filter(
    ([name, value]) => value !== before.сводка[name as keyof AchievementSummary],
  );
  const summary: Partial<AchievementSummary> = Object.fromEntries(raised);
  for (const name of TALLIES) summary[name] = (now.сводка[name] ?? 0) - (before.сводка[name] ?? 0);
  const isNewPath = ([path]: [string, unknown]) => !(path in (before.сводка.пути ?? {}));
  summary.пути = Object.fromEntries(Object.entries(пути ?? {}).filter(isNewPath));
  return { открыто: now.открыто.filter((id) => !before.открыто.includes(id)), сводка: summary };
}

function isSetAside(value: unknown): value is SetAside {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}
