import { isReady, type Loaded } from '@/core/actions/loaded';
import { isSameData } from '@/core/json/isSameData';
import { businessDay } from '@/core/time/businessTime';
import type { ViewModel } from '@/core/view-models/viewModel';
import type { FundingSource } from '@/records/funding/fundingSources';
import {
  type BillToPay,
  sumBillsToPay,
  type UnifiedPaymentRequest,
  type UnifiedPaymentResult,
} from '@/records/payroll/billPayment';
import { focusFirstInvalidField } from '@/ui/keyboard/invalidFields';
import {
  type BillPaymentOutcome,
  isRecordingBills,
  type ReviewedBillPayment,
  readBillPaidAmounts,
  recordBillPayment,
  resolveUnconfirmedBillPayment,
  reviewBillPayment,
} from './recordBillPayment';

/** The payment that the user is preparing in a list of bills. */
export interface BillPaymentDraft {
  /** Ids of the selected rows, including rows that a filter hides. */
  readonly selected: ReadonlySet<string>;
  readonly source: FundingSource | null;
  readonly paidOn: string;
  readonly reference: string;
  /** The last review was refused because the reference was empty. */
  readonly lacksReference: boolean;
  /** Null again as soon as anything about the payment changes. */
  readonly review: (ReviewedBillPayment & { readonly answer: UnifiedPaymentResult }) | null;
}

export function createBillPaymentDraft(): BillPaymentDraft {
  return {
    selected: new Set(),
    source: null,
    paidOn: businessDay(),
    reference: '',
    lacksReference: false,
    review: null,
  };
}

/** What differs between the lists of bills: their texts, and how they find the bills to pay. */
export interface BillListSettings {
  readonly keyPrefix: string;
  /** Month of the rows on screen. Empty for a list that covers all months. */
  month(): string;
  toPay(): readonly BillToPay[];
  /** Reloads the list if the last attempt failed. Throws if it fails again. */
  freshen(): Promise<void>;
  readonly noAccount: string;
  readonly nothingToPay: string;
  readonly reviewed: string;
  recordedWords(total: number): string;
  /** An earlier, unconfirmed payment turned out to have paid these rows. */
  onFound(rowIds: readonly string[]): void;
}

export interface BillPaymentActions {
  change(part: Partial<Omit<BillPaymentDraft, 'review' | 'lacksReference'>>): void;
  toggle(rowId: string): void;
  review(): Promise<void>;
  confirm(): Promise<void>;
}

interface FormViewModel extends Pick<ViewModel<unknown>, 'runAction'> {
  readonly store: { getState(): BillPaymentDraft; setState(part: Partial<BillPaymentDraft>): void };
  refuse(sentence: string): void;
}

export const BILL_PAYMENT_BUSY_KEY = 'payment';
export const MISSING_REFERENCE_MESSAGE = 'Enter a payment reference.';
const REVIEW_FIRST = 'Review the payment before confirming. Nothing was recorded.';

/** Reviews and records payments in the same way for every list of bills. */
export function createBillPaymentActions(
  { store, runAction: press, refuse }: FormViewModel,
  token: string,
  list: BillListSettings,
): BillPaymentActions {
  const { getState, setState } = store;

  function paymentNow(): UnifiedPaymentRequest | null {
    const { source, paidOn, reference } = getState();
    if (!source) return null;
    return {
      paid_on: paidOn,
      batch_reference: reference.trim(),
      funding_kind: source.kind,
      funding_id: source.id,
      extras: list.toPay().map(({ part }) => part),
    };
  }

  function wordsOf(end: BillPaymentOutcome): string {
    switch (end.status) {
      case 'recorded':
        return list.recordedWords(end.total);
      case 'found':
        return `${end.title}: this payment was recorded, although the connection dropped. Check the list before you pay more.`;
      case 'refused':
      case 'unclear':
        return end.message;
    }
  }

  function putAway(end: BillPaymentOutcome): void {
    if (end.status === 'found') {
      const { selected } = getState();
      setState({ review: null, selected: new Set([...selected].filter((id) => !end.rowIds.includes(id))) });
      list.onFound(end.rowIds);
    } else if (end.status === 'recorded' || (end.status === 'refused' && end.isAnswered)) {
      setState({ review: null, selected: new Set() });
    }
  }

  return {
    change: (part) => setState({ ...part, review: null, lacksReference: false }),
    toggle(rowId) {
      const selected = new Set(getState().selected);
      if (!selected.delete(rowId)) selected.add(rowId);
      setState({ selected, review: null });
    },
    async review() {
      if (isRecordingBills()) return;
      await press(
        BILL_PAYMENT_BUSY_KEY,
        async () => {
          setState({ review: null });
          // An unconfirmed payment may have paid these bills already. Check and report that first.
          const found = await resolveUnconfirmedBillPayment(token);
          if (found) {
            putAway(found);
            return wordsOf(found);
          }
          await list.freshen();
          const payment = paymentNow();
          const bills = list.toPay();
          if (!payment) throw new Error(list.noAccount);
          if (!(sumBillsToPay(bills) > 0)) throw new Error(list.nothingToPay);
          if (!payment.batch_reference) {
            setState({ lacksReference: true });
            focusFirstInvalidField();
            throw new Error(MISSING_REFERENCE_MESSAGE);
          }
          const month = list.month();
          const { key, answer } = await reviewBillPayment(token, list.keyPrefix, payment);
          if (!isSameData(payment, paymentNow())) {
            throw new Error('The payment changed during the review. Review it again.');
          }
          setState({ review: { payment, rows: readBillPaidAmounts(bills), month, key, answer } });
          if (answer.isBlocked) throw new Error(blockedPaymentMessage(answer));
          return list.reviewed;
        },
        'The review failed. Nothing was recorded.',
        'review',
      );
    },
    async confirm() {
      if (isRecordingBills()) return;
      const { review } = getState();
      if (!review || review.answer.isBlocked) return refuse(REVIEW_FIRST);
      if (!isSameData(review.payment, paymentNow())) {
        // The list has been reloaded since the review, and an unconfirmed payment may have changed the bills.
        setState({ review: null });
        return refuse('The bills have changed since the review. Review the payment again.');
      }
      await press(
        BILL_PAYMENT_BUSY_KEY,
        async () => {
          const end = await recordBillPayment(token, review, wordsOf);
          if (!end) return undefined;
          putAway(end);
          if (end.status === 'recorded' || end.status === 'found') return wordsOf(end);
          throw new Error(wordsOf(end));
        },
        'The payment was not recorded.',
        'confirm',
      );
    },
  };
}

export function blockedPaymentMessage({ blockReason }: UnifiedPaymentResult): string {
  return blockReason || 'Review blocked. Nothing was recorded.';
}

/** Throws if the list can't be loaded, so that nothing is paid from an outdated one. */
export async function requireLoadedList(list: Loaded<unknown>, read: () => Promise<Loaded<unknown>>): Promise<void> {
  const now = isReady(list) ? list : await read();
  if (!isReady(now)) throw new Error(now.message);
}
