/*
 * Turns the missing payments of a customer's statement into bookings and reports what became of
 * them. The payments left after filtering go through `confirmAndPost` under one posting id and are
 * sent one after another, and each leaves a marked line for the reply. Afterwards the statement is
 * checked again, so the returned draft reflects the books after posting. That draft also carries
 * the posting id from one attempt to the next while an outcome is unknown.
 */
import { parseApiError } from '@/core/http/errorSentences';
import { newSubmissionId } from '@/core/http/submissionKey';
import { isUnconfirmedWriteError } from '@/core/http/unconfirmedWrite';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import { bookInvoicePayment } from '@/records/invoices/payments/bookInvoicePayment';

import { loadBanks } from '../lists/moneyLists';
import { findAccount } from '../money/accounts';
import { confirmAndPost, type SendOnce } from '../money/confirmAndPost';
import { paymentFields } from '../reconciliation/paidInvoices';
import { recheckCustomerStatement } from './customerStatementCheck';
import { type MissingPayment, missingPayments } from './missingPayments';
import type { CustomerStatementDraft } from './statementDraft';

/** The books need payments in dollars in shillings, too, at the invoice's exchange rate. */
function amountsOf({ amount, currency, hasVat, invoice }: MissingPayment) {
  if (currency === 'TZS') return { amount: Math.round(amount), ...(hasVat && { hasVat }) };
  const { unpaidTzs, unpaidUsd } = invoice;
  // The rate is the ratio of the open balances: USD 100 on an invoice with TZS 2,600,000 and USD
  // 1,000 unpaid gives TZS 260,000.
  return { amount: Math.round((amount * unpaidTzs) / unpaidUsd), amountUsd: amount };
}

/**
 * '✓' is booked, '✗' failed, '?' got no answer and may be booked or not. `postPayments` counts the
 * first and keeps the posting id for the last.
 */
type Told = readonly [mark: '✓' | '✗' | '?', text: string];

async function postPayment(
  payment: MissingPayment,
  accountId: string,
  { token, party, sendOnce }: { readonly token: string; readonly party: string; readonly sendOnce: SendOnce },
): Promise<Told> {
  const { number, amount, currency, paidOn = businessDay(), account = '', invoice } = payment;
  const title = `${number} · ${formatMoneyWithCents(amount, currency)}`;
  const paid = { id: invoice.id, number: invoice.invoiceNumber, party, ...amountsOf(payment) };
  const fields = paymentFields(paid, accountId, paidOn, `Malipo ya ${party}`);
  try {
    await sendOnce.book(
      title,
      async (form) => {
        const booked = await bookInvoicePayment(token, invoice.id, { fields, file: null, form, invoiceName: number });
        return { record: { ...booked.amounts }, isEarlier: booked.isEarlier };
      },
      number,
    );
    return ['✓', `${title} · ${paidOn} → ${account}`];
  } catch (error) {
    // Must come before the general case: as '✗' a lost answer would drop the posting id. Errors
    // become text here, so the remaining payments are still tried.
    if (isUnconfirmedWriteError(error))
      return ['?', `${title}: hatuna uhakika kama imerekodiwa, kwa sababu mfumo haukujibu`];
    return ['✗', `${title}: ${parseApiError(error, 'Imeshindikana')}`];
  }
}

/** Books the payments that the last reply has listed. */
export async function postPayments(
  token: string,
  { paysToo, ...draft }: CustomerStatementDraft,
): Promise<{ readonly message: string; readonly draft: CustomerStatementDraft }> {
  const accounts = await loadBanks(token);
  const payments = missingPayments(draft).flatMap((payment) => {
    const account = payment.account && findAccount(accounts, payment.account, payment.currency);
    // Without `paysToo` all payments count; an empty list lets none through.
    const isSummedUp = paysToo === undefined || paysToo.includes(payment.number);
    return account && isSummedUp ? [{ payment, accountId: account.id }] : [];
  });
  const { postingId = newSubmissionId(), customerLabel: party } = draft;
  const posted = await confirmAndPost({ token, id: postingId, deviceCheck: 'invoice_payment' }, async (sendOnce) => {
    const told: Told[] = [];
    for (const { payment, accountId } of payments) {
      told.push(await postPayment(payment, accountId, { token, party, sendOnce }));
    }
    return told;
  });
  if (posted.status === 'not confirmed') return { message: posted.message, draft };
  if (posted.status !== 'done') throw posted.error;
  // Marks ✓, ✗ and ? give "1 kati ya 3". Payments dropped above for want of an account aren't in
  // the total.
  const booked = posted.done.filter(([mark]) => mark === '✓').length;
  const message = [
    `✓ Malipo yamerekodiwa: ${booked} kati ya ${payments.length}.`,
    ...posted.done.map(([mark, text]) => `  ${mark} ${text}`),
  ].join('\n');
  const { draft: now } = await recheckCustomerStatement(token, draft);
  // After a lost answer, the next attempt uses the same id, so that nothing is booked twice.
  const isOpen = posted.done.some(([mark]) => mark === '?');
  return { message, draft: { ...now, awaitingConfirmation: isOpen, postingId: isOpen ? postingId : undefined } };
}
