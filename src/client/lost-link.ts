import { t } from '../lang';
import { G } from '../rules/state';
import { neighbours } from './rooms';

/** Orders of a network party can't leave without a link. Says so, before a rule gives another reason. */
export function isLinkLost(): boolean {
  const isLost = Boolean(G.сетеваяИгра) && !neighbours.сетьИдёт?.();
  if (isLost) neighbours.showToast?.(t('net.lost'));
  return isLost;
}
