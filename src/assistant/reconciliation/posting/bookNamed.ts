/*
 * Books a posting whose purpose is known, sending every write through `sendOnce` under a key built
 * from the line's `name`. `bookNamed` picks the way: a bill, an invoice, or a supplier who keeps
 * dollars each has its own, while transfers and other top-ups share one movement request. Where a
 * second step follows, the money has already left the account. So a failure of the first step is
 * thrown to the caller, and a failure of a later one comes back as text in `reason`.
 */
import { moduleTitle } from '@/assistant/actions/moduleAccess';
import { duePaid } from '@/assistant/money/booking/dues';
import type { SendOnce } from '@/assistant/money/booking/postOnce';
import { paymentFields } from '@/assistant/reconciliation/booked-as/paidInvoices';
import type {
  BankReconDraft,
  OwnTransfer,
  PaidInvoice,
  PaidSupplier,
} from '@/assistant/reconciliation/reconciliationTypes';
import { parseApiError } from '@/core/http/errorSentences';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { deriveCashTransferExchangeType } from '@/core/money/exchange';
import { owedCostPayment } from '@/records/expenses/booking/owedCost';
import { bookInvoicePayment } from '@/records/invoices/payments/bookInvoicePayment';
import { judgeOrderPayments, orderPayments } from '@/records/orders/orderPayments';
import { billSubmission } from '@/records/payroll/billSubmission';
import { saveBalanceEntry } from '@/records/suppliers/saveBalanceEntry';
import { type MovementPaths, movementSubmission, TOPUP_PATHS } from '@/records/treasury/saveMovement';
import { saveCash } from '@/records/treasury/saveWithdrawal';
import type { Posting } from './postingPlans';

const TRANSFER_PATHS: MovementPaths = ['/cash-transfers', '/cash-transfer'];

interface Booked {
  /**
   * `there` stands for an answer with `isEarlier`. A refusal has no value here, because it is
   * thrown.
   */
  readonly outcome: 'booked' | 'there';
  /** What is still open of it. */
  readonly reason: string;
}

type Account = Pick<BankReconDraft, 'accountId' | 'currency'>;

/** Both sides of it: in different currencies, each has its own amount. */
function transferBody(
  { amount, finding }: Posting,
  { id, amount: moved, rate }: OwnTransfer,
  { accountId, currency }: Account,
): JsonRecord {
  // A posting without a bank line counts as money coming in.
  const isOut = (finding.bankLine?.debit ?? 0) > 0;
  // A rate means that the two currencies differ. The other side of a USD account is then TZS, and
  // the other side of any other account is USD.
  const other = rate === undefined ? currency : currency === 'USD' ? 'TZS' : 'USD';
  const [from, to] = isOut ? [currency, other] : [other, currency];
  // `amount` belongs to this account and `moved` to the other one, so they swap with the
  // direction. If 100 leaves a USD account and 250,000 arrives, `sent` is 100 and `received`
  // 250,000. If the same money comes back, `sent` is 250,000 and `received` 100.
  const [sent, received] = isOut ? [amount, moved] : [moved, amount];
  return {
    from_account_id: isOut ? accountId : id,
    to_account_id: isOut ? id : accountId,
    amount: sent,
    exchange_type: deriveCashTransferExchangeType(from, to),
    ...(rate !== undefined && { converted_amount: received, rate: Math.round(rate) }),
  };
}

/**
 * The posting's `amount` isn't passed on: what is paid has to come from `invoice`.
 */
async function payInvoice(
  token: string,
  { date, notes }: Posting,
  invoice: PaidInvoice,
  description: string,
  name: string,
  { accountId }: Account,
  sendOnce: SendOnce,
): Promise<Booked> {
  const fields = paymentFields(invoice, accountId, date, description);
  const { isEarlier } = await sendOnce.book(
    notes,
    async (form) => {
      const payment = { fields, file: null, form, invoiceName: invoice.number };
      const booked = await bookInvoicePayment(token, invoice.id, payment);
      return { record: { ...booked.amounts }, isEarlier: booked.isEarlier };
    },
    name,
  );
  return { outcome: isEarlier ? 'there' : 'booked', reason: '' };
}

