import type { UnconfirmedSubmission } from '@/core/http/unconfirmedSubmission';
import type { ViewModel } from '@/core/view-models/viewModel';
import type { FundingSource } from '@/records/funding/fundingSources';

import { addChosenSource, pickSalaryAccountSource } from '../funding/fundingLists';
import { createBatchReviewActions } from './batchReviewActions';
import { NO_HISTORICAL_LINKS } from './historicalLinks';
import { createPaymentFormActions } from './paymentFormActions';
import { createPaymentRecordingActions } from './paymentRecordingActions';
import {
  isSameInstallment,
  type PaymentTarget,
  type PayrollPaymentForm,
  updatePayrollPaymentForm,
} from './payrollPaymentForm';
import {
  createPayrollPaymentInternals,
  INITIAL_RECORDING_STATE,
  type PayrollPaymentHost,
  type PayrollPaymentViewModelState,
  REVIEW_OUTDATED,
} from './payrollPaymentInternals';
import { salaryRecordingStore } from './recordSalaries';

export interface PayrollPaymentViewModel extends ViewModel<PayrollPaymentViewModelState> {
  /** Call this when the selected employees or the installment have changed. */
  follow(target: PaymentTarget, host: PayrollPaymentHost): void;
  /**
   * Until the returned function is called, reports how batches end and removes paid amounts from the form. `isOnView` is
   * false while another panel hides this one.
   */
  followBatches(isOnView: boolean): () => void;
  change(part: Partial<PayrollPaymentForm>): void;
  chooseSource(source: FundingSource | null): void;
  /** Selects the salary account. "historical" also looks for an entry in the books that already covers the salaries. */
  chooseSalaryAccount(mode: 'new' | 'historical'): void;
  clearPreview(): void;
  review(): Promise<void>;
  record(): Promise<void>;
  /** Checks whether an unconfirmed batch was recorded. */
  settle(open: UnconfirmedSubmission): Promise<void>;
  tell(text: string, isGood: boolean): void;
}

const NEW_PAYMENT =
  'New salary payment does not link an old transfer. Confirm creates one salary expense on the selected funding account. It does not send Selcom. The supplier available balance is a ledger figure, not proof that money reached the employees.';

export function createPayrollPaymentViewModel(
  token: string,
  target: PaymentTarget,
  firstHost: PayrollPaymentHost,
): PayrollPaymentViewModel {
  const internals = createPayrollPaymentInternals(token, target, firstHost);
  const { viewModel, tell, now } = internals;
  const { getState, setState } = viewModel.store;
  const entries = createPaymentFormActions(internals);
  const { linkSubject, setForm, findLinks } = entries;
  const review = createBatchReviewActions(internals);
  const { clearPreview } = review;

  /** True once the salary account was selected, or the user has begun to choose an account. */
  let isAccountPicked = false;
  viewModel.store.subscribe(({ lists, form }) => {
    const account = lists.value && pickSalaryAccountSource(lists.value);
    if (isAccountPicked || !account || form.fundingId) return;
    isAccountPicked = true;
    setForm({ fundingKind: account.kind, fundingId: account.id });
  });

  return {
    ...viewModel,
    ...review,
    ...createPaymentRecordingActions(internals, entries, review),
    tell,
    follow(target, nextHost) {
      internals.setHost(nextHost);
      const before = getState();
      if (target === before.target) return;
      // Messages about one installment don't apply to another.
      if (!isSameInstallment(target, before.target)) setState(INITIAL_RECORDING_STATE);
      const [subject, batch] = [linkSubject(), JSON.stringify(now().batch)];
      const form = updatePayrollPaymentForm(before.form, before.target, target);
      setState({ target, form });
      if (JSON.stringify(now().batch) !== batch) {
        // Otherwise the review would disappear, or never appear, without a reason. After a recording, its result stays.
        const hasReview = before.preview !== null || before.busy.has('review');
        const { latest } = salaryRecordingStore.getState();
        if (hasReview && !latest) setState({ said: { text: REVIEW_OUTDATED, isGood: false } });
        clearPreview();
      }
      if (linkSubject() !== subject || form.seeksLinks !== before.form.seeksLinks) void findLinks();
    },
    change(part) {
      // After a change to the receipt note, the review stays visible but has to be repeated before recording.
      if (Object.keys(part).some((name) => name !== 'receipt')) clearPreview();
      setState({ isTyped: true });
      setForm(part);
    },
    chooseSource(source) {
      isAccountPicked = true;
      clearPreview();
      const { lists, form } = getState();
      setState({ isTyped: true, ...(source && { lists: addChosenSource(lists, source) }) });
      setForm({ fundingKind: source?.kind ?? form.fundingKind, fundingId: source?.id ?? '' });
    },
    chooseSalaryAccount(mode) {
      clearPreview();
      const { lists, form } = getState();
      const account = lists.value && pickSalaryAccountSource(lists.value);
      setForm({
        seeksLinks: mode === 'historical',
        links: { ...NO_HISTORICAL_LINKS, copy: mode === 'new' ? NEW_PAYMENT : '' },
        fundingKind: account?.kind ?? form.fundingKind,
        fundingId: account?.id ?? form.fundingId,
      });
    },
  };
}
