import { createStore, type StoreApi } from 'zustand/vanilla';

import { parseApiError } from '@/core/http/errorSentences';
import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import { isClearRefusal } from '@/core/http/submissionKey';
import { isUnclearWriteError } from '@/core/http/unclearWrite';
import { showAlert } from '@/platform/dialogs';

import type { ExpenseForm } from './expenseForm';
import type { TruckForm } from './truckForm';
import type { TruckLoadMode, TrucksDesk } from './trucksDesk';

/** What was typed of a truck's tracking; the rest follows the truck. */
export interface GpsForm {
  readonly supplier?: { readonly id: string; readonly label: string };
  readonly deviceId?: string;
}

export interface WorkspaceState {
  /** What is being written; nothing else is sent meanwhile. */
  readonly busy: string;
  /** The open forms below expenses, by the expense's id. */
  readonly expenseForms: ReadonlyMap<string, ExpenseForm>;
  /** Of the one truck whose owner, name or trailer is being changed. */
  readonly truckForm: TruckForm | null;
  /** By the truck's id. */
  readonly gpsForms: ReadonlyMap<string, GpsForm>;
}

interface WorkspaceChange {
  /** Names the button that works meanwhile. */
  readonly name: string;
  readonly truckId: string;
  send(token: string): Promise<unknown>;
  /** Right after the write. */
  saved?(): void;
  readonly readAgain: TruckLoadMode;
  readonly success: readonly [title: string, message: string];
  readonly failure: readonly [title: string, message: string];
}

/** What somebody is changing in the workspace. It stays while other trucks are on view. */
export interface WorkspaceDesk {
  readonly trucks: TrucksDesk;
  readonly store: StoreApi<WorkspaceState>;
  /** One write at a time. Its outcome is told once the truck was read again. True when it is done. */
  change(change: WorkspaceChange): Promise<boolean>;
}

export function createWorkspaceDesk(trucks: TrucksDesk): WorkspaceDesk {
  const store = createStore<WorkspaceState>(() => ({
    busy: '',
    expenseForms: new Map(),
    truckForm: null,
    gpsForms: new Map(),
  }));
  return {
    trucks,
    store,
    async change({ name, truckId, send, saved, readAgain, success, failure }) {
      if (store.getState().busy) return false;
      store.setState({ busy: name });
      const session = currentAuthSessionEpoch();
      try {
        await send(trucks.token);
        saved?.();
        await trucks.load(truckId, readAgain);
        if (!authSessionWasReplaced(session)) void showAlert(...success);
        return true;
      } catch (error) {
        if (authSessionWasReplaced(session)) return false;
        const title = isUnclearWriteError(error) ? 'Not confirmed' : failure[0];
        void showAlert(title, parseApiError(error, failure[1]));
        const reading = trucks.load(truckId, 'silent');
        // A part of it may be saved all the same.
        if (!isClearRefusal(error)) await reading;
        return false;
      } finally {
        store.setState({ busy: '' });
      }
    },
  };
}
