/** What whoever runs the server can set, all by environment variables and all with a sound default. */
import { availableParallelism } from 'node:os';

const numberOf = (name: string, usual: number) => {
  const value = Number(process.env[name]);
  return process.env[name] && Number.isFinite(value) ? value : usual;
};

/** Memory, not processors, bounds the threads: each holds the whole rules. */
const MOST_THREADS = 8;

export const readSettings = () => ({
  port: numberOf('PORT', 8080),
  /** Where the database file and the secret lie. */
  dataFolder: process.env.DATA_FOLDER || 'data',
  /** A PostgreSQL server in place of the file: `postgres://user:password@host/database`. */
  databaseAddress: process.env.DATABASE_URL || null,
  /** Where other servers on the same database reach this one, as `host:port`; needed when they run on other machines. */
  serverAddress: process.env.SERVER_ADDRESS || null,
  /** A server that the database hasn't heard of for so long has lost its rooms. A slow disk takes none away. */
  leaseLength: numberOf('LEASE_MS', process.env.DATABASE_URL ? 8000 : 20_000),
  /** Signs final scores. Made on the first start when not given. */
  scoreSecret: process.env.SCORE_SECRET || null,
  /** Behind a proxy the visitor's address stands in a header, which anybody else could forge. */
  behindProxy: process.env.BEHIND_PROXY === '1',
  /** Wrong passwords for one name from one address in a quarter of an hour. */
  mostGuesses: numberOf('MOST_GUESSES', 10),
  /** The same in a browser in which the person has signed in before: most who type there have forgotten their own. */
  mostOwnGuesses: numberOf('MOST_OWN_GUESSES', 60),
  yearLength: numberOf('YEAR_MS', 4000),
  partyThreads: numberOf('PARTY_THREADS', Math.min(MOST_THREADS, Math.max(1, availableParallelism() - 1))),
  mostRooms: numberOf('MOST_ROOMS', 500),
  /** Parties in the database, those that wait for their players included. */
  mostKeptParties: numberOf('MOST_KEPT_PARTIES', 5000),
  mostLinks: numberOf('MOST_CONNECTIONS', 5000),
  mostMessageBytes: numberOf('MOST_MESSAGE_BYTES', 32 * 1024),
  mostMessagesPerSecond: numberOf('MOST_MESSAGES_PER_SECOND', 20),
});

export type Settings = ReturnType<typeof readSettings>;
