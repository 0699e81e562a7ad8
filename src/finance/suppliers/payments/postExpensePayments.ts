import { createKeptEntries } from '@/core/caches/keptEntries';
import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource, type WriteOptions } from '@/core/http/authedCalls';
import { sessionCheck } from '@/core/http/sessionEpoch';
import { isClearRefusal, isRefusedSubmission, newRequestKey } from '@/core/http/submissionKey';
import { fieldText, recordsIn } from '@/core/json/jsonRecord';
import { sameEntries } from '@/core/json/sameEntries';

/** What is still unpaid of an expense, in whole shillings: it is paid in full. */
export interface OwedExpense {
  readonly id: string;
  readonly unpaid: number;
}

export interface ExpensePayments<Owed extends OwedExpense> {
  readonly sort: 'route' | 'monthly';
  readonly rows: readonly Owed[];
  readonly date: string;
  readonly description: string;
  onProgress?(done: number): void;
}

export interface PaymentOutcome<Owed extends OwedExpense> {
  readonly recorded: readonly Owed[];
  /** Sent without a clear answer: they may be in the books, or be booked any moment. */
  readonly unclear: readonly Owed[];
  /** Why not all of them were recorded; null when they were. */
  readonly failure: unknown;
}

/** A payment that waits for a clear answer; its ids are sorted. */
interface OpenTry {
  readonly key: string;
  readonly ids: readonly string[];
}

const WORKERS = 12;

/** By path and date. They outlive the app: the same rows go out under the same key until the server has answered. */
const openTries = createKeptEntries<readonly OpenTry[]>('harbo.expense-payment-tries.v1', (stored) =>
  recordsIn(stored).flatMap(({ key, ids }) =>
    fieldText(key) && Array.isArray(ids) ? [{ key: fieldText(key), ids: ids.map(fieldText) }] : [],
  ),
);

const placeOf = ({ sort, date }: Pick<ExpensePayments<OwedExpense>, 'sort' | 'date'>) =>
  `${sort === 'monthly' ? '/monthly-expense-payments' : '/expense-payments'} ${date}`;

/**
 * Pays many expenses in one request. Only when the server has clearly refused that, each is paid by itself; after the
 * first of these that fails no new one starts, and those under way are waited for.
 */
export async function postExpensePayments<Owed extends OwedExpense>(
  token: string,
  payments: ExpensePayments<Owed>,
): Promise<PaymentOutcome<Owed>> {
  const { sort, rows, date, description, onProgress } = payments;
  const place = placeOf(payments);
  const checkSession = sessionCheck();
  const open = (await openTries.get(place)) ?? [];
  // What went out by itself and had no answer goes out by itself again: a batch has another key.
  const alone = new Set(open.flatMap(({ ids }) => (ids.length === 1 ? ids : [])));
  const together = rows.filter(({ id }) => !alone.has(id));
  const recorded: Owed[] = [];

  if (together.length > 1) {
    const ids = together.map(({ id }) => id);
    const body = { expense_ids: ids, payment_date: date, description: description || null };
    const timeoutMs = Math.min(300_000, 45_000 + 2500 * ids.length);
    const path = sort === 'monthly' ? '/monthly-expense-payments' : '/expense-payments';
    const failed = await sendOnce(place, ids, (options) =>
      mutateAuthedResource('POST', path, token, body, { ...options, timeoutMs }),
    );
    if (failed) checkSession();
    if (failed?.isUnclear) return { recorded, unclear: together, failure: failed.error };
    if (!failed) {
      recorded.push(...together);
      onProgress?.(recorded.length);
    }
  }

  const paid = new Set(recorded);
  const left = rows.filter((row) => !paid.has(row));
  const unclear: Owed[] = [];
  let failure: unknown = null;
  const work = async () => {
    for (let row = left.shift(); row && failure === null; row = left.shift()) {
      const { id, unpaid } = row;
      const body = { amount_paid: unpaid, payment_date: date, ...(description && { description }) };
      const path = sort === 'monthly' ? apiPath`/monthly-expense-payments/${id}` : apiPath`/expense-payments/${id}`;
      const failed = await sendOnce(place, [id], (options) => mutateAuthedResource('POST', path, token, body, options));
      if (failed) {
        failure ??= failed.error;
        if (failed.isUnclear) unclear.push(row);
      } else {
        recorded.push(row);
        onProgress?.(recorded.length);
      }
    }
  };
  await Promise.all(Array.from({ length: Math.min(WORKERS, left.length) }, work));
  checkSession();
  return { recorded, unclear, failure };
}

type KeyedOptions = Pick<WriteOptions, 'idempotencyKey' | 'sentOnce'>;

interface FailedTry {
  readonly error: unknown;
  /** This try or an earlier one may be in the books. */
  readonly isUnclear: boolean;
}

/** Null once it is booked. */
async function sendOnce(
  place: string,
  rowIds: readonly string[],
  send: (options: KeyedOptions) => Promise<unknown>,
): Promise<FailedTry | null> {
  const ids = [...rowIds].sort();
  const isSame = (open: OpenTry) => sameEntries(open.ids, ids);
  const newKey = newRequestKey();
  let idempotencyKey = newKey;
  await openTries.change(place, (kept) => {
    const known = kept?.find(isSame);
    if (known) idempotencyKey = known.key;
    return known ? kept : [...(kept ?? []), { key: idempotencyKey, ids }];
  });
  const forget = () => openTries.change(place, (kept) => withoutEmpty(kept?.filter((open) => !isSame(open))));
  try {
    await send({ idempotencyKey, sentOnce: true });
  } catch (error) {
    // That the server was busy now says nothing of an earlier try.
    const isClear = idempotencyKey === newKey ? isClearRefusal(error) : isRefusedSubmission(error);
    if (isClear) await forget();
    return { error, isUnclear: !isClear };
  }
  await forget();
  return null;
}

/** The books have told that these were paid: whoever pays them again, after a correction, makes another payment. */
export async function forgetPaymentTries(
  payment: Pick<ExpensePayments<OwedExpense>, 'sort' | 'date'>,
  paidIds: ReadonlySet<string>,
): Promise<void> {
  await openTries.change(placeOf(payment), (kept) =>
    withoutEmpty(kept?.filter(({ ids }) => !ids.some((id) => paidIds.has(id)))),
  );
}

function withoutEmpty(tries: readonly OpenTry[] = []): readonly OpenTry[] | null {
  return tries.length > 0 ? tries : null;
}
