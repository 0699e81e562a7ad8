import type { GatePass } from '@/core/actions/latestGate';
import { failedWithStatus } from '@/core/http/errorTests';

import { forgetList } from './listSnapshots';
import type { ListTarget } from './listTarget';
import type { LoadedRows } from './loadedRows';
import { failureMessage, isPassingFailure, RELOAD_TAKES_LONG, savedRowsMessage } from './loadMessages';
import type { SavedRows } from './savedRows';

/** What is shown of a list that the server doesn't give. */
export function createLoadFailures({ list, state, write, clear, hasAnswer }: LoadedRows, saved: SavedRows) {
  return {
    /** `isAsked`: somebody waits for a reload, and always hears that it has failed. */
    async show(wanted: ListTarget, error: unknown, mine: GatePass, isAsked: boolean): Promise<void> {
      const message = failureMessage(error, list.opening().props.title);
      if (failedWithStatus(error, 403)) {
        clear({ loadError: message });
        await forgetList(wanted);
        return;
      }
      const isPassing = isPassingFailure(error, message);
      if (isPassing && !hasAnswer() && state().rows.length === 0) {
        await saved.showOfAnyAge(wanted, mine);
        if (!mine.current) return;
      }
      const { savedAt } = state();
      const notice = isPassing && savedAt !== null ? savedRowsMessage(error, message, savedAt) : message;
      write({ loadError: notice ?? (isAsked ? message : null) });
    },

    /** A reload has been without a sign of the server for too long. */
    stopLookingBusy(): void {
      const { loading, loadError } = state();
      write({ loading: loading === 'first' ? loading : null, loadError: loadError ?? RELOAD_TAKES_LONG });
    },
  };
}
