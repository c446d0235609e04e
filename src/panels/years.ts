import { plural, t } from '../lang';

/** "3 years", in the form that the number asks for. */
export function yearCount(n: number): string {
  return `${n} ${plural(n, t('time.year1'), t('time.year2'), t('time.year5'))}`;
}
