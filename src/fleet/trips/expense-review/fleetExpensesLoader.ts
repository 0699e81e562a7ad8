/*
 * Reads the whole expense list of the company into `fleetExpenses` of the trips store, as loading,
 * then ready or failed. One controller marks the read in progress; it prevents a second read and
 * lets `close` cancel the first.
 */
import { failed, isReady, LOADING, ready } from '@/core/actions/loaded';
import { parseApiError } from '@/core/http/errorSentences';
import { fetchExpensesListPaged } from '@/core/server-calls/pagedLists';

import type { TripsStore } from '../screen/tripsStore';

const PAGE_SIZE = 200;
const INCOMPLETE = "Couldn't load all expenses.";

export interface FleetExpensesLoader {
  /** Loads all expenses of the company, but only once while the screen is open. */
  read(): Promise<void>;
  close(): void;
}

export function createFleetExpensesLoader(store: TripsStore, token: string): FleetExpensesLoader {
  let reading: AbortController | undefined;
  return {
    async read() {
      const before = store.read().fleetExpenses;
      // A failed result doesn't stop a new read, which is what makes a retry possible.
      if (reading || (before && isReady(before))) return;
      const mine = new AbortController();
      reading = mine;
      store.write({ fleetExpenses: LOADING });
      const options = {
        limit: PAGE_SIZE,
        maxPages: Number.POSITIVE_INFINITY,
        priority: false,
        signal: mine.signal,
      };
      const result = await fetchExpensesListPaged(token, options).then(
        ({ rows, complete }) => (complete ? ready(rows) : failed(LOADING, INCOMPLETE)),
        (error) => failed(LOADING, parseApiError(error, INCOMPLETE)),
      );
      // After `close`, or once a newer read has begun, this result is stale and must not overwrite
      // the store.
      if (reading !== mine) return;
      reading = undefined;
      store.write({ fleetExpenses: result });
    },
    close() {
      reading?.abort();
      reading = undefined;
    },
  };
}
