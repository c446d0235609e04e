/**
 * Records that are filled anew in every frame instead of being made in it. The caller fills all fields, and cuts
 * the list to its length afterwards: emptying it first would throw its room away.
 */
export function keptAt<Entry extends object>(records: Entry[], place: number): Entry {
  records[place] ??= {} as Entry;
  return records[place];
}