/** Orders and costs are paid out of their supplier's funds, which the money has reached by now. */
async function payFromFunds(posting: Posting, name: string, sendOnce: SendOnce): Promise<string> {
  // A transfer has no supplier, so both lists are empty, nothing is sent and the result is an
  // empty text.
  const { orders = [], costs = [], label = '' } = posting.supplier ?? {};
  const [ids, numbers] = [orders.map(({ id }) => id), orders.map(({ number }) => number).join(', ')];
  const ofOrders = {
    ...{ bill: numbers, key: `${name}:order` },
    payment: { ...orderPayments(ids, `${label} · ${numbers}`), judge: judgeOrderPayments },
  };
  // All orders share one payment and one key, but each cost has its own: `:cost`, then `:cost1`,
  // `:cost2`. The key follows the position, so a repeat finds the same keys only if the costs come
  // in the same order.
  const ofCosts = costs.map((cost, at) => ({
    ...{ bill: cost.name, key: `${name}:cost${at || ''}` },
    payment: owedCostPayment({ ...cost, date: posting.date, title: `${label} · ${cost.name}` }),
  }));
  const unpaid: string[] = [];
  for (const { bill, key, payment } of [...(ids.length > 0 ? [ofOrders] : []), ...ofCosts]) {
    try {
      await sendOnce.submit(payment, key);
    } catch (error) {
      // Thrown from here, the error would make the whole line look unbooked although its money has
      // moved. It is collected instead, and the next bill still gets its turn.
      unpaid.push(`${bill} haijalipwa: ${parseApiError(error, '')}`.trim());
    }
  }
  return unpaid.length > 0 ? `Pesa imefika kwa supplier, lakini ${unpaid.join(' ')}` : '';
}

/** Top-ups reach a supplier in shillings: dollars leave the account, and are then added to those that they keep. */
async function payInDollars(
  token: string,
  { date, amount, notes, finding }: Posting,
  { id, label }: PaidSupplier,
  name: string,
  { accountId }: Account,
  sendOnce: SendOnce,
): Promise<Booked> {
  const cash = { account_id: accountId, amount, date, method: 'bank', notes };
  // This stands outside the `try`: if the withdrawal fails, no dollars may be added to the
  // supplier's balance.
  const { isEarlier } = await sendOnce.book(notes, (form) => saveCash(token, '/cash-withdraw', form, cash), name);
  const description = finding.bankLine?.narration ?? notes;
  let reason = '';
  // Runs even if the withdrawal was an earlier one, so a repeat can still add a balance that
  // failed the first time. Its own key, `:funds`, keeps it apart from the withdrawal.
  try {
    await sendOnce.book(
      `${label} · USD`,
      (form) => saveBalanceEntry(token, form, id, { amount, date, description, currency: 'USD' }),
      `${name}:funds`,
    );
  } catch (error) {
    reason = `Pesa imetoka benki, lakini hakuna uhakika kama salio la dola la ${label} limeongezwa — angalia ${moduleTitle('supplier-balances')}. ${parseApiError(error, '')}`;
  }
  return { outcome: isEarlier ? 'there' : 'booked', reason: reason.trim() };
}

/** A payment of an invoice or a bill, a supplier's top-up or a transfer: as their own forms send them. Fails where it isn't booked. */
export async function bookNamed(
  token: string,
  posting: Posting,
  name: string,
  account: Account,
  sendOnce: SendOnce,
): Promise<Booked> {
  const { date, amount, notes, finding, invoice, supplier, transfer, bill } = posting;
  const description = finding.bankLine?.narration ?? notes;
  if (bill) {
    const paid = duePaid(bill, { accountId: account.accountId, day: date, amount, words: description });
    const { isEarlier } = await sendOnce.submit({ ...billSubmission(token, paid), title: notes }, name);
    return { outcome: isEarlier ? 'there' : 'booked', reason: '' };
  }
  if (invoice) return payInvoice(token, posting, invoice, description, name, account, sendOnce);
  if (supplier?.getsDollars) return payInDollars(token, posting, supplier, name, account, sendOnce);
  // The rate is rounded only after the conversion: 100 at 2,500.4 gives a `converted_amount` of
  // 250,040 and a `rate` of 2,500.
  const [paths, moved] = transfer
    ? [TRANSFER_PATHS, transferBody(posting, transfer, account)]
    : [
        TOPUP_PATHS,
        {
          from_account_id: account.accountId,
          supplier_id: supplier?.id,
          amount,
          ...(supplier?.rate && {
            exchange_type: deriveCashTransferExchangeType('USD', 'TZS'),
            converted_amount: Math.round(amount * supplier.rate),
            rate: Math.round(supplier.rate),
          }),
        },
      ];
  const submission = movementSubmission(token, paths, { ...moved, date, description });
  const { isEarlier } = await sendOnce.submit({ ...submission, title: notes }, name);
  // The supplier's funds have to be there before orders and costs are paid from them, so this
  // waits for the movement. It also runs after an earlier movement, which lets a repeat pay what
  // stayed open.
  return {
    outcome: isEarlier ? 'there' : 'booked',
    reason: await payFromFunds(posting, name, sendOnce),
  };
}
