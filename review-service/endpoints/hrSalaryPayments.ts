/*
 * Turns payroll installments into recorded payments and keeps the funding books in step with them.
 * A batch passes through duesOf, which picks the installments, then itemOf, which judges each one,
 * then fundingIssue or linkIssue, which checks the money. Only a confirmed batch without a block
 * or a failed item is written; otherwise the same reply serves as a preview. Payments live inside
 * their installment, and allPayments flattens them for the history, the search by reference, the
 * reversal and the linked totals. A reversal flags the payment and leaves it in place, so readers
 * must decide whether reversed ones count.
 */
import { randomUUID } from 'node:crypto';

import { roundToCents } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { IDENTITY_HOLD_MESSAGE } from '@/records/payroll/payFacts';

import { type Call, endpoints, Refusal, refuse, reply } from '../call';
import {
  amount,
  day,
  flag,
  idIn,
  listOf,
  oneOf,
  optional,
  orElse,
  quantity,
  readFields,
  record,
  text,
  type Values,
  wrongField,
} from '../fields';
import { type Currency, spendFunds } from '../funds';
import type { BankAccount } from '../records/bankAccounts';
import { changeBook } from '../records/bankBook';
import { type Installment, type PayrollLine, paidOf, recoverLoans, type SalaryPayment } from '../records/hrPayroll';
import type { HrEmployee } from '../records/hrStaff';
import type { Records } from '../records/records';
import type { Supplier } from '../records/suppliers';
import { askedPeriod } from './hrPayroll';

const METHODS = oneOf('bank', 'mobile_money', 'cash');

