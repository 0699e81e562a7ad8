import type { PayrollPaymentState } from './payrollPaymentState';
import type { PayrollPaymentViewModel } from './payrollPaymentViewModel';

export interface PayrollPaymentView {
  readonly viewModel: PayrollPaymentViewModel;
  readonly state: ReturnType<PayrollPaymentViewModel['store']['getState']>;
  readonly payment: PayrollPaymentState;
  /** A payment is being recorded or reversed. */
  readonly busy: boolean;
  readonly isRecording: boolean;
  /** Some of these salaries were sent but are unconfirmed. */
  readonly isUnclear: boolean;
  /** The message about the last batch recorded for this installment in this session. Empty if there is none. */
  readonly recorded: string;
  /** Ids of the employees whom this batch paid. */
  readonly recordedIds: readonly string[];
  readonly said: { readonly text: string; readonly isGood: boolean };
}
