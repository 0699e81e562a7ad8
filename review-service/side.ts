import type { AnswerStyle } from './answerStyles';
import { type Records, seedRecords } from './records/records';
import { createSeed, type ServiceName } from './records/seed';
import type { ServerAge } from './serverAges';

/** A successful write. If it is repeated with the same key, it is listed only once. */
export interface Booking {
  readonly method: string;
  readonly path: string;
  readonly key: string | null;
  readonly body: unknown;
}

/** A request that was refused. */
export interface Refused {
  readonly role: string;
  readonly method: string;
  readonly path: string;
  readonly status: number;
  readonly answer: unknown;
}

/** One of the two services (live and App Review), with its own records and sessions. */
export interface Side {
  readonly name: ServiceName;
  /** Tests can choose an older server version. */
  age: ServerAge;
  /** Tests can choose another answer format. */
  style: AnswerStyle;
  readonly records: Records;
  readonly bookings: Booking[];
  readonly refused: Refused[];
  readonly endedSessions: Set<string>;
  /** The answers to writes with an idempotency key, for repeated requests. */
  readonly keyedReplies: Map<string, Promise<Response | null>>;
}

export function createSide(name: ServiceName): Side {
  const seed = createSeed(name);
  let records: Records | undefined;
  return {
    name,
    age: 'new',
    style: 'plain',
    /** Created on first use, because most tests need the records of only one service. */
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
