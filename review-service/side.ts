import type { AnswerStyle } from './answerStyles';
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

/** What was asked for and not given. */
export interface Refused {
  readonly role: string;
  readonly method: string;
  readonly path: string;
  readonly status: number;
  readonly answer: unknown;
}

/** One of the two services behind the one port: its records, its sessions, its bookings. */
export interface Side {
  readonly name: ServiceName;
  /** Tests let it play an older server. */
  age: ServerAge;
  /** Tests let it answer as other servers do. */
  style: AnswerStyle;
  readonly records: Records;
  readonly bookings: Booking[];
  readonly refused: Refused[];
  /** Sessions that were signed out. */
  readonly endedSessions: Set<string>;
  /** The answer to each keyed write, kept for its repeats. */
  readonly keyedReplies: Map<string, Promise<Response | null>>;
}

export function createSide(name: ServiceName): Side {
  const seed = createSeed(name);
  let records: Records | undefined;
  return {
    name,
    age: 'new',
    style: 'plain',
    /** Seeded as they are first looked at: most tests need only one side's. */
    get records() {
      records ??= seedRecords(seed);
      return records;
    },
    bookings: [],
    refused: [],
    endedSessions: new Set(),
    keyedReplies: new Map(),
  };
}