/** Records salaries that were paid elsewhere. No money is sent. */
export const hrSalaryPaymentEndpoints = endpoints()
  .get('/hr/payroll/funding-sources', (call) => reply(call, fundingSources(call)))
  .get('/hr/payroll/expense-payments', (call) => {
    const { expensePayments, expenses, suppliers } = call.var.side.records;
    const query = (call.req.query('q') ?? '').trim().toLowerCase();
    // Both lookups are built once, so each payment finds its expense and then the supplier's name
    // without another search through the lists.
    const byId = new Map(expenses.map((expense) => [expense.id, expense]));
    const names = new Map(suppliers.map(({ id, supplier_name }) => [id, supplier_name]));
    const rows = expensePayments.map((payment) => {
      const expense = byId.get(payment.expense_id);
      return {
        id: payment.id,
        sourceName: names.get(expense?.supplier_id ?? '') ?? '',
        description: expense?.expense_name ?? '',
        amount: payment.amount_paid,
        date: payment.payment_date,
      };
    });
    // The search runs over supplier name and description joined by a space, so one query can span
    // both. The cut to 20 comes after the filter, otherwise matches further down would be lost.
    return reply(
      call,
      rows.filter((row) => `${row.sourceName} ${row.description}`.toLowerCase().includes(query)).slice(0, 20),
    );
  })
  .get('/hr/payroll/funding-matches', (call) => {
    const { funding_id = '', paid_on = '' } = call.req.query();
    const { records } = call.var.side;
    // Only lines of exactly this account and this day are offered, because a batch is linked to
    // money that has already left that account.
    const lines = records.bankLines.filter(({ account_id, date }) => account_id === funding_id && date === paid_on);
    const ofCategory = (category: string) => lines.filter((line) => line.category === category);
    return reply(call, {
      expensePayments: ofCategory('expense').map(({ id, date, amount: amountPaid, description }) => ({
        id,
        paidOn: date,
        amountPaid,
        alreadyAllocated: allocatedTo(records, id),
        label: description ?? '',
      })),
      withdraws: ofCategory('withdraw').map(({ id, date, amount: withdrawn, description }) => ({
        id,
        paidOn: date,
        amount: withdrawn,
        alreadyAllocated: allocatedTo(records, id),
        notes: description ?? '',
      })),
    });
  })
  .get('/hr/payroll/payments/by-reference', (call) => {
    const reference = call.req.query('reference') ?? '';
    // Reversed payments are left out, so a reference whose payments were all reversed counts as
    // not stored.
    const found = allPayments(call.var.side.records).filter(
      ({ payment }) => payment.reference === reference && !payment.isReversed,
    );
    return reply(call, {
      stored: found.length > 0,
      payments: found.map(({ employee, payment }) => ({
        employeeName: employee?.full_name,
        amount: payment.amount,
        fundingSourceName: payment.fundingSourceName,
      })),
      paidCount: found.length,
      zeroCount: 0,
      amount: found.reduce((sum, { payment }) => sum + payment.amount, 0),
    });
  })
  .post('/hr/payroll/payments', recordPayments)
  .get('/hr/payroll/payment-history', (call) => {
    const employeeId = call.req.query('employee_id') ?? '';
    const { records } = call.var.side;
    // Each line is kept with its period, because the installment ids and dates below are built
    // from both.
    const lines = records.hr.periods.flatMap((period) =>
      period.lines.filter((line) => line.employeeId === employeeId).map((line) => ({ period, line })),
    );
    // An installment shows as paid once its payments reach its amount; until then it shows the
    // status of the payroll line. A posting has an expense id only if it made its own debit, while
    // a linked one carries the id of the payment it draws on. The postings are turned round, so
    // the last ones in stored order come first.
    return reply(call, {
      obligations: lines.flatMap(({ period, line }) =>
        line.installments.map((each) => ({
          id: `${period.id}/${each.label}`,
          label: each.label,
          periodStart: `${period.month}-01`,
          periodEnd: period.secondInstallmentOn,
          amount: each.amount,
          status: paidOf(each) >= each.amount ? 'paid' : line.status,
        })),
      ),
      postings: allPayments(records)
        .filter(({ line }) => line.employeeId === employeeId)
        .map(({ payment }) => ({
          ...payment,
          status: payment.isReversed ? 'reversed' : 'posted',
          expenseId: payment.debit ? `EXP-${payment.id.slice(0, 8)}` : null,
          expensePaymentId: payment.linkedId ?? null,
          canReverse: !payment.isReversed,
          canDelete: false,
        }))
        .reverse(),
    });
  })
  .post('/hr/payroll/installment-payments/:id/reverse', async (call) => {
    const { records } = call.var.side;
    const { month, line, payment } = paymentAt(call);
    const { reason } = await readFields(call, { reason: text });
    if (reason.length < 3) throw wrongField('reason', 'Enter why you reverse this payment.');
    // A second reversal would book the refund twice, so it stops here.
    if (payment.isReversed) return refuse(call, 409, 'This payment is reversed already.');
    const { debit } = payment;
    // Linked payments have no debit of their own: the money left through the linked payment, so
    // reversing them books nothing.
    const source = debit && sourcesOf(records).find(({ id }) => id === debit.sourceId);
    // The negated amount turns the debit into a refund of this payment's share alone, dated on the
    // day the salary was paid. The rest of the batch stays debited.
    if (debit && source) bookDebit(records, source, { ...debit, amount: -debit.amount, date: payment.paidOn });
    // The flag is set before recoverLoans runs, so that it receives the line in its reversed
    // state.
    payment.isReversed = true;
    recoverLoans(records.hr.loans, month, line);
    return reply(call, {});
  })
  .delete('/hr/payroll/installment-payments/:id', (call) => {
    // The result isn't used. The call makes an unknown id answer 404 instead of the 409 below.
    paymentAt(call);
    return refuse(call, 409, "A recorded payment can't be deleted. Reverse it instead.");
  });

/**
 * Accounts and suppliers share one list, because funding_id can name either. Callers tell them
 * apart by a field only one of them has, such as account_name or supplier_name.
 */
export function sourcesOf({ bankAccounts, suppliers }: Records): readonly (BankAccount | Supplier)[] {
  return [...bankAccounts, ...suppliers];
}

function fundingSources(call: Call) {
  const { kind, q = '', forbid_salary } = call.req.query();
  const { bankAccounts, suppliers } = call.var.side.records;
  // Only active accounts are offered. Any non-empty forbid_salary, even "0", also hides the
  // account with this exact name. Cash accounts are told from bank accounts by their bank name.
  const accounts = bankAccounts
    .filter(({ status, account_name }) => status === 'active' && !(forbid_salary && account_name === 'SALARY ACCOUNT'))
    .map((account) => ({
      id: account.id,
      name: account.account_name,
      kind: account.bank_name === 'Cash' ? 'cash' : 'bank',
      currency: account.currency,
      available: account.current_balance,
      bankName: account.bank_name,
      accountLabel: account.account_number,
    }));
  // Supplier funds get the same row shape as accounts, so one filter serves both. Their currency
  // is set to TZS here, as recordPayments does too.
  const funds = suppliers.map(({ id, supplier_name, available_amount }) => ({
    id,
    name: supplier_name,
    kind: 'supplier',
    currency: 'TZS',
    available: available_amount,
    bankName: '',
    accountLabel: '',
  }));
  const wanted = [...accounts, ...funds].filter(
    (row) =>
      (!kind || row.kind === kind) &&
      `${row.name} ${row.bankName} ${row.accountLabel}`.toLowerCase().includes(q.trim().toLowerCase()),
  );
  // The limit of 25 applies to each kind separately, so a long list of banks can't push out cash
  // or suppliers.
  const ofKind = (name: string) => wanted.filter((row) => row.kind === name).slice(0, 25);
  return { banks: ofKind('bank'), cash: ofKind('cash'), suppliers: ofKind('supplier'), selcom: [] };
}

