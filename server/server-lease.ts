/**
 * The servers that share the database. Each says again and again that it lives; one that has been silent for the length
 * of its lease is struck off, which frees its rooms for the others. Time is told by the database's clock, and a server
 * that can't reach it stops playing before the others may take over.
 */
import { randomUUID } from 'node:crypto';
import { type Database, isDiskFull } from './store/database';

export interface ServerLease {
  /** By which the database knows this server. Whoever was struck off comes back as another one. */
  readonly id: string;
  isHeld(): boolean;
  /** Frees the rooms at once. */
  end(): Promise<void>;
}

export interface LeaseOptions {
  /** Where the others reach this server: only one at a time can be there. */
  readonly address: string;
  readonly length: number;
  /** The database has been silent for so long that the rooms may soon be another server's. */
  onDoubt(): void;
  /** Nothing that is played from now on would be kept. */
  onFullDisk?(): void;
  /** They are free for the others, if not taken yet. */
  onLoss(): void;
  /** It was struck off by another server that names the same address. */
  onTwin?(address: string): void;
}

const SIGNS_PER_LEASE = 4;
/** Stops that much before the others may begin. */
const MARGIN = 0.1;

export async function takeLease(database: Database, options: LeaseOptions): Promise<ServerLease> {
  const { address, length, onDoubt, onFullDisk, onLoss, onTwin } = options;
  const until = `${database.clock} + ${length}`;
  let id = '';
  let heldUntil = 0;
  let lastSign = Number.NEGATIVE_INFINITY;
  let isRegistering = false;
  /** Since when no sign has been missed. After a silence of the database nobody is struck off at once for it. */
  let steadySince = 0;
  let doubt: NodeJS.Timeout | undefined;
  await register();
  const signs = setInterval(() => void showLife(), length / SIGNS_PER_LEASE);

  return {
    get id() {
      return id;
    },
    isHeld: () => performance.now() < heldUntil,
    async end() {
      clearInterval(signs);
      clearTimeout(doubt);
      heldUntil = 0;
      const ended = id;
      // A sign that is still under way must not bring this server back.
      id = '';
      await database.execute({ sql: 'delete from servers where id = ?', args: [ended] });
    },
  };

  async function register(): Promise<void> {
    isRegistering = true;
    const began = performance.now();
    const newId = randomUUID();
    try {
      const [atAddress] = await database.batch([
        { sql: 'delete from servers where address = ?', args: [address] },
        { sql: `insert into servers (id, address, until) values (?, ?, ${until})`, args: [newId, address] },
      ]);
      // At the start, whoever was there is this server's own past.
      if (id && atAddress.rowsAffected) onTwin?.(address);
      id = newId;
      hold(began);
    } finally {
      isRegistering = false;
    }
  }

  async function showLife(): Promise<void> {
    const began = performance.now();
    const known = id;
    try {
      const { rowsAffected } = await database.execute({
        sql: `update servers set until = ${until} where id = ?`,
        args: [known],
      });
      // A late sign may have found out the same.
      if (known !== id || isRegistering) return;
      if (!rowsAffected) {
        heldUntil = 0;
        onLoss();
        await register();
        return;
      }
      hold(began);
      if (began - steadySince > length) {
        await database.execute({
          sql: `delete from servers where until < ${database.clock} and id <> ?`,
          args: [id],
        });
      }
    } catch (error) {
      // The next sign may get through.
      if (!isDiskFull(error)) return;
      heldUntil = 0;
      clearTimeout(doubt);
      onFullDisk?.();
    }
  }

  function hold(began: number): void {
    if (began - lastSign > length / 2) steadySince = began;
    lastSign = began;
    heldUntil = Math.max(heldUntil, began + length * (1 - MARGIN));
    clearTimeout(doubt);
    doubt = setTimeout(onDoubt, heldUntil - performance.now());
  }
}
