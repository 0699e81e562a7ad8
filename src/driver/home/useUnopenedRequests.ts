import { useEffect, useState } from 'react';

import { createStoredEntries } from '@/core/caches/storedEntries';
import { scopedStorageKey } from '@/core/environment/apiEnvironment';
import { fieldText } from '@/core/json/jsonRecord';

import type { DriverRequestRow } from '../requests/driverRequestRows';

const MOST_KEPT = 200;

const opened = createStoredEntries<readonly string[]>('harbo.driver.opened-requests.v1', (stored) =>
  Array.isArray(stored) ? stored.map(fieldText) : null,
);
const place = () => scopedStorageKey('opened');

/** Contains the status, because the driver should open a request again after a new decision. */
function nameOf({ kind, id, status }: DriverRequestRow): string {
  return [kind, id, status].join(' ');
}

/**
 * The requests that the driver hasn't opened yet, and a function that marks them as opened. Saved, so that an old
 * refusal doesn't hide the trip's next step forever.
 */
export function useUnopenedRequests(
  requests: readonly DriverRequestRow[],
): readonly [unopened: readonly DriverRequestRow[], note: (shown: readonly DriverRequestRow[]) => void] {
  const [names, setNames] = useState<readonly string[] | null>(null);
  useEffect(() => {
    void opened.get(place()).then((kept) => setNames((noted) => [...(kept ?? []), ...(noted ?? [])]));
  }, []);
  const note = (shown: readonly DriverRequestRow[]) => {
    if (shown.length === 0) return;
    const added = shown.map(nameOf);
    setNames((noted) => [...(noted ?? []), ...added]);
    void opened.change(place(), (kept) => [...new Set([...(kept ?? []), ...added])].slice(-MOST_KEPT));
  };
  return [names ? requests.filter((request) => !names.includes(nameOf(request))) : [], note];
}
