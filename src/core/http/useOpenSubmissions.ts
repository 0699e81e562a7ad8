import { useSyncExternalStore } from 'react';

import type { OpenSubmission, RecordName } from './openSubmission';
import { followSubmissions, openSubmissions } from './submissionMemory';

/** The unconfirmed submissions that pay one of the given records. */
export function useOpenSubmissions(records: readonly RecordName[]): readonly OpenSubmission[] {
  const open = useSyncExternalStore(followSubmissions, openSubmissions);
  return open.filter((submission) => submission.records.some((name) => records.includes(name)));
}
