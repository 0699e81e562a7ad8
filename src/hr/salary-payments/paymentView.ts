import type { PaymentDesk } from './paymentDesk';
import type { PaymentState } from './paymentState';

/** What every part of the payment panel is given. */
export interface PaymentView {
  readonly desk: PaymentDesk;
  readonly state: ReturnType<PaymentDesk['store']['getState']>;
  readonly payment: PaymentState;
  /** Something is being recorded or reversed. */
  readonly busy: boolean;
  readonly isRecording: boolean;
  /** Some of these salaries were sent, and nobody knows yet whether they are recorded. */
  readonly isUnclear: boolean;
  /** The words for the installment's last batch of this session; empty when it wasn't recorded. */
  readonly recorded: string;
  /** Whom that batch paid. */
  readonly recordedIds: readonly string[];
  readonly said: { readonly text: string; readonly isGood: boolean };
}
