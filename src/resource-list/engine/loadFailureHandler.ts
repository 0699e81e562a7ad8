import type { RequestPass } from '@/core/actions/latestRequestGuard';
import { hasErrorStatus } from '@/core/http/errorTests';

import { deleteCachedList } from './cachedLists';
import type { CachedRowsHandler } from './cachedRowsHandler';
import type { ListTarget } from './listTarget';
import type { LoadedRowsStore } from './loadedRowsStore';
import { cachedRowsMessage, isTemporaryFailure, listLoadFailureMessage, SLOW_RELOAD_MESSAGE } from './loadMessages';

/** Decides what the list shows after a failed load. */
export function createLoadFailureHandler(
  { list, state, write, clear, hasAnswer }: LoadedRowsStore,
  cached: CachedRowsHandler,
) {
  return {
    /** `isAsked`: this wasn't the first load, so its failure is always reported. */
    async show(wanted: ListTarget, error: unknown, mine: RequestPass, isAsked: boolean): Promise<void> {
      const message = listLoadFailureMessage(error, list.getSetup().props.title);
      if (hasErrorStatus(error, 403)) {
        clear({ loadError: message });
        await deleteCachedList(wanted);
        return;
      }
      const isPassing = isTemporaryFailure(error, message);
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
      write({ loading: loading === 'first' ? loading : null, loadError: loadError ?? SLOW_RELOAD_MESSAGE });
    },
  };
}
