/*
 * Holds the state of the clerk's salary form together with its host, the props of the screen
 * around it. Rows, totals and the batch aren't stored; now calculates them from the form, the
 * funding lists and the host at each call. Changes to who is selected or what they are owed go
 * through choose or follow, which also adjust the typed amounts, while setForm only merges fields.
 */
import { LOADING, type Loaded } from '@/core/actions/loaded';
import { businessDay } from '@/core/time/businessTime';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { createViewModel } from '@/core/view-models/viewModel';
import type { SalaryRecordingFormProps } from '@/hr/shell/hrPanelProps';
import type { PickerChoice } from '@/ui/typeahead/choicePickerProps';

import { type FundingLists, NO_FUNDING } from '../funding/fundingLists';
import { FUNDING_SOURCES, readFunding } from '../funding/fundingReads';
import { type ClerkForm, createInitialClerkForm, summarizeClerkForm, updateClerkForm } from './clerkForm';
import type { SalaryBatchPreview } from './payrollPaymentState';

/** Expense payments in the books that match the typed text. */
interface ExpenseHits {
  readonly text: string;
  readonly options: readonly PickerChoice[];
}

export interface ClerkViewModelState {
  readonly form: ClerkForm;
  readonly lists: Loaded<FundingLists>;
  readonly preview: SalaryBatchPreview | null;
  readonly hits: Loaded<ExpenseHits>;
  /** The balances are being reloaded after a batch. Until then, no preview can succeed. */
  readonly isReloading: boolean;
}

export type ClerkHost = Pick<
  SalaryRecordingFormProps,
  'period' | 'summary' | 'readSummary' | 'employeeId' | 'onMessage'
>;

export type ClerkInternals = ReturnType<typeof createClerkInternals>;

export function createClerkInternals(token: string, firstHost: ClerkHost) {
  let host = firstHost;
  // Reads host at the time of the call, so a message reaches the latest host and not the first
  // one.
  const tell = (text: string, isError: boolean) => host.onMessage(text, isError ? 'err' : 'ok');
  const viewModel = createViewModel<ClerkViewModelState>(
    {
      form: createInitialClerkForm(businessDay()),
      lists: LOADING,
      preview: null,
      hits: LOADING,
      isReloading: false,
    },
    tell,
  );
  const { getState, setState } = viewModel.store;
  const now = () => calculateClerkState(getState(), host);
  // Leaves ticks and typed amounts as they are unless they are in the part. A new installment or
  // selection needs choose instead.
  const setForm = (part: Partial<ClerkForm>) => setState(({ form }) => ({ form: { ...form, ...part } }));

  autoLoadField(viewModel, 'lists', {
    dependsOn: [FUNDING_SOURCES],
    // The source is passed as a function, so it is looked up when it is asked for and not fixed
    // when the load starts.
    load: () => readFunding(token, () => now().source),
  });

  /** Changes the selection or the balances, and updates the typed amounts to match. */
  function choose(part: Partial<ClerkForm>, next: ClerkHost = host): void {
    const state = getState();
    // The old facts have to be taken before host is replaced, because updateClerkForm compares
    // both sides. A period with another start clears the typed amounts, for example, and that
    // change would go unnoticed if both sides came from the new host.
    const before = clerkFactsOf(state, host);
    host = next;
    setState({ form: updateClerkForm(before, clerkFactsOf({ ...state, form: { ...state.form, ...part } }, next)) });
  }

  /** Call this when the month's figures have been reloaded or another employee is selected. */
  function follow(next: ClerkHost): void {
    // The summary is compared by reference, so a new object counts as a change even if its figures
    // are equal.
    const isOther =
      next.period.periodStart !== host.period.periodStart ||
      next.summary !== host.summary ||
      next.employeeId !== host.employeeId;
    // If nothing relevant changed, the host is still replaced to keep callbacks such as onMessage
    // current, but the form is left alone.
    if (isOther) choose({}, next);
    else host = next;
  }

  return { token, viewModel, host: () => host, tell, now, setForm, choose, follow };
}

type Entered = Pick<ClerkViewModelState, 'form' | 'lists'>;

function clerkFactsOf({ form, lists }: Entered, { period, summary, employeeId }: ClerkHost) {
  // While the summary has no value, the list is empty. updateClerkForm then unticks nobody, since
  // it can't tell who is missing.
  const installments = summary.value?.installments ?? [];
  return { form, period, employeeId, installments, lists: lists.value ?? NO_FUNDING };
}

export function calculateClerkState(state: Entered, host: ClerkHost) {
  return summarizeClerkForm(clerkFactsOf(state, host));
}
