/*
 * Turns the result of a salary batch into the sentences that the user reads. A recorded batch gets
 * the full summary, built from the server's answer and the batch as it was sent; the other results
 * go through the short message, which needs only the result and the reference. Amounts of blocked
 * employees are added back to the remaining balance, since they weren't recorded.
 */
import { joinFilled } from '@/core/json/recordFields';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { countWithNoun } from '@/core/text/countWithNoun';
import { formatPayrollAmount, moneyInt, sumWholeShillings } from '@/records/payroll/payrollAmounts';

import type { PaymentTarget } from './payrollPaymentForm';
import type { PayrollPaymentState } from './payrollPaymentState';
import type { SalaryBatchResult } from './recordSalaries';
import { isBlockedItem, isPaidItem, isReadyItem, previewItemReasons, type SalaryBatchAnswer } from './salaryBatch';
import type { StoredPayment } from './salaryBatchStatus';

/** Enough names to recognise a batch. The employee list shows all of them. */
const MOST_NAMED = 12;

/**
 * The count of the rest is joined like another item: 14 names with the default separator give 12
 * names and then "; and 2 more." With 12 or fewer nothing is added, and an empty list gives an
 * empty text.
 */
export function joinFirstItems(people: readonly string[], separator = '; '): string {
  const others = people.length - MOST_NAMED;
  return [...people.slice(0, MOST_NAMED), ...(others > 0 ? [`and ${others} more.`] : [])].join(separator);
}

type Sent = Pick<PayrollPaymentState, 'batch' | 'source' | 'remainingAfter'> & { readonly rows: PaymentTarget['rows'] };

interface RecordedPerson {
  readonly employeeName: string;
  readonly recording: number | null;
  /** The employee's balance before the batch. */
  readonly remaining: number | null;
}

/** The result of a batch without details, for example if it was sent before a restart. */
export function shortBatchResultMessage(end: SalaryBatchResult, reference: string): string {
  // Each status has its own return and there is no default, so with strict type checks a new
  // status doesn't compile until it gets a message.
  switch (end.status) {
    case 'recorded':
      return 'The salary payments were recorded.';
    case 'found':
      return foundWords(end.payments, reference);
    case 'refused':
      return refusedWords(end);
    case 'unclear':
      return end.message;
  }
}

/** The balance left after a batch, including the amounts that the server refused. */
export function getBalanceAfterBatch(
  { items }: SalaryBatchAnswer,
  { batch, remainingAfter }: Omit<Sent, 'rows'>,
): number {
  // For example, remainingAfter 100,000 and one blocked employee with 20,000 in the batch give
  // 120,000. Amounts are matched by employee id, so the order of the items doesn't matter.
  const refused = new Set(items.filter(isBlockedItem).map(({ employeeId }) => employeeId));
  return (
    remainingAfter +
    sumWholeShillings(batch.amounts, ({ employee_id, amount }) => (refused.has(employee_id) ? amount : 0))
  );
}

/** The message about a batch's result. `inShort` names nobody if the batch paid several employees. */
export function batchResultMessage(end: SalaryBatchResult, sent: Sent, inShort = false): string {
  return end.status === 'recorded'
    ? answeredWords(end.answer, sent, inShort)
    : shortBatchResultMessage(end, sent.batch.batch_reference);
}

function refusedWords({ answer, message }: Extract<SalaryBatchResult, { status: 'refused' }>): string {
  // The first text that isn't empty wins: the reasons of the items, then the sentence that
  // everybody was paid before, then the result's own message. Without an answer only that message
  // is left.
  return (answer && (previewItemReasons(answer).join(' ') || paidBeforeWords(answer))) || message;
}

/** Says that a colleague has already paid everybody in the batch. Otherwise empty. */
function paidBeforeWords({ items }: SalaryBatchAnswer): string {
  const [first, ...others] = items.filter(isPaidItem);
  // An empty answer has no first item, and a single item that isn't paid makes the count too
  // small. Both return an empty text, so refusedWords falls back to the message.
  if (!first || others.length + 1 < items.length) return '';
  const who =
    others.length > 0 ? `These ${items.length} employees were` : `${first.employeeName || 'The employee'} was`;
  return `${who} paid before. Nothing was recorded now.`;
}

function answeredWords(answer: SalaryBatchAnswer, sent: Sent, inShort: boolean): string {
  const { batch, source, rows } = sent;
  const { items } = answer;
  // An item with an empty outcome counts as recorded too, along with the ready ones.
  const done = items.filter((item) => isReadyItem(item) || item.outcome === '');
  const paidBefore = items.filter(isPaidItem).length;
  const blocked = items.filter(isBlockedItem).length;
  const recorded = done.length || items.length || rows.length;
  const sums = new Map(batch.amounts.map(({ employee_id, amount }) => [employee_id, amount]));
  // If the answer has no items, the rows that were sent stand in for them, with amounts looked up
  // by employee id in the batch. A row without an amount there counts as 0.
  const people: readonly RecordedPerson[] =
    items.length > 0 ? done : rows.map((row) => ({ ...row, recording: sums.get(row.employeeId) ?? 0 }));
  const lines = people.map(({ employeeName, recording, remaining }) => {
    // The balance is the one before the batch: 50,000 with 20,000 recorded leaves 30,000. An
    // amount above the balance shows 0, not a negative balance.
    const left = Math.max(0, moneyInt(remaining) - moneyInt(recording));
    return `${employeeName || 'Employee'}, ${formatMoneyWhole(moneyInt(recording))}, remaining balance ${formatMoneyWhole(left)}`;
  });
  return joinFilled(
    [
      `Salary payments recorded. ${countWithNoun(recorded, 'employee')}.`,
      `${formatPayrollAmount(sumWholeShillings(people, ({ recording }) => recording))}.`,
      `Account ${source?.name || answer.fundingSourceName || 'SALARY ACCOUNT'}.`,
      `Reference ${batch.batch_reference}. Payment date ${batch.paid_on}.`,
      `Recorded ${recorded}. Already paid ${paidBefore}. Blocked ${blocked}. Remaining on this selection ${formatPayrollAmount(getBalanceAfterBatch(answer, sent))}.`,
      ...previewItemReasons(answer),
      (!inShort || lines.length === 1) && joinFirstItems(lines),
    ],
    ' ',
  );
}

function foundWords(payments: readonly StoredPayment[], reference: string): string {
  const [first] = payments;
  // Only a single payment is named; several become a count, and an empty list or name gives "The
  // employee". The sum covers all payments, but the funding account is that of the first.
  const who = payments.length > 1 ? countWithNoun(payments.length, 'employee') : first?.employeeName || 'The employee';
  const sum = formatMoneyWhole(sumWholeShillings(payments, ({ amount }) => amount));
  return `Payment recorded successfully. ${who}, ${sum}. Funding account ${first?.fundingSourceName ?? ''}. ${reference && `Payment reference ${reference}. `}The first attempt was already stored, so another payment was not created.`;
}
