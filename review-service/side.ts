import { type Records, seedRecords } from './records/records';
import { createSeed, type ServiceName } from './records/seed';
import type { ServerAge } from './serverAges';

/** A write that changed the books. Repeats of a keyed write are not among them. */
export interface Booking {
  readonly method: string;
  readonly path: string;
  readonly key: string | null;
  readonly body: unknown;
}

/** One of the two services behind the one port: its records, its sessions, its bookings. */
export interface Side {
  readonly name: ServiceName;
  /** Tests let it play an older server. */
  age: ServerAge;
  readonly records: Records;
  readonly bookings: Booking[];
  /** Sessions that were signed out. */
  readonly endedSessions: Set<string>;
  /** The answer to each keyed write, kept for its repeats. */
  readonly keyedReplies: Map<string, Promise<Response | null>>;
}

export function createSide(name: ServiceName): Side {
  return {
    name,
    age: 'new',
    records: seedRecords(createSeed(name)),
    bookings: [],
    endedSessions: new Set(),
    keyedReplies: new Map(),
  };
}
