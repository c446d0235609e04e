import { msg, t } from '../lang';
import type { Player } from '../rules/state';

/** What still bars a thing. Whoever has reached its theory level has yet to develop the thing itself. */
export function lockText({ theoryLevel }: Player, level: number): string {
  return theoryLevel < level ? msg('sci.techLock', { n: level }) : t('sci.toDevelop');
}
