import { createStore, type StoreApi } from 'zustand/vanilla';

import { pause } from '@/core/actions/abortableWait';
import { createActionGuard } from '@/core/actions/actionGuard';
import { createLatestGate } from '@/core/actions/latestGate';
import { parseApiError } from '@/core/http/errorSentences';
import { isUnknownSaveStatus, newSubmissionId } from '@/core/http/submissionKey';
import {
  type ExpenseDestination,
  type ExpenseTransferDetail,
  fetchExpenseTransfers,
  fetchRoutesToMoveTo,
  fetchTripsToMoveTo,
  fetchTrucksToMoveTo,
  moveExpense,
} from '@/records/expenses/booking/expenseMove';

export type MoveStep = 'truck' | 'trip' | 'route';

export interface ExpenseMoveState {
  /** Null until the server has answered. */
  readonly detail: ExpenseTransferDetail | null;
  readonly isOpening: boolean;
  /** Whose options are on their way. */
  readonly listing: MoveStep | null;
  readonly isMoving: boolean;
  readonly options: Readonly<Record<MoveStep, readonly ExpenseDestination[]>>;
  /** One without an id is text that was only typed. */
  readonly chosen: Readonly<Record<MoveStep, ExpenseDestination>>;
  readonly reason: string;
  readonly isReviewing: boolean;
  readonly error: string;
}

/** The move of one expense, while its window is open. */
export interface ExpenseMoveDesk {
  readonly store: StoreApi<ExpenseMoveState>;
  open(): Promise<void>;
  choose(step: MoveStep, choice: ExpenseDestination): Promise<void>;
  giveReason(reason: string): void;
  review(): void;
  back(): void;
  /** True once the expense is on its new route. */
  move(): Promise<boolean>;
  /** Answers that are still on their way change nothing any more. */
  close(): void;
}

export const LONGEST_REASON = 1000;
const SHORTEST_REASON = 3;
/** Only text that stood still for so long is searched. */
const STILL_MS = 300;

const FAILED = 'Request failed.';
const NO_ROUTE = 'The server does not say on which route this expense is, so it cannot be moved.';
const STILL_THERE =
  'The move was not confirmed, and the expense is still on its old route. Confirm again: it is moved only once.';

const NOTHING: ExpenseDestination = { id: '', label: '' };
const LISTS = { trip: fetchTripsToMoveTo, route: fetchRoutesToMoveTo };
/** What each choice opens, the next first. */
const BELOW: Readonly<Record<MoveStep, readonly (keyof typeof LISTS)[]>> = {
  truck: ['trip', 'route'],
  trip: ['route'],
  route: [],
};

export function canReviewMove({ detail, chosen, reason }: ExpenseMoveState): boolean {
  const { length } = reason.trim();
  const { id } = chosen.route;
  const isElsewhere = detail !== null && detail.routeId !== '' && id !== '' && id !== detail.routeId;
  return isElsewhere && length >= SHORTEST_REASON && length <= LONGEST_REASON;
}

export function createExpenseMoveDesk(token: string, expenseId: string): ExpenseMoveDesk {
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
  const detailGate = createLatestGate();
  const optionGates = { truck: createLatestGate(), trip: createLatestGate(), route: createLatestGate() };
  const guard = createActionGuard((isMoving) => store.setState({ isMoving }));
  /** Of the move as it is chosen now: sent again, it is made once. */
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

  async function list(step: MoveStep, ask: () => Promise<readonly ExpenseDestination[]>): Promise<void> {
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
    if (pass.current) await list('truck', () => fetchTrucksToMoveTo(token, text));
  }

  function change(next: Partial<ExpenseMoveState>): void {
    requestId = '';
    store.setState({ ...next, isReviewing: false, error: '' });
  }

  return {
    store,
    async open() {
      await Promise.all([readDetail(), list('truck', () => fetchTrucksToMoveTo(token))]);
      store.setState({ isOpening: false });
    },
    async choose(step, choice) {
      const { chosen, options, listing } = read();
      const below = BELOW[step];
      const [next] = below;
      const emptied = (nothing: unknown) => Object.fromEntries(below.map((each) => [each, nothing]));
      // What is only typed narrows the options of its own step, which may still be on their way.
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
      if (canReviewMove(read())) store.setState({ isReviewing: true });
    },
    back: () => store.setState({ isReviewing: false }),
    async move() {
      const isMoved = await guard.run(async () => {
        const { detail, chosen, reason } = read();
        if (!detail || !canReviewMove(read())) return false;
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

  /** The answer to a move was lost: the server's books say whether it was made. */
  async function isThereAlready(routeId: string): Promise<boolean> {
    const detail = await fetchExpenseTransfers(token, expenseId).catch(() => null);
    if (!detail?.routeId) return false;
    if (detail.routeId !== routeId) store.setState({ detail, error: STILL_THERE });
    return detail.routeId === routeId;
  }
}
