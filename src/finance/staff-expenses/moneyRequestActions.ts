/*
 * Creates payment requests for posted expenses and transfer requests between suppliers; it moves
 * no money itself. Both kinds go through `ask`, which reloads the lists, looks for equal rows and
 * sends the request once. Typed values live in the store, one payment draft for each line id and a
 * single transfer form. After a success they are cleared only if the user has not changed them in
 * the meantime.
 */
import { ready } from '@/core/actions/loaded';
import { fieldText } from '@/core/json/jsonRecord';
import { UNREADABLE_AMOUNT } from '@/core/money/amountTyping';
import { businessDay, emptyIfToday } from '@/core/time/businessTime';

import {
  buildPaymentRequestBody,
  buildTransferRequestBody,
  estimatePaidInstallments,
  fetchMoneyRequests,
  type MoneyRequests,
  matchesPaymentRequest,
  type PaymentDraft,
  type PaymentRequest,
  paymentDraft,
  paymentKeyParts,
  type TransferForm,
  type TransferRequest,
  transferKeyParts,
} from './moneyRequests';
import {
  EARLIER_VERSION_SAVED_MESSAGE,
  type StaffExpenseRequest,
  sendStaffExpenseRequest,
} from './sendStaffExpenseRequest';
import type { StaffExpenseInternals } from './staffExpenseInternals';
import type { StaffExpenseLine } from './staffExpenseLine';

interface NewMoneyRequest<Row> extends StaffExpenseRequest<Row> {
  /** The list in which the new request will appear. */
  rowsOf(requests: MoneyRequests): readonly Row[];
  /**
   * Tells whether a listed row has the values of the body. It is used to count equal requests and
   * to find one that was saved after a lost answer.
   */
  isAlike(row: Row, body: StaffExpenseRequest<Row>['body']): boolean;
}

/** Requests the payment of an expense, or a transfer between two suppliers. */
export function createMoneyRequestActions({ token, viewModel, opening, press }: StaffExpenseInternals) {
  const { getState, setState } = viewModel.store;

  // `rows` is shared by the callbacks: `reload` fills it and `findSimilar` filters it. The reload
  // also puts the fresh lists in the store, so the screen shows what the comparison was based on.
  async function ask<Row extends { readonly id: string }>(request: NewMoneyRequest<Row>): Promise<void> {
    let rows: readonly Row[] = [];
    const stored = await sendStaffExpenseRequest<Row>(token, request, {
      findSimilar: (body) => rows.filter((row) => request.isAlike(row, body)),
      readId: ({ id }) => id,
      async reload() {
        const requests = await fetchMoneyRequests(token);
        setState({ requests: ready(requests) });
        rows = request.rowsOf(requests);
      },
    });
    // The row that was found holds earlier values, so the present ones were not sent. Throwing
    // keeps the callers from clearing the form and reporting success.
    if (stored.status === 'found' && !stored.isAsSent) throw new Error(EARLIER_VERSION_SAVED_MESSAGE);
  }

  // Transfer rows carry supplier names while the body carries ids, so ids are translated through
  // the loaded supplier list. An unknown id gives undefined, which equals no row's name.
  const nameOfSupplier = (id: unknown) => getState().suppliers.value?.find((one) => one.id === id)?.label;

  return {
    // The date goes through `emptyIfToday` before it is stored. `paymentDraft` fills an empty date
    // with the current business day, so a form left open does not keep an old day.
    changePayment(line: StaffExpenseLine, draft: PaymentDraft): void {
      setState(({ payments }) => ({
        payments: { ...payments, [line.id]: { ...draft, payDate: emptyIfToday(draft.payDate) } },
      }));
    },

    requestPayment(line: StaffExpenseLine): Promise<boolean> {
      // The stored object itself, or undefined for an untouched form. It is compared by reference
      // after the request.
      const typed = getState().payments[line.id];
      const draft = paymentDraft(typed, businessDay());
      const body = buildPaymentRequestBody(line, draft);
      return press(line.id, 'payment', async () => {
        // Checked before `ask`, because NaN would neither match a listed row nor be a usable
        // amount to send.
        const amount = Number(body.amount);
        if (Number.isNaN(amount)) throw new Error(UNREADABLE_AMOUNT);
        // The form name includes the line id, so that payments of two lines are not taken for two
        // versions of one form.
        await ask<PaymentRequest>({
          path: '/staff-expenses/payment-requests',
          form: `${opening} ${line.id}`,
          title: `Payment of ${draft.amount} for ${line.item}`,
          keyParts: paymentKeyParts(line, draft),
          body,
          rowsOf: ({ payments }) => payments,
          isAlike: matchesPaymentRequest,
          // Counts the equal requests made so far, so that a further installment gets a new key.
          // Paid rows are left out because the estimate covers them. With a total of 900, 600
          // unpaid and an amount of 100, 3 installments may be paid; one open equal request makes
          // the count 4.
          count: (alike) =>
            alike.filter(({ status }) => !/paid|settled/.test(status)).length + estimatePaidInstallments(line, amount),
        });
        setState(({ payments }) => {
          // Drops the draft of this line only if it is still the one that was sent. Otherwise the
          // newer typing stays.
          const { [line.id]: now, ...others } = payments;
          return { payments: now === typed ? others : payments };
        });
        return 'Payment request submitted against the existing posted expense. No money moved.';
      });
    },

    changeTransfer(part: Partial<TransferForm>): void {
      setState(({ transfer }) => ({ transfer: { ...transfer, ...part } }));
    },

    requestTransfer(): Promise<boolean> {
      // The body, the key and the check after sending use this one snapshot, so typing during the
      // request cannot mix two versions.
      const { transfer } = getState();
      const body = buildTransferRequestBody(transfer);
      return press('transfer', 'transfer', async () => {
        if (Number.isNaN(body.amount)) throw new Error(UNREADABLE_AMOUNT);
        await ask<TransferRequest>({
          path: '/staff-expenses/transfers',
          form: opening,
          title: `Transfer of ${transfer.amount}`,
          keyParts: transferKeyParts(transfer),
          body,
          rowsOf: ({ transfers }) => transfers,
          // The channel is not compared, so two requests that differ only in it count as alike.
          isAlike: (row, sent) =>
            row.from === nameOfSupplier(sent.from_supplier_id) &&
            row.to === nameOfSupplier(sent.to_supplier_id) &&
            row.amount === sent.amount &&
            row.reason === fieldText(sent.reason),
        });
        // Without an amount, a second tap requests nothing.
        if (getState().transfer === transfer) setState({ transfer: { ...transfer, amount: '' } });
        return 'Balance transfer request submitted. No money has moved.';
      });
    },
  };
}
