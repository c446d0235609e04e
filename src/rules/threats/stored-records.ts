/** Records that outlive parties, as texts in the device's store. A damaged one is set aside, never overwritten. */
import { host } from '../host';

/** Records that the device has not taken. They hold until it does or the program ends. */
const refused = new Map<string, string>();

/** Reads a record; null when there is none or it is damaged. Throws when the store itself can't be read. */
export function readRecord<T>(key: string, isSound: (value: unknown) => value is T): T | null {
  const text = refused.get(key) ?? host.store?.getItem(key);
  return text ? parseRecord(text, isSound) : null;
}

/**
 * Writes a record, after putting a damaged one that stands in its place under a key of its own. Answers whether the device
 * has taken it.
 */
export function writeRecord<T>(key: string, value: T, isSound: (value: unknown) => value is T): boolean {
  const text = JSON.stringify(value);
  const present = host.store?.getItem(key);
  refused.set(key, text);
  if (!host.store) return false;
  try {
    if (present && parseRecord(present, isSound) === null) setAside(key, present);
    host.store.setItem(key, text);
    return refused.delete(key);
  } catch {
    // Kept above.
    return false;
  }
}

/** Where a damaged record is set aside. */
export function spareKey(key: string): string {
  return `${key}_damaged`;
}

function parseRecord<T>(text: string, isSound: (value: unknown) => value is T): T | null {
  try {
    const value: unknown = JSON.parse(text);
    return isSound(value) ? value : null;
  } catch {
    return null;
  }
}

/** The first damaged text holds the most, so later ones don't replace it. */
function setAside(key: string, text: string): void {
  const spare = spareKey(key);
  if (host.store?.getItem(spare) == null) host.store?.setItem(spare, text);
}
