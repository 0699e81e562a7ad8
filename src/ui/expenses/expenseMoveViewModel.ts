import { createStore, type StoreApi } from 'zustand/vanilla';

import { pause } from '@/core/actions/abortableWait';
import { createActionGuard } from '@/core/actions/actionGuard';
import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { parseApiError } from '@/core/http/errorSentences';
import { isUnknownSaveStatus, newSubmissionId } from '@/core/http/submissionKey';
import {
  type ExpenseDestination,
  type ExpenseTransferDetail,
  fetchDestinationRoutes,
  fetchDestinationTrips,
  fetchDestinationTrucks,
  fetchExpenseTransfers,
  moveExpense,
} from '@/records/expenses/booking/expenseMove';

export type ExpenseMoveStep = 'truck' | 'trip' | 'route';

export interface ExpenseMoveState {
  /** Null until the expense has loaded. */
  readonly detail: ExpenseTransferDetail | null;
  readonly isOpening: boolean;
  /** The step whose options are loading. */
  readonly listing: ExpenseMoveStep | null;
  readonly isMoving: boolean;
  readonly options: Readonly<Record<ExpenseMoveStep, readonly ExpenseDestination[]>>;
  /** A choice without an id is typed text that matches no option yet. */
  readonly chosen: Readonly<Record<ExpenseMoveStep, ExpenseDestination>>;
  readonly reason: string;
  readonly isReviewing: boolean;
  readonly error: string;
}

export interface ExpenseMoveViewModel {
  readonly store: StoreApi<ExpenseMoveState>;
  open(): Promise<void>;
  choose(step: ExpenseMoveStep, choice: ExpenseDestination): Promise<void>;
  giveReason(reason: string): void;
  review(): void;
  back(): void;
  /** True if the expense is now on its new route. */
  move(): Promise<boolean>;
  /** Answers that arrive later are ignored. */
  close(): void;
}

export const MAX_MOVE_REASON_LENGTH = 1000;
const SHORTEST_REASON = 3;
/** The search starts once the user hasn't typed for this long. */
const STILL_MS = 300;

const FAILED = 'Request failed.';
const NO_ROUTE = "This expense can't be moved, because we don't know which route it is on.";
const STILL_THERE =
  "The expense is still on its old route, and the move wasn't confirmed. Confirm it again. It won't be moved twice.";

const NOTHING: ExpenseDestination = { id: '', label: '' };
const LISTS = { trip: fetchDestinationTrips, route: fetchDestinationRoutes };
/** The steps that a choice resets. The first one loads next. */
const BELOW: Readonly<Record<ExpenseMoveStep, readonly (keyof typeof LISTS)[]>> = {
  truck: ['trip', 'route'],
  trip: ['route'],
  route: [],
};

export function canReviewExpenseMove({ detail, chosen, reason }: ExpenseMoveState): boolean {
  const { length } = reason.trim();
  const { id } = chosen.route;
  const isElsewhere = detail !== null && detail.routeId !== '' && id !== '' && id !== detail.routeId;
  return isElsewhere && length >= SHORTEST_REASON && length <= MAX_MOVE_REASON_LENGTH;
}

export function createExpenseMoveViewModel(token: string, expenseId: string): ExpenseMoveViewModel {
  const store = createStore<ExpenseMoveState>(() => ({
    detail: null,
    isOpening: true,
    listing: null,
    isMoving: false,
    options: { truck: [], trip: [], route: [] },
    chosen: { truck: NOTHING, trip: NOTHING, route: NOTHING },
    reason: '',
    isReviewing: false,
    error: '',
  }));
  const read = store.getState;
  const detailGate = createLatestRequestGuard();
  const optionGates = {
    truck: createLatestRequestGuard(),
    trip: createLatestRequestGuard(),
    route: createLatestRequestGuard(),
  };
  const guard = createActionGuard((isMoving) => store.setState({ isMoving }));
  /** A retry sends the same id, so that the server moves the expense only once. */
  let requestId = '';

  async function readDetail(): Promise<void> {
    const pass = detailGate.enter();
    try {
      const detail = await fetchExpenseTransfers(token, expenseId);
      if (pass.current) store.setState(detail?.routeId ? { detail } : { detail, error: NO_ROUTE });
    } catch (error) {
      if (pass.current) store.setState({ error: parseApiError(error, FAILED) });
    }
  }

  async function list(step: ExpenseMoveStep, ask: () => Promise<readonly ExpenseDestination[]>): Promise<void> {
    const pass = optionGates[step].enter();
    const listed = ({ listing }: ExpenseMoveState) => (listing === step ? null : listing);
    try {
      const found = await ask();
      if (pass.current) store.setState((now) => ({ listing: listed(now), options: { ...now.options, [step]: found } }));
    } catch (error) {
      if (pass.current) store.setState((now) => ({ listing: listed(now), error: parseApiError(error, FAILED) }));
    }
  }

  async function searchTrucks(text: string): Promise<void> {
    const pass = optionGates.truck.enter();
    await pause(STILL_MS);
    if (pass.current) await list('truck', () => fetchDestinationTrucks(token, text));
  }

  function change(next: Partial<ExpenseMoveState>): void {
    requestId = '';
    store.setState({ ...next, isReviewing: false, error: '' });
  }

  return {
    store,
    async open() {
      await Promise.all([readDetail(), list('truck', () => fetchDestinationTrucks(token))]);
      store.setState({ isOpening: false });
    },
    async choose(step, choice) {
      const { chosen, options, listing } = read();
      const below = BELOW[step];
      const [next] = below;
      const emptied = (nothing: unknown) => Object.fromEntries(below.map((each) => [each, nothing]));
      // Typed text only filters the options of its own step, which may still be loading.
      for (const each of below) optionGates[each].close();
      const stillListing = below.some((each) => each === listing) ? null : listing;
      change({
        listing: choice.id && next ? next : stillListing,
        chosen: { ...chosen, ...emptied(NOTHING), [step]: choice },
        options: { ...options, ...emptied([]) },
      });
      if (choice.id && next) await list(next, () => LISTS[next](token, choice.id));
      else if (!choice.id && step === 'truck') await searchTrucks(choice.label);
    },
    giveReason: (reason) => change({ reason }),
    review() {
      if (canReviewExpenseMove(read())) store.setState({ isReviewing: true });
    },
    back: () => store.setState({ isReviewing: false }),
    async move() {
      const isMoved = await guard.run(async () => {
        const { detail, chosen, reason } = read();
        if (!detail || !canReviewExpenseMove(read())) return false;
        requestId ||= newSubmissionId();
        store.setState({ error: '' });
        try {
          await moveExpense(token, expenseId, {
            request_id: requestId,
            source_route_id: detail.routeId,
            target_route_id: chosen.route.id,
            reason: reason.trim(),
          });
          return true;
        } catch (error) {
          store.setState({ error: parseApiError(error, FAILED) });
          return isUnknownSaveStatus(error) && (await isThereAlready(chosen.route.id));
        }
      });
      return isMoved === true;
    },
    close() {
      detailGate.close();
      for (const gate of Object.values(optionGates)) gate.close();
    },
  };

  /** After a lost answer, checks whether the expense was moved. */
  async function isThereAlready(routeId: string): Promise<boolean> {
    const detail = await fetchExpenseTransfers(token, expenseId).catch(() => null);
    if (!detail?.routeId) return false;
    if (detail.routeId !== routeId) store.setState({ detail, error: STILL_THERE });
    return detail.routeId === routeId;
  }
}