/**
 * The readers are built for each request, because the permitted ids depend on the employees,
 * accounts and suppliers on record at that moment.
 */
function batchFields({ hr, bankAccounts, suppliers }: Records) {
  const employee = idIn(hr.employees);
  return {
    confirm: flag,
    period_start: day,
    period_end: day,
    installment: oneOf('15th', 'Month end', 'Monthly'),
    paid_on: day,
    method: METHODS,
    batch_reference: orElse(text, ''),
    funding_kind: oneOf('bank', 'cash', 'supplier'),
    funding_id: idIn([...bankAccounts, ...suppliers]),
    source_amount: optional(amount),
    exchange_rate: optional(amount),
    selection: oneOf('one', 'selected', 'all'),
    employee_ids: orElse(listOf(employee), []),
    amounts: orElse(listOf(record({ employee_id: employee, amount, expected_remaining: optional(quantity) })), []),
    payouts: orElse(listOf(record({ employee_id: employee, method: optional(METHODS) })), []),
    linked_expense_payment_id: optional(text),
    link_withdrawal_id: optional(text),
  };
}

/**
 * Derived from the readers, so a field added to batchFields is typed here without a second
 * declaration.
 */
type Batch = Values<ReturnType<typeof batchFields>>;

/**
 * The installment must be the stored object and not a copy, because recordPayments pushes the new
 * payment straight into it.
 */
interface Due {
  readonly employee: HrEmployee;
  readonly line: PayrollLine;
  readonly installment: Installment;
}

/**
 * Nothing is changed until all checks are done, so a batch is written as a whole or not at all.
 * Calling it without confirm runs the same checks and shows what would happen.
 */
async function recordPayments(call: Call) {
  const { records } = call.var.side;
  const batch = await readFields(call, batchFields(records));
  const source = sourcesOf(records).find(({ id }) => id === batch.funding_id);
  if (!source) throw new Refusal(404, 'This account no longer exists.');
  const dues = duesOf(call, batch);
  const items = dues.map((due) => itemOf(due, batch));
  // items has the same order and length as dues, so the index joins each due with its own result.
  // Failed and duplicate items drop out here and don't count towards the total.
  const ready = dues.flatMap((due, at) => {
    const item = items[at];
    return item?.outcome === 'ready' ? [{ ...due, ...item }] : [];
  });
  const batchTotal = ready.reduce((sum, { recording }) => sum + recording, 0);
  // If both links are sent, the expense payment wins.
  const linkedId = batch.linked_expense_payment_id ?? batch.link_withdrawal_id ?? undefined;
  // A linked batch draws on money that was already spent, so what is left of that payment matters
  // and not the balance of the source.
  const blockReason = linkedId ? linkIssue(records, linkedId, batchTotal) : fundingIssue(source, batch, batchTotal);
  // One failed item holds back the whole batch, but duplicates don't: with two ready and one
  // already paid, the two are written. A batch of nothing but duplicates writes nothing.
  const isWritten =
    batch.confirm && !blockReason && ready.length > 0 && items.every(({ outcome }) => outcome !== 'failed');
  const fundingSourceName = 'account_name' in source ? source.account_name : source.supplier_name;
  if (isWritten) {
    const currency = 'account_name' in source ? source.currency : 'TZS';
    // For a dollar account the books take the dollars sent, while the salaries keep their own
    // total. fundingIssue has checked that the two agree, unless the batch is linked and no debit
    // is booked.
    const debited = currency === 'USD' ? (batch.source_amount ?? 0) : batchTotal;
    // One debit covers the whole batch; the payments below only remember their share of it.
    if (!linkedId) bookDebit(records, source, { amount: debited, currency, date: batch.paid_on });
    // Each payment keeps its proportional share of the debit, so it can be refunded alone. If 100
    // dollars cover 250,000, a salary of 150,000 gets 100 * 150,000 / 250,000 = 60 dollars and one
    // of 100,000 gets 40. Shares are rounded to cents.
    for (const { line, installment, recording, actualMethod } of ready) {
      installment.payments.push({
        id: randomUUID(),
        paidOn: batch.paid_on,
        amount: recording,
        method: actualMethod,
        fundingSourceName,
        reference: batch.batch_reference,
        recordedAt: new Date().toISOString(),
        ...(linkedId
          ? { linkedId }
          : { debit: { sourceId: source.id, amount: roundToCents((debited * recording) / batchTotal), currency } }),
      });
      // Runs after the push, so the line already holds the new payment. The first seven characters
      // of period_start are the year and month, the same form as the month of a period.
      recoverLoans(records.hr.loans, batch.period_start.slice(0, 7), line);
    }
  }
  // The wrote field appears only for a confirmed batch. A confirmed batch that was held back still
  // gets a normal reply, with wrote false and the reasons in blockReason and the items.
  return reply(call, {
    items,
    batchTotal,
    fundingSourceName,
    paidOn: batch.paid_on,
    linked: linkedId !== undefined,
    blocked: blockReason !== '',
    blockReason,
    ...(batch.confirm && { wrote: isWritten }),
  });
}

