/** A PostgreSQL server that any number of game servers share. */
import { Pool, type PoolClient, types } from 'pg';
import type { Database, Result, Statement } from './database';

/** For a server that takes a question and then says nothing. Games wait for the site little longer. */
const ANSWER_WITHIN = 10_000;
const MOST_CONNECTIONS = 10;
/** The one sign that its texts can't hold. A visitor may send it. */
const ZERO = '\0';
/** Any number: it names the lock that lets one list of statements after another through. */
const LIST_LOCK = 4_290;

export function openPostgres(connectionString: string): Database {
  const pool = new Pool({
    connectionString,
    max: MOST_CONNECTIONS,
    connectionTimeoutMillis: ANSWER_WITHIN,
    query_timeout: ANSWER_WITHIN,
    statement_timeout: ANSWER_WITHIN,
    idle_in_transaction_session_timeout: ANSWER_WITHIN,
    keepAlive: true,
    types: { getTypeParser: typeParser },
  });
  // An idle connection that ends is replaced when the next one is needed.
  pool.on('error', () => {});
  // One that is in use fails its statement, and also tells of it by an event that would end the process if unheard.
  pool.on('connect', (client) => client.on('error', () => {}));
  return {
    clock: '(extract(epoch from clock_timestamp()) * 1000)::bigint',
    execute: (statement) => run(pool, statement),
    async batch(statements) {
      const client = await pool.connect();
      try {
        await client.query('begin');
        await client.query(`select pg_advisory_xact_lock(${LIST_LOCK})`);
        const results: Result[] = [];
        for (const statement of statements) results.push(await run(client, statement));
        await client.query('commit');
        client.release();
        return results;
      } catch (error) {
        // Closing the connection takes back what was begun, also when it no longer answers.
        client.release(true);
        throw error;
      }
    },
    async close() {
      if (!pool.ended) await pool.end();
    },
  };
}

async function run(client: Pool | PoolClient, statement: Statement): Promise<Result> {
  const { sql, args } = typeof statement === 'string' ? { sql: statement, args: [] } : statement;
  let count = 0;
  const { rows, rowCount } = await client.query(
    sql.replace(/\?/g, () => `$${++count}`),
    args.map((arg) => (typeof arg === 'string' ? arg.replaceAll(ZERO, '') : arg)),
  );
  return { rows, rowsAffected: rowCount ?? 0 };
}

/** Times and counts are far below what a number can hold. */
function typeParser(type: number, format?: 'text' | 'binary') {
  return type === types.builtins.INT8 ? Number : types.getTypeParser(type, format as 'text');
}
