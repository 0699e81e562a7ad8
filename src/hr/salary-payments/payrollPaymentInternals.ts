import { LOADING, type Loaded } from '@/core/actions/loaded';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModelState } from '@/core/view-models/viewModel';
import type { PayrollPaymentPanelProps } from '@/hr/shell/hrPanelProps';

import { type FundingLists, NO_FUNDING } from '../funding/fundingLists';
import { FUNDING_SOURCES, readFunding } from '../funding/fundingReads';
import { createInitialPayrollPaymentForm, type PaymentTarget, type PayrollPaymentForm } from './payrollPaymentForm';
import { type PayrollPaymentState, paymentState, type SalaryBatchPreview } from './payrollPaymentState';
import { getRecordedEmployeeIds, type SalaryRecording } from './recordSalaries';

export type PayrollPaymentHost = Pick<PayrollPaymentPanelProps, 'onMessage' | 'onRecorded'>;

export interface PayrollPaymentViewModelState {
  readonly target: PaymentTarget;
  readonly form: PayrollPaymentForm;
  /** The user has changed the form since it was opened or last recorded. */
  readonly isTyped: boolean;
  readonly lists: Loaded<FundingLists>;
  readonly preview: SalaryBatchPreview | null;
  /** The result of the last press. A review has its own message in `preview`. */
  readonly said: { readonly text: string; readonly isGood: boolean };
  readonly isLookingForLinks: boolean;
  /** A batch of this installment was recorded since the panel was opened. */
  readonly hasRecorded: boolean;
  /** The expected balance of the account after the last recorded batch. Null if unknown. */
  readonly expectedAvailable: number | null;
  /** The list of employees is being reloaded after a batch. Until it shows the new balances, no review can succeed. */
  readonly isReloading: boolean;
}

export const EMPTY_PAYMENT_MESSAGE = { text: '', isGood: true };
export const REVIEW_OUTDATED = 'The amounts or source changed. Preview again before recording.';
export const INITIAL_RECORDING_STATE = {
  said: EMPTY_PAYMENT_MESSAGE,
  hasRecorded: false,
  expectedAvailable: null,
} as const;

/** Everything that is calculated from the form. `busy` means that a payment is being recorded or reversed. */
export function calculatePaymentState(
  state: ViewModelState<PayrollPaymentViewModelState>,
  { busy = false, mayBeRecorded = state.hasRecorded } = {},
): PayrollPaymentState {
  return paymentState({ ...state, lists: state.lists.value ?? NO_FUNDING, busy, mayBeRecorded });
}

/** The employees whom the panel shows. A single fully paid employee stays, so that the payment can be reversed. */
export function getPanelEmployees({ rows, chosen }: PaymentTarget): PaymentTarget['chosen'] {
  return rows.length === 0 && chosen.length === 1 ? chosen : rows;
}

/** The employees of a batch, if it belongs to what the panel shows. Otherwise empty. */
export function getPanelBatchEmployeeIds(recording: SalaryRecording | null, target: PaymentTarget): readonly string[] {
  const place = { period_start: target.periodStart, installment: target.installment };
  return getRecordedEmployeeIds(recording, place, getPanelEmployees(target));
}

export type PayrollPaymentInternals = ReturnType<typeof createPayrollPaymentInternals>;

export function createPayrollPaymentInternals(token: string, target: PaymentTarget, firstHost: PayrollPaymentHost) {
  let host = firstHost;
  const viewModel = createViewModel<PayrollPaymentViewModelState>(
    {
      target,
      form: createInitialPayrollPaymentForm(target),
      isTyped: false,
      lists: LOADING,
      preview: null,
      isLookingForLinks: false,
      isReloading: false,
      ...INITIAL_RECORDING_STATE,
    },
    (text, isError) => text && tell(text, !isError),
  );
  const now = () => calculatePaymentState(viewModel.store.getState());

  function tell(text: string, isGood: boolean): void {
    viewModel.store.setState({ said: { text, isGood } });
    if (text) host.onMessage(text, isGood ? 'ok' : 'err');
  }

  autoLoadField(viewModel, 'lists', {
    dependsOn: [FUNDING_SOURCES],
    failure: 'Funding sources could not be loaded.',
    load: () => readFunding(token, () => now().source),
  });

  return {
    token,
    viewModel,
    tell,
    now,
    /** The panel's current callbacks. */
    host: () => host,
    setHost(next: PayrollPaymentHost): void {
      host = next;
    },
  };
}