/** The employees selected for a batch, or everybody who hasn't been paid in full. */
function duesOf(call: Call, { period_start, installment: wanted, selection, employee_ids }: Batch): readonly Due[] {
  const { employees } = call.var.side.records.hr;
  const byId = new Map(employees.map((employee) => [employee.id, employee]));
  // The request calls it "Month end", the payroll line "Second installment". The other labels are
  // the same on both sides.
  const label = wanted === 'Month end' ? 'Second installment' : wanted;
  // A month without payroll gives an empty list. Lines without this installment or without an
  // employee on record are dropped.
  const dues = (askedPeriod(call, period_start)?.lines ?? []).flatMap((line) => {
    const installment = line.installments.find((each) => each.label === label);
    const employee = byId.get(line.employeeId);
    return installment && employee ? [{ employee, line, installment }] : [];
  });
  // With "all", any employee_ids sent are ignored.
  if (selection === 'all') return dues.filter(({ installment }) => paidOf(installment) < installment.amount);
  if (employee_ids.length === 0) throw wrongField('employee_ids', 'Select the employees of this batch.');
  // Named employees keep the order of the request and may be fully paid already; itemOf then marks
  // them as duplicates. One name without the installment rejects the request.
  return employee_ids.map((id) => {
    const due = dues.find(({ employee }) => employee.id === id);
    if (!due) throw wrongField('employee_ids', `${byId.get(id)?.full_name} has no such installment in this month.`);
    return due;
  });
}

function itemOf({ employee, line, installment }: Due, batch: Batch) {
  const sent = batch.amounts.find(({ employee_id }) => employee_id === employee.id);
  // With 400,000 due and 150,000 paid, 250,000 remains. That is also what gets recorded if no
  // amount was sent for this employee.
  const remaining = installment.amount - paidOf(installment);
  const recording = sent?.amount ?? remaining;
  // The first problem found is the one reported. expected_remaining guards against a stale screen:
  // if it showed 250,000 and someone has since recorded 50,000, the balance is 200,000 and the
  // item fails. Without it, that check passes.
  const issue = employee.isHeld
    ? IDENTITY_HOLD_MESSAGE
    : line.status !== 'approved'
      ? 'This payroll line is not approved.'
      : (sent?.expected_remaining ?? remaining) !== remaining
        ? `The balance is ${formatMoneyWhole(remaining)} now. Check the payment again.`
        : recording > remaining
          ? `Only ${formatMoneyWhole(remaining)} is still to be paid.`
          : '';
  // A settled installment is a duplicate even if the employee is held or the line isn't approved,
  // so it can't block the others.
  const outcome = remaining <= 0 ? 'duplicate' : issue ? 'failed' : 'ready';
  return {
    employeeId: employee.id,
    employeeName: employee.full_name,
    outcome,
    reason: outcome === 'failed' ? issue : '',
    recording,
    remaining,
    preferredMethod: employee.payout_method,
    recipientDetail: employee.bank_account ?? employee.mobile_phone ?? '',
    actualMethod:
      batch.payouts.find(({ employee_id }) => employee_id === employee.id)?.method ??
      employee.payout_method ??
      batch.method,
  };
}

