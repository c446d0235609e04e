/**
 * A frame makes nothing new: it fills records that are kept. That holds for numbers too. V8 makes an object of every
 * fraction that a call hands over, unless the called function is so short that it becomes a part of its caller. So
 * drawing functions with many numbers only lay them into a kept record (by a local name, where they are very many: that
 * is shorter), and the longer work behind them reads it there.
 */

/**
 * The record at that place of a list. The caller fills all fields, and cuts the list to its length afterwards: emptying
 * it first would throw its room away.
 */
export function keptAt<Entry extends object>(records: Entry[], place: number): Entry {
  records[place] ??= {} as Entry;
  return records[place];
}
