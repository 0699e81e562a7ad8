/*
 * Pays stock orders and approved payment requests, alone or in a batch, from the Selcom account,
 * supplier funds or a bank account. `readPayments` turns the sent items into debts of one shape
 * and checks them, for the preview as well as for the execution. Executing then takes the money
 * with `takeMoney` and only afterwards books each payment on its debt. The dashboard and balance
 * endpoints report what the Selcom account holds and how much is lacking.
 */
import { randomInt } from 'node:crypto';

import { formatMoneyWhole } from '@/core/money/moneyText';

import { type Call, endpoints, Refusal, reply } from '../call';
import { amount, day, listOf, oneOf, optional, readFields, record, recordIn, text, wrongField } from '../fields';
import { type Currency, requireFunds } from '../funds';
import { sumOf } from '../listPages';
import { madeFile } from '../madeFiles';
import { bookPayouts, PROVIDER_FEE as FEE } from '../payoutProvider';
import { bookOrderPayment } from '../records/orderPayments';
import type { StockOrder } from '../records/stock';
import { bookRequestPayment, outstandingOf } from '../requestPayments';
import { pay } from './expensePosting';

/**
 * Gives stock orders and payment requests one shape, so the code that checks and pays them needn't
 * know which is which. `outstanding` is read when the debt is looked up and doesn't change after
 * `book`.
 */
interface Debt {
  readonly id: string;
  readonly name: string;
  readonly payee: string;
  readonly supplierId: string | null;
  readonly currency: Currency;
  readonly outstanding: number;
  /** Books a payment. `accountId` is empty if no bank account paid. */
  book(amount: number, date: string, accountId: string): void;
}

interface Payment {
  readonly debt: Debt;
  readonly amount: number;
}

export const settlementEndpoints = endpoints()
  .get('/payments/selcom/funding-dashboard', (call) => {
    const { selcom, bankAccounts, stockOrders } = call.var.side.records;
    const principal = Number(call.req.query('selected_principal'));
    const knowsFees = call.req.query('fees_known') === 'true';
    const total = principal + Number(call.req.query('selected_fees'));
    // With 500,000 to pay, 1,500 in fees and 400,000 available, 101,500 is missing. If the fees
    // aren't sent, the total is NaN; `NaN > 0` is false, so no deposit message appears.
    const missing = Math.max(0, total - selcom.available);
    const unpaid = stockOrders.filter(({ unpaid_amount }) => unpaid_amount > 0);
    return reply(call, {
      selcomDisbursement: {
        available: known(selcom.available, selcom.checkedAt),
        books: known(selcom.books),
        difference: known(selcom.available - selcom.books),
      },
      harboOperatingBank: { books: known(bankAccounts[0]?.current_balance ?? 0) },
      queues: {
        approvedUnpaidSelcom: queue(unpaid.slice(0, 3)),
        waitingApprovalSelcomForecast: queue(unpaid.slice(3, 5)),
        reservedInFlight: queue([]),
      },
      selectedFunding: {
        principal,
        fees: knowsFees ? known(Number(call.req.query('selected_fees'))) : { known: false, label: 'Not quoted yet' },
        totalDebit: knowsFees ? known(total) : { known: false },
        message: missing > 0 ? `Deposit ${formatMoneyWhole(missing)} before you send these payments.` : '',
      },
      depositRequiredForSelectedPayments: knowsFees ? known(missing) : { known: false },
    });
  })
  .get('/payments/selcom/balance', (call) => {
    const { selcom } = call.var.side.records;
    // Asking for the balance leaves the amount alone but renews the check time, which the
    // dashboard then shows next to it.
    selcom.checkedAt = new Date().toISOString();
    return reply(call, known(selcom.available, selcom.checkedAt));
  })
  .post('/payments/selcom/settlement/preview', async (call) => {
    const { funding, total: principal } = await readPayments(call);
    // The fee is added once for the whole batch, not once for each payment, and `takeMoney`
    // charges it the same way. The two must stay in step, or the preview quotes a wrong debit.
    const total = principal + FEE;
    // Only the Selcom account is tested here. For the other sources the preview answers that the
    // payment can run without looking at their balance.
    const isCovered = funding !== 'selcom_disbursement' || call.var.side.records.selcom.available >= total;
    const quote = `Fees ${formatMoneyWhole(FEE)}, total debit ${formatMoneyWhole(total)}.`;
    return reply(call, {
      can_execute: isCovered,
      quote_complete: true,
      note: isCovered ? `${quote} Nothing was sent.` : `${quote} The account at Selcom holds less.`,
    });
  })
  .post('/payments/selcom/settlement/export', async (call) => {
    const { format, items } = await readFields(call, {
      format: oneOf('pdf', 'csv', 'xlsx'),
      items: listOf(record({ id: text, amount })),
    });
    const rows = items.map((item) => [item.id, item.amount]);
    return reply(call, await madeFile('schedule', format, [['Payment', 'Amount (TZS)'], ...rows]));
  })
  .post('/payments/selcom/settlement/execute', async (call) => {
    const settlement = await readPayments(call);
    const { funding, payments, payment_date: date, account_id: account } = settlement;
    // The money must be taken first: if this throws, no debt has been marked as paid.
    takeMoney(call, settlement);
    // Stays empty for Selcom and supplier funds even if the caller sent an account, because no
    // bank account paid.
    const accountId = (funding === 'cash_bank' && account?.id) || '';
    for (const { debt, amount: paid } of payments) debt.book(paid, date, accountId);
    return reply(call, {
      sent: true,
      results: payments.map(({ debt: { id, payee } }) => ({ id, payee, paid: true })),
      succeeded: payments.length,
      failed: 0,
      skipped: 0,
    });
  });

