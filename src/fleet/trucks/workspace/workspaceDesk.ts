import { createDesk, type Desk, type DeskState } from '@/core/desks/desk';
import { parseApiError } from '@/core/http/errorSentences';
import { isClearRefusal } from '@/core/http/submissionKey';
import { writeFailureTitle } from '@/core/http/unclearWrite';

import type { ExpenseForm } from './expenseForm';
import type { TruckForm } from './truckForm';
import type { TruckLoadMode, TrucksDesk } from './trucksDesk';

/** What was typed of a truck's tracking; the rest follows the truck. */
export interface GpsForm {
  readonly supplier?: { readonly id: string; readonly label: string };
  readonly deviceId?: string;
}

export interface WorkspaceState {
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
  /** True for a refusal that isn't shown, since the caller has an answer to it. */
  takesRefusal?(message: string): boolean;
  readonly readAgain: TruckLoadMode;
  readonly success: readonly [title: string, message: string];
  readonly failure: readonly [title: string, message: string];
}

/** What somebody is changing in the workspace. It stays while other trucks are on view. */
export interface WorkspaceDesk extends Pick<Desk<WorkspaceState>, 'store'> {
  readonly trucks: TrucksDesk;
  /** One write at a time. Its outcome is told once the truck was read again. True when it is done. */
  change(change: WorkspaceChange): Promise<boolean>;
}

/** All writes count as one thing: there is one at a time. */
const WRITE = 'write';

/** The name of the button that works; empty for none. */
export function workingButton({ busy }: DeskState<WorkspaceState>): string {
  return busy.get(WRITE) ?? '';
}

export function createWorkspaceDesk(trucks: TrucksDesk): WorkspaceDesk {
  const first: WorkspaceState = { expenseForms: new Map(), truckForm: null, gpsForms: new Map() };
  const { store, press } = createDesk(first);
  return {
    trucks,
    store,
    change({ name, truckId, send, saved, takesRefusal, readAgain, success, failure }) {
      const work = async () => {
        try {
          await send(trucks.token);
        } catch (error) {
          const reading = trucks.load(truckId, 'silent');
          // A part of it may be saved all the same.
          if (!isClearRefusal(error)) await reading;
          throw error;
        }
        saved?.();
        await trucks.load(truckId, readAgain);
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