function fundingIssue(source: BankAccount | Supplier, { source_amount, exchange_rate }: Batch, total: number): string {
  const isDollars = 'currency' in source && source.currency === 'USD';
  // Rounding to four decimals first removes floating-point residue: 2.4999999999 becomes 2.5 and
  // rounds to 3, not 2. An amount or rate that wasn't sent counts as 0, so it can't match a
  // positive total.
  const converted = Math.round(Number(((source_amount ?? 0) * (exchange_rate ?? 0)).toFixed(4)));
  if (isDollars && converted !== total) return "The dollar amount and the rate don't match this total.";
  const available = 'current_balance' in source ? source.current_balance : source.available_amount;
  // Compared in the currency of the balance: dollars for a dollar account, otherwise the salary
  // total. Using up the balance exactly is allowed.
  const needed = isDollars ? (source_amount ?? 0) : total;
  return needed > available ? 'This account does not have enough for the batch.' : '';
}

/** The error if the linked payment is missing or too small for these salaries. Empty if all is well. */
function linkIssue(records: Records, id: string, total: number): string {
  // The id may belong to a bank line or to an expense payment; bank lines are searched first.
  const spent =
    records.bankLines.find((line) => line.id === id)?.amount ??
    records.expensePayments.find((payment) => payment.id === id)?.amount_paid;
  if (spent === undefined) return 'The linked payment is not in the books.';
  // Several batches can share one linked payment. If 300,000 of 500,000 is allocated, 200,000 is
  // open and a batch of 250,000 is refused.
  const open = spent - allocatedTo(records, id);
  return total > open ? `Only ${formatMoneyWhole(open)} of the linked payment is left for salaries.` : '';
}

interface Debit {
  /** Negative for a refund. */
  readonly amount: number;
  readonly currency: Currency;
  readonly date: string;
  readonly purpose?: string;
}

/** Takes money for employees from an account or from a supplier's funds. */
export function bookDebit(
  records: Records,
  source: BankAccount | Supplier,
  { amount: taken, currency, date, purpose = 'Salaries' }: Debit,
): void {
  // Supplier funds are spent through spendFunds, and no bank line is written for them.
  if ('supplier_name' in source) {
    spendFunds(records, [{ supplier_id: source.id, date, purpose, amount: taken }], { field: 'funding_id' });
    return;
  }
  const id = randomUUID();
  // The sign moves into the direction, and the amount is stored as a positive number: -50,000
  // becomes a credit of 50,000.
  changeBook(records, (lines) => {
    lines.push({
      id,
      reference: id,
      account_id: source.id,
      date,
      created_at: new Date().toISOString(),
      direction: taken < 0 ? 'credit' : 'debit',
      amount: Math.abs(taken),
      running_balance: 0,
      posted: true,
      status: 'completed',
      category: 'expense',
      recipient: purpose,
      description: `${purpose} in ${currency}`,
      supplier_id: null,
      links: {},
    });
  });
}

/**
 * The month and the line travel with the payment because a reversal has to hand them to
 * recoverLoans. The employee is undefined if no record has the line's employeeId.
 */
interface Found {
  readonly month: string;
  readonly line: PayrollLine;
  readonly employee: HrEmployee | undefined;
  readonly payment: SalaryPayment;
}

/**
 * Reversed payments are included, so callers that add up money must filter them. The payment is
 * the stored object: setting isReversed on it changes the records.
 */
function allPayments({ hr }: Records): readonly Found[] {
  const byId = new Map(hr.employees.map((employee) => [employee.id, employee]));
  return hr.periods.flatMap(({ month, lines }) =>
    lines.flatMap((line) =>
      line.installments.flatMap(({ payments }) =>
        payments.map((payment) => ({ month, line, employee: byId.get(line.employeeId), payment })),
      ),
    ),
  );
}

function allocatedTo(records: Records, id: string): number {
  // Reversed payments are skipped, so a reversal makes room on the linked payment again.
  const linked = allPayments(records).filter(({ payment }) => payment.linkedId === id && !payment.isReversed);
  return linked.reduce((sum, { payment }) => sum + payment.amount, 0);
}

function paymentAt(call: Call): Found {
  const found = allPayments(call.var.side.records).find(({ payment }) => payment.id === call.req.param('id'));
  if (!found) throw new Refusal(404, 'This payment no longer exists.');
  return found;
}