async function readPayments(call: Call) {
  const { bankAccounts } = call.var.side.records;
  const sent = await readFields(call, {
    funding: oneOf('selcom_disbursement', 'supplier_available_funds', 'cash_bank'),
    account_id: optional(recordIn(bankAccounts)),
    payment_date: day,
    items: listOf(record({ kind: text, id: text, amount })),
  });
  // One bad item stops the whole batch, before any money moves.
  const payments = sent.items.map((item): Payment => {
    const debt = item.kind === 'stock_order' ? findOrder(call, item.id) : findRequest(call, item.id);
    if (!debt) throw new Refusal(422, 'This payment no longer exists.');
    if (item.amount > debt.outstanding) {
      throw new Refusal(422, `${debt.name} has ${formatMoneyWhole(debt.outstanding)} outstanding.`);
    }
    return { debt, amount: item.amount };
  });
  // The total is a plain sum of the amounts, which means nothing across two currencies.
  if (new Set(payments.map(({ debt }) => debt.currency)).size > 1) {
    throw new Refusal(422, 'Pay shillings and dollars separately.');
  }
  return { ...sent, payments, total: sumOf(payments, ({ amount: paid }) => paid) };
}

function findOrder(call: Call, id: string): Debt | null {
  const { records } = call.var.side;
  const order = records.stockOrders.find((one) => one.id === id);
  if (!order) return null;
  return {
    id,
    name: order.order_number,
    payee: order.supplier.supplier_name,
    supplierId: order.supplier_id,
    currency: 'TZS',
    outstanding: order.unpaid_amount,
    // The order is captured from the lookup, so the payment is booked on the same record that was
    // checked.
    book(amount_paid, payment_date, account_id) {
      bookOrderPayment(records, order, { payment_date, amount_paid, description: null, account_id });
    },
  };
}

function findRequest(call: Call, id: string): Debt | null {
  const { records } = call.var.side;
  const request = records.paymentRequests.find((one) => one.id === id);
  // A request without approval is treated as missing, so it can't be paid.
  if (!request?.is_approved) return null;
  // While an earlier payment is pending, the outstanding amount is 0, so any further amount above
  // zero is refused and the request isn't paid twice.
  return {
    id,
    name: request.reference,
    payee: request.payee,
    supplierId: request.supplier_id,
    currency: request.currency,
    outstanding: request.payment?.state === 'pending' ? 0 : outstandingOf(records, request),
    book: (amount, date) => bookRequestPayment(records, request, amount, date),
  };
}

/**
 * Takes the whole batch from the chosen source. Selcom is charged the total plus the fee in one
 * sum; the other sources are charged payment by payment, without that fee.
 */
function takeMoney(call: Call, settlement: Awaited<ReturnType<typeof readPayments>>): void {
  const { records } = call.var.side;
  const { funding, payments, total, account_id: account, payment_date: date } = settlement;
  if (funding === 'selcom_disbursement') {
    // The check has to come before the subtraction, and it covers the fee as well as the payments.
    requireFunds('The account at Selcom', records.selcom.available, total + FEE, { field: 'account_id' });
    records.selcom.available -= total + FEE;
    const payouts = payments.map(({ debt: { payee }, amount: paid }) => ({ payee, amount: paid }));
    // All payouts of a batch share one reference: SLC and a random number below one billion.
    bookPayouts(records.selcom, payouts, date, `SLC${randomInt(1e9)}`);
    return;
  }
  // With `cash_bank`, one account pays everything. Otherwise each debt is paid from the funds of
  // its own supplier, so a debt without a supplier is refused. All sources are found before `pay`
  // runs, so a missing one stops the batch before anything is charged.
  const sources = payments.map(({ debt, amount: paid }) => {
    const supplier = records.suppliers.find(({ id }) => id === debt.supplierId);
    const source = funding === 'cash_bank' ? account : supplier;
    if (!source) throw wrongField('account_id', 'Choose where the money comes from.');
    return { source, amount: paid, currency: debt.currency, date, purpose: debt.name };
  });
  pay(records, sources, 'account_id');
}

function known(amount: number, asOf?: string) {
  return { known: true, amount, asOf, stale: false };
}

/**
 * The sum is filed under shillings, the same currency that `findOrder` gives to stock orders. An
 * empty queue has a count and an amount of 0.
 */
function queue(orders: readonly StockOrder[]) {
  return { count: orders.length, amountByCurrency: { TZS: sumOf(orders, ({ unpaid_amount }) => unpaid_amount) } };
}
