/*
 * Lists HR's monthly, personal and rent bills and pays them from a bank account or a supplier.
 * What is still owed comes from `owedOnBill` throughout, for the lists as well as for the payment
 * checks. The payment route serves both steps: it runs the same checks with and without `confirm`,
 * and writes only when `confirm` is set and nothing blocks. Writing debits the source, adds a
 * payment to the bills and stores the answer under the request key.
 */
import { randomUUID } from 'node:crypto';

import { formatMoneyWhole } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';

import { type Call, endpoints, Refusal, reply } from '../call';
import { day, flag, idIn, listOf, oneOf, quantity, readFields, record, recordIn, text, wrongField } from '../fields';
import { type HrBill, owedOnBill } from '../records/hrBills';
import { bookDebit, sourcesOf } from './hrSalaryPayments';

/**
 * HR's bills besides salaries. A payment is reviewed first, then booked. Sending it again with the same key changes
 * nothing.
 */
export const hrBillEndpoints = endpoints()
  .get('/hr/payroll/hr-monthly-expenses', (call) => {
    const month = call.req.query('month') ?? '';
    // The month is used as a prefix of the bill date below, so a partial value such as `2024`
    // would match a whole year. A missing month fails here too.
    if (!/^\d{4}-(0[1-9]|1[0-2])$/.test(month)) throw new Refusal(422, 'Use YYYY-MM for the month.');
    const { bills } = call.var.side.records.hr.bills;
    const rows = bills
      .filter(({ kind, date }) => kind === 'monthly_expense' && date.startsWith(month))
      .map((bill) => monthlyRow(call, bill));
    // A held bill of 1000 adds 1000 to both `amount` and `held`, but 0 to `allocated` and
    // `outstanding`.
    const sum = (name: 'amount' | 'allocated' | 'paidAmount' | 'outstanding', only = (_row: MonthlyRow) => true) =>
      rows.filter(only).reduce((all, row) => all + row[name], 0);
    return reply(call, {
      rows,
      totals: {
        amount: sum('amount'),
        allocated: sum('allocated'),
        paid: sum('paidAmount'),
        outstanding: sum('outstanding'),
        held: sum('amount', ({ conflict }) => conflict),
      },
    });
  })
  .get('/hr/payroll/unified-obligations', (call) => {
    const { bills } = call.var.side.records.hr.bills;
    const withPaid = call.req.query('include_paid') === '1';
    const rowsOf = (kind: HrBill['kind']) =>
      bills.filter((bill) => bill.kind === kind && (withPaid || owedOnBill(bill) > 0)).map(obligationRow);
    return reply(call, { personal_expenses: rowsOf('personal_expense'), rent: rowsOf('rent') });
  })
  .post('/hr/payroll/unified-payments', async (call) => {
    const { records } = call.var.side;
    const { bills, answers } = records.hr.bills;
    const sources = sourcesOf(records);
    const sent = await readFields(call, {
      confirm: flag,
      paid_on: day,
      batch_reference: text,
      client_request_key: text,
      funding_kind: oneOf('bank', 'supplier'),
      funding_id: idIn(sources),
      extras: listOf(
        record({
          kind: oneOf('monthly_expense', 'personal_expense', 'rent'),
          id: recordIn(bills),
          amount: quantity,
          expected_outstanding: quantity,
          beneficiary: text,
          classification: text,
        }),
      ),
    });
    // Only a confirmed request looks up an earlier answer, so a review is always computed afresh.
    // The lookup comes before the checks because the first booking has already changed what is
    // owed, and a repeat would otherwise be blocked.
    const before = sent.confirm && answers.get(sent.client_request_key);
    if (before) return reply(call, before);
    if (sent.paid_on > businessDay()) throw wrongField('paid_on', 'The payment date is in the future.');
    const source = sources.find(({ id }) => id === sent.funding_id);
    if (!source) throw new Refusal(404, 'This account no longer exists.');
    const combinedTotal = sent.extras.reduce((sum, { amount }) => sum + amount, 0);
    // Bank accounts and suppliers have different fields, so the field that is present tells which
    // one this is.
    const available = 'current_balance' in source ? source.current_balance : source.available_amount;
    const isDollars = 'currency' in source && source.currency === 'USD';
    // `expected_outstanding` is what the sender believed was owed. A difference means that the
    // bill has changed since, so the payment must be looked at again.
    const changed = sent.extras.find(({ id: bill, expected_outstanding: owed }) => owedOnBill(bill) !== owed);
    const tooMuch = sent.extras.find(({ id: bill, amount }) => amount > owedOnBill(bill));
    // The first reason that applies wins, so a changed bill is reported before a lack of money. A
    // payment equal to the available amount passes.
    const blockReason = changed
      ? `${changed.id.name} has ${formatMoneyWhole(owedOnBill(changed.id))} outstanding now. Check the payment again.`
      : tooMuch
        ? `Only ${formatMoneyWhole(owedOnBill(tooMuch.id))} is outstanding for ${tooMuch.id.name}.`
        : isDollars
          ? 'A dollar account cannot pay these bills.'
          : combinedTotal > available
            ? 'This account does not have enough for the payment.'
            : '';
    const wrote = sent.confirm && !blockReason;
    const answer = {
      blocked: blockReason !== '',
      blockReason,
      combinedTotal,
      fundingName: 'account_name' in source ? source.account_name : source.supplier_name,
      ...(sent.confirm && { wrote }),
    };
    // The answer is stored only after a booking, so a blocked payment can be sent again with the
    // same key once the cause is gone.
    if (wrote) {
      bookDebit(records, source, { amount: combinedTotal, currency: 'TZS', date: sent.paid_on, purpose: 'HR bills' });
      // Lines with amount 0 leave no payment on the bill.
      for (const { id: bill, amount } of sent.extras.filter((part) => part.amount > 0)) {
        bill.payments.push({ id: randomUUID(), amount, paidOn: sent.paid_on, reference: sent.batch_reference });
      }
      answers.set(sent.client_request_key, answer);
    }
    return reply(call, answer);
  });

