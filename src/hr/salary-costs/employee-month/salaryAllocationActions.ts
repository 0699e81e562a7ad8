/*
 * Saves the split of one employee and month, and reconciles or corrects an allocation that is
 * already saved. Each action first checks the state and its current preview, then runs through
 * `viewModel.runAction` under a shared busy key. A save goes through `store` and `saveOnce`, the
 * two later steps through `send` and `sendStepOnce`. Both ways use `readStored` to look up what
 * the server holds.
 */
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { saveOnce } from '@/core/http/saveOnce';
import { formatUnconfirmedStep, sendStepOnce } from '@/core/http/sendStepOnce';
import type { JsonRecord } from '@/core/json/jsonRecord';
import {
  buildAllocationParts,
  isAllocationSplitComplete,
  readAllocationPreview,
  type SalaryAllocation,
} from './salaryAllocation';
import {
  getCurrentAllocationPreview,
  SALARY_ALLOCATIONS_PATH,
  type SalaryAllocationInternals,
  type SalaryAllocationState,
} from './salaryAllocationInternals';

/** Saving, reconciling and correcting share this key, so only one of them runs at a time. */
export const SALARY_ALLOCATION_BUSY_KEY = 'allocation';

/** Each month is saved only once. After that, it can be reconciled or corrected. */
export function createSalaryAllocationActions({ token, viewModel }: SalaryAllocationInternals) {
  const { getState, setState } = viewModel.store;

  /** Loads the saved allocation of this employee and month, even if the user has chosen others since. */
  async function readStored(employeeId: string, month: string): Promise<SalaryAllocation | null> {
    const query = new URLSearchParams({ hr_employee_id: employeeId, payroll_month: month });
    return readAllocationPreview(await fetchAuthedResource(`${SALARY_ALLOCATIONS_PATH}?${query}`, token)).existing;
  }

  // Works on the state that `save` read, so edits made while the request runs don't change what is
  // sent.
  async function store(state: SalaryAllocationState): Promise<string> {
    const { employeeId, month, method, effectiveOn } = state;
    // `reload` fills this and `findSimilar` reads it. Until a reload has found a saved allocation,
    // `findSimilar` returns an empty list.
    let stored: SalaryAllocation | null = null;
    const end = await saveOnce(
      token,
      {
        path: SALARY_ALLOCATIONS_PATH,
        content: {
          hr_employee_id: employeeId,
          payroll_month: month,
          effective_on: effectiveOn,
          method,
          parts: buildAllocationParts(state),
        },
        form: `${employeeId} ${month}`,
        title: `The salary allocation of ${month}`,
      },
      {
        findSimilar: () => (stored ? [stored] : []),
        readId: ({ id }) => id,
        async reload() {
          stored = await readStored(employeeId, month);
        },
      },
    );
    // A saved allocation that differs from the one sent must not reach the success text below, so
    // it ends as an error that asks the user to check.
    if (end.status === 'found' && !end.isAsSent) {
      throw new Error(
        'Your last split was saved, although the connection dropped. Check it below and change it if needed.',
      );
    }
    return 'Saved. The salary cost is allocated. No expense or salary payment was created.';
  }

  // Resolves for every outcome except `unclear`, which throws. `reconcile` and `correct` rely on
  // this, because they return their success text as soon as it resolves.
  async function send(existing: SalaryAllocation, step: string, body: JsonRecord): Promise<void> {
    const { employeeId, month } = getState();
    const end = await sendStepOnce(
      token,
      {
        record: `cost-month:${month} ${employeeId}`,
        path: `${apiPath`/hr/salary-allocations/${existing.id}`}/${step}`,
        body,
        title: `"${step}" for ${month}`,
      },
      () => readStored(employeeId, month),
    );
    if (end.status !== 'unclear') return;
    // The saved allocation may not be known. The message then goes out without its version and
    // status.
    const standing = end.currentState
      ? `The allocation for ${month} now has version ${end.currentState.version} and the status "${end.currentState.status}".`
      : '';
    throw new Error(formatUnconfirmedStep(end, standing));
  }

  return {
    async save(): Promise<void> {
      const state = getState();
      // Ends without a message if the split is incomplete or the preview no longer belongs to it.
      if (!canSaveSalaryAllocation(state)) return;
      await viewModel.runAction(
        SALARY_ALLOCATION_BUSY_KEY,
        () => store(state),
        'Could not save this salary allocation.',
        'save',
      );
    },

    async reconcile(): Promise<void> {
      // Null as soon as the employee, month or split differs from what was previewed, so an
      // allocation that belongs to an earlier choice isn't reconciled.
      const existing = getCurrentAllocationPreview(getState())?.existing;
      if (!existing) return;
      await viewModel.runAction(
        SALARY_ALLOCATION_BUSY_KEY,
        async () => {
          await send(existing, 'reconcile', {});
          return 'Reconciled to the payroll employer cost. The previous version was kept.';
        },
        'Could not reconcile this allocation.',
        'reconcile',
      );
    },

    async correct(): Promise<void> {
      const state = getState();
      const existing = getCurrentAllocationPreview(state)?.existing;
      if (!existing || !canCorrectSalaryAllocation(state)) return;
      const { method, reason } = state;
      await viewModel.runAction(
        SALARY_ALLOCATION_BUSY_KEY,
        async () => {
          // Sends the version that came with the preview, not one read just before the request.
          await send(existing, 'correct', {
            expected_version: existing.version,
            reason: reason.trim(),
            method,
            parts: buildAllocationParts(state),
          });
          // Clears only the reason that was sent. One typed in the meantime stays.
          setState((now) => ({ reason: now.reason === reason ? '' : now.reason }));
          return 'Corrected. The previous version was kept. No salary payment was created.';
        },
        'Could not correct this allocation.',
        'correct',
      );
    },
  };
}

/**
 * Needs a preview of exactly this input. An answer whose `preview` is null blocks saving, and so
 * does an allocation that already exists.
 */
export function canSaveSalaryAllocation(state: SalaryAllocationState): boolean {
  const answer = getCurrentAllocationPreview(state);
  return isAllocationSplitComplete(state) && answer !== null && answer.preview !== null && answer.existing === null;
}

/**
 * The reason must have at least 8 characters after trimming, so `"  typo  "` counts as 4 and is
 * refused. Unlike a save, this doesn't need `answer.preview`.
 */
export function canCorrectSalaryAllocation(state: SalaryAllocationState): boolean {
  const answer = getCurrentAllocationPreview(state);
  return isAllocationSplitComplete(state) && Boolean(answer?.existing?.id) && state.reason.trim().length >= 8;
}
