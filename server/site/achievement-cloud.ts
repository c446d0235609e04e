/** The account's copy of its achievements. Copies of several devices merge: nothing earned on any is ever lost. */
import type { Database } from '../store/database';
import type { SiteUser } from './accounts';

/** Ids that add up, or counters of which the greater one holds. */
export type CloudCopy = Record<string, number | string[]>;

const FIELD = /^[A-Za-z]{1,40}$/;
const MOST_FIELDS = 60;
const MOST_IDS = 500;
const LONGEST_ID = 60;
const MOST_TRIES = 10;

export async function mergeIntoCloud(database: Database, user: SiteUser, sent: unknown): Promise<CloudCopy> {
  const copy = readCopy(sent);
  for (let tries = 0; tries < MOST_TRIES; tries++) {
    const { rows } = await database.execute({
      sql: 'select data, edition from clouds where "user" = ?',
      args: [user.id],
    });
    const edition = Number(rows[0]?.edition ?? 0);
    const merged = mergeCopies(rows.length ? readCopy(JSON.parse(String(rows[0].data))) : {}, copy);
    const data = JSON.stringify(merged);
    // Another device of the same person may have written meanwhile: then its copy is merged as well.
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
  return Array.isArray(sent) ? [...new Set([...kept, ...sent])].slice(0, MOST_IDS) : kept;
}

function readCopy(sent: unknown): CloudCopy {
  if (typeof sent !== 'object' || sent === null) return {};
  const fields = Object.entries(sent).filter(([name]) => FIELD.test(name));
  return Object.fromEntries(
    fields.slice(0, MOST_FIELDS).flatMap(([name, value]): [string, number | string[]][] => {
      if (Array.isArray(value)) return [[name, value.filter(isId).slice(0, MOST_IDS)]];
      return Number.isFinite(value) ? [[name, value]] : [];
    }),
  );
}

function isId(value: unknown): value is string {
  return typeof value === 'string' && value.length <= LONGEST_ID;
}
