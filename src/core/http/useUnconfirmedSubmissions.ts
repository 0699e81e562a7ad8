import { useSyncExternalStore } from 'react';
import { getUnconfirmedSubmissions, subscribeSubmissions } from './submissionMemory';
import type { RecordName, UnconfirmedSubmission } from './unconfirmedSubmission';

/** The unconfirmed submissions that pay one of the given records. */
export function useUnconfirmedSubmissions(records: readonly RecordName[]): readonly UnconfirmedSubmission[] {
  const open = useSyncExternalStore(subscribeSubmissions, getUnconfirmedSubmissions);
  return open.filter((submission) => submission.records.some((name) => records.includes(name)));
}