type MonthlyRow = ReturnType<typeof monthlyRow>;

function monthlyRow({ var: { side } }: Call, bill: HrBill) {
  const { id, name, classification, date, amount, state, payments } = bill;
  const owed = owedOnBill(bill);
  // A bill with a state is never payable, and its row shows 0 outstanding even if money is owed.
  // Without a state, 600 owed on 1000 gives `unpaid`, 400 paid and 600 outstanding.
  const isPayable = !state && owed > 0;
  return {
    id: `allocated-${id}`,
    name,
    category: classification,
    month: date.slice(0, 7),
    amount,
    destination: 'All trucks',
    groupName: 'Fleet',
    truckCount: state === 'held' ? 0 : side.records.trucks.length,
    allocated: state === 'held' ? 0 : amount,
    paymentStatus: state ?? (isPayable ? 'unpaid' : 'paid'),
    payable: isPayable,
    payableSourceId: isPayable ? id : null,
    paidAmount: amount - owed,
    outstanding: isPayable ? owed : 0,
    conflict: state === 'held',
    conflictReason: state === 'held' ? 'A personal record has the same name' : null,
    employeeName: null,
    history: payments,
  };
}

/**
 * The paid amount is derived from what is owed, so the two add up to the bill's amount.
 */
function obligationRow(bill: HrBill) {
  const outstanding = owedOnBill(bill);
  return {
    id: bill.id,
    beneficiary: bill.name,
    classification: bill.classification,
    expenseDate: bill.date,
    amount: bill.amount,
    paidAmount: bill.amount - outstanding,
    outstanding,
    alreadyPaid: outstanding === 0,
    ownerId: bill.ownerId,
    truckId: bill.truckId,
  };
}
