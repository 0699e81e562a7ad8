import { type BookingResult, bookWithListCheck } from '@/core/http/bookWithListCheck';
import { requireNoDuplicate } from '@/core/http/confirmPossibleDuplicate';
import { closeSubmission, loadUnconfirmedSubmissions } from '@/core/http/submissionMemory';
import { matchesSentContent } from '@/core/http/unconfirmedSubmission';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fetchCompleteList } from '@/core/server-calls/pagedLists';

import { readBankFlowId } from './bankFlowId';
import { buildMovementSubmission } from './buildMovementSubmission';

export type CashEntryPath = '/cash-withdraw' | '/cash-deposit';

export type CashEntry = {
  readonly account_id: string;
  /** In the account's currency. */
  readonly amount: number;
  readonly date: string;
  readonly method: string;
  readonly notes: string;
};

export function saveWithdrawal(token: string, form: string, withdrawal: CashEntry): Promise<BookingResult> {
  return saveCashEntry(token, '/cash-withdraw', form, withdrawal);
}

/**
 * Books a deposit or a withdrawal. If no answer comes, the list shows whether it was saved. To book many, pass a `read`
 * that loads the list once.
 */
export async function saveCashEntry(
  token: string,
  list: CashEntryPath,
  form: string,
  cash: CashEntry,
  read = () => fetchCompleteList(token, list),
): Promise<BookingResult> {
  const submission = { ...buildMovementSubmission(token, [list], cash), form, newKey: form };
  await requireNoDuplicate(submission);
  return bookWithListCheck(token, submission, {
    name: list === '/cash-deposit' ? 'deposits' : 'withdrawals',
    loadList: read,
    readSentFields: factsOf,
    readId: readBankFlowId,
  });
}

function factsOf({ account_id, account, amount, total_amount, date, method, notes }: JsonRecord): JsonRecord {
  const accountId = account_id ?? (isJsonRecord(account) ? account.id : undefined);
  return { account_id: accountId, amount: amount ?? total_amount, date, method, notes };
}

/**
 * Ends the form's unconfirmed submissions that are in the list by now. Otherwise a new record with the same values
 * would be taken for the old one.
 */
export async function closeBookedCashSubmissions(
  list: CashEntryPath,
  rows: readonly JsonRecord[],
  form: string,
): Promise<void> {
  const ofList = (await loadUnconfirmedSubmissions()).filter((open) => open.path === list && open.form.includes(form));
  for (const { key, contents, known } of ofList) {
    const isThere = (row: JsonRecord) => contents.some((sent) => matchesSentContent(factsOf(row), sent));
    if (rows.some((row) => isThere(row) && !known.includes(readBankFlowId(row)))) await closeSubmission(key);
  }
}
