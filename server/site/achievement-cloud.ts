/** The account's copy of its achievements. Copies of several devices merge: nothing earned on any is ever lost. */
import { VICTORY_MODES, ДОСТИЖЕНИЯ } from '../../src/rules';
import type { Database } from '../store/database';
import type { SiteUser } from './accounts';

/** Ids that add up, or counters of which the greater one holds. */
export type CloudCopy = Record<string, number | string[]>;

/** Ten times the text of all that can be earned, so that later games have room for more. */
export const LARGEST_COPY = 16 * 1024;
/** What stays of a copy that has grown beyond it. */
const EARNED_HERE = new Set([...ДОСТИЖЕНИЯ, ...VICTORY_MODES].map(({ id }): string => id));
const FIELD = /^[A-Za-z]{1,40}$/;
const MOST_FIELDS = 60;
const MOST_TRIES = 10;

/** What each person's devices have asked for last. They take turns, or they would keep each other from writing. */
const merging = new Map<string, Promise<unknown>>();

export async function mergeIntoCloud(database: Database, user: SiteUser, sent: unknown): Promise<CloudCopy> {
  const merged = (merging.get(user.id) ?? Promise.resolve()).then(() =>
    merge(database, user, readCopy(sent)),
  );
  const last = merged.catch(() => {});
  merging.set(user.id, last);
  await last;
  if (merging.get(user.id) === last) merging.delete(user.id);
  return merged;
}

async function merge(database: Database, user: SiteUser, copy: CloudCopy): Promise<CloudCopy> {
  for (let tries = 0; tries < MOST_TRIES; tries++) {
    const { rows } = await database.execute({
      sql: 'select data, edition from clouds where "user" = ?',
      args: [user.id],
    });
    const edition = Number(rows[0]?.edition ?? 0);
    const kept = String(rows[0]?.data ?? '{}');
    const isOvergrown = kept.length > LARGEST_COPY;
    const merged = mergeCopies(readCopy(JSON.parse(kept), isOvergrown ? isEarnedHere : isId), copy);
    const data = JSON.stringify(merged);
    if (data === kept) return merged;
    // Another server may have written meanwhile for another device: then its copy is merged as well.
    const { rowsAffected } = edition
      ? await database.execute({
          sql: 'update clouds set data = ?, edition = edition + 1 where "user" = ? and edition = ?',
          args: [data, user.id, edition],
        })
      : await database.execute({
          sql: 'insert into clouds ("user", data, edition) values (?, ?, 1) on conflict do nothing',
          args: [user.id, data],
        });
    if (rowsAffected) return merged;
  }
  throw new Error('The cloud copy is written to by too many devices at once');
}

function mergeCopies(a: CloudCopy, b: CloudCopy): CloudCopy {
  const merged = new Map(Object.entries(a));
  for (const [name, value] of Object.entries(b))
    merged.set(name, mergeField(merged.get(name) ?? value, value));
  return Object.fromEntries([...merged].slice(0, MOST_FIELDS));
}

/** What a field holds stays of its kind, whatever a device sends. */
function mergeField(kept: number | string[], sent: number | string[]): number | string[] {
  if (typeof kept === 'number') return typeof sent === 'number' ? Math.max(kept, sent) : kept;
  return Array.isArray(sent) ? [...new Set([...kept, ...sent])] : kept;
}

function readCopy(sent: unknown, isKept = isId): CloudCopy {
  if (typeof sent !== 'object' || sent === null) return {};
  const fields = Object.entries(sent).filter(([name]) => FIELD.test(name));
  return Object.fromEntries(
    fields.slice(0, MOST_FIELDS).flatMap(([name, value]): [string, number | string[]][] => {
      if (Array.isArray(value)) return [[name, value.filter(isKept)]];
      return Number.isFinite(value) ? [[name, value]] : [];
    }),
  );
}

function isId(value: unknown): value is string {
  return typeof value === 'string';
}

function isEarnedHere(value: unknown): value is string {
  return isId(value) && EARNED_HERE.has(value);
}
