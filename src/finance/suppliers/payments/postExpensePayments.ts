import { apiPath } from '@/core/http/apiPath';
import { requireBooked } from '@/core/http/requireBooked';
import { createSessionCheck } from '@/core/http/sessionEpoch';
import { closePaidRecords, getUnconfirmedSubmissions, type Submission, submitOnce } from '@/core/http/submissionMemory';
import type { RecordName } from '@/core/http/unconfirmedSubmission';
import { formatMoneyWhole } from '@/core/money/moneyText';

/** `unpaid` is in whole shillings. It is always paid in full. */
export interface UnpaidExpense {
  readonly id: string;
  readonly unpaid: number;
}

export interface ExpensePayments<Owed extends UnpaidExpense> {
  readonly sort: 'route' | 'monthly';
  readonly rows: readonly Owed[];
  readonly date: string;
  readonly description: string;
  onProgress?(done: number): void;
}

export interface ExpensePaymentOutcome<Owed extends UnpaidExpense> {
  readonly recorded: readonly Owed[];
  /** Unconfirmed payments. The server may have booked them, or may still do so. */
  readonly unclear: readonly Owed[];
  /** Why some payments failed. Null if all were recorded. */
  readonly failure: unknown;
}

const WORKERS = 12;
const PATHS = { route: '/expense-payments', monthly: '/monthly-expense-payments' } as const;

/** Identifies an expense among the open submissions. */
export function expenseRecordName(sort: ExpensePayments<UnpaidExpense>['sort'], id: string): RecordName {
  return sort === 'monthly' ? `monthly-expense:${id}` : `expense:${id}`;
}

/**
 * Pays several expenses in one request. Only if the server refuses that, pays each one separately. After a failure, no
 * further payment starts.
 */
export async function postExpensePayments<Owed extends UnpaidExpense>(
  token: string,
  payments: ExpensePayments<Owed>,
): Promise<ExpensePaymentOutcome<Owed>> {
  const { sort, rows, date, description, onProgress } = payments;
  const checkSession = createSessionCheck();
  const recorded: Owed[] = [];
  const unclear: Owed[] = [];
  let failure: unknown = null;

  async function pay(paid: readonly Owed[], submission: Pick<Submission, 'path' | 'content' | 'timeoutMs'>) {
    const sum = paid.reduce((total, { unpaid }) => total + unpaid, 0);
    const title = `${paid.length} expense payment(s) · ${formatMoneyWhole(sum)}`;
    const records = paid.map(({ id }) => expenseRecordName(sort, id));
    const outcome = await submitOnce(token, { ...submission, title, records });
    try {
      requireBooked(outcome);
      recorded.push(...paid);
      onProgress?.(recorded.length);
    } catch (error) {
      failure ??= error;
      if (outcome.status === 'unknown') unclear.push(...paid);
    }
    return outcome.status;
  }

  // If an expense was sent alone, send it alone again. In a batch, the server wouldn't recognise the duplicate.
  const alone = new Set(getUnconfirmedSubmissions().flatMap(({ records }) => (records.length === 1 ? records : [])));
  const together = rows.filter(({ id }) => !alone.has(expenseRecordName(sort, id)));
  if (together.length > 1) {
    const ids = together.map(({ id }) => id).sort();
    const content = { expense_ids: ids, payment_date: date, description: description || null };
    const timeoutMs = Math.min(300_000, 45_000 + 2500 * ids.length);
    const status = await pay(together, { path: PATHS[sort], content, timeoutMs });
    if (failure !== null) checkSession();
    if (failure !== null && status !== 'refused') return { recorded, unclear, failure };
    failure = null;
  }

  const paid = new Set(recorded);
  const left = rows.filter((row) => !paid.has(row));
  const work = async () => {
    for (let row = left.shift(); row && failure === null; row = left.shift()) {
      const content = { amount_paid: row.unpaid, payment_date: date, ...(description && { description }) };
      await pay([row], { path: `${PATHS[sort]}${apiPath`/${row.id}`}`, content });
    }
  };
  await Promise.all(Array.from({ length: Math.min(WORKERS, left.length) }, work));
  checkSession();
  return { recorded, unclear, failure };
}

/** Call this when the server shows these expenses as paid. Paying one of them again is then a new payment. */
export function closePaidExpenseSubmissions(
  sort: ExpensePayments<UnpaidExpense>['sort'],
  paidIds: readonly string[],
): Promise<void> {
  return closePaidRecords(paidIds.map((id) => expenseRecordName(sort, id)));
}
