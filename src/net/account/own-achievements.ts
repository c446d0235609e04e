/**
 * Whose achievements this device shows. They stay when their owner signs out, until somebody else signs in: then they
 * are set aside, and are there again when their owner comes back. What is earned while nobody is signed in belongs to
 * whoever signs in next. Each window goes on with those of its own account, whoever signs in or out in another one.
 */
import {
  type AchievementSummary,
  noteWindowAccount,
  readSetAside,
  readShownStore,
  writeSetAside,
  writeShownStore,
} from '../../rules/threats';
import { type AchievementCopy, кабинетСлитьКопилки } from './achievement-copy';

/** They add up over all parties. Of other figures that of the best party counts. */
const TALLIES = ['партий', 'побед'] as const satisfies readonly (keyof AchievementSummary)[];

/** For the account that has signed in. Earlier versions of the game have noted it by its `id`. */
export function showAchievementsOf(account: string, id = account): void {
  noteWindowAccount(account);
  try {
    const { owner = account, asLeft, ...shown } = readShownStore();
    const { [account]: named = null, [id]: numbered = named, ...setAside } = readSetAside();
    const kept = numbered && кабинетСлитьКопилки(named, numbered);
    let others = setAside;
    let own: AchievementCopy | null = shown;
    if (owner !== account && owner !== id) {
      others = { ...others, [owner]: кабинетСлитьКопилки(asLeft ?? shown, others[owner] ?? null) };
      const isStored = writeSetAside(kept ? { ...others, [account]: kept } : others);
      // The device then goes on showing them, and only this window shows those of the account.
      if (!isStored) return;
      own = asLeft ? earnedSince(asLeft, shown) : null;
    }
    const isShown = writeShownStore({ ...кабинетСлитьКопилки(own, kept), owner: account });
    if (isShown && kept) writeSetAside(others);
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
