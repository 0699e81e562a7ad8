import { parseApiError } from '@/core/http/errorSentences';
import { isClearRefusal } from '@/core/http/submissionKey';
import { writeFailureTitle } from '@/core/http/unconfirmedWrite';
import { createViewModel, type ViewModel, type ViewModelState } from '@/core/view-models/viewModel';

import type { TruckExpenseForm } from './truckExpenseForm';
import type { TruckForm } from './truckForm';
import type { TruckLoadMode, TrucksViewModel } from './trucksViewModel';

/** What the user has typed about a truck's GPS. For missing fields, the saved values are shown. */
export interface GpsForm {
  readonly supplier?: { readonly id: string; readonly label: string };
  readonly deviceId?: string;
}

export interface TruckWorkspaceState {
  /** The open forms below expenses, by the expense's id. */
  readonly expenseForms: ReadonlyMap<string, TruckExpenseForm>;
  /** The form for the owner, registration name or trailer of one truck. Null while it's closed. */
  readonly truckForm: TruckForm | null;
  /** By truck id. */
  readonly gpsForms: ReadonlyMap<string, GpsForm>;
}

interface WorkspaceChange {
  /** The name of the pressed button, which shows that it is working. */
  readonly name: string;
  readonly truckId: string;
  send(token: string): Promise<unknown>;
  /** Runs right after the change was saved. */
  saved?(): void;
  /** Return true if you handle the server's refusal yourself. The user then sees no message about it. */
  takesRefusal?(message: string): boolean;
  readonly reload: TruckLoadMode;
  readonly success: readonly [title: string, message: string];
  readonly failure: readonly [title: string, message: string];
}

/** The open forms of the workspace. They stay open while the user looks at other trucks. */
export interface TruckWorkspaceViewModel extends Pick<ViewModel<TruckWorkspaceState>, 'store'> {
  readonly trucks: TrucksViewModel;
  /**
   * Saves a change, reloads the truck, and then shows the result. Only one change is saved at a time. Returns true
   * after a success.
   */
  change(change: WorkspaceChange): Promise<boolean>;
}

/** Key in `busy` for all changes, so that only one is saved at a time. */
const WRITE = 'write';

/** The name of the button that is working. Empty if there is none. */
export function getBusyButton({ busy }: ViewModelState<TruckWorkspaceState>): string {
  return busy.get(WRITE) ?? '';
}

export function createTruckWorkspaceViewModel(trucks: TrucksViewModel): TruckWorkspaceViewModel {
  const first: TruckWorkspaceState = { expenseForms: new Map(), truckForm: null, gpsForms: new Map() };
  const { store, runAction: press } = createViewModel(first);
  return {
    trucks,
    store,
    change({ name, truckId, send, saved, takesRefusal, reload, success, failure }) {
      const work = async () => {
        try {
          await send(trucks.token);
        } catch (error) {
          const reading = trucks.load(truckId, 'silent');
          // Part of the change may have been saved, so load the latest data before the error appears.
          if (!isClearRefusal(error)) await reading;
          throw error;
        }
        saved?.();
        await trucks.load(truckId, reload);
        return success;
      };
      const told = (error: unknown) => {
        const message = parseApiError(error, failure[1]);
        return takesRefusal?.(message) ? undefined : ([writeFailureTitle(error, failure[0]), message] as const);
      };
      return press(WRITE, work, told, name);
    },
  };
}
