/**
 * Whose achievements this device shows. They stay when their owner signs out, until somebody else signs in: then they
 * are set aside, and are there again when their owner comes back. What is earned while nobody is signed in belongs to
 * whoever signs in next, except in a party that the owner has played himself. Each window goes on with those of its own
 * account, whoever signs in or out in another one.
 */
import {
  earnedSinceLeft,
  noteWindowAccount,
  readSetAside,
  readShownStore,
  writeSetAside,
  writeShownStore,
} from '../../rules/threats';
import { type AchievementCopy, кабинетСлитьКопилки } from './achievement-copy';

/** For the account that has signed in. Earlier versions of the game have noted it by its `id`. */
export function showAchievementsOf(account: string, id = account): void {
  noteWindowAccount(account);
  try {
    const store = readShownStore();
    const { owner = account, asLeft, sinceLeft, ...shown } = store;
    const { [account]: named = null, [id]: numbered = named, ...setAside } = readSetAside();
    const kept = numbered && кабинетСлитьКопилки(named, numbered);
    let others = setAside;
    let own: AchievementCopy | null = shown;
    if (owner !== account && owner !== id) {
      others = { ...others, [owner]: кабинетСлитьКопилки(asLeft ?? shown, others[owner] ?? null) };
      const isStored = writeSetAside(kept ? { ...others, [account]: kept } : others);
      // The device then goes on showing them, and only this window shows those of the account.
      if (!isStored) return;
      own = earnedSinceLeft(store);
    }
    const isShown = writeShownStore({ ...кабинетСлитьКопилки(own, kept), owner: account });
    if (isShown && kept) writeSetAside(others);
  } catch {
    // What can't be read is not written over either.
  }
}
