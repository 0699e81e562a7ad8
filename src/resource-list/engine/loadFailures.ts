import type { GatePass } from '@/core/actions/latestGate';
import { failedWithStatus } from '@/core/http/errorTests';

import { removeCachedList } from './cachedLists';
import type { CachedRows } from './cachedRows';
import type { ListTarget } from './listTarget';
import type { LoadedRows } from './loadedRows';
import { cachedRowsMessage, failureMessage, isPassingFailure, RELOAD_TAKES_LONG } from './loadMessages';

/** Decides what the list shows after a failed load. */
export function createLoadFailures({ list, state, write, clear, hasAnswer }: LoadedRows, cached: CachedRows) {
  return {
    /** `isAsked`: this wasn't the first load, so its failure is always reported. */
    async show(wanted: ListTarget, error: unknown, mine: GatePass, isAsked: boolean): Promise<void> {
      const message = failureMessage(error, list.opening().props.title);
      if (failedWithStatus(error, 403)) {
        clear({ loadError: message });
        await removeCachedList(wanted);
        return;
      }
      const isPassing = isPassingFailure(error, message);
      if (isPassing && !hasAnswer() && state().rows.length === 0) {
        await cached.showOfAnyAge(wanted, mine);
        if (!mine.current) return;
      }
      const { savedAt } = state();
      const notice = isPassing && savedAt !== null ? cachedRowsMessage(error, message, savedAt) : message;
      write({ loadError: notice ?? (isAsked ? message : null) });
    },

    /** For a reload that takes too long: stops the spinner and tells the user. */
    stopSpinner(): void {
      const { loading, loadError } = state();
      write({ loading: loading === 'first' ? loading : null, loadError: loadError ?? RELOAD_TAKES_LONG });
    },
  };
}
