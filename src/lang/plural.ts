/**
 * One rule for all three languages: the Russian one. Ukrainian counts the same way, and the English texts
 * give the same word for `few` and `many`.
 */
export function plural<Form>(n: number, one: Form, few: Form, many: Form): Form {
  const units = n % 10;
  const tens = n % 100;
  if (units === 1 && tens !== 11) return one;
  if (units >= 2 && units <= 4 && (tens < 10 || tens >= 20)) return few;
  return many;
}
